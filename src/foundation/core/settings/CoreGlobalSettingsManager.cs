using System.Globalization;

/// <summary>Settings that the whole client reads: version, server tier, language, quality and how content is loaded.</summary>
public abstract partial class CoreGlobalSettingsManager : CoreManagerBase<CoreGlobalSettingsManager>
{
    /// <summary>The client's version. The server may refuse a client because of it.</summary>
    public string version = "1.0";

    /// <summary>Part of the addresses of charts and bundles.</summary>
    public string currentBuild = "Dev";
    public string currentBuildNumber = "0";

    /// <summary>The quality tier; the platform manager sets it when it starts.</summary>
    public DeviceQualityLevel quality = DeviceQualityLevel.High;
    public AudioQualityLevel audioQuality = AudioQualityLevel.High;

    /// <summary>The languages that the game offers. The system's language is used only if it is one of them.</summary>
    public List<Language> supportedLanguages = [Language.English];

    /// <summary>If true, definitions are read from this device only and never downloaded.</summary>
    public bool chartForceOfflineMode;
    public List<string> chartForceOfflineChartNames = [];

    /// <summary>If true, the game may start without a connection.</summary>
    public bool chartAllowOfflineMode;

    public BundleManagerMode bundleMode = BundleManagerMode.DownloadBundles;

    /// <summary>If true, labels mark texts that have no localization id.</summary>
    public bool showUnlocalizedLabels;

    /// <summary>If true, the game behaves as if the device had no connection.</summary>
    public bool airplaneMode;

    public ServerTier serverTier = ServerTier.DEV;

    private static Language? _language;
    private static string? _clientID;

    /// <summary>The server tier of the settings that were initialised last.</summary>
    public static ServerTier ServerTier { get; private set; } = ServerTier.DEV;

    public bool IsProdMode => serverTier == ServerTier.PROD;
    public bool IsStageMode => serverTier == ServerTier.STAGE;
    public bool IsDevMode => currentBuild == "Dev";

    /// <summary>The scene that follows the splash scene.</summary>
    public virtual string PostSplashScene => "Main";

    /// <summary>Eight characters that identify this run of the program.</summary>
    public static string ClientID => _clientID ??= Guid.NewGuid().ToString()[..8];

    public override void Init()
    {
        if (SplashCore.instance.Exists())
            Dbg.ReleaseLog($"**** VERSION: {(IsProdMode ? "" : $"{serverTier} ")}{version} ({currentBuildNumber})");
        ServerTier = serverTier;
        SetSafeSettingsForCurrentPlatform();
        SetReleaseSettings();
        SetFormats();
    }

    public void SetSafeSettingsForCurrentPlatform()
    {
        if (bundleMode != BundleManagerMode.LocalFiles)
            return;
        LogError($"Invalid bundleMode {bundleMode} for non editor platform, changing to network");
        bundleMode = BundleManagerMode.DownloadBundles;
    }

    protected virtual void SetReleaseSettings() { }

    /// <summary>
    /// Writes and reads numbers with a decimal point and a plain minus on all threads, whatever the device's language, and dates with the years
    /// of the common calendar. In Thailand, for example, it would be the year 2570 instead of 2027.
    /// </summary>
    private static void SetFormats()
    {
        var culture = (CultureInfo)CultureInfo.CurrentCulture.Clone();
        culture.NumberFormat.NumberDecimalSeparator = ".";
        culture.NumberFormat.NumberGroupSeparator = ",";
        culture.NumberFormat.NegativeSign = "-";
        culture.DateTimeFormat.Calendar = new GregorianCalendar();
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = culture;
    }

    protected override void OnQuit() => CoreLocalSaveManager.instance.Save(true);

    /// <summary>The player's language: the chosen one, otherwise the system's if the game offers it, otherwise English.</summary>
    public Language language
    {
        get => _language ??= SystemLanguage();
        set
        {
            if (_language == value)
                return;
            _language = value;
            Label.RefreshTexts();
            CoreMessageManager.SendMessage(CoreEventID.OnLanguageChanged, new LanaguageChangedMessage());
        }
    }

    private Language SystemLanguage()
    {
        var system = Languages.OfSystem;
        return supportedLanguages.Contains(system) && LocalizationChartData.systemLanguageToAbbreviationMap.ContainsKey(system)
            ? system
            : Language.English;
    }

    /// <summary>True for languages that need texts joined from parts in the opposite order, such as noun before adjective.</summary>
    public bool IsLanguageReversed => language is Language.French or Language.Portuguese or Language.Spanish;
}
