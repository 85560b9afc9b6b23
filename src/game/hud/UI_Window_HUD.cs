/// <summary>
/// What stays on the screen while the player walks the world: the buttons of the large windows, what can be done here, the
/// name of the place; it also hosts the minimap and the windows for friends and for the player's home.
/// </summary>
public partial class UI_Window_HUD : UI_Window
{
    [Authored] private KxTextLabel? _labelLevelName;
    [Authored] private Canvas _minimapCanvas;
    [Authored] private Canvas _socialCanvas;
    [Authored] private Canvas _sanctuaryHUD;

    /// <summary>Seen on desktops only.</summary>
    [Authored] private SceneObject _groupStandalone;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_HUD>(hud => hud.Setup());

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_HUD>(CoreWindowManager.QueuePriority.Lowest, hud => hud.Setup());

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_HUD>();

    public void Setup() { }

    // --- Life ---------------------------------------------------------------------------------------------------

    protected override void MAwake()
    {
        base.MAwake();
        _groupStandalone.SetActive(!CorePlatformManager.IsMobilePlatform());
        // The first one shows what is near; the second is for places that have more to offer.
        IconOf(1).OrNull()?.Get<UI_InteractButton>().OrNull()?.Enabled = false;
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

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        UnregisterShortcuts();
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
            Hide();
            return;
        }
        Show();
        if (InteractionManager.instance.Exists())
            InteractionManager.instance.CanInteract = true;
    }

    // --- The name of the place ----------------------------------------------------------------------------------

    protected override void OnLateUpdate()
    {
        if (!_labelLevelName.Exists())
            return;
        string? place = null;
        if (RoomManager.instance.OrNull()?.CurrentLevelDef?.levelType == ELevelType.DEN && SanctuaryController.instance.Exists())
            place = SanctuaryController.instance.sanctuaryName;
        else if (MinimapManager.instance.Exists())
            place = MinimapManager.instance.sceneName;
        if (place is null || place == _labelLevelName.Text)
            return;
        _labelLevelName.Text = place;
        // A sign without a name would point nowhere.
        _labelLevelName.SceneObject.Parent.OrNull()?.SetActive(place.Length > 0);
    }
}
