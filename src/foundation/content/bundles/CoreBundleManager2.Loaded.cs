// Keeps track of the loaded bundles and their users, and unloads unused bundles.
public partial class CoreBundleManager2
{
    private static readonly Dictionary<string, LoadedAssetBundleEntry> _loadedStandardAssetBundles = [];
    private static readonly Dictionary<string, LoadedAssetBundleEntry> _loadedGlobalAssetBundles = [];
    private static readonly Dictionary<string, LoadedAssetBundleEntry> _loadedLevelAssetBundles = [];
    private static readonly List<string> _removeLoadedAssetBundles = [];
    private static readonly Dictionary<string, Shader> _globalShaders = [];
    private static readonly Dictionary<string, Sprite> spriteCache = [];

    /// <summary>The loaded bundles by kind and file name. All kinds that are unloaded automatically share one table.</summary>
    public static IReadOnlyDictionary<BundleLoadType, Dictionary<string, LoadedAssetBundleEntry>> LoadedAssetBundles { get; } =
        new Dictionary<BundleLoadType, Dictionary<string, LoadedAssetBundleEntry>>
        {
            [BundleLoadType.DownloadAsset] = _loadedStandardAssetBundles,
            [BundleLoadType.LoadAsset] = _loadedStandardAssetBundles,
            [BundleLoadType.InstantiateAsset] = _loadedStandardAssetBundles,
            [BundleLoadType.GlobalAsset] = _loadedGlobalAssetBundles,
            [BundleLoadType.Level] = _loadedLevelAssetBundles,
        };

    /// <summary>True if the content server has the bundle, in any quality.</summary>
    public static bool BundleExists(string inBundleID) =>
        !string.IsNullOrEmpty(inBundleID) && ManifestChartData.GetDefWithPathAndQualityLevel(inBundleID, AssetQualityLevel.None,
            inShowErrors: false) is not null;

    [NotYetUsed("For code that must not wait. Use SceneObject.LoadBundledAsset.")]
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

    /// <summary>The bundle that a definition names, if it is loaded.</summary>
    private static LoadedAssetBundleEntry? FindLoaded(string inDefID) =>
        BaseDef.GetDef(inDefID)?.GetComponent<BundleIDDefComponent>()?.BundleID is { Length: > 0 } bundle
            && ManifestChartData.GetDefWithPathAndQualityLevel(bundle, AssetQualityLevel.None) is { } row
            ? GetLoadedAssetBundleEntryWithManifestDef(row) : null;

    /// <summary>Lets go of the bundle that a definition names. Without other users, it is unloaded some seconds later.</summary>
    /// <param name="inDefID">The definition, for example of a picture.</param>
    /// <param name="inReference">The object that has used the bundle.</param>
    public static void RemoveAssetBundleReference(string inDefID, SceneObject inReference) => FindLoaded(inDefID)?.RemoveReference(inReference);

    /// <summary>Closes the bundle that a definition names, whoever still uses it.</summary>
    /// <param name="inDefID">The definition, for example of a level.</param>
    /// <param name="inFullUnload">If true, the assets that were loaded from the bundle are destroyed too.</param>
    public static void UnloadAssetBundleWithDefID(string inDefID, bool inFullUnload)
    {
        if (FindLoaded(inDefID) is not { } entry)
            return;
        entry.Unload(inFullUnload);
        LoadedAssetBundles[entry.loadType].Remove(entry.bundleDef.defID);
    }

    /// <summary>Finds a shader of the program, or one that came in a bundle of shared assets.</summary>
    [NotYetUsed("For shaders that come in bundles.")]
    public static Shader? GlobalShaderFind(string inName)
    {
        var shader = Shader.Find(inName) ?? _globalShaders.GetValueOrDefault(inName).OrNull();
        if (!shader.Exists())
            Report($"Unable to find global shader with name {inName}");
        return shader;
    }

    [NotYetUsed("For pictures that are made while the game runs.")]
    public static void SetCachedSprite(string inBundleID, Sprite inSprite) => spriteCache[inBundleID] = inSprite;

    [NotYetUsed("For pictures that are made while the game runs.")]
    public static Sprite? GetCachedSpriteInstance(string inBundleID) => spriteCache.GetValueOrDefault(inBundleID).OrNull();

    /// <summary>Unloads the bundles that nobody uses any more, some seconds after their last user is gone.</summary>
    /// <param name="inIgnoreTimeouts">If true, unloads them at once.</param>
    public static void MUpdateUnloadAssetBundlesWithNoRefs(bool inIgnoreTimeouts)
    {
        foreach (var (key, entry) in _loadedStandardAssetBundles)
        {
            entry.UpdateReferences();
            float timeLeft = entry.TimeLeft;
            bool isDue = inIgnoreTimeouts ? timeLeft >= 0 : timeLeft == 0;
            if (entry.state != LoadedAssetBundleState.Ready || !isDue)
                continue;
            entry.Unload(true);
            _removeLoadedAssetBundles.Add(key);
        }
        for (int i = 0; i < _removeLoadedAssetBundles.Count; i++)
            _loadedStandardAssetBundles.Remove(_removeLoadedAssetBundles[i]);
        _removeLoadedAssetBundles.Clear();
    }

    [NotYetUsed("For scenes that need all the memory. Bundles are unloaded by themselves.")]
    public static void ForceUnloadUnreferencedBundles() => MUpdateUnloadAssetBundlesWithNoRefs(true);

    /// <summary>Forgets failed downloads, so that they can be tried again.</summary>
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

    /// <summary>Closes the bundles of all levels. What was loaded from them stays.</summary>
    public static void UnloadAllLevelAssetBundles() => UnloadAllAssetBundlesOfType(BundleLoadType.Level, false);

    /// <summary>Closes all bundles and destroys everything that was loaded from them.</summary>
    public static void ForceUnloadAllAssetBundles()
    {
        UnloadAllAssetBundlesOfType(BundleLoadType.LoadAsset);
        UnloadAllAssetBundlesOfType(BundleLoadType.GlobalAsset);
        UnloadAllAssetBundlesOfType(BundleLoadType.Level);
        _globalShaders.Clear();
        spriteCache.Clear();
    }

    /// <summary>Forgets all loaded bundles without unloading them.</summary>
    public static void CoreReset()
    {
        _loadedStandardAssetBundles.Clear();
        _loadedGlobalAssetBundles.Clear();
        _loadedLevelAssetBundles.Clear();
    }
}
