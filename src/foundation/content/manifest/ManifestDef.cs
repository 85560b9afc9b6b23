using Tamsel.Protocol;

/// <summary>One row of the bundle manifest: the current version of a bundle file, and its possible places on this device.</summary>
public class ManifestDef : BaseDef
{
    private const string NoHash = "Missing";

    /// <summary>The cached files that have been checked for damage in this run.</summary>
    private static readonly HashSet<string> _checkedFiles = [];

    private string? _downloadURL;

    /// <summary>The file's name without extension.</summary>
    public string fileName => defID;

    /// <summary>The hash of the file's current content. Cached files carry their hash in their name.</summary>
    public string hash = "";

    /// <summary>The file's size in bytes; -1 if unknown.</summary>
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

    /// <summary>True if the game can't go on without this bundle. Sounds may be missing, and so may the bundles of a certain list.</summary>
    public bool IsImportant
    {
        get
        {
            if (defID.Contains("_audio_"))
                return false;
            foreach (string prefix in ListChartData.GetDefWithDefID(ListDefDefines.BUNDLES_UNIMPORTANT)?.strings ?? [])
            {
                if (prefix.Length > 0 && defName.StartsWith(prefix, StringComparison.Ordinal))
                    return false;
            }
            return true;
        }
    }

    public static string BaseDownloadURL
    {
        get
        {
            var settings = CoreGlobalSettingsManager.coreInstance;
            if (!settings.Exists() || settings.bundleMode != BundleManagerMode.DownloadBundles)
                return "UNDEFINED_MODE";
            return ManifestChartData.instance.OrNull() is { UseNewDownloadUrl: true }
                ? settings.GetNetworkHashedAssetBundleURL()
                : settings.GetNetworkAssetBundleURL();
        }
    }

    public string DownloadURL => _downloadURL ??= BaseDownloadURL + FileNameOnServer;

    private string FileNameOnServer => CoreGlobalSettingsManager.coreInstance.OrNull() is { ChartsAndBundlesHashed: true }
        ? HashedFileName
        : defID + ManifestChartData.BundleFileExtension;

    public string HashedFileName => $"{defID}.{hash}{ManifestChartData.BundleFileExtension}";
    public string TempHashedFileName => HashedFileName + ".tmp";
    public string BundleCacheFilePath => Path.Combine(ManifestChartData.BundleCacheFolderPath, HashedFileName);
    public string BundleCacheTempFilePath => Path.Combine(ManifestChartData.BundleCacheFolderPath, TempHashedFileName);
    public string BundleTarCacheFilePath => Path.Combine(ManifestChartData.BundleTarCacheFolderPath, HashedFileName);
    public string BundleDownloaderCacheTempFilePath => Path.Combine(ManifestChartData.BundleTarCacheFolderPath, TempHashedFileName);
    public string BundleIncludedFilePath =>
        Path.Combine(ManifestChartData.BundleIncludedFolderPath, CoreBundleManager.streamingAssetsFileList.GetValueOrDefault(HashedFileName, ""));

    /// <summary>True if the bundle is installed with the program.</summary>
    public bool IsIncluded => CoreBundleManager.streamingAssetsFileList.ContainsKey(HashedFileName);

    /// <summary>True if the bundle came in a content pack.</summary>
    public bool IsDownloaderCached => File.Exists(BundleTarCacheFilePath);

    public bool IsCached => File.Exists(BundleCacheFilePath);

    public bool IsCachedInAnyWay => IsIncluded || IsDownloaderCached || IsCached;

    /// <summary>The file to read the bundle from. Null if it must be downloaded first.</summary>
    public string? BundleLocalFilePath =>
        IsIncluded ? BundleIncludedFilePath
        : IsDownloaderCached ? BundleTarCacheFilePath
        : IsCached ? BundleCacheFilePath
        : null;

    /// <summary>
    /// Deletes the cached file if its content does not match the manifest, so that it is downloaded again. Files get damaged by
    /// disk errors, or when the program is killed while it writes. Each file is checked once in each run.
    /// </summary>
    public IEnumerator DropIfDamaged()
    {
        if (IsIncluded || BundleLocalFilePath is not { } file || !_checkedFiles.Add(HashedFileName))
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
    private static void ForgetCheckedFiles() => _checkedFiles.Clear();

    /// <summary>Deletes a damaged file, so that the next request downloads it again.</summary>
    public void DeleteFromCache()
    {
        _checkedFiles.Remove(HashedFileName);
        File.Delete(BundleCacheFilePath);
        // A damaged copy from a content pack would otherwise be found first each time.
        File.Delete(BundleTarCacheFilePath);
    }
}
