using FilePath = System.IO.Path;

// Where bundle files lie on this device.
public partial class ManifestChartData
{
    private static string? _bundleCacheFolderPath;
    private static string? _bundleTarCacheFolderPath;

    /// <summary>Downloaded one by one.</summary>
    public static string BundleCacheFolderPath => _bundleCacheFolderPath ??= MakeFolder("BundleCache");

    /// <summary>Unpacked from content packs.</summary>
    public static string BundleTarCacheFolderPath => _bundleTarCacheFolderPath ??= MakeFolder("TarBundleCache");

    /// <summary>Shipped with the program.</summary>
    public static string BundleIncludedFolderPath => Assets.FindFolder() ?? "";

    private static string MakeFolder(string name) =>
        Directory.CreateDirectory(FilePath.Combine(PersistentDataPathUtil.PersistentDataPath ?? Folders.Temporary, name)).FullName;

    [AtStart(StartMoment.Earliest)]
    private static void ForgetFolders() => _bundleCacheFolderPath = _bundleTarCacheFolderPath = null;
}
