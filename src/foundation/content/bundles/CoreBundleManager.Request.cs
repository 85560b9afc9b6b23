// One request, from the path to the asset.
public partial class CoreBundleManager
{
    private const int MostLoadTries = 10;
    private const string BundleRoot = "assets/bundledassets/";

    private readonly HashSet<string> _currentAsyncAssetsLoading = [];

    /// <summary>
    /// For engine routines: loads the main asset of a bundle. The bundle is closed at the end of the frame, the asset stays.
    /// Failures call back with nothing.
    /// </summary>
    /// <param name="inManualBundleUnload">Leaves it open until <see cref="UnloadAssetBundle(string, AssetQualityLevel, BundleLoadType, bool)"/>.</param>
    public IEnumerator LoadBundledAsset<T>(string inPath, Action<T?>? inResult, BundleLoadType inType = BundleLoadType.LoadAsset,
        BundleQueue inQueue = BundleQueue.Default, AssetQualityLevel inQuality = AssetQualityLevel.Low, bool inManualBundleUnload = false) where T : class
    {
        while (!_currentAsyncAssetsLoading.Add(inPath))
            yield return null;
        try
        {
            T? result = null;
            ManifestDef? def = null;
            bool isTold = false;
            var steps = Load<T>(inPath, inType, inQueue, inQuality, inResult is not null, found => def = found, asset => (result, isTold) = (asset, true));
            while (steps.MoveNext())
                yield return steps.Current;
            if (!isTold)
                yield break;
            Tell(inResult, result);
            if (result is not null && !inManualBundleUnload && inType is BundleLoadType.LoadAsset or BundleLoadType.InstantiateAsset)
                GCR.instance.OrNull()?.StartRoutine(UnloadAssetBundleAtEndOfFrame(inPath, def!, inType));
        }
        finally
        {
            _currentAsyncAssetsLoading.Remove(inPath);
        }
    }

    private IEnumerator Load<T>(string path, BundleLoadType type, BundleQueue queue, AssetQualityLevel quality, bool hasResult,
        Action<ManifestDef> found, Action<T?> tell) where T : class
    {
        if (GetManifestDefForPathWithQualityLevel(path, quality) is not { } def)
        {
            LogError($"Can't find manifestdef for {path}");
            tell(null);
            yield break;
        }
        found(def);
        yield return def.DropIfDamaged();
        if (!def.IsCachedInAnyWay)
        {
            var download = AddDownloadToQueue(queue, def);
            while (download.state is DownloadState.Idle or DownloadState.Downloading)
                yield return null;
            if (!def.IsCachedInAnyWay)
            {
                LogError($"Unable to load asset {path} as file did not download or cache correctly");
                tell(null);
                yield break;
            }
        }
        if (type == BundleLoadType.DownloadAsset)
            yield break;
        bool isStandard = type is BundleLoadType.LoadAsset or BundleLoadType.InstantiateAsset;
        if (isStandard && !hasResult)
        {
            LogError($"Null result paramater for when loading {path} as type {type}");
            yield break;
        }
        while (isStandard && !_loadedStandardAssetBundles.ContainsKey(def.defID) && _loadedStandardAssetBundles.Count >= MaxActiveBundles)
            yield return null;

        var bundle = LoadAssetBundle(def, type);
        for (int tries = 1; bundle is null && tries <= MostLoadTries; tries++)
        {
            yield return null;
            LogError($"Failed loading bundle {path}, retry {tries}");
            bundle = LoadAssetBundle(def, type);
        }
        if (bundle is null)
        {
            Dbg.Report($"----------------------------- Failed Loading {path}");
            tell(null);
            if (def.IsImportant)
                Dbg.Report($"Incompatible Failure: {def.defID}");
            def.DeleteFromCache();
            if (def.IsImportant)
                CoreSharedUtils.CoreReset(SplashError.BUNDLE_INCOMPATIBLE, ErrorCode.IncompatibleBundleFailure.WithSubCode(def.defID));
            yield break;
        }
        if (type == BundleLoadType.Level)
            yield break;

        var loading = bundle.LoadAsync<T>(bundle.AssetNames[0]);
        yield return loading;
        if (loading.Result is not { } asset)
        {
            LogError($"Unable to load asset {path} from bundle");
            tell(null);
            yield break;
        }
        if (type != BundleLoadType.InstantiateAsset)
        {
            tell(asset);
            yield break;
        }
        yield return null;
        var copy = Instantiate(asset);
        if (copy is null)
            LogError($"Unable to instantiate BundledAssets/{path}");
        tell(copy);
    }

    private static T? Instantiate<T>(T template) where T : class
    {
        var root = template as SceneObject ?? (template as Component)?.SceneObject;
        if (!root.Exists())
            return null;
        var copy = root.Copy(Vector3.Zero, Quaternion.Identity);
        return typeof(T) == typeof(SceneObject) ? (T)(object)copy : copy.Get<T>();
    }

    private static void Tell<T>(Action<T?>? callback, T? asset) where T : class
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

    /// <summary>At once, for a bundle that lies on this device already.</summary>
    public T? LoadBundledAssetNow<T>(string inPath, BundleLoadType inType = BundleLoadType.LoadAsset, AssetQualityLevel inQuality = AssetQualityLevel.Low) where T : class
    {
        if (GetManifestDefForPathWithQualityLevel(inPath, inQuality) is not { } def)
        {
            LogError($"Can't find manifestdef for {inPath}");
            return null;
        }
        if (inType == BundleLoadType.DownloadAsset || !def.IsCachedInAnyWay || LoadAssetBundle(def, inType) is not { } bundle || inType == BundleLoadType.Level)
            return null;
        var asset = bundle.Load<T>(bundle.AssetNames[0]);
        if (asset is null)
            LogError($"Unable to load asset {inPath} from bundle");
        else if (inType == BundleLoadType.InstantiateAsset)
            asset = Instantiate(asset);
        if (inType != BundleLoadType.GlobalAsset)
            GCR.instance.OrNull()?.StartRoutine(UnloadAssetBundleAtEndOfFrame(inPath, def, inType));
        return asset;
    }

    // --- The bundle itself --------------------------------------------------------------------------------------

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
            bundle.Unload(true);
            LogError($"Invalid bundle, DefID doesn't match bundle ID {inDef.defID}");
            Dbg.ReportBundleError(inDef.defID);
            CoreSharedUtils.CoreReset(SplashError.BUNDLE_INCOMPATIBLE, ErrorCode.IncompatibleBundleFailure.WithSubCode(inDef.defID));
            return null;
        }
        loaded.Add(inDef.defID, bundle);
        return bundle;
    }

    /// <summary>The oldest files go first when room is needed.</summary>
    private static void Touch(string file)
    {
        try
        {
            File.SetLastWriteTimeUtc(file, TimeProvider.System.GetUtcNow().UtcDateTime);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            // A file that only looks older than it is still works.
        }
    }

    /// <summary>Whether the file holds what its name promises: assets lie in a folder that is the bundle's id.</summary>
    public static bool CheckIfAssetBundleMatchesDefID(ManifestDef inDef, Bundle bundle)
    {
        if (bundle.AssetNames.Count == 0)
            return false;
        string name = bundle.AssetNames[0].Replace(BundleRoot, "");
        return ManifestChartData.GetFilePathFromBundleID(name[..(name.LastIndexOf('/') + 1)]) == inDef.defID;
    }
}
