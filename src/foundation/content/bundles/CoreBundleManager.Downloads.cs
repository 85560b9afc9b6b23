// Downloads: a few at a time, the most urgent first.
public partial class CoreBundleManager
{
    private const int MostAttempts = 4;
    private const int PruneAgeInHours = 1;
    private const int PruneBytes = 26214400;

    /// <summary>One for each kind, in the order of their urgency.</summary>
    [Runtime] public List<BundleDownloadQueue> downloadingBundleQueueList = [];
    [Runtime] public List<DownloadingBundle> currentDownloadingBundles = [];

    private int? _maxActiveBundles;
    private int? _maxConcurrentDownloads;
    private float? _downloadTimeout;

    /// <summary>Bundles that are loaded at once before the next one has to wait.</summary>
    public int MaxActiveBundles => _maxActiveBundles ??= GlobalChartData.GetIntWithDefID("18", 30);
    public int MaxConcurrentDownloads => _maxConcurrentDownloads ??= GlobalChartData.GetIntWithDefID("11", 3);

    /// <summary>Seconds without progress after which a download is given up.</summary>
    private float DownloadTimeout => _downloadTimeout ??= GlobalChartData.GetFloatWithDefID("21", 10);

    /// <summary>Adds a download, unless the file is on its way already.</summary>
    public DownloadingBundle AddDownloadToQueue(BundleQueue inQueueID, ManifestDef inManifestDef)
    {
        if (GetDownloadingBundleFromQueue(inQueueID, inManifestDef) is { } known)
            return known;
        var download = new DownloadingBundle(inManifestDef, inQueueID);
        downloadingBundleQueueList[(int)inQueueID].bundles.Add(download);
        return download;
    }

    /// <summary>The download of a file, whichever queue asked for it first.</summary>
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

    /// <summary>Runs as long as the game does. Whatever goes wrong with one file must not stop the others.</summary>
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
                if (!Step(currentDownloadingBundles[i]))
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

    /// <returns>Whether it still runs.</returns>
    private bool Step(DownloadingBundle download)
    {
        if (download.state != DownloadState.Downloading)
            return false;
        if (download.IsOver && download.HasSucceeded)
        {
            download.state = DownloadState.Finished;
            download.Release();
            return false;
        }
        float silence = download.Watch();
        if (!download.IsOver && silence <= DownloadTimeout)
            return true;

        string reason = download.IsOver ? download.Error : $" timeout {silence}";
        LogError($"Download failed: {download.manifestDef.DownloadURL} due to {reason}, attempt {download.downloadAttemptCount}");
        bool hasRoom = ManifestChartData.instance.OrNull()?.PruneBundleCache(PruneAgeInHours, PruneBytes, true) != false;
        download.Release();
        if (hasRoom && ++download.downloadAttemptCount < MostAttempts)
        {
            download.state = DownloadState.Idle;
            downloadingBundleQueueList[(int)download.queue].bundles.Add(download);
        }
        else
            GiveUp(download);
        return false;
    }

    private void GiveUp(DownloadingBundle download)
    {
        var def = download.manifestDef;
        download.state = DownloadState.Failed;
        LogError($"Error downloading: {def.DownloadURL}");
        Dbg.Report($"Download Failure: {def.defID}");
        if (def.IsImportant)
            CoreSharedUtils.CoreReset(SplashError.SLOW_INTERNET, ErrorCode.BundleDownloadFailure.WithSubCode(def.defID));
    }
}
