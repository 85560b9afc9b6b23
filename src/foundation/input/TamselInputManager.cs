using Kx.Waiters;

/// <summary>
/// Turns devices into the game's actions. Whoever wants an action registers for it; the latest to do so gets it. Categories
/// of actions are switched off while somebody has asked for that.
/// </summary>
public partial class TamselInputManager : SingletonManagerBase<TamselInputManager>
{
    private static ActionPlayer? _inputPlayer;

    /// <summary>Which keys, buttons and sticks steer which action.</summary>
    [Authored] private ActionSetup _setup;

    private readonly Dictionary<int, List<Action>> _registeredActions = [];
    private SceneObject? _previousSelectedObject;

    /// <summary>The person at this machine.</summary>
    public static ActionPlayer InputPlayer => _inputPlayer ??= ActionInput.Player((int)InputMapConsts.Player.Player0);

    // --- Life ---------------------------------------------------------------------------------------------------

    public override void Init()
    {
        base.Init();
        _inputPlayer = null;
        ActionInput.Use(_setup);
        InputPlayer.ActionPressed += OnActionPressed;
        if (!CorePlatformManager.IsMobilePlatform())
            InputPlayer.EnableMaps((int)InputMapConsts.Category.Gameplay, true, ControllerKind.Mouse);
        CoreMessageManager.AddListener<DisableGameplayActionCategoryMessage>(OnDisableGameplay);
        CoreMessageManager.AddListener<DisableUIActionCategoryMessage>(OnDisableUI);
        CoreMessageManager.AddListener<SetControlsEnabledCommand>(OnSetControlsEnabled);
    }

    public override void Deinit()
    {
        base.Deinit();
        InputPlayer.ActionPressed -= OnActionPressed;
        Focus.TakesKeys = true;
        CoreMessageManager.RemoveListener<DisableGameplayActionCategoryMessage>(OnDisableGameplay);
        CoreMessageManager.RemoveListener<DisableUIActionCategoryMessage>(OnDisableUI);
        CoreMessageManager.RemoveListener<SetControlsEnabledCommand>(OnSetControlsEnabled);
    }

    // --- Actions ------------------------------------------------------------------------------------------------

    /// <summary>From now on this is called for the action, until it is unregistered or somebody else registers.</summary>
    public void RegisterAction(int inActionId, Action inAction)
    {
        if (!_registeredActions.TryGetValue(inActionId, out var actions))
            _registeredActions[inActionId] = actions = [];
        actions.Add(inAction);
    }

    public void UnregisterAction(int inActionId, Action inAction)
    {
        if (_registeredActions.TryGetValue(inActionId, out var actions))
            actions.Remove(inAction);
    }

    private void OnActionPressed(int action)
    {
        if (!_registeredActions.TryGetValue(action, out var actions) || actions.Count == 0)
            return;
        actions[^1]();
        if (action == InputMapConsts.UIBack)
            BackButtonHandler.MarkAsAnswered();
    }

    // --- The selected element -----------------------------------------------------------------------------------

    public SceneObject? CurrentSelectedObject => Focus.Selected;

    public void SetSelectedObject(SceneObject? inObject) => Focus.Select(inObject);

    public override void MUpdate()
    {
        base.MUpdate();
        var selected = Focus.Selected;
        if (ReferenceEquals(selected, _previousSelectedObject))
            return;
        var previous = _previousSelectedObject.OrNull();
        _previousSelectedObject = selected;
        CoreMessageManager.SendMessage(new SelectedGameObjectChangedMesage(previous, selected));
    }
}
