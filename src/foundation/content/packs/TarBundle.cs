/*
 * Takes one content pack from download to unpacked files, as a state machine that moves on at most
 * one state per Update. BeginDownload starts it; from there the state runs through Downloading,
 * FinishedDownloading and Extracting to FinishedExtracting, or ends in one of the two failed
 * states. A pack that is cached already goes straight to AlreadyCached, and Update then does
 * nothing. The unpacking task hands back only a bool, and the state itself is set outside it.
 */
using System.Diagnostics;
using TarBundleDownloadState = CoreTarDownloaderManager.TarBundleDownloadState;

/// <summary>A content pack that is being downloaded, and then unpacked on another thread.</summary>
public class TarBundle(CoreTarDownloaderManager manager, string bundlePath, ManifestDef manifestDef, bool useTGZ)
{
    private const string MarkerText = "Hello there";
    private const float UsualStallSeconds = 10;

    public string bundlePath { get; } = bundlePath;
    public ManifestDef manifestDef { get; } = manifestDef;
    public TarBundleDownloadState state { get; private set; }
    public Stopwatch downloadStopwatch { get; } = new();
    public Stopwatch extractStopwatch { get; } = new();

    private CoreHTTPRequest? _webRequest;
    private Routine? _routine;
    private Task<bool>? _extraction;

    /// <summary>The progress of the download, from 0 to 1.</summary>
    public float Progress => (_webRequest?.Progress ?? 0) / 100;

    private string ArchivePath => manifestDef.BundleDownloaderCacheTempFilePath;

    public void BeginDownload()
    {
        if (manifestDef.IsDownloaderCached)
        {
            state = TarBundleDownloadState.AlreadyCached;
            return;
        }
        state = TarBundleDownloadState.Downloading;
        downloadStopwatch.Restart();
        _webRequest = new CoreHTTPRequest { StallSeconds = GlobalChartData.GetFloatWithDefID(GlobalDefDefines.PROGRESSTIMEOUT, UsualStallSeconds) };
        // Without a GCR instance the routine stays null, and UpdateDownload then judges the
        // request without waiting.
        _routine = GCR.instance.OrNull()?.StartRoutine(_webRequest.DownloadBinary(manifestDef.DownloadURL, ArchivePath + ".part", ArchivePath,
            inExpectedHash: manifestDef.hash));
    }

    /// <summary>Called once a frame.</summary>
    public void Update()
    {
        if (state == TarBundleDownloadState.Downloading)
            UpdateDownload();
        else if (state == TarBundleDownloadState.FinishedDownloading)
            BeginExtract();
        else if (state == TarBundleDownloadState.Extracting)
            UpdateExtract();
    }

    public void UpdateDownload()
    {
        if (_routine is { IsRunning: true })
            return;
        downloadStopwatch.Stop();
        // The end of the routine doesn't prove success, so the request decides. A missing request
        // counts as failed.
        state = _webRequest is { Succeeded: true } ? TarBundleDownloadState.FinishedDownloading : TarBundleDownloadState.FailedDownloading;
        if (state == TarBundleDownloadState.FailedDownloading)
            manager.LogError($"Downloading {manifestDef.DownloadURL} failed due to {_webRequest?.ErrorMessage()}");
        // Comes after the error message has been read from the request. From here on Progress is 0
        // again.
        ClearWebRequest();
    }

    public void ClearWebRequest()
    {
        _webRequest?.Dispose();
        _webRequest = null;
    }

    public void BeginExtract()
    {
        // Both paths are read before the task starts, so the other thread works with fixed
        // strings.
        string archive = ArchivePath, folder = ManifestChartData.BundleTarCacheFolderPath;
        if (!File.Exists(archive))
        {
            manager.LogError($"Tar {bundlePath} was supposed to be downloaded, but isn't on disk");
            state = TarBundleDownloadState.FailedExtracting;
            return;
        }
        state = TarBundleDownloadState.Extracting;
        extractStopwatch.Restart();
        _extraction = Task.Run(() => useTGZ ? TarArchive.ExtractTgzFile(archive, folder) : TarArchive.ExtractTarFile(archive, folder));
    }

    /// <summary>A pack that can't be unpacked does not stop the others. Its bundles are downloaded one by one later.</summary>
    public void UpdateExtract()
    {
        // Result would block the frame if it were read before the task has completed.
        if (_extraction is not { IsCompleted: true })
            return;
        extractStopwatch.Stop();
        // The archive goes whether or not it could be unpacked, so another attempt needs a new
        // download.
        File.Delete(ArchivePath);
        if (_extraction.Result)
        {
            // Written only after every file has been moved to its place. An earlier marker could
            // stand for a pack whose unpacking then failed.
            File.WriteAllText(manifestDef.BundleTarCacheFilePath, MarkerText);
            state = TarBundleDownloadState.FinishedExtracting;
            return;
        }
        manager.LogError($"Tar {bundlePath} couldn't be extracted");
        state = TarBundleDownloadState.FailedExtracting;
    }
}
