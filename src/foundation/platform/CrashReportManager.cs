/*
 * Keeps a single crash-report client running for the whole process and hands it the service's
 * address as the game updates. MStart builds the client from the global settings, and MUpdate then
 * lets it queue new errors and send the waiting reports. The address is worked out anew on each
 * update, so it follows a change of server environment, while the other settings stay as they were
 * when the client was built.
 */
using FilePath = System.IO.Path;

/// <summary>Starts the crash reports, once in each run of the game. The global settings say what is reported.</summary>
public class CrashReportManager : SingletonManagerBase<CrashReportManager>
{
    /// <summary>Where reports go if the global settings name no address. Empty for the game's own server.</summary>
    [Authored] private string _defaultServerUrl = "";

    /// <summary>
    /// Static, so a later manager instance finds the same client. A second enabled client would
    /// also subscribe to unhandled exceptions, and each crash would be stored twice.
    /// </summary>
    private static CrashReportClient? _crashReportClient;

    /// <summary>The game's own server, and its address for reports. Kept, because each frame asks for it.</summary>
    private (string? Server, string Address) _own;

    private string Address
    {
        get
        {
            string address = GlobalChartData.GetStringWithDefID(GlobalDefDefines.CRASHREPORT_SERVERURL, _defaultServerUrl);
            var environment = GlobalSettingsManager.instance.OrNull()?.currentServerEnvironment;
            // A configured address wins over the environment's. With neither, the empty result
            // makes the client hold its reports back, though it still queues them.
            if (address.Length > 0 || !environment.Exists())
                return address;
            // Builds the text only when the host differs from the remembered one, so a switch of
            // environment takes effect on the next read.
            if (_own.Server != environment.webAPIHost)
                _own = (environment.webAPIHost, $"{environment.webAPIHost}/crashes");
            return _own.Address;
        }
    }

    /// <summary>
    /// GlobalSettingsManager must exist at the first start, or this throws. Later starts skip the
    /// whole right side, so settings and attributes aren't read again.
    /// </summary>
    public override void MStart() => _crashReportClient ??= new CrashReportClient(ReadSettings(), new Dictionary<string, string>
    {
        ["environment"] = GlobalSettingsManager.instance!.currentBuild, ["version"] = GlobalSettingsManager.instance.version,
    });

    /// <summary>
    /// While updates are skipped, survived errors wait in the client, which drops further ones once
    /// 100 are waiting.
    /// </summary>
    public override void MUpdate()
    {
        // After a reset, the settings that name the address load anew.
        if (!GameLoop.IsQuitting && GlobalChartData.instance.Exists())
            _crashReportClient?.Update(Address);
    }

    /// <summary>
    /// Sampling falls back to 0.01 here, about one survived error in a hundred, not to the record's
    /// own 1. The size limit is rounded to whole megabytes, so 0.4 becomes 0, and storing a report
    /// then deletes the older ones. The filter is a sum of flags: 6 leaves out Exception (2) and
    /// UnhandledException (4).
    /// </summary>
    private static CrashReportSettings ReadSettings() => new()
    {
        IsEnabled = GlobalChartData.GetBoolWithDefID(GlobalDefDefines.CRASHREPORT_ENABLED, true),
        HasStore = GlobalChartData.GetBoolWithDefID(GlobalDefDefines.CRASHREPORT_CREATEDATABASE, true),
        StoreFolder = FilePath.Combine(PersistentDataPathUtil.PersistentDataPath ?? Folders.Temporary, "CrashReports", "localdb"),
        MostStored = GlobalChartData.GetIntWithDefID(GlobalDefDefines.CRASHREPORT_MAXRECORDCOUNT, 30),
        MostStoredMegabytes = (long)MathF.Round(GlobalChartData.GetFloatWithDefID(GlobalDefDefines.CRASHREPORT_MAXDATABASESIZE, 5)),
        Sampling = GlobalChartData.GetFloatWithDefID(GlobalDefDefines.CRASHREPORT_SAMPLING, 0.01f),
        ReportsPerMinute = GlobalChartData.GetIntWithDefID(GlobalDefDefines.CRASHREPORT_REPORTPERMINUTE, 30),
        SendsStored = GlobalChartData.GetBoolWithDefID(GlobalDefDefines.CRASHREPORT_AUTOSENDMODE, true),
        SendsFormerCrashes = GlobalChartData.GetBoolWithDefID(GlobalDefDefines.CRASHREPORT_SENDUNHANDLEDGAMECRASHESONGAMESTARTUP, true),
        HasStatistics = GlobalChartData.GetBoolWithDefID(GlobalDefDefines.CRASHREPORT_PERFORMANCESTATISTICS),
        RetrySeconds = GlobalChartData.GetIntWithDefID(GlobalDefDefines.CRASHREPORT_RETRYINTERVAL, 60),
        MostRetries = GlobalChartData.GetIntWithDefID(GlobalDefDefines.CRASHREPORT_RETRYLIMIT, 3),
        ReportsSurvived = GlobalChartData.GetBoolWithDefID(GlobalDefDefines.CRASHREPORT_HANDLEUNHANDLEDEXCEPTIONS),
        LeftOut = (CrashReportKinds)GlobalChartData.GetIntWithDefID(GlobalDefDefines.CRASHREPORT_REPORTFILTERTYPE),
        Deduplication = (CrashDeduplication)GlobalChartData.GetIntWithDefID(GlobalDefDefines.CRASHREPORT_DEDUPLICATIONSTRATEGY, 1),
    };
}
