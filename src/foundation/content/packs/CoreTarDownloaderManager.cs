/// <summary>
/// Downloads the content packs that are missing on this device, unpacks them where the bundle managers look for files, and
/// then loads the main scene.
/// </summary>
public class CoreTarDownloaderManager : CoreManagerBase<CoreTarDownloaderManager>
{
    private const int MaxPacks = 30;
    private const int Mebibyte = 1048576;
    private const string MainScene = "Main";

    public enum TarBundleDownloadState
    {
        Idle = 0, Downloading = 1, FinishedDownloading = 2, FailedDownloading = 3,
        Extracting = 4, FinishedExtracting = 5, FailedExtracting = 6, AlreadyCached = 7,
    }

    private readonly List<TarBundle> _tarBundles = [];
    /// <summary>
    /// Zero means that there is no estimate yet, so the first one is taken as it is.
    /// </summary>
    private TimeSpan _lastEstimatedTime;

    public override bool HasInitRoutine() => true;

    public override IEnumerator InitRoutine()
    {
        // Starts as true because DownloadTars does not call back when no pack is missing, and
        // because the download may be skipped altogether.
        bool succeeded = true;
        if (GlobalChartData.GetBoolWithDefName("UseTarDownloader")
            && CoreGlobalSettingsManager.coreInstance.OrNull() is { bundleMode: BundleManagerMode.DownloadBundles })
        {
            // The screen may not have been created yet, so this looks again each frame.
            while (!UI_ProgressScreen.instance.Exists())
                yield return null;
            UI_ProgressScreen.instance.Show();
            // At least one download must be allowed. With 0, no pack would ever leave the queue
            // and the loop would not end.
            yield return DownloadTars(GlobalChartData.GetBoolWithDefName("UseTGZTarBundles", true),
                Math.Max(GlobalChartData.GetIntWithDefName("MaxConcurrentTarBundles", 1), 1), result => succeeded = result);
            _tarBundles.Clear();
        }
        // Reached after success, failure and a skipped download alike, before the reset or the
        // main scene.
        TarDownloaderCore.instance!.DeinitManagers();
        if (!succeeded)
        {
            LogError("Core reset due to tar failure");
            CoreSharedUtils.CoreReset(SplashError.SLOW_INTERNET, ErrorCode.TarFailure);
            // After a reset the main scene must not be loaded on top.
            yield break;
        }
        yield return null;
        CoreLevelManager.LoadLevelAdditive(MainScene);
        TarDownloaderCore.instance.OrNull()?.SceneObject.Destroy();
    }

    /// <param name="inResult">Called with true if all packs have arrived. Not called if none was missing.</param>
    public IEnumerator DownloadTars(bool inUseTGZ, int inMaxConcurrent, Action<bool> inResult)
    {
        _tarBundles.Clear();
        for (int number = 0; number < MaxPacks; number++)
        {
            // Number 3 in TGZ form gives "/Bundles/Tgz/3/", which becomes a name like
            // "win32_bundles_tgz_3". Numbers that the manifest lacks are skipped, so gaps do no
            // harm.
            string path = $"/Bundles/{(inUseTGZ ? "Tgz" : "Tar")}/{number}/";
            if (ManifestChartData.GetDefWithDefID(ManifestChartData.GetFilePathFromBundleID(path)) is { } def)
                _tarBundles.Add(new TarBundle(this, path, def, inUseTGZ));
        }
        int firstMissing = _tarBundles.FindIndex(pack => !pack.manifestDef.IsDownloaderCached);
        if (firstMissing < 0)
            yield break;
        // If the first pack is new, all packs are. The files of the old ones would only fill the disk.
        if (firstMissing == 0)
            ManifestChartData.instance.OrNull()?.ClearTarBundleCache();
        while (!UI_ProgressScreen.instance.Exists())
            yield return null;
        UI_ProgressScreen.instance.Show();

        // Takes in all packs, not just the missing ones. A pack in the state AlreadyCached leaves
        // the active list below like a finished one.
        var waiting = new Queue<TarBundle>(_tarBundles);
        var active = new List<TarBundle>();
        while (waiting.Count > 0 || active.Count > 0)
        {
            ShowProgress();
            // At most one pack starts per frame, until the limit is reached.
            if (active.Count < inMaxConcurrent && waiting.TryDequeue(out var next))
            {
                active.Add(next);
                next.BeginDownload();
            }
            for (int i = 0; i < active.Count; i++)
            {
                var pack = active[i];
                pack.Update();
                // One failed download ends the whole run. The requests of all active packs are
                // cleared first, and those still waiting have not begun.
                if (pack.state == TarBundleDownloadState.FailedDownloading)
                {
                    LogError($"Failed because Tar {pack.bundlePath} failed to download");
                    foreach (var other in active)
                        other.ClearWebRequest();
                    inResult(false);
                    yield break;
                }
                if (pack.state is TarBundleDownloadState.FinishedExtracting or TarBundleDownloadState.FailedExtracting
                    or TarBundleDownloadState.AlreadyCached)
                    active.RemoveAt(i--);
            }
            yield return null;
        }
        inResult(true);
    }

    private void ShowProgress()
    {
        var screen = UI_ProgressScreen.instance!;
        float percent = GetProgressPercentage();
        // Must come before the labels and the bar, since a change of state clears the texts and
        // sets the target to 0.
        screen.State = UI_ProgressScreen.UI_ProgressState.ProgressBar;
        string text = LocalizationChartData.Format(LocalizationDefDefines.CONNECTION_PROGRESS, (int)MathF.Round(percent));
        screen.SetProgressLabelWithIndex(0, text);
        // Keeps the value strictly between 0 and 100, because SetProgressBar would go back to the
        // spinner at either end.
        screen.SetProgressBar(Math.Clamp(percent, 0.01f, 99.9f));
        if (GetEstimatedTime() is { Ticks: > 0 } left)
        {
            screen.SetProgressLabelWithIndex(1, $"Estimated Time: {left.Hours:D2}:{left.Minutes:D2}:{left.Seconds:D2}");
            screen.SetProgressLabelWithIndex(2, $"{GetCompletedMBString()}/{GetTotalMBString()}");
        }
    }

    /// <summary>The download is one half of each pack's progress, unpacking the other half.</summary>
    public float GetProgressPercentage()
    {
        // With 4 packs, each half is worth 12.5 percent: a pack that is half downloaded adds 6.25,
        // an unpacked one 25. Math.Max avoids a division by zero when the list is empty.
        float half = 100f / (2 * Math.Max(_tarBundles.Count, 1)), sum = 0;
        // Unpacking progress is judged by elapsed time against the average so far, or against 5000
        // milliseconds until a pack is finished. The share is capped at 1, so a slow pack waits at
        // its full value.
        float extracting = ExtractAverage is > 0 and var average ? average : 5000;
        foreach (var pack in _tarBundles)
        {
            sum += half * pack.state switch
            {
                TarBundleDownloadState.Downloading => pack.Progress,
                TarBundleDownloadState.FinishedDownloading => 1,
                TarBundleDownloadState.Extracting => 1 + Math.Min((float)pack.extractStopwatch.Elapsed.TotalMilliseconds / extracting, 1),
                TarBundleDownloadState.FinishedExtracting => 2,
                _ => 0,
            };
        }
        return sum;
    }

    /// <summary>The average time for one pack in milliseconds; -1 until the first pack is finished.</summary>
    public float DownloadAverage => Average(
        pack => pack.state is TarBundleDownloadState.FinishedDownloading or TarBundleDownloadState.FinishedExtracting,
        pack => pack.downloadStopwatch);

    /// <summary>
    /// In milliseconds. Like DownloadAverage, it is -1 while no pack counts.
    /// </summary>
    public float ExtractAverage => Average(pack => pack.state == TarBundleDownloadState.FinishedExtracting, pack => pack.extractStopwatch);

    /// <summary>
    /// Average throws on an empty sequence of numbers, so -1 stands in when no pack counts.
    /// </summary>
    private float Average(Func<TarBundle, bool> counts, Func<TarBundle, System.Diagnostics.Stopwatch> watch) =>
        (float)_tarBundles.Where(counts).Select(pack => watch(pack).Elapsed.TotalMilliseconds).DefaultIfEmpty(-1).Average();

    /// <summary>
    /// The remaining time. A longer estimate replaces the last one only if it is at least three seconds longer, so that the
    /// displayed time does not jump back and forth.
    /// </summary>
    public TimeSpan GetEstimatedTime()
    {
        // A negative average means that nothing has been measured yet.
        if (ExtractAverage < 0 || DownloadAverage < 0)
            return TimeSpan.Zero;
        // Average time per pack, times the number of packs, times the share still open. With 2
        // seconds for unpacking, 6 for downloading, 10 packs and 25 percent done, that is 8 * 10 *
        // 0.75 = 60 seconds.
        var estimate = TimeSpan.FromMilliseconds((ExtractAverage + DownloadAverage) * _tarBundles.Count * (1 - GetProgressPercentage() / 100));
        // After 40 seconds, an estimate of 42 is ignored, while 43 or 39 is taken.
        if (_lastEstimatedTime == TimeSpan.Zero || estimate < _lastEstimatedTime || estimate >= _lastEstimatedTime + TimeSpan.FromSeconds(3))
            _lastEstimatedTime = estimate;
        return _lastEstimatedTime;
    }

    public string GetTotalMBString() => Megabytes(_ => true) is { Length: > 0 } size ? size + " MB" : "";

    public string GetCompletedMBString() =>
        Megabytes(static pack => pack.state is TarBundleDownloadState.FinishedDownloading or TarBundleDownloadState.Extracting
            or TarBundleDownloadState.FinishedExtracting);

    private string Megabytes(Func<TarBundle, bool> counts)
    {
        // An unknown size is -1 and counts as 0. The sum is a long, as many packs together can
        // exceed the range of an int.
        long bytes = _tarBundles.Where(counts).Sum(pack => (long)Math.Max(pack.manifestDef.size, 0));
        // Rounded to whole units: 5242880 bytes give "5". One mebibyte or less gives an empty
        // string, which GetTotalMBString passes on without the unit.
        return bytes > Mebibyte ? $"{bytes / (double)Mebibyte:##}" : "";
    }
}
