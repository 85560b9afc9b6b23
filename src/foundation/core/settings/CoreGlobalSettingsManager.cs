using System.Globalization;

/// <summary>What the whole client reads at run time: version, server tier, language, quality, modes of the content.</summary>
public abstract partial class CoreGlobalSettingsManager : CoreManagerBase<CoreGlobalSettingsManager>
{
    /// <summary>The client's version, which the server may refuse.</summary>
    public string version = "1.0";

    /// <summary>Part of the addresses of charts and bundles.</summary>
    public string currentBuild = "Dev";
    public string currentBuildNumber = "0";

    /// <summary>The quality tier; the platform manager sets it when it starts.</summary>
    public DeviceQualityLevel quality = DeviceQualityLevel.High;
    public AudioQualityLevel audioQuality = AudioQualityLevel.High;

    /// <summary>Languages that the system's language may select.</summary>
    public List<Language> supportedLanguages = [Language.English];

    /// <summary>Definitions come from the local copy only.</summary>
    public bool chartForceOfflineMode;
    public List<string> chartForceOfflineChartNames = [];

    /// <summary>The game may start without a connection.</summary>
    public bool chartAllowOfflineMode;

    public BundleManagerMode bundleMode = BundleManagerMode.DownloadBundles;

    /// <summary>Texts that nobody has given an id are marked.</summary>
    public bool showUnlocalizedLabels;

    /// <summary>Connection tests answer no.</summary>
    public bool airplaneMode;

    public ServerTier serverTier = ServerTier.DEV;

    private static Language? _language;
    private static string? _clientID;

    /// <summary>The tier of the settings that were initialised last.</summary>
    public static ServerTier ServerTier { get; private set; } = ServerTier.DEV;

    public bool IsProdMode => serverTier == ServerTier.PROD;
    public bool IsStageMode => serverTier == ServerTier.STAGE;
    public bool IsDevMode => currentBuild == "Dev";

    /// <summary>The scene that the splash hands over to.</summary>
    public virtual string PostSplashScene => "Main";

    /// <summary>Eight digits that name this run of the program.</summary>
    public static string ClientID => _clientID ??= Guid.NewGuid().ToString()[..8];

    // --- Life ---------------------------------------------------------------------------------------------------

    public override void Init()
    {
        if (SplashCore.instance.Exists())
            Dbg.ReleaseLog($"**** VERSION: {(IsProdMode ? "" : $"{serverTier} ")}{version} ({currentBuildNumber})");
        ServerTier = serverTier;
        SetSafeSettingsForCurrentPlatform();
        SetReleaseSettings();
        SetNumberFormat();
    }

    public void SetSafeSettingsForCurrentPlatform()
    {
        if (bundleMode != BundleManagerMode.LocalFiles)
            return;
        LogError($"Invalid bundleMode {bundleMode} for non editor platform, changing to network");
        bundleMode = BundleManagerMode.DownloadBundles;
    }

    protected virtual void SetReleaseSettings() { }

    /// <summary>Numbers are written and read with a point on every device, on all threads.</summary>
    private static void SetNumberFormat()
    {
        var culture = (CultureInfo)CultureInfo.CurrentCulture.Clone();
        culture.NumberFormat.NumberDecimalSeparator = ".";
        culture.NumberFormat.NumberGroupSeparator = ",";
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = culture;
    }

    protected override void OnQuit() => CoreLocalSaveManager.instance.Save(true);

    // --- Language -----------------------------------------------------------------------------------------------

    /// <summary>The player's language: the chosen one, else the system's if the game speaks it, else English.</summary>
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

    /// <summary>Texts that are put together from parts need the other order.</summary>
    public bool IsLanguageReversed => language is Language.French or Language.Portuguese or Language.Spanish;
}
