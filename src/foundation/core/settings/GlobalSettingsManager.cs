using System.Runtime.CompilerServices;

/// <summary>The settings of this game.</summary>
public class GlobalSettingsManager : CoreGlobalSettingsManager
{
    private const string Project = "Tamsel/";
    private const float AverageWindow = 10;
    private const float ReportInterval = 60;

    [SetInstance] public static GlobalSettingsManager? instance;

    /// <summary>If true, a game that starts directly in a level plays without a server.</summary>
    public bool forceOfflineMode;

    /// <summary>The average over the last ten seconds; -1 until the first ten seconds have passed.</summary>
    private int _averageFPS = -1;

    // Each tier's environment says where its content is stored.
    public override string ProjectSVNURL => "https://source.tamsel.example/Tamsel/Project_Main/";
    public override string DevBaseURL => Address(ServerTier.DEV, static environment => environment.contentURL + Project);
    public override string StageBaseURL => Address(ServerTier.STAGE, static environment => environment.contentURL);
    public override string ProdBaseURL => Address(ServerTier.PROD, static environment => environment.contentURL);
    public override string DevSharedBaseURL => Address(ServerTier.DEV, static environment => environment.sharedContentURL);
    public override string StageSharedBaseURL => Address(ServerTier.STAGE, static environment => environment.sharedContentURL);
    public override string SharedBaseURL => Address(ServerTier.PROD, static environment => environment.sharedContentURL);
    public override string ProjectDefine => "TAMSEL";

    /// <summary>Takes the address from the current environment if it belongs to the tier, otherwise from the first one that does.</summary>
    private string Address(ServerTier tier, Func<TamselServerEnvironment, string> address, [CallerMemberName] string property = "")
    {
        foreach (var environment in serverEnvironments.Prepend(currentServerEnvironment))
        {
            if (environment is TamselServerEnvironment tamsel && ContentTier(tamsel.tier) == tier)
                return address(tamsel);
        }
        return NotOverridden(property);
    }

    /// <summary>Only STAGE and PROD have content of their own; all other tiers use that of DEV.</summary>
    private static ServerTier ContentTier(ServerTier tier) => tier is ServerTier.STAGE or ServerTier.PROD ? tier : ServerTier.DEV;

    /// <summary>Changes the language and updates the definition data for it.</summary>
    /// <param name="callback">Called only if the language is already the current one.</param>
    /// <returns>The running update, to wait for; null if there is nothing to update.</returns>
    public static Routine? SetLanguage(Language language, Action? callback = null)
    {
        if (!instance.Exists() || instance.language == language)
        {
            callback?.Invoke();
            return null;
        }
        instance.language = language;
        return CoreChartDataManager.coreInstance.Exists()
            ? GCR.instance.OrNull()?.StartRoutine(CoreChartDataManager.coreInstance.GetCurrentHashesAndDownloadDBsIfNeeded(false, false))
            : null;
    }

    /// <summary>The platform's code in the login message: "9" for every desktop, "2" and "3" for phones.</summary>
    public static string GetPlatformString() =>
        OperatingSystem.IsIOS() ? "2"
        : OperatingSystem.IsAndroid() ? "3"
        : OperatingSystem.IsWindows() || OperatingSystem.IsMacOS() || OperatingSystem.IsLinux() ? "9"
        : "-1";

    public override void Init()
    {
        if (InstalledContent.Folder is not null)
            (forceOfflineMode, chartForceOfflineMode, chartForceOfflineChartNames) = (true, true, InstalledContent.Databases);
        base.Init();
    }

    public override void MStart()
    {
        base.MStart();
        if (!currentServerEnvironment.Exists() || currentServerEnvironment.tier != ServerTier.PROD || currentServerEnvironment.isDebug)
            return;
        StartRoutine(SetAverageFps());
        StartRoutine(SendFpsAnalytics());
    }

    private IEnumerator SetAverageFps()
    {
        while (true)
        {
            float sum = 0;
            int count = 0;
            for (float timer = AverageWindow; timer > 0; timer -= Clock.DeltaTime)
            {
                count++;
                sum += 1 / Clock.UnscaledDeltaTime;
                yield return null;
            }
            _averageFPS = (int)MathF.Round(sum / count);
            yield return null;
        }
    }

    private IEnumerator SendFpsAnalytics()
    {
        while (true)
        {
            yield return Wait.Seconds(ReportInterval);
            var player = LocalPlayer.Current.CreatureTransform.OrNull();
            Analytics.Send("fpsData", new Dictionary<string, object?>
            {
                ["fps"] = (int)(1 / Clock.UnscaledDeltaTime),
                ["averageFps"] = _averageFPS,
                ["os"] = Device.SystemName,
                ["graphics"] = Device.GraphicsName,
                ["tamselversion"] = $"{version} [{currentBuildNumber}]",
                ["levelDefId"] = LocalPlayer.Current.Level,
                ["graphicsMemory"] = 0, // desktop drivers don't report it
                ["systemMemory"] = Device.MemoryMegabytes,
                ["playerPosition"] = player.OrNull()?.Position,
                ["playerRotation"] = player.OrNull()?.Angles,
            });
        }
    }
}
