// Downloads bundles for the older bundle manager: a few at a time, the most urgent first.
public partial class CoreBundleManager
{
    private const int MaxAttempts = 4;
    private const int PruneAgeInHours = 1;
    private const int PruneBytes = 26214400;

    /// <summary>One queue for each kind of download, the most urgent first.</summary>
    [Runtime] public List<BundleDownloadQueue> downloadingBundleQueueList = [];
    [Runtime] public List<DownloadingBundle> currentDownloadingBundles = [];

    private int? _maxActiveBundles;
    private int? _maxConcurrentDownloads;
    private float? _downloadTimeout;

    /// <summary>How many bundles may be loaded at once. Further ones have to wait.</summary>
    public int MaxActiveBundles => _maxActiveBundles ??= GlobalChartData.GetIntWithDefID(GlobalDefDefines.BUNDLEMAXACTIVEBUNDLES, 30);
    public int MaxConcurrentDownloads =>
        _maxConcurrentDownloads ??= GlobalChartData.GetIntWithDefID(GlobalDefDefines.BUNDLEMAXCONCURRENTDOWNLOADS, 3);

    /// <summary>A download fails after this many seconds without progress.</summary>
    private float DownloadTimeout => _downloadTimeout ??= GlobalChartData.GetFloatWithDefID(GlobalDefDefines.PROGRESSTIMEOUT, 10);

    /// <summary>Adds a download, unless the file is already waiting or being downloaded.</summary>
    public DownloadingBundle AddDownloadToQueue(BundleQueue inQueueID, ManifestDef inManifestDef)
    {
        if (GetDownloadingBundleFromQueue(inQueueID, inManifestDef) is { } known)
            return known;
        var download = new DownloadingBundle(inManifestDef, inQueueID);
        downloadingBundleQueueList[(int)inQueueID].bundles.Add(download);
        return download;
    }

    /// <summary>The waiting or running download of a file, whichever queue it belongs to.</summary>
    public DownloadingBundle? GetDownloadingBundleFromQueue(BundleQueue inQueueID, ManifestDef inManifestDef)
    {
        foreach (var queue in downloadingBundleQueueList)
        {
            foreach (var waiting in queue.bundles)
            {
                if (waiting.manifestDef.defID == inManifestDef.defID)
                    return waiting;
            }
        }
        foreach (var running in currentDownloadingBundles)
        {
            if (running.manifestDef.defID == inManifestDef.defID)
                return running;
        }
        return null;
    }

    public float? GetDownloadProgressForDownloadingBundle(BundleQueue inQueueID, ManifestDef inManifestDef) =>
        GetDownloadingBundleFromQueue(inQueueID, inManifestDef)?.Progress;

    /// <summary>Runs as long as the game does. A download that fails does not stop the others.</summary>
    private IEnumerator DownloadBundles()
    {
        while (true)
        {
            yield return Wait.EndOfFrame;
            if (!this.Exists())
                yield break;
            while (currentDownloadingBundles.Count < MaxConcurrentDownloads && TakeNext() is { } next)
            {
                currentDownloadingBundles.Add(next);
                next.StartDownload();
            }
            for (int i = currentDownloadingBundles.Count - 1; i >= 0; i--)
            {
                if (!UpdateDownload(currentDownloadingBundles[i]))
                    currentDownloadingBundles.RemoveAt(i);
            }
        }
    }

    private DownloadingBundle? TakeNext()
    {
        foreach (var queue in downloadingBundleQueueList)
        {
            if (queue.bundles.Count == 0)
                continue;
            var next = queue.bundles[0];
            queue.bundles.RemoveAt(0);
            return next;
        }
        return null;
    }

    /// <returns>True if the download is still running.</returns>
    private bool UpdateDownload(DownloadingBundle download)
    {
        if (download.state != DownloadState.Downloading)
            return false;
        if (download.IsOver && download.HasSucceeded)
        {
            download.state = DownloadState.Finished;
            download.Release();
            return false;
        }
        float idleSeconds = download.UpdateTimer();
        if (!download.IsOver && idleSeconds <= DownloadTimeout)
            return true;

        string reason = download.IsOver ? download.Error : $" timeout {idleSeconds}";
        LogError($"Download failed: {download.manifestDef.DownloadURL} due to {reason}, attempt {download.downloadAttemptCount}");
        bool hasRoom = ManifestChartData.instance.OrNull()?.PruneBundleCache(PruneAgeInHours, PruneBytes, true) != false;
        download.Release();
        if (hasRoom && ++download.downloadAttemptCount < MaxAttempts)
        {
            download.state = DownloadState.Idle;
            downloadingBundleQueueList[(int)download.queue].bundles.Add(download);
        }
        else
            Fail(download);
        return false;
    }

    private void Fail(DownloadingBundle download)
    {
        var def = download.manifestDef;
        download.state = DownloadState.Failed;
        LogError($"Error downloading: {def.DownloadURL}");
        Dbg.Report($"Download Failure: {def.defID}");
        if (def.IsImportant)
            CoreSharedUtils.CoreReset(SplashError.SLOW_INTERNET, ErrorCode.BundleDownloadFailure.WithSubCode(def.defID));
    }
}
