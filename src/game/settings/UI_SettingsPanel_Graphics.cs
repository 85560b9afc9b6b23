/// <summary>Settings for graphics. They are applied when the settings window closes.</summary>
public class UI_SettingsPanel_Graphics : BehaviourBase
{
    [Authored] private UI_SettingsControl_ScreenMode _screenMode;
    [Authored] private UI_SettingsControl_GraphicsQuality _quality;
    [Authored] private UI_SettingsControl_AntiAliasing _antiAliasing;
    [Authored] private KxTextLabel _resolutionText;
    [Authored] private Button _resolutionDown;
    [Authored] private Button _resolutionUp;

    /// <summary>Null while the player hasn't chosen a size here. Then the window keeps its own, which changes when its edges are dragged.</summary>
    private Resolution? _chosen;

    private (int Width, int Height, bool IsFullscreen) _window;

    /// <summary>The panel that the player has opened. Null if there is nothing to apply.</summary>
    public static UI_SettingsPanel_Graphics? instance { get; private set; }

    private Resolution Selected => _chosen ?? ResolutionChecker.Resolution;

    protected override void OnStart()
    {
        // The list may be older than the limits for sizes, or come from another display.
        ResolutionChecker.RefreshResolutions();
        ResolutionChecker.TakeFromWindow();
        instance = this;
        Refresh();
    }

    /// <summary>Shows the window's own size and mode, which can change while the panel is open.</summary>
    protected override void OnUpdate()
    {
        var window = (Screen.PixelWidth, Screen.PixelHeight, Screen.IsFullScreen);
        if (window == _window)
            return;
        _window = window;
        ResolutionChecker.TakeFromWindow();
        _screenMode.Refresh();
        Refresh();
    }

    protected override void OnDestroy()
    {
        if (instance == this)
            instance = null;
    }

    public void Apply()
    {
        ResolutionChecker.AntiAliasing = _antiAliasing.Value;
        ResolutionChecker.TakeFromWindow();
        ResolutionChecker.ConfirmAndApplyResolutionSettings(Selected, _screenMode.IsFullscreen, _quality.Value);
    }

    private void Refresh()
    {
        if (CorePlatformManager.IsMobilePlatform())
            return;
        // Full screen always has the size of the display.
        _resolutionText.Text = ResolutionChecker.ResolutionText(_screenMode.IsFullscreen ? Screen.Resolution : Selected);
        _resolutionDown.Interactable = Next(-1) is not null;
        _resolutionUp.Interactable = Next(1) is not null;
    }

    [Callable]
    public void BtnClicked_ScreenModePrevious() => ChangeScreenMode(_screenMode.BtnClicked_Previous);

    [Callable]
    public void BtnClicked_ScreenModeNext() => ChangeScreenMode(_screenMode.BtnClicked_Next);

    private void ChangeScreenMode(Action change)
    {
        change();
        // The size of the display leaves no room for the frame of a window.
        if (!_screenMode.IsFullscreen && !ResolutionChecker.FitsAsWindow(Selected))
            _chosen = Next(-1) ?? _chosen;
        Refresh();
    }

    [Callable]
    public void BtnClicked_ResolutionDown() => Select(Next(-1));

    [Callable]
    public void BtnClicked_ResolutionUp() => Select(Next(1));

    private void Select(Resolution? resolution)
    {
        _chosen = resolution ?? _chosen;
        Refresh();
    }

    /// <summary>The next smaller or larger size for a window. Null if there is none, or if the game is in full screen.</summary>
    private Resolution? Next(int direction)
    {
        if (_screenMode.IsFullscreen)
            return null;
        var sizes = ResolutionChecker.OrderedResolutions.Where(ResolutionChecker.FitsAsWindow);
        int current = Selected.Width * Selected.Height;
        var further = sizes.Where(size => (size.Width * size.Height).CompareTo(current) == direction).ToList();
        return further.Count == 0 ? null : direction > 0 ? further.MinBy(Area) : further.MaxBy(Area);

        static int Area(Resolution size) => size.Width * size.Height;
    }
}
