/// <summary>
/// Turns keys, buttons and sticks into the game's actions. Code registers for an action; if several have registered for the
/// same one, only the latest is called. Groups of actions can be turned off.
/// </summary>
public partial class TamselInputManager : SingletonManagerBase<TamselInputManager>
{
    private static ActionPlayer? _inputPlayer;

    /// <summary>Which keys, buttons and sticks trigger which action.</summary>
    [Authored] private ActionSetup _setup;

    private readonly Dictionary<int, List<Action>> _registeredActions = [];
    private SceneObject? _previousSelectedObject;

    /// <summary>The player at this machine.</summary>
    public static ActionPlayer InputPlayer => _inputPlayer ??= ActionInput.Player((int)InputMapConsts.Player.Player0);

    public override void Init()
    {
        base.Init();
        _inputPlayer = null;
        ActionInput.Use(_setup);
        Devices.OpensText = static key => FindKey(InputMapConsts.SelectChat)?.Key == key || FindKey(InputMapConsts.ToggleChat)?.Key == key;
        InputPlayer.ActionPressed += OnActionPressed;
        SwitchMaps();
        CoreMessageManager.AddListener<DisableGameplayActionCategoryMessage>(OnDisableGameplay);
        CoreMessageManager.AddListener<DisableUIActionCategoryMessage>(OnDisableUI);
        CoreMessageManager.AddListener<WindowTakesKeysMessage>(OnWindowTakesKeys);
        CoreMessageManager.AddListener<SetControlsEnabledCommand>(OnSetControlsEnabled);
    }

    public override void Deinit()
    {
        base.Deinit();
        InputPlayer.ActionPressed -= OnActionPressed;
        Focus.TakesKeys = true;
        CoreMessageManager.RemoveListener<DisableGameplayActionCategoryMessage>(OnDisableGameplay);
        CoreMessageManager.RemoveListener<DisableUIActionCategoryMessage>(OnDisableUI);
        CoreMessageManager.RemoveListener<WindowTakesKeysMessage>(OnWindowTakesKeys);
        CoreMessageManager.RemoveListener<SetControlsEnabledCommand>(OnSetControlsEnabled);
    }

    /// <summary>
    /// Calls <paramref name="inAction"/> whenever the action is triggered, unless other code registers for it later. The back button belongs to
    /// what is in front.
    /// </summary>
    public void RegisterAction(int inActionId, Action inAction)
    {
        if (inActionId == InputMapConsts.UIBack)
        {
            BackButtonHandler.Push(inAction);
            return;
        }
        if (!_registeredActions.TryGetValue(inActionId, out var actions))
            _registeredActions[inActionId] = actions = [];
        actions.Add(inAction);
    }

    public void UnregisterAction(int inActionId, Action inAction)
    {
        if (inActionId == InputMapConsts.UIBack)
            BackButtonHandler.Pop(inAction);
        else if (_registeredActions.TryGetValue(inActionId, out var actions))
            actions.Remove(inAction);
    }

    private void OnActionPressed(int action)
    {
        if (action == InputMapConsts.UIBack)
            BackButtonHandler.instance.OrNull()?.Press();
        else if (_registeredActions.TryGetValue(action, out var actions) && actions.Count > 0 && !IsCovered)
            actions[^1]();
    }

    /// <summary>True while the loading screen or a fatal error covers everything. Keys must not open windows behind it.</summary>
    internal static bool IsCovered => UI_Reset.resetPopup || UI_ProgressScreen.instance.OrNull() is { IsVisible: true };

    /// <summary>Whether a key or gamepad button of an action is held. Also works while the action is turned off.</summary>
    public static bool IsButtonHeld(int action)
    {
        foreach (var map in InputPlayer.Maps)
        {
            if (map.Find(action) is not { } binding)
                continue;
            if (map.Controller == ControllerKind.Keyboard && Keyboard.IsHeld(binding.Key))
                return true;
            for (int i = 0; map.Controller == ControllerKind.Joystick && i < InputPlayer.Gamepads.Count; i++)
            {
                if (InputPlayer.Gamepads[i].IsHeld(binding.Pad - PadInput.South + PadButton.South))
                    return true;
            }
        }
        return false;
    }

    /// <summary>Whether the key of an action was pressed in this frame. Also works while the action is turned off.</summary>
    public static bool WasKeyPressed(int action) => FindKey(action) is { } binding && Keyboard.WasPressed(binding.Key);

    /// <summary>The first key of an action. Null if it has none.</summary>
    private static Binding? FindKey(int action)
    {
        var maps = InputPlayer.Maps;
        for (int i = 0; i < maps.Count; i++)
        {
            if (maps[i].Controller == ControllerKind.Keyboard && maps[i].Find(action) is { } binding)
                return binding;
        }
        return null;
    }

    /// <summary>True if a gamepad's button for the action was pressed in this frame.</summary>
    public static bool WasPadPressed(int action)
    {
        foreach (var map in InputPlayer.Maps)
        {
            if (map.Controller != ControllerKind.Joystick || map.Find(action) is not { } binding)
                continue;
            for (int i = 0; i < InputPlayer.Gamepads.Count; i++)
            {
                if (InputPlayer.Gamepads[i].WasPressed(binding.Pad - PadInput.South + PadButton.South))
                    return true;
            }
        }
        return false;
    }

    public SceneObject? CurrentSelectedObject => Focus.Selected;

    public void SetSelectedObject(SceneObject? inObject) => Focus.Select(inObject);

    public override void MUpdate()
    {
        base.MUpdate();
        SwitchMaps();
        ControlHint.NoteDevice();
        if (Mouse.WasPressed(MouseButton.Right))
            _rightPressedAt = Clock.RealTime;
        var selected = Focus.Selected;
        if (ReferenceEquals(selected, _previousSelectedObject))
            return;
        var previous = _previousSelectedObject.OrNull();
        _previousSelectedObject = selected;
        CoreMessageManager.SendMessage(new SelectedGameObjectChangedMesage(previous, selected));
    }
}
