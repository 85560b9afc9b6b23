// What is loaded, who uses it, and when it goes.
public partial class CoreBundleManager2
{
    private static readonly Dictionary<string, LoadedAssetBundleEntry> _loadedStandardAssetBundles = [];
    private static readonly Dictionary<string, LoadedAssetBundleEntry> _loadedGlobalAssetBundles = [];
    private static readonly Dictionary<string, LoadedAssetBundleEntry> _loadedLevelAssetBundles = [];
    private static readonly List<string> _removeLoadedAssetBundles = [];
    private static readonly Dictionary<string, Shader> _globalShaders = [];
    private static readonly Dictionary<string, Sprite> spriteCache = [];

    /// <summary>By file name. Everything that goes by itself is in one table.</summary>
    public static IReadOnlyDictionary<BundleLoadType, Dictionary<string, LoadedAssetBundleEntry>> LoadedAssetBundles { get; } =
        new Dictionary<BundleLoadType, Dictionary<string, LoadedAssetBundleEntry>>
        {
            [BundleLoadType.DownloadAsset] = _loadedStandardAssetBundles,
            [BundleLoadType.LoadAsset] = _loadedStandardAssetBundles,
            [BundleLoadType.InstantiateAsset] = _loadedStandardAssetBundles,
            [BundleLoadType.GlobalAsset] = _loadedGlobalAssetBundles,
            [BundleLoadType.Level] = _loadedLevelAssetBundles,
        };

    // --- Questions ----------------------------------------------------------------------------------------------

    /// <summary>Whether the content server has the bundle, in whatever quality.</summary>
    public static bool BundleExists(string inBundleID) =>
        !string.IsNullOrEmpty(inBundleID) && ManifestChartData.GetDefWithPathAndQualityLevel(inBundleID, AssetQualityLevel.None, inShowErrors: false) is not null;

    public static bool HasLoadedBundledAsset(string inBundleID, BundleLoadType inType, AssetQualityLevel inQuality = AssetQualityLevel.None)
    {
        if (ManifestChartData.GetDefWithPathAndQualityLevel(inBundleID, inQuality) is { } def)
            return LoadedAssetBundles[inType].ContainsKey(def.defID);
        Report($"Can't find manifestdef for {inBundleID}");
        return false;
    }

    public static LoadedAssetBundleEntry? GetLoadedAssetBundleEntryWithManifestDef(ManifestDef inDef) =>
        _loadedStandardAssetBundles.GetValueOrDefault(inDef.defID)
        ?? _loadedGlobalAssetBundles.GetValueOrDefault(inDef.defID)
        ?? _loadedLevelAssetBundles.GetValueOrDefault(inDef.defID);

    /// <summary>A shader of the program, or one that came in a bundle of shared assets.</summary>
    public static Shader? GlobalShaderFind(string inName)
    {
        var shader = Shader.Find(inName) ?? _globalShaders.GetValueOrDefault(inName).OrNull();
        if (!shader.Exists())
            Report($"Unable to find global shader with name {inName}");
        return shader;
    }

    public static void SetCachedSprite(string inBundleID, Sprite inSprite) => spriteCache[inBundleID] = inSprite;

    public static Sprite? GetCachedSpriteInstance(string inBundleID) => spriteCache.GetValueOrDefault(inBundleID).OrNull();

    // --- Unloading ----------------------------------------------------------------------------------------------

    /// <summary>Unloads what nobody uses any more: some seconds after its last user went, or at once.</summary>
    public static void MUpdateUnloadAssetBundlesWithNoRefs(bool inIgnoreTimeouts)
    {
        foreach (var (key, entry) in _loadedStandardAssetBundles)
        {
            entry.UpdateReferences();
            if (entry.state != LoadedAssetBundleState.Ready || entry.TimeLeft is not (>= 0 and var left) || left > 0 && !inIgnoreTimeouts)
                continue;
            entry.Unload(true);
            _removeLoadedAssetBundles.Add(key);
        }
        for (int i = 0; i < _removeLoadedAssetBundles.Count; i++)
            _loadedStandardAssetBundles.Remove(_removeLoadedAssetBundles[i]);
        _removeLoadedAssetBundles.Clear();
    }

    public static void ForceUnloadUnreferencedBundles() => MUpdateUnloadAssetBundlesWithNoRefs(true);

    /// <summary>Lets failed downloads be tried again.</summary>
    public static void ClearFailedBundles()
    {
        foreach (var (key, entry) in _loadedStandardAssetBundles)
        {
            if (entry.state == LoadedAssetBundleState.FailedToDownload)
                _loadedStandardAssetBundles.Remove(key);
        }
    }

    public static void UnloadAllAssetBundlesOfType(BundleLoadType inType, bool inFullUnload = true)
    {
        var table = LoadedAssetBundles[inType];
        foreach (var entry in table.Values)
            entry.Unload(inFullUnload);
        table.Clear();
    }

    /// <summary>Closes the levels' bundles; what was loaded from them stays.</summary>
    /// <summary>Frees one level's bundle with everything that came from it.</summary>
    public static void UnloadLevelAssetBundle(string inBundleID)
    {
        var levels = LoadedAssetBundles[BundleLoadType.Level];
        foreach (var (key, entry) in levels.Where(pair => pair.Value.bundleID == inBundleID).ToArray())
        {
            entry.Unload(true);
            levels.Remove(key);
        }
    }

    public static void UnloadAllLevelAssetBundles() => UnloadAllAssetBundlesOfType(BundleLoadType.Level, false);

    /// <summary>Unloads every bundle with all that was loaded from it.</summary>
    public static void ForceUnloadAllAssetBundles()
    {
        UnloadAllAssetBundlesOfType(BundleLoadType.LoadAsset);
        UnloadAllAssetBundlesOfType(BundleLoadType.GlobalAsset);
        UnloadAllAssetBundlesOfType(BundleLoadType.Level);
        _globalShaders.Clear();
        spriteCache.Clear();
    }

    /// <summary>Forgets what is loaded, without unloading it.</summary>
    public static void CoreReset()
    {
        _loadedStandardAssetBundles.Clear();
        _loadedGlobalAssetBundles.Clear();
        _loadedLevelAssetBundles.Clear();
    }
}
