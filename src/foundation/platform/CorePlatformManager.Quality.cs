// The quality level of the device: how much it has to draw.
public partial class CorePlatformManager
{
    /// <summary>The name of the preference that stores the player's choice.</summary>
    public const string QualityPreference = "StandaloneDeviceQualityLevel";

    private Dictionary<DeviceQualityLevel, CoreDeviceQualitySettingsEntry>? _deviceQualitySettingsMap;
    private CoreDeviceQualitySettingsEntry? _currentDeviceQualitySettings;

    /// <summary>The current level, stored in the global settings.</summary>
    public static DeviceQualityLevel DeviceQuality
    {
        get => CoreGlobalSettingsManager.coreInstance.Exists() ? CoreGlobalSettingsManager.coreInstance.quality : DeviceQualityLevel.High;
        set
        {
            if (CoreGlobalSettingsManager.coreInstance.Exists())
                CoreGlobalSettingsManager.coreInstance.quality = value;
        }
    }

    public Dictionary<DeviceQualityLevel, CoreDeviceQualitySettingsEntry> DeviceQualitySettingsMap
    {
        get
        {
            if (_deviceQualitySettingsMap is null)
                SetDeviceQualitySettingsMap();
            return _deviceQualitySettingsMap!;
        }
        protected set => _deviceQualitySettingsMap = value;
    }

    /// <summary>The settings of the current level, or those of <see cref="DeviceQualityLevel.Low"/> if it has none.</summary>
    public CoreDeviceQualitySettingsEntry CurrentDeviceQualitySettings
    {
        get
        {
            if (_currentDeviceQualitySettings is not null)
                return _currentDeviceQualitySettings;
            Dbg.Log("Getting Quality Settings From Map");
            return _currentDeviceQualitySettings = DeviceQualitySettingsMap.TryGetValue(DeviceQuality, out var entry)
                ? entry
                : DeviceQualitySettingsMap[DeviceQualityLevel.Low];
        }
    }

    protected virtual void SetDeviceQualitySettingsMap() =>
        DeviceQualitySettingsMap = new() { [DeviceQualityLevel.Low] = new CoreDeviceQualitySettingsEntry() };

    /// <summary>Resets the settings of all levels. Changes made at run time are lost.</summary>
    public void ResetDeviceQualitySettings()
    {
        _currentDeviceQualitySettings = null;
        _deviceQualitySettingsMap = null;
    }

    /// <summary>Applies the level that the player has chosen on this device.</summary>
    public virtual void InitQualityLevel()
    {
        Dbg.Log("Initing QUality Level");
        DeviceQuality = (DeviceQualityLevel)Preferences.GetInt(QualityPreference, (int)DeviceQualityLevel.Low);
        SetDeviceQuality(DeviceQuality);
    }

    public void SetDeviceQuality(DeviceQualityLevel inQuality)
    {
        Dbg.Log($"Setting Quality Level To {inQuality}");
        bool changed = DeviceQuality != inQuality;
        DeviceQuality = inQuality;
        if (changed)
            ResetDeviceQualitySettings();

        var settings = CurrentDeviceQualitySettings;
        // Loading runs on other threads, but the main thread has to finish each asset. This limits its milliseconds per frame.
        Assets.FrameBudget = settings.EngineBackgroundLoadingPriority switch
        {
            ThreadPriority.Lowest => 2,
            ThreadPriority.BelowNormal => 3,
            ThreadPriority.Normal => 4,
            _ => 8,
        };
        // With a low battery, the next frame halves the rate again.
        IsInLowPowerMode = false;
        FramePace.TargetRate = settings.TargetFrameRate;
        FramePace.VerticalSyncs = settings.TargetVSyncCount;
        DrawQuality.Level = settings.EngineQualityLevel;
        DrawQuality.HasShadows = settings.UseShadows;
        // No level smooths edges on its own. Players can choose it.
        ResolutionChecker.ApplyAntiAliasing();
        Dbg.ReleaseLog($"Set Device Quality Level: {inQuality}");
        Dbg.ReleaseLog($"{DrawQuality.Level} {settings.EngineQualityName}");
        Dbg.ReleaseLog($"Set Frame Rate: {FramePace.TargetRate}");
        Dbg.ReleaseLog($"Set Vsync Count: {FramePace.VerticalSyncs}");

        // The size of a desktop's window is up to the player. Tests have no window, and check the limit.
        if (!ResolutionChecker.HasChoice && (IsMobileDevice || !Window.IsOpen))
            LimitResolution(settings.MaxResolution);
        if (changed)
            CoreMessageManager.SendMessage(CoreEventID.OnDeviceQualityChanged, new DeviceQualityChangedMessage(inQuality));
    }

    /// <summary>
    /// Reduces the resolution so that its shorter side fits the limit. Starts from the screen's own size each time, not from an
    /// earlier limit.
    /// </summary>
    private static void LimitResolution(int shorterSide)
    {
        int width = (int)DeviceResolution.X, height = (int)DeviceResolution.Y;
        if (shorterSide < 1 || width == 0 || height == 0 || Math.Min(width, height) <= shorterSide)
            return;
        bool isFullScreen = IsMobileDevice || Screen.IsFullScreen;
        if (width < height)
            CoreSharedUtils.SetResolution(shorterSide, (int)((float)height / width * shorterSide), isFullScreen);
        else
            CoreSharedUtils.SetResolution((int)((float)width / height * shorterSide), shorterSide, isFullScreen);
    }

    // The following switches change single effects of the current level.
    private static CoreDeviceQualitySettingsEntry? Settings => coreInstance.OrNull()?.CurrentDeviceQualitySettings;

    public static bool ToggleOcclusion
    {
        get => Settings?.UsePostProcessingOcclusion == true;
        set => Switch(settings => settings.Occlusion = value, apply: false);
    }

    public static bool ToggleBloom
    {
        get => Settings?.UsePostProcessingBloom == true;
        set => Switch(settings => settings.Bloom = value, apply: false);
    }

    public static bool ToggleShadows
    {
        get => Settings?.UseShadows == true;
        set => Switch(settings => settings.Shadows = value, apply: true);
    }

    public static bool ToggleAA
    {
        get => Settings?.UseAA == true;
        set => Switch(settings => settings.AA = value, apply: true);
    }

    private static void Switch(Action<CoreDeviceQualitySettingsEntry> change, bool apply)
    {
        if (Settings is not { } settings)
            return;
        change(settings);
        if (apply)
            coreInstance!.SetDeviceQuality(DeviceQuality);
    }
}
