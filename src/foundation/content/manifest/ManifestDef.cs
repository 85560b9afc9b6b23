using Tamsel.Protocol;

/// <summary>One row of the bundle manifest: the current version of one bundle file, and where it may lie on this device.</summary>
public partial class ManifestDef : BaseDef
{
    private const string HarmlessBundles = "57";
    private const string NoHash = "Missing";

    /// <summary>Files that were downloaded in this run, or looked at.</summary>
    private static readonly HashSet<string> _known = [];

    private string? _downloadURL;

    /// <summary>The file's name without extension.</summary>
    public string fileName => defID;

    /// <summary>The hash of the current file's content. A cached file is current when its name carries it.</summary>
    public string hash = "";

    /// <summary>In bytes; -1 when unknown.</summary>
    public int size = -1;

    public override void LoadEntry()
    {
        base.LoadEntry();
        defName = lowerDefName = ManifestChartData.GetBundleIDFromFilePath(defID);
        size = int.TryParse(LoadString("Size"), out int bytes) ? bytes : -1;
        hash = LoadString("Timestamp", NoHash);
        if (ContentHash.IsSafe(hash))
            return;
        Dbg.LogError($"The manifest gives {defID} a hash that can't be part of a file name: {hash}");
        hash = NoHash;
    }

    /// <summary>The game can't go on without it. Sounds may be missing, and what a list names.</summary>
    public bool IsImportant
    {
        get
        {
            if (defID.Contains("_audio_"))
                return false;
            foreach (string prefix in ListChartData.GetDefWithDefID(HarmlessBundles)?.strings ?? [])
            {
                if (prefix.Length > 0 && defName.StartsWith(prefix, StringComparison.Ordinal))
                    return false;
            }
            return true;
        }
    }

    // --- On the server ------------------------------------------------------------------------------------------

    public static string BaseDownloadURL
    {
        get
        {
            var settings = CoreGlobalSettingsManager.coreInstance;
            if (!settings.Exists() || settings.bundleMode != BundleManagerMode.DownloadBundles)
                return "UNDEFINED_MODE";
            return ManifestChartData.instance.OrNull() is { UseNewDownloadUrl: true } ? settings.GetNetworkHashedAssetBundleURL() : settings.GetNetworkAssetBundleURL();
        }
    }

    public string DownloadURL => _downloadURL ??= BaseDownloadURL
        + (CoreGlobalSettingsManager.coreInstance.OrNull() is { ChartsAndBundlesHashed: true } ? HashedFileName : defID + ManifestChartData.BundleFileExtension);

    // --- On this device -----------------------------------------------------------------------------------------

    public string HashedFileName => $"{defID}.{hash}{ManifestChartData.BundleFileExtension}";
    public string TempHashedFileName => HashedFileName + ".tmp";
    public string BundleCacheFilePath => Path.Combine(ManifestChartData.BundleCacheFolderPath, HashedFileName);
    public string BundleCacheTempFilePath => Path.Combine(ManifestChartData.BundleCacheFolderPath, TempHashedFileName);
    public string BundleTarCacheFilePath => Path.Combine(ManifestChartData.BundleTarCacheFolderPath, HashedFileName);
    public string BundleDownloaderCacheTempFilePath => Path.Combine(ManifestChartData.BundleTarCacheFolderPath, TempHashedFileName);
    public string BundleIncludedFilePath =>
        Path.Combine(ManifestChartData.BundleIncludedFolderPath, CoreBundleManager.streamingAssetsFileList.GetValueOrDefault(HashedFileName, ""));

    /// <summary>It ships with the program.</summary>
    public bool IsIncluded => CoreBundleManager.streamingAssetsFileList.ContainsKey(HashedFileName);

    /// <summary>It came in a content pack.</summary>
    public bool IsDownloaderCached => File.Exists(BundleTarCacheFilePath);

    public bool IsCached => File.Exists(BundleCacheFilePath);

    public bool IsCachedInAnyWay => IsIncluded || IsDownloaderCached || IsCached;

    /// <summary>Where the file is read from; none when it must be downloaded first.</summary>
    public string? BundleLocalFilePath =>
        IsIncluded ? BundleIncludedFilePath
        : IsDownloaderCached ? BundleTarCacheFilePath
        : IsCached ? BundleCacheFilePath
        : null;

    /// <summary>
    /// Removes the cached file if it is not what the manifest says, so that it is downloaded again: disks fail, and programs are
    /// killed while they write. Looks at each file once a run.
    /// </summary>
    public IEnumerator DropIfDamaged()
    {
        if (IsIncluded || BundleLocalFilePath is not { } file || !_known.Add(HashedFileName))
            yield break;
        var check = Task.Run(() => ContentHash.OfFile(file));
        while (!check.IsCompleted)
            yield return null;
        if (check.IsCompletedSuccessfully && check.Result == hash)
            yield break;
        Dbg.LogError($"The cached file {HashedFileName} is damaged: it is downloaded again.");
        DeleteFromCache();
    }

    [CoreResetTarget]
    private static void LookAgain() => _known.Clear();

    /// <summary>Removes a file that turned out to be bad, so that the next request fetches it anew.</summary>
    public void DeleteFromCache()
    {
        _known.Remove(HashedFileName);
        File.Delete(BundleCacheFilePath);
        // A copy from a content pack would be found first, and be bad each time.
        File.Delete(BundleTarCacheFilePath);
    }
}
