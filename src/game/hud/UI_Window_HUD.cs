/// <summary>
/// The HUD: what stays on the screen while the player explores the world. It has the buttons that open windows, the buttons for
/// interactions and the name of the place. It also contains the minimap, the friends list and the controls for the player's
/// home.
/// </summary>
public partial class UI_Window_HUD : UI_Window
{
    /// <summary>These windows would lie over one another, so opening one closes the others.</summary>
    private static readonly string[] _oneAtATime =
        [nameof(UI_Window_Social), nameof(UI_Window_ExpandedMinimap), nameof(UI_Window_AvatarActionWheel)];

    [Authored] private KxTextLabel? _labelLevelName;
    [Authored] private Canvas _minimapCanvas;
    [Authored] private Canvas _socialCanvas;
    [Authored] private Canvas _sanctuaryHUD;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_HUD>(hud => hud.Setup());

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_HUD>(CoreWindowManager.QueuePriority.Lowest, hud => hud.Setup());

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_HUD>();

    public void Setup() { }

    protected override void MAwake()
    {
        base.MAwake();
        // Only the first button offers nearby interactions by itself. Other features set the second one.
        IconOf(1).OrNull()?.Get<UI_InteractButton>().OrNull()?.Enabled = false;
        foreach (string opened in _oneAtATime)
            this.Listen<WindowOpenedMessage>(_ => CloseOthers(opened), opened);
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        CalmMoment.Update();
    }

    private static void CloseOthers(string opened)
    {
        foreach (string other in _oneAtATime)
        {
            if (other != opened)
                CoreWindowManager.CloseWindow(other);
        }
    }

    public override void OnOpen()
    {
        base.OnOpen();
        RegisterShortcuts();
        HostWindows();
        CoreMessageManager.AddListener<HideHUDCommand>(OnHideHUDCommand);
        CoreMessageManager.AddListener<ContentVisitedMessage>(UpdateNewBadges);
        if (HideHUDCommand.Hidden)
            Hide();
        CreateEnablers();
        UpdateBadgesInWorld();
    }

    public override void OnOpenComplete()
    {
        base.OnOpenComplete();
        CoreMessageManager.SendMessage(new HudOpenedMessage());
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        UnregisterShortcuts();
        LeaveButtons();
        if (UI_CanvasRoot.instance.Exists())
        {
            UI_CanvasRoot.instance.RemoveAttachWindowOverride(typeof(UI_Window_Minimap), _minimapCanvas);
            UI_CanvasRoot.instance.RemoveAttachWindowOverride(typeof(UI_Window_Social), _socialCanvas);
            UI_CanvasRoot.instance.RemoveAttachWindowOverride(typeof(UI_Window_SanctuaryHUD), _sanctuaryHUD);
        }
        CoreMessageManager.RemoveListener<HideHUDCommand>(OnHideHUDCommand);
        CoreMessageManager.RemoveListener<ContentVisitedMessage>(UpdateNewBadges);
    }

    private void HostWindows()
    {
        if (UI_CanvasRoot.instance.OrNull() is not { } root)
            return;
        root.AddAttachWindowOverride(typeof(UI_Window_Minimap), _minimapCanvas);
        root.AddAttachWindowOverride(typeof(UI_Window_Social), _socialCanvas);
        root.AddAttachWindowOverride(typeof(UI_Window_SanctuaryHUD), _sanctuaryHUD);
        if (CoreWindowManager.GetWindow<UI_Window_Minimap>().OrNull() is not { } minimap)
            return;
        root.AttachWindow<UI_Window_Minimap>(minimap);
        minimap.SceneObject.SetActive(true);
    }

    private void OnHideHUDCommand(HideHUDCommand inCommand)
    {
        if (HideHUDCommand.Hidden)
        {
            LeaveButtons();
            Hide();
            return;
        }
        Show();
        if (InteractionManager.instance.Exists())
            InteractionManager.instance.CanInteract = true;
    }

    protected override void OnLateUpdate()
    {
        CloseByKey();
        UpdateSelection();
        ShowPlaceName();
    }

    /// <summary>What the place is called in which the player is. Null until a home's owner is known.</summary>
    internal static string? PlaceName
        => RoomManager.instance.OrNull()?.CurrentLevelDef?.levelType == ELevelType.DEN && SanctuaryController.instance.Exists()
        ? SanctuaryController.instance.sanctuaryName : MinimapManager.instance.OrNull()?.sceneName;

    private void ShowPlaceName()
    {
        if (!_labelLevelName.Exists())
            return;
        string? place = PlaceName;
        if (place is null || place == _labelLevelName.Text)
            return;
        _labelLevelName.Text = place;
        // Hide the whole sign if the place has no name.
        _labelLevelName.SceneObject.Parent.OrNull()?.SetActive(place.Length > 0);
    }
}
