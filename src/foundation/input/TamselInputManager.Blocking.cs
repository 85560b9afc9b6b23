using Kx.Waiters;

// Turns groups of actions off while other code asks for that. They come back a moment after the last request has ended, so
// that no key press gets through while one window closes and the next one opens.
public partial class TamselInputManager
{
    private const float ReenableSeconds = 0.25f;

    private readonly Gate _gameplay = new(InputMapConsts.Category.Gameplay);
    private readonly Gate _playerMovement = new(InputMapConsts.Category.PlayerMovement);
    private readonly Gate _ui = new(InputMapConsts.Category.UI);

    /// <summary>A group of actions, which is off as long as anybody has asked for that.</summary>
    private sealed class Gate(InputMapConsts.Category category)
    {
        private int _requests;
        private Waiter? _reenabling;

        internal bool IsOpen => _requests == 0;

        /// <returns>True if this request turned the group off.</returns>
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
            _reenabling = WaitController.DoAfterWait(ReenableSeconds, () => Switch(true)).SetUpdateType(UpdateType.TimescaleIndependent);
        }

        private void Switch(bool on)
        {
            InputPlayer.EnableMaps((int)category, on);
            // Keys and gamepads also select and press elements of the interface.
            if (category == InputMapConsts.Category.UI)
                Focus.TakesKeys = on;
        }
    }

    /// <summary>True unless some code has asked to keep the player's creature still.</summary>
    public bool IsGameplayActionCategoryEnabled => _playerMovement.IsOpen;

    /// <summary>The value from the last <see cref="SetControlsEnabledCommand"/>.</summary>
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

    /// <summary>Turns the maps that move the camera on again.</summary>
    private static void KeepCamera()
    {
        foreach (var map in InputPlayer.Maps)
        {
            if (map.Category == (int)InputMapConsts.Category.Gameplay && MovesCamera(map))
                map.Enabled = true;
        }
    }

    private static bool MovesCamera(ActionMap map) => map.Find(InputMapConsts.CameraOrbit) is not null
        || map.Find(InputMapConsts.CameraHorizontal) is not null
        || map.Find(InputMapConsts.CameraVertical) is not null;

    private void OnDisableUI(DisableUIActionCategoryMessage message)
    {
        if (message.RequestDisable)
            _ui.Close();
        else
            _ui.Release();
    }

    private void OnSetControlsEnabled(SetControlsEnabledCommand command) => ControlsEnabled = command.isEnabled;
}
