using Kx.Waiters;

// Who has asked for which actions to be off. They come back a moment after the last request has gone, so that a window that
// closes and one that opens let nothing through between them.
public partial class TamselInputManager
{
    private const float ReenableSeconds = 0.25f;

    private readonly Gate _gameplay = new(InputMapConsts.Category.Gameplay);
    private readonly Gate _playerMovement = new(InputMapConsts.Category.PlayerMovement);
    private readonly Gate _ui = new(InputMapConsts.Category.UI);

    private sealed class Gate(InputMapConsts.Category category)
    {
        private int _requests;
        private Waiter? _reenabling;

        internal bool IsOpen => _requests == 0;

        /// <returns>Whether this request closed it.</returns>
        internal bool Close()
        {
            if (_requests++ > 0)
                return false;
            _reenabling?.Cancel();
            Switch(false);
            return true;
        }

        internal void Release()
        {
            if (_requests == 0 || --_requests > 0)
                return;
            _reenabling?.Cancel();
            _reenabling = WaitController.DoAfterWait(ReenableSeconds, () => Switch(true));
        }

        private void Switch(bool on)
        {
            InputPlayer.EnableMaps((int)category, on);
            // Keys and gamepads also move through the interface and press what is selected there.
            if (category == InputMapConsts.Category.UI)
                Focus.TakesKeys = on;
        }
    }

    /// <summary>Nobody has asked to keep the creature still.</summary>
    public bool IsGameplayActionCategoryEnabled => _playerMovement.IsOpen;

    /// <summary>What the last <see cref="SetControlsEnabledCommand"/> said.</summary>
    public bool ControlsEnabled { get; private set; } = true;

    private void OnDisableGameplay(DisableGameplayActionCategoryMessage message)
    {
        if (!message.RequestDisable)
        {
            _gameplay.Release();
            if (!message.ExcludePlayerControl)
                _playerMovement.Release();
            return;
        }
        if (_gameplay.Close() && message.ExcludePlayerControl)
            KeepCamera();
        if (!message.ExcludePlayerControl)
            _playerMovement.Close();
    }

    /// <summary>The maps that turn the camera stay on.</summary>
    private static void KeepCamera()
    {
        foreach (var map in InputPlayer.Maps)
        {
            if (map.Category == (int)InputMapConsts.Category.Gameplay
                && (map.Find(InputMapConsts.CameraOrbit) ?? map.Find(InputMapConsts.CameraHorizontal) ?? map.Find(InputMapConsts.CameraVertical)) is not null)
                map.Enabled = true;
        }
    }

    private void OnDisableUI(DisableUIActionCategoryMessage message)
    {
        if (message.RequestDisable)
            _ui.Close();
        else
            _ui.Release();
    }

    private void OnSetControlsEnabled(SetControlsEnabledCommand command) => ControlsEnabled = command.isEnabled;
}
