// Turns groups of actions off while other code asks for that. They come back a moment after the last request has ended, so
// that no key press gets through while one window closes and the next one opens.
public partial class TamselInputManager
{
    private const float ReenableSeconds = 0.25f;

    /// <summary>How long the key for interacting rests after an answer, in seconds.</summary>
    private const float InteractRest = 0.8f;

    private readonly AnsweringKey _interact = new(InputMapConsts.Interact);
    private readonly AnsweringKey _chat = new(InputMapConsts.SelectChat);
    private readonly AnsweringKey _hud = new(InputMapConsts.SelectHud);
    private readonly Gate _gameplay = new(), _playerMovement = new(), _ui = new(), _behindWindows = new();
    private bool _uiWasOn = true;

    /// <summary>Counts the requests to turn something off.</summary>
    private sealed class Gate
    {
        private int _requests;
        private double _onFrom;

        internal bool IsOpen => _requests == 0;

        /// <summary>Becomes true a moment after the last request has ended.</summary>
        internal bool IsOn => IsOpen && Clock.UnscaledTime >= _onFrom;

        internal void Count(bool closes)
        {
            if (closes)
                _requests++;
            else if (_requests > 0 && --_requests == 0)
                _onFrom = Clock.UnscaledTime + ReenableSeconds;
        }
    }

    /// <summary>
    /// A key that also leads through talks and answers messages. Players often press it once too often. So it does nothing in the world for a moment
    /// after each press that was for a window. While a popup has the focus, the key does nothing in the world either.
    /// </summary>
    private sealed class AnsweringKey(int action)
    {
        private double _restsUntil;

        /// <param name="isTaken">Whether a window has the key now.</param>
        /// <param name="seconds">How long it rests after a press for a window.</param>
        internal void Update(bool isTaken, float seconds)
        {
            if (FindKey(action) is not { } binding)
                return;
            if (isTaken && Keyboard.WasPressed(binding.Key))
                _restsUntil = Math.Max(_restsUntil, Clock.UnscaledTime + seconds);
            // The player must let the key go first. Otherwise the press that has closed a gift would also gather something.
            binding.Enabled = !CoreWindowManager.IsPopupInFront && Clock.UnscaledTime >= _restsUntil
                && (binding.Enabled || !Keyboard.IsHeld(binding.Key));
        }
    }

    /// <summary>True unless some code has asked to keep the player's creature still.</summary>
    public bool IsGameplayActionCategoryEnabled => _playerMovement.IsOpen;

    /// <summary>
    /// True while a window in front takes keys and gamepads. One press must not do two things, so the world's shortcuts are off, and a gamepad
    /// doesn't move the creature. The letters still walk, unless the window holds the creature.
    /// </summary>
    public bool IsBehindWindow => !_behindWindows.IsOpen;

    /// <summary>The value from the last <see cref="SetControlsEnabledCommand"/>.</summary>
    public bool ControlsEnabled { get; private set; } = true;

    /// <summary>Whether presses for an action arrive. Behind most windows they don't.</summary>
    public static bool Hears(int action)
    {
        var maps = InputPlayer.Maps;
        for (int i = 0; i < maps.Count; i++)
        {
            if (maps[i].Enabled && maps[i].Find(action) is { Enabled: true })
                return true;
        }
        return false;
    }

    private void OnDisableGameplay(DisableGameplayActionCategoryMessage message)
    {
        _gameplay.Count(message.RequestDisable);
        if (!message.ExcludePlayerControl)
            _playerMovement.Count(message.RequestDisable);
        SwitchMaps();
    }

    private void OnWindowTakesKeys(WindowTakesKeysMessage message)
    {
        _behindWindows.Count(message.Takes);
        SwitchMaps();
    }

    private void OnDisableUI(DisableUIActionCategoryMessage message)
    {
        _ui.Count(message.RequestDisable);
        SwitchMaps();
    }

    /// <summary>The only place that decides which maps are on. Called in each frame, because some come back later.</summary>
    private void SwitchMaps()
    {
        var maps = InputPlayer.Maps;
        bool isPopupInFront = CoreWindowManager.IsPopupInFront, isTaken = isPopupInFront || !_behindWindows.IsOn;
        for (int i = 0; i < maps.Count; i++)
        {
            maps[i].Enabled = ShouldBeOn(maps[i]);
            if (maps[i] is not { Controller: ControllerKind.Joystick, Category: not (int)InputMapConsts.Category.UI })
                continue;
            // All buttons of a gamepad belong to a popup, also while its sticks move the creature and the camera. A gift only takes some.
            foreach (var binding in maps[i].Bindings)
            {
                binding.Enabled = binding.IsAxis || !isPopupInFront
                    || Focus.LeavesWalking && binding.Pad is >= PadInput.West and <= PadInput.RightShoulder;
            }
        }
        _interact.Update(isTaken, InteractRest);
        _chat.Update(isTaken, CoreWindowManager.GetFocusedWindow() is UI_Window front ? front.SecondsWithoutChat : 0);
        _hud.Update(isTaken, 0);
        // Keys and gamepads also select and press elements of the interface.
        if (_ui.IsOn != _uiWasOn)
            Focus.TakesKeys = _uiWasOn = _ui.IsOn;
    }

    private bool ShouldBeOn(ActionMap map) => (InputMapConsts.Category)map.Category switch
    {
        // The first finger on a touch screen also moves the mouse. It must not turn the camera twice.
        InputMapConsts.Category.Gameplay when map.Controller == ControllerKind.Mouse && CorePlatformManager.IsMobilePlatform() => false,
        InputMapConsts.Category.Gameplay => _gameplay.IsOn && _behindWindows.IsOn && !IsCovered || _playerMovement.IsOn && MovesCamera(map),
        InputMapConsts.Category.PlayerMovement => _playerMovement.IsOn && (_behindWindows.IsOn || map.Controller != ControllerKind.Joystick),
        InputMapConsts.Category.UI => _ui.IsOn,
        InputMapConsts.Category.TobogganRun => _behindWindows.IsOn,
        _ => map.Enabled,
    };

    private static bool MovesCamera(ActionMap map) => map.Find(InputMapConsts.CameraOrbit) is not null
        || map.Find(InputMapConsts.CameraHorizontal) is not null
        || map.Find(InputMapConsts.CameraVertical) is not null;

    private void OnSetControlsEnabled(SetControlsEnabledCommand command) => ControlsEnabled = command.isEnabled;
}
