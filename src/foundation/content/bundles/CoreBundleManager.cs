/// <summary>
/// The older of the two bundle managers. It downloads by queues of different urgency, hands out one asset and closes the bundle
/// again; levels and the object cache use it.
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

    // --- What is loaded -----------------------------------------------------------------------------------------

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

    /// <param name="inFullUnload">What was loaded from them ends too.</param>
    public static void UnloadAllAssetBundles(BundleLoadType inType, bool inFullUnload)
    {
        var loaded = LoadedBundles(inType);
        foreach (var bundle in loaded.Values)
            bundle.Unload(inFullUnload);
        loaded.Clear();
    }

    /// <summary>Unloads every bundle with all that was loaded from it.</summary>
    public static void ForceUnloadAllAssetBundles()
    {
        UnloadAllAssetBundles(BundleLoadType.GlobalAsset, true);
        UnloadAllAssetBundles(BundleLoadType.LoadAsset, true);
        UnloadAllAssetBundles(BundleLoadType.Level, true);
    }

    /// <summary>Waits until nobody is at work with the path.</summary>
    private IEnumerator UnloadAssetBundleAtEndOfFrame(string inPath, ManifestDef inDef, BundleLoadType inType, bool inFullUnload = false)
    {
        yield return Wait.EndOfFrame;
        while (_currentAsyncAssetsLoading.Contains(inPath))
            yield return null;
        UnloadAssetBundle(inDef, inType, inFullUnload);
    }

    // --- Rows of the manifest -----------------------------------------------------------------------------------

    /// <summary>Like the manifest's own search, but without a wish the plain variant goes first whatever the device is.</summary>
    public static ManifestDef? GetManifestDefForPathWithQualityLevel(string inPath, AssetQualityLevel inQualityLevel) =>
        ManifestChartData.Find(inPath, inQualityLevel, inShowErrors: true);
}
