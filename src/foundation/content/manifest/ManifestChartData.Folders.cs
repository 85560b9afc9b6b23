using FilePath = System.IO.Path;

// Where bundle files lie on this device, and how room is made for them.
public partial class ManifestChartData
{
    private static string? _bundleCacheFolderPath;
    private static string? _bundleTarCacheFolderPath;

    /// <summary>Downloaded one by one.</summary>
    public static string BundleCacheFolderPath => _bundleCacheFolderPath ??= MakeFolder("BundleCache");

    /// <summary>Unpacked from content packs.</summary>
    public static string BundleTarCacheFolderPath => _bundleTarCacheFolderPath ??= MakeFolder("TarBundleCache");

    /// <summary>Shipped with the program.</summary>
    public static string BundleIncludedFolderPath =>
        FilePath.Combine(Folders.Program, $"BundleCache_{CorePlatformManager.GetSimplePlatformFromRunTime().ToString().ToLowerInvariant()}");

    private static string MakeFolder(string name) =>
        Directory.CreateDirectory(FilePath.Combine(PersistentDataPathUtil.PersistentDataPath ?? Folders.Temporary, name)).FullName;

    [AtStart(StartMoment.Earliest)]
    private static void ForgetFolders() => _bundleCacheFolderPath = _bundleTarCacheFolderPath = null;

    // --- Old files ----------------------------------------------------------------------------------------------

    protected override void OnReloaded() => GCR.instance.OrNull()?.StartRoutine(Init());

    /// <summary>Deletes cached files of which the server has another version now.</summary>
    public IEnumerator Init()
    {
        foreach (string file in Directory.GetFiles(BundleCacheFolderPath))
        {
            string name = FilePath.GetFileNameWithoutExtension(file);
            int dot = name.LastIndexOf('.');
            if (dot > 0 && GetDefWithDefID(name[..dot]) is { } def && def.hash != name[(dot + 1)..])
                File.Delete(file);
        }
        yield break;
    }

    /// <summary>Makes room on the disk if it lacks so many bytes: files that nobody used for a while go.</summary>
    /// <param name="inResetOnRequiredMBFailure">Tells the player when there is not enough to delete.</param>
    /// <returns>Whether there is room.</returns>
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
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            // A file that can't be deleted frees nothing: the player has to.
            Dbg.LogException(problem);
        }
        if (inResetOnRequiredMBFailure)
            CoreSharedUtils.CoreReset(SplashError.OUT_OF_SPACE, ErrorCode.FailedToFreeUpDiskSpace.WithSubCode($"{inRequiredBytes}"));
        return false;
    }

    private static bool Prune(string folder, int age, long wanted, ref long freed)
    {
        var now = TimeProvider.System.GetUtcNow().UtcDateTime;
        foreach (string file in Directory.GetFiles(folder))
        {
            // The marks of unpacked packs stay: without them the packs would be fetched again.
            if (file.Contains("_tar_") || file.Contains("_tgz_") || (int)(now - File.GetLastWriteTimeUtc(file)).TotalHours < age)
                continue;
            long length = new FileInfo(file).Length;
            File.Delete(file);
            freed += length;
            if (freed >= wanted)
                return true;
        }
        return false;
    }

    public void ClearBundleCache() => Clear(BundleCacheFolderPath);
    public void ClearTarBundleCache() => Clear(BundleTarCacheFolderPath);

    private static void Clear(string folder)
    {
        foreach (string file in Directory.GetFiles(folder))
            File.Delete(file);
    }
}
