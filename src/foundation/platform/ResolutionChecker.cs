/// <summary>The player's choice of resolution and full screen, and the list of resolutions to choose from.</summary>
public static class ResolutionChecker
{
    private const string FullScreenPreference = "StandaloneIsFullscreenSetting";
    private const string ResolutionPreference = "StandaloneResolutionSetting";
    private const string AntiAliasingPreference = "StandaloneAntiAliasingSetting";

    /// <summary>Limits the first choice of resolution to 1366 × 768, which suits most screens.</summary>
    private const int MaxFirstChoicePixels = 1366 * 768;

    /// <summary>Sizes for a window, beside those that the display can switch to.</summary>
    private static readonly (int Width, int Height)[] _windowSizes = [(1024, 768), (1280, 720), (1366, 768), (1600, 900), (1920, 1080), (2560, 1440)];

    private static int? _minWidth, _minHeight;
    private static Dictionary<Resolution, string>? _resolutionsNameLookup;
    private static List<Resolution>? _orderedResolutions;

    public static bool IsFullscreen { get; set; }

    /// <summary>Samples per pixel that smooth the edges of things: 2, 4 or 8. 0 leaves edges as they are.</summary>
    public static int AntiAliasing
    {
        get => Preferences.GetInt(AntiAliasingPreference, 0);
        set
        {
            if (value == AntiAliasing)
                return;
            Preferences.Set(AntiAliasingPreference, value);
            Preferences.Save();
            ApplyAntiAliasing();
        }
    }

    /// <summary>The chosen resolution. Like all in the list, it has no refresh rate.</summary>
    public static Resolution Resolution { get; set; }

    public static DeviceQualityLevel QualityLevel => CorePlatformManager.DeviceQuality;

    private static int MinWidth => Minimum(ref _minWidth, GlobalDefDefines.SETTINGS_MINIMUMSCREENWIDTH);
    private static int MinHeight => Minimum(ref _minHeight, GlobalDefDefines.SETTINGS_MINIMUMSCREENHEIGHT);

    /// <summary>Reads a limit from the global settings, once they are loaded. 0 before that.</summary>
    private static int Minimum(ref int? known, string defId)
    {
        if (known is null && GlobalChartData.instance.Exists())
            known = GlobalChartData.GetIntWithDefID(defId);
        return known ?? 0;
    }

    [CoreResetTarget]
    public static void Init()
    {
        _minWidth = _minHeight = null;
        _resolutionsNameLookup = null;
        _orderedResolutions = null;
    }

    public static bool CanSetResolution => Screen.Resolutions.Count > 0;

    /// <summary>Whether the player has ever chosen a size for the window. It counts more than the limits of the quality levels.</summary>
    public static bool HasChoice => Preferences.Has(ResolutionPreference);

    public static IReadOnlyDictionary<Resolution, string> ResolutionsNameLookup
    {
        get
        {
            if (_resolutionsNameLookup is null)
                RefreshResolutions();
            return _resolutionsNameLookup!;
        }
    }

    /// <summary>The resolutions to choose from, sorted by width, then by height.</summary>
    public static IReadOnlyList<Resolution> OrderedResolutions
    {
        get
        {
            if (_orderedResolutions is null)
                RefreshResolutions();
            return _orderedResolutions!;
        }
    }

    public static void RefreshResolutions()
    {
        var found = new Dictionary<Resolution, string>();
        foreach (var one in Screen.Resolutions)
        {
            if (one.Width >= MinWidth && one.Height >= MinHeight)
                Add(one);
        }
        if (found.Count == 0 && CanSetResolution)
            Add(Screen.Resolutions[0]);
        foreach (var (width, height) in _windowSizes)
        {
            if (width >= MinWidth && height >= MinHeight && FitsAsWindow(new Resolution(width, height, 0)))
                Add(new Resolution(width, height, 0));
        }
        _resolutionsNameLookup = found;
        _orderedResolutions = [.. found.Keys.OrderBy(one => one.Width).ThenBy(one => one.Height)];

        void Add(Resolution one) => found.TryAdd(one with { RefreshRate = 0 }, $"{one.Width}x{one.Height}");
    }

    /// <summary>Whether a window of this size leaves room for its frame on the display.</summary>
    public static bool FitsAsWindow(Resolution inResolution) =>
        inResolution.Width <= Screen.Resolution.Width && inResolution.Height < Screen.Resolution.Height;

    public static void ChangeResolutionIfUnsupported()
    {
        // Players can also give a window any size by dragging its edges. In full screen, that size is kept for later.
        bool isSupported = ResolutionsNameLookup.ContainsKey(Resolution) || Resolution.Width > 0 && FitsAsWindow(Resolution);
        if (OrderedResolutions.Count > 0 && !isSupported)
            Resolution = OrderedResolutions[^1];
    }

    public static void OnDisplaysUpdated()
    {
        RefreshResolutions();
        ChangeResolutionIfUnsupported();
    }

    public static string ScreenModeText(bool inIsFullscreen)
    {
        if (!LocalizationChartData.instance.Exists())
            return "";
        return LocalizationChartData.GetString(
            inIsFullscreen ? LocalizationDefDefines.SETTINGS_FULLSCREEN : LocalizationDefDefines.SETTINGS_WINDOWED);
    }

    public static string ResolutionText(Resolution inResolution) =>
        ResolutionsNameLookup.GetValueOrDefault(inResolution, $"{inResolution.Width}x{inResolution.Height}");

    public static string AntiAliasingText(int inAntiAliasing) =>
        inAntiAliasing == 0 ? LocalizationChartData.GetString(LocalizationDefDefines.SETTINGS_NONE) : $"{inAntiAliasing}x";

    internal static void ApplyAntiAliasing() => (DrawQuality.SmoothEdges, DrawQuality.EdgeSamples) = (AntiAliasing > 0, AntiAliasing);

    /// <summary>Loads the player's last choice. If there is none, picks a resolution that suits most screens.</summary>
    public static void LoadSettings()
    {
        IsFullscreen = Preferences.GetInt(FullScreenPreference, 1) == 1;
        RefreshResolutions();
        string[] stored = Preferences.GetText(ResolutionPreference, "").Split('x');
        if (stored.Length == 2 && int.TryParse(stored[0], out int width) && int.TryParse(stored[1], out int height)
            && (ResolutionsNameLookup.ContainsKey(new(width, height, 0))
                || width > 0 && height > 0 && FitsAsWindow(new(width, height, 0))))
        {
            Resolution = new Resolution(width, height, 0);
            return;
        }
        if (OrderedResolutions.Count > 0)
        {
            Resolution = OrderedResolutions.Where(static one => one.Width * one.Height <= MaxFirstChoicePixels)
                .DefaultIfEmpty(OrderedResolutions[^1]).MaxBy(static one => one.Width * one.Height);
        }
    }

    /// <summary>
    /// Reads the window's real state. In full screen, the size chosen for the window is kept: the window gets it back later.
    /// </summary>
    public static void TakeFromWindow()
    {
        IsFullscreen = Screen.IsFullScreen;
        if (!IsFullscreen || Resolution.Width == 0)
            Resolution = new Resolution(Screen.PixelWidth, Screen.PixelHeight, 0);
    }

    /// <summary>At the start, gives the window the resolution and mode that the player chose last time.</summary>
    public static void RestoreWindow()
    {
        if (!HasChoice || GameLoop.Options.Offscreen || GameLoop.Options.Headless)
            return;
        LoadSettings();
        if (Resolution.Width > 0)
            CoreSharedUtils.SetResolution(Resolution.Width, Resolution.Height, IsFullscreen);
    }

    public static void ApplyResolutionSettings(Resolution inResolution, bool inIsFullscreen, DeviceQualityLevel? inQualityLevel = null)
    {
        Resolution = inResolution;
        IsFullscreen = inIsFullscreen;
        OnDisplaysUpdated();
        Preferences.Set(FullScreenPreference, IsFullscreen ? 1 : 0);
        Preferences.Set(ResolutionPreference, $"{Resolution.Width}x{Resolution.Height}");
        var wanted = (Resolution.Width, Resolution.Height, IsFullscreen);
        if (Resolution.Width > 0 && wanted != (Screen.PixelWidth, Screen.PixelHeight, Screen.IsFullScreen))
            CoreSharedUtils.SetResolution(Resolution.Width, Resolution.Height, IsFullscreen);
        if (inQualityLevel is { } level)
        {
            Preferences.Set(CorePlatformManager.QualityPreference, (int)level);
            CorePlatformManager.coreInstance.OrNull()?.SetDeviceQuality(level);
        }
        Preferences.Save();
    }

    /// <summary>
    /// Applies changed settings, then asks the player to keep them. Without an answer in time, the old settings come back.
    /// </summary>
    public static void ConfirmAndApplyResolutionSettings(Resolution inResolution, bool inIsFullscreen, DeviceQualityLevel inQualityLevel)
    {
        TakeFromWindow();
        bool sameSize = (inResolution.Width, inResolution.Height) == (Resolution.Width, Resolution.Height);
        if (!sameSize && !CanSetResolution)
            (inResolution, sameSize) = (Resolution, true);
        if (sameSize && inIsFullscreen == IsFullscreen && inQualityLevel == QualityLevel)
            return;
        var (oldResolution, oldFullscreen, oldLevel) = (Resolution, IsFullscreen, QualityLevel);
        ApplyResolutionSettings(inResolution, inIsFullscreen, inQualityLevel);
        UI_Window_ConfirmGraphicsSettings.OpenWindow(oldResolution, oldFullscreen, oldLevel);
    }
}
