using Kx.Waiters;

/// <summary>The owner of a home furnishes it here. The panel at the left lists the furniture, the strip above has the tools.</summary>
public partial class UI_Window_SanctuaryDecorate : FullScreenWindow, IResizeHandler
{
    private const float SlideSeconds = 0.25f, FadeSeconds = 0.15f;
    private const float PanelWidth = 480;
    private const float HiddenPanelX = -485;
    private const int FramesBeforeSlide = 3;
    private const int LightsTab = 6, LooksTab = 7;

    private static readonly string[] _tabNames =
    [
        LocalizationDefDefines.DECORATE_ALL, LocalizationDefDefines.DECORATE_WALLSANDFLOORS, LocalizationDefDefines.DECORATE_FURNITURE,
        LocalizationDefDefines.DECORATE_DECOR, LocalizationDefDefines.DECORATE_LIGHTING, LocalizationDefDefines.DECORATE_MISC,
        LocalizationDefDefines.DECORATE_LIGHTSETTINGS, LocalizationDefDefines.DECORATE_LOOKS,
    ];

    // The pages of the panel.
    [Authored] private AlphaGroup _furnitureListPanel;
    [Authored] private AlphaGroup _lightSettingsPanel;
    [Authored] private AlphaGroup _favoriteLooksPanel;

    [Authored] private Rect _sidePanel;

    /// <summary>Everything in the side panel except for its handle.</summary>
    [Authored] private AlphaGroup _sidePanelRows;
    [Authored] private Rect _controlPanel;
    [Authored] private KxTextLabel _categoryText;
    [Authored] private UI_LazyItemList_SanctuaryDecoration _itemList;
    [Authored] private UI_TabGroup _filterTabGroup;
    [Authored] private TamselButton _dayNightToggle;

    /// <summary>The edge of the side panel. It doesn't slide with the panel, but fades.</summary>
    [Authored] private KxImage? _shardImage;

    private bool _sidePanelIsOn = true;

    private static SanctuaryController? Controller => SanctuaryController.instance;

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => CoreMessageManager.AddStaticListener<SanctuaryExitMessage>(static _ => CloseWindow());

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_SanctuaryDecorate>(static window => window.Setup());

    public static void QueueWindow() =>
        CoreWindowManager.QueueWindow<UI_Window_SanctuaryDecorate>(CoreWindowManager.QueuePriority.Lowest, static window => window.Setup());

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SanctuaryDecorate>();

    public void Setup() { }

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<SanctuaryIndoorRoomMessage>(_ => RefreshRoom());
        this.Listen<SanctuaryCameraRotateMessage>(OnCameraRotate);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        Controller.OrNull()?.Decorate(true);
        // Other features put their pages here. Without one, there is no tab for it.
        _filterTabGroup.Tabs[LooksTab].button.SceneObject.SetActive(_favoriteLooksPanel.SceneObject.ChildCount > 0);
        _filterTabGroup.Setup(0, OnFilterChanged);
        _dayNightToggle.IsOn = Controller.OrNull()?.currentTime == SanctuaryController.ETime.Day;
        SetInteriorMode(Controller.OrNull() is { isInterior: true });
        _roomName.Limit = SanctuaryLimits.LongestName;
        RefreshRoomName();
        _cameraResetBtn.Interactable = false;
        Objects.First<UI_Sanctuary>().OrNull()?.Enabled = false;
        WaitController.DoAfterFrames(FramesBeforeSlide, SlideSidePanel).SetID(this);
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        WaitController.CancelWaitersWithID(this);
        Controller.OrNull()?.OnCloseDecorateWindow();
        MoveView(0, FadeSeconds);
    }

    private void OnFilterChanged(int inIndex)
    {
        if (inIndex < 0 || inIndex >= _tabNames.Length)
        {
            Dbg.LogError($"The decorate window has no tab {inIndex}");
            return;
        }
        _categoryText.Text = LocalizationChartData.GetString(_tabNames[inIndex]);
        if (inIndex < LightsTab)
            _itemList.CategoryIndex = inIndex;
        _furnitureListPanel.SceneObject.SetActive(inIndex < LightsTab);
        _lightSettingsPanel.SceneObject.SetActive(inIndex == LightsTab);
        _favoriteLooksPanel.SceneObject.SetActive(inIndex == LooksTab);
    }

    [Callable]
    public void SetSearch(string inText) => _itemList.CurrentSearchString = inText;

    [Callable]
    public void SetOrder(int method) => _itemList.CurrentSortMethod = method;

    [Callable]
    public void BtnClicked_ToggleSidePanel()
    {
        _sidePanelIsOn = !_sidePanelIsOn;
        SlideSidePanel();
    }

    /// <summary>Moves the panel in or out, and the tools and the view of the world with it.</summary>
    private void SlideSidePanel()
    {
        // Keys must not select what is outside the screen.
        _sidePanelRows.Interactable = _sidePanelIsOn;
        _sidePanel.TweenAnchoredX(_sidePanelIsOn ? 0 : HiddenPanelX, SlideSeconds);
        _controlPanel.TweenSizeOffset(new Vector2(_sidePanelIsOn ? -500 : -20, 0), SlideSeconds);
        _controlPanel.TweenAnchoredX(_sidePanelIsOn ? 250 : 10, SlideSeconds);
        _shardImage.OrNull()?.TweenAlpha(_sidePanelIsOn ? 1 : 0, FadeSeconds);
        MoveView(_sidePanelIsOn ? PanelWidth / Rect.Width : 0, SlideSeconds);
    }

    /// <summary>The game's window has a new size, so the panel covers another share of it.</summary>
    void IResizeHandler.OnResized()
    {
        if (_sidePanelIsOn && PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is { Viewport.Min.X: > 0 })
            MoveView(PanelWidth / Rect.Width, 0);
    }

    /// <param name="left">The share of the screen that the view leaves free at the left.</param>
    private static void MoveView(float left, float seconds)
    {
        if (PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is not { } camera)
            return;
        Tweens.Kill(camera);
        if (seconds > 0)
            Tweens.To(camera, static it => it.Viewport.Min.X, ShowFrom, left, seconds);
        else
            ShowFrom(camera, left);

        static void ShowFrom(Camera it, float x) => it.Viewport = new Area(new Vector2(x, 0), Vector2.One);
    }

    /// <summary>Opens the furniture shop in front of this window.</summary>
    [Callable]
    public void BtnClicked_Shop() => CoreWindowManager.OpenWindow<UI_Window_Shop_Furniture>(shop =>
    {
        shop.Setup(null);
        Hide();
        MoveView(0, 0);
        shop.OnCloseCompleteEvent.Add(_ =>
        {
            // A journey closes both windows, this one first.
            if (!this.Exists() || !IsOpenOrOpening)
                return;
            Show();
            SlideSidePanel();
        });
    });

    [Callable]
    public void BtnClicked_RemoveAllDecorations() => UI_Window_YesNoPopup.QueueWindow(
        LocalizationChartData.GetString(LocalizationDefDefines.DECORATE_CLEARTITLE),
        LocalizationChartData.GetString(LocalizationDefDefines.DECORATE_CLEAR),
        inResponseCallback: static isSure =>
        {
            if (isSure)
                Controller.OrNull()?.RemoveAllSanctuaryObjectsInRoom();
        }, prefersNo: true);

    /// <summary>Takes back all changes since the owner began to decorate.</summary>
    [Callable]
    public void BtnClicked_Undo() => UI_Window_YesNoPopup.QueueWindow(
        LocalizationChartData.GetString(LocalizationDefDefines.DECORATE_UNDOTITLE),
        LocalizationChartData.GetString(LocalizationDefDefines.DECORATE_UNDOTEXT),
        inResponseCallback: static isSure =>
        {
            if (isSure)
                Controller.OrNull()?.UndoChanges();
        }, prefersNo: true);

    [Callable]
    public void BtnClicked_SaveLook() => UI_Window_SaveSanctuaryLook.OpenForMyHome();
}
