/// <summary>Knows what device the client runs on and how much work it is asked to do.</summary>
public partial class CorePlatformManager : CoreManagerBase<CorePlatformManager>
{
    /// <summary>What the screen was before any tier changed it; empty before the first start.</summary>
    public static Vector2 DeviceResolution { get; private set; }

    public override void Init()
    {
        if (DeviceResolution == Vector2.Zero)
            DeviceResolution = new Vector2(Screen.PixelWidth, Screen.PixelHeight);
        InitQualityLevel();
    }

    // --- The platform -------------------------------------------------------------------------------------------

    public static string[] SimplePlatformNames { get; } = [.. Enum.GetNames<SimplePlatform>().Select(name => name.ToLowerInvariant())];

    public static bool IsMobilePlatform() => OperatingSystem.IsAndroid() || OperatingSystem.IsIOS();

    /// <summary>A small screen, by the reference height of the interface.</summary>
    public static bool IsPhone() => CoreSharedUtils.rootResolution < 1500;

    public static bool IsLowMemoryDevice => true;

    /// <summary>Linux takes the content that is made for Windows: there is one set for all desktops.</summary>
    public static SimplePlatform GetSimplePlatformFromRunTime()
    {
        if (OperatingSystem.IsWindows() || OperatingSystem.IsLinux())
            return SimplePlatform.WIN32;
        if (OperatingSystem.IsMacOS())
            return SimplePlatform.OSX;
        if (OperatingSystem.IsIOS())
            return SimplePlatform.iOS;
        if (OperatingSystem.IsAndroid())
            return SimplePlatform.Android;
        if (OperatingSystem.IsBrowser())
            return SimplePlatform.WEBGL;
        Dbg.LogError($"Application.platform: {Environment.OSVersion.Platform} not supported per case");
        return SimplePlatform.Unknown;
    }
}
