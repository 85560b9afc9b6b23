// One request, from the id to the asset.
public partial class CoreBundleManager2
{
    private const int MostLoadTries = 10;

    /// <summary>Far below the world, where nobody sees a copy before it has its place.</summary>
    private static readonly Vector3 _instantiateLocation = new(0, -20000, 0);

    private class Request(string id, SceneObject? user, BundleLoadType type, AssetQualityLevel quality, Action<LoadedAssetBundleEntry>? entryResult)
    {
        internal readonly string ID = id;
        internal readonly SceneObject? User = user;
        internal readonly BundleLoadType Type = type;
        internal readonly AssetQualityLevel Quality = quality;
        internal readonly Action<LoadedAssetBundleEntry>? EntryResult = entryResult;

        /// <summary>This request brought the bundle in itself, and has told why that failed.</summary>
        internal bool HasReported;
    }

    private sealed class Request<T>(string id, SceneObject? user, BundleLoadType type, AssetQualityLevel quality, Action<T>? result,
        Action<LoadedAssetBundleEntry>? entryResult) : Request(id, user, type, quality, entryResult)
    {
        internal readonly Action<T>? Result = result;
    }

    private static IEnumerator ActuallyLoadBundledAsset<T>(Request<T> request) where T : class
    {
        if (!CoreGlobalSettingsManager.coreInstance.Exists())
        {
            Report("Missing global settings instance on actuallyloadbundledasset");
            yield break;
        }
        if (string.IsNullOrEmpty(request.ID))
            yield break;
        if (QRoutineMaster.CurrentActiveQRoutine?.parentGroup is { } group)
        {
            group.CanTrackAssets = true;
            group.CanBeCanceledBeforeFinish = false;
        }
        var (multiBundleID, assetID) = CoreBundleManager2Extensions.MultiBundleElements(request.ID);
        if (FindDef(ref multiBundleID, assetID, request.Quality) is not { } def)
            yield break;

        var table = LoadedAssetBundles[request.Type];
        if (!table.TryGetValue(def.defID, out var entry))
            table.Add(def.defID, entry = new LoadedAssetBundleEntry(def, request.ID, request.Type));
        entry.AddReference(request.User);
        request.EntryResult?.Invoke(entry);

        yield return BringIn(entry, request);
        // A level that failed earlier ends here too: whoever waits for it must not take that for its arrival.
        if (entry.assetBundle is not { } bundle)
        {
            if (!request.HasReported)
                Report($"Null asset bundle {def.defID} with state {entry.state} bundleID {entry.bundleID} type {entry.loadType} refCount {entry.RefCount}");
            yield break;
        }
        if (request.Type == BundleLoadType.Level)
        {
            request.Result?.Invoke(null!);
            entry.state = LoadedAssetBundleState.Ready;
            yield break;
        }
        if (bundle.AssetNames.Count == 0)
        {
            Fail(entry, $"Unable to find any assets in {def.defID}", $"Resetting due to no assets found in: {request.ID}", ErrorCode.LoadedEmptyAssetBundle);
            yield break;
        }
        if (request.Type == BundleLoadType.GlobalAsset && bundle.AssetNames.Count > 1)
        {
            yield return null;
            yield return LoadAll(bundle, def);
            request.Result?.Invoke(null!);
            entry.state = LoadedAssetBundleState.Ready;
            yield break;
        }

        string assetName = bundle.AssetNames[0];
        var several = multiBundleID is null ? null : bundle.LoadAsync<SceneObject>(assetName);
        var single = multiBundleID is null ? bundle.LoadAsync<T>(assetName) : null;
        while (!(several?.IsOver ?? single!.IsOver))
            yield return null;
        var asset = multiBundleID is null ? single!.Result : PickFrom<T>(several!.Result, multiBundleID, assetID);
        if (asset is null)
        {
            Fail(entry, $"Unable to load {assetName} from {def.defID}", $"Resetting due to failure to load asset from : {request.ID}", ErrorCode.BundleDownloadFailure);
            yield break;
        }
        if (request.Type == BundleLoadType.InstantiateAsset)
        {
            yield return null;
            asset = Instantiate(asset, entry);
            if (asset is null)
            {
                Report($"Unable to instantiate BundledAssets/{def.defID}");
                Fail(entry, $"Failed to load: {request.ID}", $"Resetting due to failure to load: {request.ID}", ErrorCode.BundleDownloadFailure);
                yield break;
            }
        }
        request.Result?.Invoke(asset);
        entry.state = LoadedAssetBundleState.Ready;
    }

    /// <summary>The row of the bundle that holds an asset: that of several assets, or its own.</summary>
    private static ManifestDef? FindDef(ref string? multiBundleID, string assetID, AssetQualityLevel quality)
    {
        var def = ManifestChartData.GetDefWithPathAndQualityLevel(multiBundleID ?? assetID, quality);
        if (def is null && multiBundleID is not null)
        {
            Report($"MultiBundle {multiBundleID} requested but there is no def found for it, falling back to non multi bundle for {assetID}");
            multiBundleID = null;
            def = ManifestChartData.GetDefWithPathAndQualityLevel(assetID, quality);
        }
        if (def is null)
            Report($"Can't find manifestdef for {multiBundleID ?? assetID}");
        return def;
    }

    private static T? PickFrom<T>(SceneObject? root, string multiBundleID, string assetID) where T : class
    {
        if (root.OrNull()?.Get<MultiBundle>() is not { } several)
        {
            Report($"Requested a MultiBundle at {multiBundleID} but no MultiBundle found");
            return null;
        }
        var asset = several.GetAsset<T>(assetID);
        if (asset is null)
            Report($"Requested asset {assetID} from MultiBundle at {multiBundleID} but no matching asset found (or it can't be converted to requested type)");
        return asset;
    }

    /// <summary>The copy keeps the bundle loaded as long as it lives.</summary>
    private static T? Instantiate<T>(T template, LoadedAssetBundleEntry entry) where T : class
    {
        var root = template as SceneObject ?? (template as Component)?.SceneObject;
        if (!root.Exists())
            return null;
        var copy = root.Copy(_instantiateLocation, Quaternion.Identity);
        entry.AddReference(copy);
        return typeof(T) == typeof(SceneObject) ? (T)(object)copy : copy.Get<T>();
    }

    /// <summary>Takes in what a bundle of shared assets holds, each by its kind.</summary>
    private static IEnumerator LoadAll(Bundle bundle, ManifestDef def)
    {
        foreach (string name in bundle.AssetNames)
        {
            Loading? loading =
                name.Contains(".tga") || name.Contains(".png") || name.Contains(".exr") ? bundle.LoadAsync<Texture>(name)
                : name.Contains(".shader") ? bundle.LoadAsync<Shader>(name)
                : name.Contains(".mat") ? bundle.LoadAsync<Material>(name)
                : name.Contains(".ttf") ? bundle.LoadAsync<Font>(name)
                : null;
            while (loading is { IsOver: false })
                yield return null;
            if (loading is { HasFailed: true })
                Report($"Unable to load {name} from {def.defID}");
            else if (loading is Loading<Shader> { Result: var shader } && shader.Exists())
                _globalShaders[shader.Name] = shader;
        }
    }

    // --- The bundle itself --------------------------------------------------------------------------------------

    /// <summary>Moves the shared entry on until its bundle is loaded or has failed. One request works, the others watch.</summary>
    private static IEnumerator BringIn(LoadedAssetBundleEntry entry, Request request)
    {
        var def = entry.bundleDef;
        string id = request.ID;
        if (entry.state == LoadedAssetBundleState.Init)
        {
            entry.state = LoadedAssetBundleState.Downloading;
            yield return def.DropIfDamaged();
            entry.state = LoadedAssetBundleState.Init;
        }
        while (true)
        {
            switch (entry.state)
            {
                case LoadedAssetBundleState.Init when def.IsCachedInAnyWay:
                    entry.state = LoadedAssetBundleState.Downloaded;
                    break;
                case LoadedAssetBundleState.Init:
                    entry.state = LoadedAssetBundleState.Downloading;
                    yield return InternalDownloadBundleRoutine(entry);
                    if (def.IsCachedInAnyWay)
                    {
                        entry.state = LoadedAssetBundleState.Downloaded;
                        break;
                    }
                    Report($"Failed to download: {id}");
                    entry.state = LoadedAssetBundleState.FailedToDownload;
                    request.HasReported = true;
                    ResetIfImportant(def, $"Resetting due to failure to download: {id}", ErrorCode.BundleDownloadFailure);
                    yield break;
                case LoadedAssetBundleState.Downloading or LoadedAssetBundleState.Loading:
                    yield return null;
                    break;
                case LoadedAssetBundleState.Downloaded:
                    entry.state = LoadedAssetBundleState.Loading;
                    yield return LoadAssetBundleAsync(entry);
                    if (entry.assetBundle is not null)
                    {
                        entry.state = LoadedAssetBundleState.Loaded;
                        yield break;
                    }
                    Fail(entry, $"Failed to load: {def.defID}", $"Resetting due to failure to load: {id}", ErrorCode.BundleDownloadFailure);
                    request.HasReported = true;
                    yield break;
                default:
                    yield break;
            }
        }
    }

    private static IEnumerator InternalDownloadBundleRoutine(LoadedAssetBundleEntry entry)
    {
        entry.progress = 0;
        var def = entry.bundleDef;
        for (bool isFirst = true; ; isFirst = false)
        {
            using var download = new CoreHTTPRequest();
            yield return download.DownloadBinary(def.DownloadURL, def.BundleCacheTempFilePath, def.BundleCacheFilePath,
                progress => entry.progress = progress, inAllowErrorLogs: false, inExpectedHash: def.hash);
            if (download.Succeeded)
                yield break;
            Dbg.Report($"Downloading {def.DownloadURL} failed due to {download.ErrorMessage()}");
            // Old files make room; when they can't, the player is told.
            if (!isFirst || !download.IsOutOfSpace || ManifestChartData.instance.OrNull()?.PruneBundleCache(0, download.NeededSpace, true) != true)
                yield break;
        }
    }

    private static IEnumerator LoadAssetBundleAsync(LoadedAssetBundleEntry entry)
    {
        var def = entry.bundleDef;
        for (int tries = 1; tries <= MostLoadTries; tries++)
        {
            if (def.BundleLocalFilePath is not { } file)
            {
                Report($"Attempted to load asset bundle {def.defID} that isn't on disk");
                yield break;
            }
            var loading = Bundle.OpenAsync(file);
            while (!loading.IsOver)
                yield return null;
            entry.assetBundle = loading.Result;
            if (entry.assetBundle is not null)
                yield break;
            yield return null;
            Report($"Failed to load asset bundle {def.defID}, retry #{tries}");
        }
    }

    // --- Failures -----------------------------------------------------------------------------------------------

    private static void Fail(LoadedAssetBundleEntry entry, string message, string resetMessage, ErrorCode code)
    {
        Report(message);
        entry.state = LoadedAssetBundleState.FailedToLoad;
        entry.bundleDef.DeleteFromCache();
        ResetIfImportant(entry.bundleDef, resetMessage, code);
    }

    private static void ResetIfImportant(ManifestDef def, string message, ErrorCode code)
    {
        if (!def.IsImportant)
            return;
        Report(message);
        CoreSharedUtils.CoreReset(SplashError.BUNDLE_INCOMPATIBLE, code.WithSubCode(def.defID));
    }

    private static void Report(string message)
    {
        if (coreInstance.Exists())
            coreInstance.LogError(message);
        else
            Dbg.MLogError<CoreBundleManager2>(message);
    }
}
