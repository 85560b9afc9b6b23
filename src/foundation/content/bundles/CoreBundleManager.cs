/// <summary>
/// The older of the two bundle managers; new code uses <see cref="CoreBundleManager2"/>. It downloads bundles from queues of
/// different urgency, hands out one asset and closes the bundle again. It serves the object cache and the loader of levels
/// by id. The game's own levels are loaded by the newer manager.
/// </summary>
public partial class CoreBundleManager : CoreManagerBase<CoreBundleManager>
{
    private static readonly Dictionary<string, Bundle> _loadedGlobalAssetBundles = [];
    private static readonly Dictionary<string, Bundle> _loadedStandardAssetBundles = [];
    private static readonly Dictionary<string, Bundle> _loadedLevelAssetBundles = [];

    public override bool HasInitRoutine() => true;

    public override IEnumerator InitRoutine()
    {
        downloadingBundleQueueList = [.. Enum.GetValues<BundleQueue>().Select(queue => new BundleDownloadQueue(queue))];
        LoadStreamingAssetsManifest();
        GCR.instance.OrNull()?.StartRoutine(DownloadBundles());
        yield break;
    }

    private static Dictionary<string, Bundle> LoadedBundles(BundleLoadType type) => type switch
    {
        BundleLoadType.GlobalAsset => _loadedGlobalAssetBundles,
        BundleLoadType.Level => _loadedLevelAssetBundles,
        _ => _loadedStandardAssetBundles,
    };

    public static void UnloadAssetBundle(string inPath, AssetQualityLevel inQuality, BundleLoadType inType, bool inFullUnload)
    {
        if (GetManifestDefForPathWithQualityLevel(inPath, inQuality) is { } def)
            UnloadAssetBundle(def, inType, inFullUnload);
    }

    public static void UnloadAssetBundle(ManifestDef inDef, BundleLoadType inType, bool inFullUnload)
    {
        if (LoadedBundles(inType).Remove(inDef.defID, out var bundle))
            bundle.Unload(inFullUnload);
    }

    /// <param name="inFullUnload">If true, the assets that were loaded from the bundles are destroyed too.</param>
    public static void UnloadAllAssetBundles(BundleLoadType inType, bool inFullUnload)
    {
        var loaded = LoadedBundles(inType);
        foreach (var bundle in loaded.Values)
            bundle.Unload(inFullUnload);
        loaded.Clear();
    }

    /// <summary>Closes all bundles and destroys everything that was loaded from them.</summary>
    public static void ForceUnloadAllAssetBundles()
    {
        UnloadAllAssetBundles(BundleLoadType.GlobalAsset, true);
        UnloadAllAssetBundles(BundleLoadType.LoadAsset, true);
        UnloadAllAssetBundles(BundleLoadType.Level, true);
    }

    /// <summary>Closes the bundle when no request uses its path any more.</summary>
    private IEnumerator UnloadAssetBundleAtEndOfFrame(string inPath, ManifestDef inDef, BundleLoadType inType, bool inFullUnload = false)
    {
        yield return Wait.EndOfFrame;
        while (_currentAsyncAssetsLoading.Contains(inPath))
            yield return null;
        UnloadAssetBundle(inDef, inType, inFullUnload);
    }

    /// <summary>
    /// Finds a bundle like the manifest's own search. But without a wanted quality, the plain variant comes first on every device.
    /// </summary>
    public static ManifestDef? GetManifestDefForPathWithQualityLevel(string inPath, AssetQualityLevel inQualityLevel) =>
        ManifestChartData.Find(inPath, inQualityLevel, inShowErrors: true);
}
