using FilePath = System.IO.Path;

public partial class CoreChartDataManager
{
    // Where new versions come from.
    public partial class DBEntry
    {
        private const int MostDownloads = 4;

        /// <summary>Until a content server serves them: what the builder has made on this machine.</summary>
        private static string BuiltFolder => FilePath.Combine(Assets.FindFolder() ?? "", "charts", "plain");

        /// <summary>Asks for the hash of the newest version.</summary>
        public IEnumerator DownloadCurrentHashAndSetIt(bool inCheckForResetHash = false)
        {
            previousHash = currentHash;
            if (inCheckForResetHash)
                yield break;
            string file = FilePath.Combine(BuiltFolder, parentChartDataObject.DatabaseHashFilename);
            if (!File.Exists(file) || !IsPlainHash(File.ReadAllText(file)))
            {
                Dbg.Report($"Failed to download manifest hash at {file}");
                CoreSharedUtils.CoreReset(SplashError.NO_INTERNET, ErrorCode.DownloadManifestHashRetryExceeded);
                yield break;
            }
            CachedHash = currentHash = File.ReadAllText(file);
        }

        /// <summary>Puts the newest version into the cache, unless it lies there and opens.</summary>
        public IEnumerator DownloadDBFileAndCacheIt(int inRetryDBConnectCount = 0)
        {
            if (IsDBFileCached && !IsDBFileCorrupt)
                yield break;
            CloseConnection();
            string file = FilePath.Combine(BuiltFolder, parentChartDataObject.DatabaseFilename);
            if (File.Exists(file))
            {
                File.Copy(file, DBFileCachedTempPath!, overwrite: true);
                File.Move(DBFileCachedTempPath!, DBFileCachedPath!, overwrite: true);
            }
            if (!IsDBFileCached)
            {
                manager.LogError($"Reset core because database doesn't exist after download: {DBFileCachedPath}");
                ClearCachedCharts();
                CoreSharedUtils.CoreReset(SplashError.CHART_ERROR, ErrorCode.DatabaseDoesNotExist);
            }
            else if (IsDBFileCorrupt)
                yield return DownloadDBFileAndCacheItRetry(inRetryDBConnectCount + 1);
        }

        /// <summary>Tries once more with a file that does not open; after the last time everything cached goes.</summary>
        public IEnumerator DownloadDBFileAndCacheItRetry(int inRetryDBConnectCount)
        {
            CloseConnection();
            if (inRetryDBConnectCount < MostDownloads)
            {
                ClearCachedDBFile();
                yield return DownloadDBFileAndCacheIt(inRetryDBConnectCount);
                yield break;
            }
            ClearCachedCharts();
            CoreSharedUtils.CoreReset(SplashError.CHART_ERROR, ErrorCode.DatabaseFileDownloadRetryLimitExceeded);
        }
    }
}
