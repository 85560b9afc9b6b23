/// <summary>The app root of the splash scene. It starts the managers that check whether the game may start.</summary>
public class SplashCore : CoreBase<SplashCore>
{
    public MessageManager? messageManager;
    public CoreLoadingManager? loadingManager;
    public GlobalSettingsManager? globalSettingsManager;
    public PlatformManager? platformManager;
    public ChartDataManager? chartDataManager;
    public CoreSplashManager? splashManager;

    protected override bool DestroyOnLoad => true;
}
