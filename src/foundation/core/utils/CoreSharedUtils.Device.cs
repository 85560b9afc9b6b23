// Facts about the device and its screen.
public static partial class CoreSharedUtils
{
    private const float TabletDiagonal = 6.5f;
    private static int _rootResolution;

    /// <summary>The code for the kind of device in the login: 0 for a desktop, 1 for a phone, 2 for a tablet, otherwise -1.</summary>
    public static int GetClientDeviceType() =>
        CorePlatformManager.IsMobilePlatform() ? IsTablet() ? 2 : 1
        : CorePlatformUtils.IsStandalone ? 0
        : -1;

    public static bool IsTablet() => ScreenDiagonal >= TabletDiagonal;

    /// <summary>The diagonal of the screen in inches. Infinite if the screen does not report its dots per inch.</summary>
    internal static float ScreenDiagonal => new Vector2(Screen.PixelWidth, Screen.PixelHeight).Length() / Screen.Dpi;

    public static void SetResolution(int width, int height, bool fullscreen)
    {
        Log.Info($"SetResolution {width}x{height} : {fullscreen}");
        Screen.SetSize(width, height, fullscreen);
    }

    /// <summary>The screen height for which the interface is laid out. Read from the definitions once.</summary>
    public static int rootResolution
    {
        get
        {
            if (_rootResolution > 0)
                return _rootResolution;
            string ofThisScreen = $"RootManualHeight_Android_{Screen.PixelWidth}x{Screen.PixelHeight}";
            return _rootResolution = GlobalChartData.GetDefComponentWithDefName<GlobalDefComponent>(ofThisScreen)?.intValue
                ?? GlobalChartData.GetIntWithDefID(GlobalDefDefines.ROOTMANUALHEIGHT_STANDARDRES);
        }
    }

    /// <summary>The web page where the player can get a newer client.</summary>
    public static string GetAppUpdateURL()
    {
        string id = OperatingSystem.IsIOS() ? URLDefDefines.APPUPDATEIOS
            : OperatingSystem.IsAndroid() ? URLDefDefines.APPUPDATEGOOGLEPLAY
            : URLDefDefines.KESTRIX;
        return URLChartData.GetDefComponentWithDefID<URLDefComponent>(id, true)?.prod ?? "";
    }
}
