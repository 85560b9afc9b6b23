using System.Runtime.CompilerServices;

// The servers of the current tier, and the addresses of the content on them. All base addresses end with a slash.
public abstract partial class CoreGlobalSettingsManager
{
    public ServerEnvironment? currentServerEnvironment;
    public ServerEnvironment[] serverEnvironments = [];

    /// <summary>True if charts and bundles are stored on the content server under names that hold their hash.</summary>
    public bool ChartsAndBundlesHashed => IsStageMode || IsProdMode;

    // Each game overrides the following addresses.
    public virtual string DataServerProject => "Tamsel_Dev";

    /// <summary>The services with which developers change definitions. They belong to the local server.</summary>
    public virtual string AuthoringBaseURL => Tamsel.Protocol.ServerAddress.Current?.WebURL ?? "";

    /// <summary>Completes the addresses of developers who only type their name.</summary>
    public virtual string AuthoringMailDomain => "tamsel.example";
    public virtual string ProjectSVNURL => NotOverridden();
    public virtual string DevBaseURL => NotOverridden();
    public virtual string ProdBaseURL => NotOverridden();
    public virtual string StageBaseURL => NotOverridden();
    public virtual string ProdAlternateBaseURL => NotOverridden();
    public virtual string StageAlternateBaseURL => NotOverridden();
    public virtual string DevSharedBaseURL => NotOverridden();
    public virtual string StageSharedBaseURL => NotOverridden();
    public virtual string SharedBaseURL => NotOverridden();

    public virtual string? ProjectDefine
    {
        get
        {
            Dbg.LogError("Project Define not overridden!");
            return null;
        }
    }

    protected static string NotOverridden([CallerMemberName] string property = "")
    {
        ErrorPopup.OpenPopupWithText($"{property} Needs to be overridden in GlobalSettingsManager");
        return "-1";
    }

    [NotYetUsed("For builds that can choose among several servers.")]
    public string GetDevCDNBaseURL() => DevBaseURL;

    [NotYetUsed("For builds that can choose among several servers.")]
    public string GetStageCDNBaseURL() => StageBaseURL;

    [NotYetUsed("For builds that can choose among several servers.")]
    public string GetProdCDNBaseURL() => ProdBaseURL;

    public string GetCDNBaseURL() => IsStageMode ? StageBaseURL : IsProdMode ? ProdBaseURL : DevBaseURL;

    public string GetSharedBaseURL() => IsStageMode ? StageSharedBaseURL : IsProdMode ? SharedBaseURL : DevSharedBaseURL;

    public string GetNetworkChartURL() => $"{GetCDNBaseURL()}{currentBuild}/charts/";

    public string GetNetworkAssetBundleURL() => $"{GetCDNBaseURL()}{currentBuild}/assetBundles/{PlatformName}/";

    /// <summary>The two slashes before "Bundles" are meant: the content servers expect them.</summary>
    public string GetNetworkHashedAssetBundleURL() => $"{GetCDNBaseURL()}/Bundles/{PlatformName}/";

    private static string PlatformName => CorePlatformManager.GetSimplePlatformFromRunTime().ToString().ToLowerInvariant();

    /// <summary>Finds an environment by its name, ignoring upper and lower case.</summary>
    [NotYetUsed("For builds that can choose among several servers.")]
    public ServerEnvironment? GetServerEnvironmentByName(string name) =>
        Array.Find(serverEnvironments, environment => environment.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    [NotYetUsed("For builds that can choose among several servers.")]
    public void SetServerEnvironmentByName(string name) =>
        currentServerEnvironment = GetServerEnvironmentByName(name).OrNull() ?? currentServerEnvironment;
}
