/*
 * Fetches a database's current hash, then the file that belongs to it, as coroutines that the
 * caller must run in this order, because the hash names the cached file. A file is downloaded only
 * if the cached one is missing, damaged or, when online, has other content than the hash says.
 * Damaged downloads are repeated up to a limit, and older versions are deleted once the new one
 * has passed its checks. Failures that can't be repaired end in ResetAndWait, so the code after
 * them doesn't run.
 */
using Tamsel.Protocol;

public partial class CoreChartDataManager
{
    // Downloads new versions from the content server.
    public partial class DBEntry
    {
        /// <summary>
        /// Counts the first download too: the attempts run with counts 0, 1, 2 and 3, and a damaged
        /// file after the last one calls the retry with 4, which gives up.
        /// </summary>
        private const int MostDownloads = 4;

        /// <summary>Assumed size in MiB for the progress bar, if the server doesn't tell the real one.</summary>
        private const int UsualSize = 15;

        private static readonly BuiltInText _progressText = new("Downloading Data...", "Téléchargement des données...",
            "Daten werden geladen …", "A descarregar dados...", "Загрузка данных...", "Descargando datos...");

        /// <summary>Asks the content server for the hash of the current version.</summary>
        /// <param name="inCheckForResetHash">Only checks whether the server wants all clients to restart.</param>
        public IEnumerator DownloadCurrentHashAndSetIt(bool inCheckForResetHash = false)
        {
            // Set before the request, so that HashChanged compares the new answer with the version
            // used until now. A check for a reset leaves currentHash alone, so HashChanged is
            // false after it.
            previousHash = currentHash;
            using var request = new CoreHTTPRequest();
            yield return request.DownloadText(HashFileURL);
            // The answer is tested in stages: no text at all, then text that fails
            // ContentHash.IsSafe, and only then is it stored or compared. This matters because the
            // hash becomes part of file names.
            if (request.DataAsText is not { } text)
            {
                Dbg.Report($"Failed to download manifest hash at {HashFileURL}");
                Dbg.Report($"Reset core because manifest hash failed: {request.ErrorMessage()}");
                yield return ResetAndWait(SplashError.NO_INTERNET, ErrorCode.DownloadManifestHashRetryExceeded.WithSubCode($"{request.StatusCode}"));
            }
            else if (!ContentHash.IsSafe(text))
            {
                Dbg.Report($"The content server's answer at {HashFileURL} is no hash.");
                yield return ResetAndWait(SplashError.CHART_ERROR, ErrorCode.ChartDownloadFailure.WithSubCode($"{request.StatusCode}"));
            }
            else if (!inCheckForResetHash)
                CachedHash = currentHash = text;
            else if (text.StartsWith("RESET", StringComparison.Ordinal) && text != currentHash)
            {
                // Comparing with currentHash keeps the game from restarting over and over: a
                // client that started with "RESET1" ignores "RESET1" but restarts on "RESET2".
                manager.LogError("Reset core due to server manifest change");
                ClearCachedCharts();
                yield return ResetAndWait(SplashError.RELOADALLCHARTS, ErrorCode.ServerManifestChanged);
            }
        }

        /// <summary>Downloads the current version into the cache, unless an intact copy is there.</summary>
        public IEnumerator DownloadDBFileAndCacheIt(int inRetryDBConnectCount = 0)
        {
            // The file's existence is tested first, since the later tests read it. Offline, the
            // content isn't compared with the hash, because the version can be the word "offline",
            // which is no hash of a file.
            if (!IsDBFileCached || IsDBFileCorrupt || !OfflineMode && ContentHash.OfFile(DBFileCachedPath!) != currentHash)
            {
                // An open connection could block the deletion, and its kept encryption setting
                // belongs to the old file.
                CloseConnection();
                ClearCachedDBFile();
                using var request = new CoreHTTPRequest();
                yield return request.DownloadBinary(DBFileURL, DBFileCachedTempPath!, DBFileCachedPath!, ShowProgress, true, UsualSize,
                    inExpectedHash: currentHash);
                // Has to come before GiveUp, which never finishes and would leave IsDownloading
                // true and the progress bar on the screen.
                HideProgress();
                if (!request.Succeeded)
                    yield return GiveUp(request);
                if (IsDBFileCached && IsDBFileCorrupt)
                {
                    manager.LogError($"Failed to connect to DB {DBFileCachedPath}, redownloading...");
                    // The retry calls this method again, which does the closing checks itself, so
                    // this run ends afterwards.
                    yield return DownloadDBFileAndCacheItRetry(inRetryDBConnectCount + 1);
                    yield break;
                }
            }
            if (!IsDBFileCached)
            {
                manager.LogError($"Reset core because database doesn't exist after download: {DBFileCachedPath}");
                ClearCachedCharts();
                yield return ResetAndWait(SplashError.CHART_ERROR, ErrorCode.DatabaseDoesNotExist);
            }
            else if (CoreGlobalSettingsManager.coreInstance.OrNull() is { ChartsAndBundlesHashed: true } && !IsDBFileEncrypted)
            {
                // Reached only if the file states a text other than "true", because a missing
                // setting counts as encrypted. The test opens Connection, which stays open for
                // later use.
                manager.LogError("Reset core because chart files are not encrypted!!!");
                yield return ResetAndWait(SplashError.CHART_ERROR, ErrorCode.UnencryptedChartData);
            }
            else
                ClearOlderVersions();
        }

        /// <summary>
        /// Runs only after the current file was found and accepted, so a failed download doesn't
        /// cost the older versions.
        /// </summary>
        private void ClearOlderVersions()
        {
            foreach (string file in Directory.GetFiles(ChartCacheFolderPath, $"{Stem}.*.db"))
            {
                // Cuts the stem and the dot off the name: with the stem "cards", "cards.abc.db"
                // becomes "cards.abc" and then "abc". The current version, the offline copy and
                // names whose rest isn't a hash are kept.
                string hash = System.IO.Path.GetFileNameWithoutExtension(file)[(Stem.Length + 1)..];
                if (hash == currentHash || hash == OfflineHash || !ContentHash.IsSafe(hash))
                    continue;
                try
                {
                    File.Delete(file);
                }
                catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
                {
                    // Another copy of the game still reads it. It goes at the next start.
                }
            }
        }

        /// <summary>
        /// Downloads a damaged file again. After the last attempt, deletes the whole cache and restarts the game.
        /// </summary>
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
            yield return ResetAndWait(SplashError.CHART_ERROR, ErrorCode.DatabaseFileDownloadRetryLimitExceeded);
        }

        /// <summary>
        /// Not an iterator itself: it logs at once and hands back the coroutine of ResetAndWait,
        /// which the caller must yield for the reset to happen.
        /// </summary>
        private IEnumerator GiveUp(CoreHTTPRequest request)
        {
            Dbg.Report($"Reset core because downloading chart db {System.IO.Path.GetFileName(DBFileCachedPath)} failed with error: "
                + request.ErrorMessage());
            return request.IsOutOfSpace
                ? ResetAndWait(SplashError.OUT_OF_SPACE, ErrorCode.FailedToFreeUpDiskSpace.WithSubCode($"{request.NeededSpace}"))
                : ResetAndWait(SplashError.CHART_ERROR, ErrorCode.ChartDownloadFailure.WithSubCode($"{request.StatusCode}"));
        }

        /// <summary>
        /// Restarts the game. Never returns, so that the start doesn't go on without definitions until the reset takes effect.
        /// </summary>
        private static IEnumerator ResetAndWait(SplashError error, ErrorCode code)
        {
            // Runs only when the coroutine is first stepped, so a call without yield return would
            // reset nothing.
            CoreSharedUtils.CoreReset(error, code);
            while (true)
                yield return null;
        }

        private static void ShowProgress(float progress)
        {
            // Set before looking for the screen, so that the flag is right even when no progress
            // screen exists.
            IsDownloading = true;
            if (UI_ProgressScreen.instance.OrNull() is not { } screen)
                return;
            screen.State = UI_ProgressScreen.UI_ProgressState.ProgressBar;
            screen.SetProgressLabelWithIndex(0, $"{_progressText} {progress:n0}%");
            // The bar stays between 0.01 and 99.9, while the label shows the unclamped number: at
            // 100 the label says 100% and the bar stands at 99.9.
            screen.SetProgressBar(Math.Clamp(progress, 0.01f, 99.9f));
        }

        private static void HideProgress()
        {
            IsDownloading = false;
            if (UI_ProgressScreen.instance.OrNull() is not { } screen)
                return;
            screen.ClearLabels();
            screen.State = UI_ProgressScreen.UI_ProgressState.Spinner;
        }
    }
}
