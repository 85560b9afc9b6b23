/// <summary>What kind of build and device the game runs on.</summary>
public static class CorePlatformUtils
{
    /// <summary>
    /// The limit itself still counts as a phone: a diagonal of 6.5 gives "phone", 6.6 gives
    /// "tablet".
    /// </summary>
    private const float PhoneDiagonal = 6.5f;
    /// <summary>
    /// Filled at the first read of DeviceType and then kept, so a later change of the screen size
    /// has no effect.
    /// </summary>
    private static string? _deviceType;
    private static string? _modelName;

    public static bool IsStandalone => IsStandaloneWindows || IsStandaloneMac || IsStandaloneLinux;
    public static bool IsStandaloneWindows => OperatingSystem.IsWindows();
    public static bool IsStandaloneMac => OperatingSystem.IsMacOS();
    public static bool IsStandaloneLinux => OperatingSystem.IsLinux();
    public static bool IsWebPlayer => OperatingSystem.IsBrowser();
    public static bool IsMobile => CorePlatformManager.IsMobilePlatform();
    public static bool IsConsole => false;

    public static bool IsEditor => false;
    /// <summary>
    /// Follows the DEBUG symbol, not DBG_OVERRIDE, which decides whether plain log lines exist.
    /// </summary>
    public static bool IsDebug => Dbg.isDebugBuild;

    // No store ships the desktop client.
    public static bool IsGooglePlay => false;
    public static bool IsSteam => false;
    public static bool IsAmazon => false;
    public static bool IsApple => false;

    public static bool AccelerometerSupported => false;
    public static bool GyroscopeSupported => false;
    /// <summary>
    /// With both sensors reported as false, the left side settles the result and the model name is
    /// not read here.
    /// </summary>
    public static bool MotionControlSupported => (AccelerometerSupported || GyroscopeSupported) && !IsChromebook;
    public static bool RotationSupported => MotionControlSupported;

    /// <summary>
    /// Finds the word anywhere in the model name, in upper or lower case.
    /// </summary>
    public static bool IsChromebook => ModelName.Contains("chromebook", StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Asks the device once and keeps the answer for later reads.
    /// </summary>
    public static string ModelName => _modelName ??= Device.Model;

    /// <summary>"phone" or "tablet", by the size of the screen; "desktop" on desktops.</summary>
    public static string DeviceType => _deviceType ??=
        IsStandalone ? "desktop" : CoreSharedUtils.ScreenDiagonal <= PhoneDiagonal ? "phone" : "tablet";
}
