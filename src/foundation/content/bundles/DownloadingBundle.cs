/// <summary>The download of one bundle file. Several requests can wait for it.</summary>
public class DownloadingBundle(ManifestDef manifestDef, BundleQueue queue)
{
    public ManifestDef manifestDef { get; } = manifestDef;
    public BundleQueue queue { get; } = queue;
    public DownloadState state { get; set; }

    /// <summary>The number of earlier attempts that have failed.</summary>
    public int downloadAttemptCount { get; set; }

    /// <summary>Seconds since the progress last changed.</summary>
    public float downloadTimer { get; private set; }

    private CoreHTTPRequest? _webRequest;
    private Routine? _routine;
    private float _priorProgress;

    /// <summary>The progress of the download, from 0 to 1.</summary>
    public float Progress => state == DownloadState.Downloading && _webRequest is not null ? _webRequest.Progress / 100 : 0;

    internal bool IsOver => _routine is not { IsRunning: true };
    internal bool HasSucceeded => _webRequest is { Succeeded: true };
    internal bool IsOutOfSpace => _webRequest is { IsOutOfSpace: true };
    internal string Error => _webRequest?.ErrorMessage() ?? "";

    /// <summary>Starts the download, unless the file has arrived in another way meanwhile.</summary>
    internal void StartDownload()
    {
        if (manifestDef.IsCachedInAnyWay)
        {
            state = DownloadState.Finished;
            return;
        }
        state = DownloadState.Downloading;
        (downloadTimer, _priorProgress) = (0, 0);
        _webRequest = new CoreHTTPRequest { Retries = 0 };
        _routine = GCR.instance.OrNull()?.StartRoutine(_webRequest.DownloadBinary(manifestDef.DownloadURL, manifestDef.BundleCacheTempFilePath,
            manifestDef.BundleCacheFilePath, inAllowErrorLogs: false, inExpectedHash: manifestDef.hash));
    }

    /// <returns>The seconds since the progress last changed.</returns>
    internal float UpdateTimer()
    {
        if (Progress != _priorProgress)
            (_priorProgress, downloadTimer) = (Progress, 0);
        return downloadTimer += Clock.UnscaledDeltaTime;
    }

    internal void Release()
    {
        _webRequest?.Dispose();
        _routine?.Stop();
        (_webRequest, _routine) = (null, null);
    }
}
