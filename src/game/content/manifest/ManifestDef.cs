/// <summary>One row of the bundle manifest: the current version of one bundle file, and where it may lie on this device.</summary>
public partial class ManifestDef : BaseDef
{
    /// <summary>The file's name without extension.</summary>
    public string fileName => defID;

    /// <summary>The hash of the current file's content. A cached file is current when its name carries it.</summary>
    public string hash = "";

    /// <summary>In bytes; -1 when unknown.</summary>
    public int size = -1;

    /// <summary>The game can't go on without it. Sounds may be missing.</summary>
    public bool IsImportant => !defID.Contains("_audio_");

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

    /// <summary>Removes a file that turned out to be bad, so that the next request fetches it anew.</summary>
    public void DeleteFromCache()
    {
        File.Delete(BundleCacheFilePath);
        // A copy from a content pack would be found first, and be bad each time.
        File.Delete(BundleTarCacheFilePath);
    }
}
