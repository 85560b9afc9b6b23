/// <summary>The app root of the splash scene: it starts what the game needs to know whether it may start at all.</summary>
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
