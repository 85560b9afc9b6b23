/// <summary>The app root of the scene that downloads whole packs of bundles before the game starts.</summary>
public class TarDownloaderCore : CoreBase<TarDownloaderCore>
{
    public LoadingManager? loadingManager;
    public GlobalSettingsManager? globalSettingsManager;
    public PlatformManager? platformManager;
    public ChartDataManager? chartDataManager;
    public CoreTarDownloaderManager? tarDownloaderManager;

    protected override bool DestroyOnLoad => true;
}
