/// <summary>Tells the device's platform, and sets its quality level.</summary>
public partial class CorePlatformManager : CoreManagerBase<CorePlatformManager>
{
    /// <summary>The screen's resolution before a quality level changed it. Zero before the first start.</summary>
    public static Vector2 DeviceResolution { get; private set; }

    public override void Init()
    {
        if (DeviceResolution == Vector2.Zero)
            DeviceResolution = new Vector2(Screen.PixelWidth, Screen.PixelHeight);
        InitQualityLevel();
    }

    public static string[] SimplePlatformNames { get; } = [.. Enum.GetNames<SimplePlatform>().Select(name => name.ToLowerInvariant())];

    /// <summary>Lets a desktop look and behave like a phone, to try the touch controls.</summary>
    public static bool TriesTouch { get; set; }

    /// <summary>Whether the game is used like on a phone.</summary>
    public static bool IsMobilePlatform() => IsMobileDevice || TriesTouch;

    /// <summary>Whether this really is a phone or tablet.</summary>
    public static bool IsMobileDevice => OperatingSystem.IsAndroid() || OperatingSystem.IsIOS();

    /// <summary>Whether the screen is small, judged by the interface's reference height.</summary>
    [NotYetUsed("For phones.")]
    public static bool IsPhone() => CoreSharedUtils.rootResolution < 1500;

    public static bool IsLowMemoryDevice => true;

    /// <summary>The platform whose content is loaded. Linux uses the content for Windows.</summary>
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
