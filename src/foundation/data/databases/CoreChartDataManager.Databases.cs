using FilePath = System.IO.Path;

// Brings the databases up to date before the game starts.
public partial class CoreChartDataManager
{
    private const string CacheFolder = "ChartCache";
    private const string OfflineHash = "offline";
    private const string NoHash = "-1";

    private static string? _chartCacheFolderPath;
    private static bool _offlineMode;

    /// <summary>Whether the charts use cached files only, because there is no internet or a setting says so.</summary>
    public static bool OfflineMode => _offlineMode;

    /// <summary>Whether a database is being downloaded.</summary>
    public static bool IsDownloading { get; private set; }

    private static string ChartBaseURL => CoreGlobalSettingsManager.coreInstance.OrNull()?.GetNetworkChartURL() ?? "";

    [NotYetUsed("For databases whose hash is a file beside them.")]
    public static string GetDatabaseHashURLForDatabaseName(string inDBName) => $"{ChartBaseURL}{inDBName}_hash.txt";

    public static string ChartCacheFolderPath
    {
        get
        {
            _chartCacheFolderPath ??= FilePath.Combine(PersistentDataPathUtil.PersistentDataPath ?? FilePath.GetTempPath(), CacheFolder);
            Directory.CreateDirectory(_chartCacheFolderPath);
            return _chartCacheFolderPath;
        }
    }

    /// <summary>Deletes all cached databases.</summary>
    public static void ClearCachedCharts()
    {
        foreach (var entry in coreInstance.Exists() ? coreInstance.DBEntries.Values.ToArray() : [])
            entry.CloseConnection();
        foreach (string file in Directory.GetFiles(ChartCacheFolderPath))
            File.Delete(file);
    }

    public override bool HasInitRoutine() => true;

    public override IEnumerator InitRoutine()
    {
        var settings = CoreGlobalSettingsManager.coreInstance;
        if (settings.Exists() && settings.chartForceOfflineMode)
        {
            foreach (var entry in DBEntries.Values)
                entry.CachedHash = OfflineHash;
            foreach (string name in settings.chartForceOfflineChartNames)
                CopyShippedDatabase(name);
        }
        yield return GetCurrentHashesAndDownloadDBsIfNeeded(true, false);
    }

    /// <summary>Copies a database that is part of the program's files into the cache, unless it is there already.</summary>
    private void CopyShippedDatabase(string name)
    {
        string file = $"{name}.{OfflineHash}.db";
        string from = FilePath.Combine(AppContext.BaseDirectory, CacheFolder, file), to = FilePath.Combine(ChartCacheFolderPath, file);
        if (InstalledContent.Folder is not null)
        {
            InstalledContent.CopyDatabase(name, to);
            return;
        }
        if (File.Exists(to))
            return;
        if (File.Exists(from))
            File.Copy(from, to);
        else
            LogError($"Unable to copy included chart {from}");
    }

    /// <summary>Asks the content server for the current version of all databases.</summary>
    /// <param name="inInitialCall">Also downloads changed databases and puts the charts into use.</param>
    /// <param name="inCheckForResetHash">Only checks whether the server wants all clients to restart.</param>
    public IEnumerator GetCurrentHashesAndDownloadDBsIfNeeded(bool inInitialCall, bool inCheckForResetHash = false)
    {
        var settings = CoreGlobalSettingsManager.coreInstance;
        bool forced = _offlineMode = settings.Exists() && settings.chartForceOfflineMode;
        if (!forced && settings.Exists() && settings.chartAllowOfflineMode)
        {
            yield return CoreSharedUtils.InternetConnected(static connected => _offlineMode = !connected);
            if (_offlineMode)
                LogError("No internet, charts are in offline mode");
        }
        foreach (var entry in DBEntries.Values.ToArray())
        {
            if (!_offlineMode)
                yield return entry.DownloadCurrentHashAndSetIt(inCheckForResetHash);
            else if (!entry.UseCachedHash(forced))
                yield break;
            if (!entry.HashIsValid || !entry.HashChanged && !inInitialCall && entry.IsDBFileCached)
                continue;
            entry.CloseConnection();
            if (!inInitialCall)
                continue;
            yield return entry.DownloadDBFileAndCacheIt();
            ClearAllCharts();
        }
        if (inInitialCall)
            SetChartObjectInstances();
    }

    public partial class DBEntry
    {
        /// <summary>Offline: uses the cached version. If there is none, the game restarts with an error.</summary>
        /// <param name="forced">A setting keeps the charts offline.</param>
        /// <returns>Whether there is a cached version.</returns>
        internal bool UseCachedHash(bool forced)
        {
            string hash = CachedHash;
            if (!forced && hash == NoHash)
            {
                manager.LogError($"Offline mode, but there is no cached hash for database {Name}. Resetting Core.");
                CoreSharedUtils.CoreReset(SplashError.NO_INTERNET, ErrorCode.NoCachedHashForDatabaseFileOfflineMode);
                return false;
            }
            currentHash = hash;
            if (IsDBFileCached)
                return true;
            string mode = forced ? "Forced offline" : "Offline";
            manager.LogError($"{mode} mode, but there is no cached database file for database {Name} and hash {hash}. Resetting Core.");
            CoreSharedUtils.CoreReset(
                SplashError.NO_INTERNET, forced ? ErrorCode.NoCachedDatabaseFileForcedOfflineMode : ErrorCode.NoCachedDatabaseFileOfflineMode);
            return false;
        }
    }
}
