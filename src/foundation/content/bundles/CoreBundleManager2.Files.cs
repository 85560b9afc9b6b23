// Downloads and opens the files of bundles.
public partial class CoreBundleManager2
{
    /// <summary>
    /// Downloads and opens the bundle, or waits while another request does it. Ends when the bundle is loaded or has failed.
    /// </summary>
    private static IEnumerator PrepareBundle(LoadedAssetBundleEntry entry, Request request)
    {
        var def = entry.bundleDef;
        string id = request.ID;
        // The first request claims the entry while it checks the file, so that others wait in the
        // loop below. No yield lies between the return to Init and the switch, so the same request
        // also takes the next step.
        if (entry.state == LoadedAssetBundleState.Init)
        {
            entry.state = LoadedAssetBundleState.Downloading;
            yield return def.DropIfDamaged();
            entry.state = LoadedAssetBundleState.Init;
        }
        // The usual way is Init, Downloading, Downloaded, Loading, Loaded. Each break leaves only
        // the switch, and the loop then acts on the new state. The state is changed before each
        // yield, so that a second request for the entry waits instead of repeating the work.
        while (true)
        {
            switch (entry.state)
            {
                case LoadedAssetBundleState.Init when def.IsCachedInAnyWay:
                    entry.state = LoadedAssetBundleState.Downloaded;
                    break;
                case LoadedAssetBundleState.Init:
                    entry.state = LoadedAssetBundleState.Downloading;
                    yield return InternalDownloadBundleRoutine(entry);
                    // The download routine returns no result. Whether the file is there now is
                    // what counts.
                    if (def.IsCachedInAnyWay)
                    {
                        entry.state = LoadedAssetBundleState.Downloaded;
                        break;
                    }
                    Report($"Failed to download: {id}");
                    entry.MarkDownloadAsFailed();
                    request.HasReported = true;
                    ResetIfImportant(def, $"Resetting due to failure to download: {id}", ErrorCode.BundleDownloadFailure);
                    yield break;
                case LoadedAssetBundleState.Downloading or LoadedAssetBundleState.Loading:
                    yield return null;
                    break;
                case LoadedAssetBundleState.Downloaded:
                    entry.state = LoadedAssetBundleState.Loading;
                    yield return LoadAssetBundleAsync(entry);
                    if (entry.assetBundle is not null)
                    {
                        entry.state = LoadedAssetBundleState.Loaded;
                        yield break;
                    }
                    if (!def.IsCachedInAnyWay)
                    {
                        // Another download has deleted the file to make room.
                        entry.state = LoadedAssetBundleState.Init;
                        break;
                    }
                    Fail(entry, $"Failed to load: {def.defID}", $"Resetting due to failure to load: {id}", ErrorCode.BundleDownloadFailure);
                    request.HasReported = true;
                    yield break;
                // Loaded and FailedToLoad end here, also for requests that only waited. The caller
                // has to look at the entry to tell them apart, and an entry that failed to load is
                // not tried again by this routine.
                default:
                    yield break;
            }
        }
    }

    private static IEnumerator InternalDownloadBundleRoutine(LoadedAssetBundleEntry entry)
    {
        entry.progress = 0;
        var def = entry.bundleDef;
        // Only a lack of space leads to another try, and only if pruning reports success. Without
        // a manifest instance there is no retry. If MaxDownloadTries were 3, the first two such
        // failures would go round again and the third would ask for a reset.
        for (int tries = 1; ; tries++)
        {
            using var download = new CoreHTTPRequest();
            yield return download.DownloadBinary(def.DownloadURL, def.BundleCacheTempFilePath, def.BundleCacheFilePath,
                progress => entry.progress = progress, inAllowErrorLogs: false, inExpectedHash: def.hash);
            if (download.Succeeded)
                yield break;
            Dbg.Report($"Downloading {def.DownloadURL} failed due to {download.ErrorMessage()}");
            // Tries again after deleting old files. If these are not enough, PruneBundleCache tells the player.
            if (!download.IsOutOfSpace || ManifestChartData.instance.OrNull()?.PruneBundleCache(0, download.NeededSpace, true) != true)
                yield break;
            if (tries < MaxDownloadTries)
                continue;
            // Each time, other downloads or programs have used up the space on the disk that the old files had left.
            CoreSharedUtils.CoreReset(SplashError.OUT_OF_SPACE, ErrorCode.FailedToFreeUpDiskSpace.WithSubCode($"{download.NeededSpace}"));
            yield break;
        }
    }

    /// <summary>
    /// Leaves the opened bundle in the entry, or null after a failure. The state is left to
    /// PrepareBundle. The path is read again for each try, because the file can disappear between
    /// frames.
    /// </summary>
    private static IEnumerator LoadAssetBundleAsync(LoadedAssetBundleEntry entry)
    {
        var def = entry.bundleDef;
        for (int tries = 1; tries <= MaxLoadTries; tries++)
        {
            if (def.BundleLocalFilePath is not { } file)
            {
                Report($"Attempted to load asset bundle {def.defID} that isn't on disk");
                yield break;
            }
            var loading = Bundle.OpenAsync(file);
            while (!loading.IsOver)
                yield return null;
            entry.assetBundle = loading.Result;
            if (entry.assetBundle is not null)
                yield break;
            yield return null;
            Report($"Failed to load asset bundle {def.defID}, retry #{tries}");
        }
    }

    /// <summary>
    /// The new state releases the requests that are waiting on Loading, which would otherwise go on
    /// polling.
    /// </summary>
    private static void Fail(LoadedAssetBundleEntry entry, string message, string resetMessage, ErrorCode code)
    {
        Report(message);
        entry.state = LoadedAssetBundleState.FailedToLoad;
        entry.bundleDef.DeleteFromCache();
        ResetIfImportant(entry.bundleDef, resetMessage, code);
    }

    /// <summary>
    /// Bundles that are not important fail without a reset, so the game goes on without them.
    /// </summary>
    private static void ResetIfImportant(ManifestDef def, string message, ErrorCode code)
    {
        if (!def.IsImportant)
            return;
        Report(message);
        CoreSharedUtils.CoreReset(SplashError.BUNDLE_INCOMPATIBLE, code.WithSubCode(def.defID));
    }

    /// <summary>
    /// The static routines can run while no manager exists. The message is then logged under the
    /// type instead of the instance.
    /// </summary>
    private static void Report(string message)
    {
        if (coreInstance.Exists())
            coreInstance.LogError(message);
        else
            Dbg.MLogError<CoreBundleManager2>(message);
    }
}
