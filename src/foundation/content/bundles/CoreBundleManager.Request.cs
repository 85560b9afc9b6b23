// Loads assets for the older bundle manager.
public partial class CoreBundleManager
{
    /// <summary>
    /// Counts the retries after a first attempt, so a bundle that does not open is tried 11 times
    /// in all.
    /// </summary>
    private const int MaxLoadTries = 10;
    private const string BundleRoot = "assets/bundledassets/";

    /// <summary>
    /// The paths that LoadBundledAsset is working on. The set lets one request per path run at a
    /// time, and UnloadAssetBundleAtEndOfFrame keeps a bundle open while its path is in here.
    /// </summary>
    private readonly HashSet<string> _currentAsyncAssetsLoading = [];

    /// <summary>
    /// A routine that loads the main asset of a bundle. The bundle is closed at the end of the frame, the asset stays. After a
    /// failure, the callback gets null.
    /// </summary>
    /// <param name="inManualBundleUnload">
    /// If true, the bundle stays open until <see cref="UnloadAssetBundle(string, AssetQualityLevel, BundleLoadType, bool)"/> is called.
    /// </param>
    public IEnumerator LoadBundledAsset<T>(string inPath, Action<T?>? inResult, BundleLoadType inType = BundleLoadType.LoadAsset,
        BundleQueue inQueue = BundleQueue.Default, AssetQualityLevel inQuality = AssetQualityLevel.Low,
        bool inManualBundleUnload = false) where T : class
    {
        // Add returns false while another request holds the same path, so this one tries again
        // each frame. Only the path counts: requests for different qualities or types of one path
        // also wait for each other.
        while (!_currentAsyncAssetsLoading.Add(inPath))
            yield return null;
        try
        {
            T? result = null;
            ManifestDef? def = null;
            bool hasResult = false;
            // Load only stores its outcome through these two callbacks. The caller's own callback
            // runs after Load has ended, including any reset that Load asks for.
            var steps = Load<T>(inPath, inType, inQueue, inQuality, inResult is not null,
                found => def = found, asset => (result, hasResult) = (asset, true));
            // Stepping through Load by hand keeps it inside this try block. An exception in it
            // then reaches the finally block, which frees the path. Otherwise later requests for
            // the path would wait forever.
            while (steps.MoveNext())
                yield return steps.Current;
            // No result was stored if a download or a level succeeded, or if the callback is
            // missing. The caller's callback is not called then.
            if (!hasResult)
                yield break;
            // The unloading routine that is started next waits until the finally block has removed
            // the path, so it cannot close the bundle under this request. A result that is not
            // null means that def was found.
            InvokeCallback(inResult, result);
            if (result is not null && !inManualBundleUnload && inType is BundleLoadType.LoadAsset or BundleLoadType.InstantiateAsset)
                GCR.instance.OrNull()?.StartRoutine(UnloadAssetBundleAtEndOfFrame(inPath, def!, inType));
        }
        finally
        {
            _currentAsyncAssetsLoading.Remove(inPath);
        }
    }

    private IEnumerator Load<T>(string path, BundleLoadType type, BundleQueue queue, AssetQualityLevel quality, bool hasCallback,
        Action<ManifestDef> onDefFound, Action<T?> onResult) where T : class
    {
        if (GetManifestDefForPathWithQualityLevel(path, quality) is not { } def)
        {
            LogError($"Can't find manifestdef for {path}");
            onResult(null);
            yield break;
        }
        onDefFound(def);
        yield return def.DropIfDamaged();
        if (!def.IsCachedInAnyWay)
        {
            var download = AddDownloadToQueue(queue, def);
            // A failed attempt that will be repeated puts the download back to Idle, so this wait
            // spans all attempts. It ends at Finished or Failed, and the file itself then decides
            // whether to go on.
            while (download.state is DownloadState.Idle or DownloadState.Downloading)
                yield return null;
            if (!def.IsCachedInAnyWay)
            {
                LogError($"Unable to load asset {path} as file did not download or cache correctly");
                onResult(null);
                yield break;
            }
        }
        if (type == BundleLoadType.DownloadAsset)
            yield break;
        // Only these two types use the dictionary of standard bundles, need a callback and obey
        // the limit on open bundles. Global assets and levels skip both checks.
        bool isStandard = type is BundleLoadType.LoadAsset or BundleLoadType.InstantiateAsset;
        if (isStandard && !hasCallback)
        {
            LogError($"Null result paramater for when loading {path} as type {type}");
            yield break;
        }
        // With a limit of 30 and 30 standard bundles open, a request for another bundle waits
        // until one is closed. A request for one of the open 30 goes on at once, as it needs no
        // further place.
        while (isStandard && !_loadedStandardAssetBundles.ContainsKey(def.defID) && _loadedStandardAssetBundles.Count >= MaxActiveBundles)
            yield return null;

        var bundle = LoadAssetBundle(def, type);
        for (int tries = 1; bundle is null && tries <= MaxLoadTries; tries++)
        {
            yield return null;
            LogError($"Failed loading bundle {path}, retry {tries}");
            bundle = LoadAssetBundle(def, type);
        }
        if (bundle is null)
        {
            Dbg.Report($"----------------------------- Failed Loading {path}");
            onResult(null);
            if (def.IsImportant)
                Dbg.Report($"Incompatible Failure: {def.defID}");
            def.DeleteFromCache();
            if (def.IsImportant)
                CoreSharedUtils.CoreReset(SplashError.BUNDLE_INCOMPATIBLE, ErrorCode.IncompatibleBundleFailure.WithSubCode(def.defID));
            yield break;
        }
        // For a level, opening the bundle is the whole job. It stays in the dictionary of levels
        // until it is unloaded by a separate call.
        if (type == BundleLoadType.Level)
            yield break;

        // Only the first asset is handed out. It exists, because LoadAssetBundle rejects bundles
        // without asset names unless they are levels, and those have left above.
        var loading = bundle.LoadAsync<T>(bundle.AssetNames[0]);
        yield return loading;
        if (loading.Result is not { } asset)
        {
            LogError($"Unable to load asset {path} from bundle");
            onResult(null);
            yield break;
        }
        if (type != BundleLoadType.InstantiateAsset)
        {
            onResult(asset);
            yield break;
        }
        yield return null;
        var copy = Instantiate(asset);
        if (copy is null)
            LogError($"Unable to instantiate BundledAssets/{path}");
        onResult(copy);
    }

    /// <summary>
    /// Copies the whole object even if T is a component, and then returns that component of the
    /// copy. A template that is neither an object nor a component, such as plain data, gives null.
    /// </summary>
    private static T? Instantiate<T>(T template) where T : class
    {
        var root = template as SceneObject ?? (template as Component)?.SceneObject;
        if (!root.Exists())
            return null;
        var copy = root.Copy(Vector3.Zero, Quaternion.Identity);
        return typeof(T) == typeof(SceneObject) ? (T)(object)copy : copy.Get<T>();
    }

    /// <summary>
    /// An exception in the caller's code is logged and goes no further. Otherwise LoadBundledAsset
    /// would end before it schedules the unloading, and the bundle would keep its place under the
    /// limit.
    /// </summary>
    private static void InvokeCallback<T>(Action<T?>? callback, T? asset) where T : class
    {
        try
        {
            callback?.Invoke(asset);
        }
        catch (Exception exception)
        {
            Dbg.LogError($"Error in Bundle Load Callback! {exception}");
        }
    }

    /// <summary>Loads at once an asset whose bundle is already on this device.</summary>
    [NotYetUsed("For code that must not wait. Use SceneObject.LoadBundledAsset.")]
    public T? LoadBundledAssetNow<T>(string inPath, BundleLoadType inType = BundleLoadType.LoadAsset,
        AssetQualityLevel inQuality = AssetQualityLevel.Low) where T : class
    {
        if (GetManifestDefForPathWithQualityLevel(inPath, inQuality) is not { } def)
        {
            LogError($"Can't find manifestdef for {inPath}");
            return null;
        }
        if (inType == BundleLoadType.DownloadAsset || !def.IsCachedInAnyWay)
            return null;
        // A level is opened and stays open, but the result is null, as it is for a failure.
        if (LoadAssetBundle(def, inType) is not { } bundle || inType == BundleLoadType.Level)
            return null;
        var asset = bundle.Load<T>(bundle.AssetNames[0]);
        if (asset is null)
            LogError($"Unable to load asset {inPath} from bundle");
        else if (inType == BundleLoadType.InstantiateAsset)
            asset = Instantiate(asset);
        // Standard bundles are closed even if the asset was not found. Global ones stay open.
        if (inType != BundleLoadType.GlobalAsset)
            GCR.instance.OrNull()?.StartRoutine(UnloadAssetBundleAtEndOfFrame(inPath, def, inType));
        return asset;
    }

    /// <summary>
    /// Returns the open bundle of this id, or opens its file and registers it. Each group of types
    /// has its own dictionary, so the type given here must lead to the same one when the bundle is
    /// unloaded.
    /// </summary>
    public Bundle? LoadAssetBundle(ManifestDef inDef, BundleLoadType inType)
    {
        var loaded = LoadedBundles(inType);
        if (loaded.TryGetValue(inDef.defID, out var known))
            return known;
        if (inDef.BundleLocalFilePath is not { } file)
        {
            LogError($"Assetbundle is not included, downloadercached, or cached: {inDef.BundleCacheFilePath}");
            return null;
        }
        Touch(file);
        var bundle = Bundle.Open(file);
        if (bundle is null)
        {
            LogError($"Unable to load assetbundle at: {inDef.BundleCacheFilePath}");
            return null;
        }
        if (inType != BundleLoadType.Level && !CheckIfAssetBundleMatchesDefID(inDef, bundle))
        {
            // The bundle is not registered yet, so no later unload call would find it. It has to
            // be closed here.
            bundle.Unload(true);
            LogError($"Invalid bundle, DefID doesn't match bundle ID {inDef.defID}");
            Dbg.ReportBundleError(inDef.defID);
            CoreSharedUtils.CoreReset(SplashError.BUNDLE_INCOMPATIBLE, ErrorCode.IncompatibleBundleFailure.WithSubCode(inDef.defID));
            return null;
        }
        loaded.Add(inDef.defID, bundle);
        return bundle;
    }

    /// <summary>Marks a file as used now. When the disk is full, the files that were not used for longest are deleted first.</summary>
    private static void Touch(string file)
    {
        try
        {
            File.SetLastWriteTimeUtc(file, TimeProvider.System.GetUtcNow().UtcDateTime);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The file still works. It only looks older than it is.
        }
    }

    /// <summary>Checks that a file holds the bundle that its name promises: its assets lie in a folder named after the bundle's id.</summary>
    public static bool CheckIfAssetBundleMatchesDefID(ManifestDef inDef, Bundle bundle)
    {
        if (bundle.AssetNames.Count == 0)
            return false;
        // For example, "assets/bundledassets/ui/shop/icon.png" becomes "ui/shop/icon.png". The
        // last slash is at index 7, so the first 8 characters, "ui/shop/", are turned into the id
        // to compare.
        string name = bundle.AssetNames[0].Replace(BundleRoot, "");
        return ManifestChartData.GetFilePathFromBundleID(name[..(name.LastIndexOf('/') + 1)]) == inDef.defID;
    }
}
