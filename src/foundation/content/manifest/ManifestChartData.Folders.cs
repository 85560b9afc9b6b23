using FilePath = System.IO.Path;

// The folders for bundle files on this device, and the deletion of old files.
public partial class ManifestChartData
{
    private static string? _bundleCacheFolderPath;
    private static string? _bundleTarCacheFolderPath;

    /// <summary>Holds the bundles that were downloaded one by one.</summary>
    public static string BundleCacheFolderPath => _bundleCacheFolderPath ??= MakeFolder("BundleCache");

    /// <summary>Holds the bundles from content packs.</summary>
    public static string BundleTarCacheFolderPath => _bundleTarCacheFolderPath ??= MakeFolder("TarBundleCache");

    /// <summary>Holds the bundles that are installed with the program.</summary>
    public static string BundleIncludedFolderPath =>
        FilePath.Combine(Folders.Program, $"BundleCache_{CorePlatformManager.GetSimplePlatformFromRunTime().ToString().ToLowerInvariant()}");

    private static string MakeFolder(string name) =>
        Directory.CreateDirectory(FilePath.Combine(PersistentDataPathUtil.PersistentDataPath ?? Folders.Temporary, name)).FullName;

    [AtStart(StartMoment.Earliest)]
    private static void ForgetFolders() => _bundleCacheFolderPath = _bundleTarCacheFolderPath = null;

    protected override void OnReloaded() => GCR.instance.OrNull()?.StartRoutine(Init());

    /// <summary>Deletes cached files of which the server now has another version, and downloads that a crash has cut off.</summary>
    public IEnumerator Init()
    {
        var yesterday = TimeProvider.System.GetUtcNow().UtcDateTime.AddDays(-1);
        foreach (string file in Directory.GetFiles(BundleCacheFolderPath))
        {
            string name = FilePath.GetFileNameWithoutExtension(file);
            int dot = name.LastIndexOf('.');
            bool isOutdated = dot > 0 && GetDefWithDefID(name[..dot]) is { } def && def.hash != name[(dot + 1)..];
            if (isOutdated || (name.EndsWith(".tmp") && File.GetLastWriteTimeUtc(file) < yesterday))
                File.Delete(file);
        }
        yield break;
    }

    /// <summary>
    /// If the disk lacks room for this many bytes, deletes bundle files that have not been used for some hours.
    /// </summary>
    /// <param name="inResetOnRequiredMBFailure">If true, the reset screen tells the player when not enough can be deleted.</param>
    /// <returns>True if there is enough room.</returns>
    public bool PruneBundleCache(int inPruneAgeInHours, long inRequiredBytes = -1, bool inResetOnRequiredMBFailure = false)
    {
        if (inRequiredBytes < 1)
            return true;
        try
        {
            if (CoreSharedUtils.CanFitBytesOnDisk(inRequiredBytes))
                return true;
            long freed = 0;
            if (Prune(BundleCacheFolderPath, inPruneAgeInHours, inRequiredBytes, ref freed)
                || Prune(BundleTarCacheFolderPath, inPruneAgeInHours, inRequiredBytes, ref freed))
                return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // A file that can't be deleted makes no room. The player has to do it.
            Dbg.LogException(exception);
        }
        if (inResetOnRequiredMBFailure)
            CoreSharedUtils.CoreReset(SplashError.OUT_OF_SPACE, ErrorCode.FailedToFreeUpDiskSpace.WithSubCode($"{inRequiredBytes}"));
        return false;
    }

    private static bool Prune(string folder, int minHours, long neededBytes, ref long freedBytes)
    {
        var now = TimeProvider.System.GetUtcNow().UtcDateTime;
        foreach (string file in Directory.GetFiles(folder))
        {
            // The markers of unpacked content packs stay. Without them, the packs would be downloaded again.
            if (file.Contains("_tar_") || file.Contains("_tgz_") || (int)(now - File.GetLastWriteTimeUtc(file)).TotalHours < minHours)
                continue;
            long length = new FileInfo(file).Length;
            File.Delete(file);
            freedBytes += length;
            if (freedBytes >= neededBytes)
                return true;
        }
        return false;
    }

    [NotYetUsed("For developers who want to download all content again.")]
    public void ClearBundleCache() => Clear(BundleCacheFolderPath);

    public void ClearTarBundleCache() => Clear(BundleTarCacheFolderPath);

    private static void Clear(string folder)
    {
        foreach (string file in Directory.GetFiles(folder))
            File.Delete(file);
    }
}
