// Handles one request, from the bundle's id to the asset.
public partial class CoreBundleManager2
{
    private const int MaxLoadTries = 10;

    /// <summary>How often a bundle is downloaded while the disk is full.</summary>
    private const int MaxDownloadTries = 4;

    /// <summary>Far below the world, so that nobody sees a copy before it has its place.</summary>
    private static readonly Vector3 _instantiateLocation = new(0, -20000, 0);

    /// <summary>
    /// Holds what doesn't depend on the asset type. User can be null: LoadBundledLevel passes null,
    /// and the other callers accept a null reference object.
    /// </summary>
    private class Request(string id, SceneObject? user, BundleLoadType type, AssetQualityLevel quality, Action<LoadedAssetBundleEntry>? entryResult)
    {
        internal readonly string ID = id;
        internal readonly SceneObject? User = user;
        internal readonly BundleLoadType Type = type;
        internal readonly AssetQualityLevel Quality = quality;
        internal readonly Action<LoadedAssetBundleEntry>? EntryResult = entryResult;

        /// <summary>True if this request has already logged why the bundle failed.</summary>
        internal bool HasReported;
    }

    /// <summary>
    /// Adds the typed callback. Result receives null instead of an asset for levels and for global
    /// bundles with several assets, so its callers must expect that.
    /// </summary>
    private sealed class Request<T>(string id, SceneObject? user, BundleLoadType type, AssetQualityLevel quality, Action<T>? result,
        Action<LoadedAssetBundleEntry>? entryResult) : Request(id, user, type, quality, entryResult)
    {
        internal readonly Action<T>? Result = result;
    }

    /// <summary>
    /// Runs one request from id to callback: find the manifest row, share or create the entry, wait
    /// for the bundle, load the asset, copy it if asked, then call Result. Each failure ends the
    /// routine early without calling Result.
    /// </summary>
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
        // "ui/icons:gem" gives "ui/icons" and "gem"; a plain "ui/icons" gives null and the whole
        // id. FindDef may set multiBundleID back to null, and the code below then loads a plain
        // single asset.
        var (multiBundleID, assetID) = CoreBundleManager2Extensions.MultiBundleElements(request.ID);
        if (FindDef(ref multiBundleID, assetID, request.Quality) is not { } def)
            yield break;

        // Requests of the types LoadAsset and InstantiateAsset use the same table, so both meet in
        // one entry per defID. The entry keeps the id and type of the request that created it.
        var table = LoadedAssetBundles[request.Type];
        if (!table.TryGetValue(def.defID, out var entry))
            table.Add(def.defID, entry = new LoadedAssetBundleEntry(def, request.ID, request.Type));
        entry.RetryIfDue();
        entry.AddReference(request.User);
        entry.KeepLoaded();
        // Only ready bundles are unloaded, and what is loaded now has no user yet.
        if (entry.state == LoadedAssetBundleState.Ready)
            entry.state = LoadedAssetBundleState.Loaded;
        // Called before the first wait, so the caller gets the entry even if the bundle fails
        // later. If no manifest row was found, it is not called.
        request.EntryResult?.Invoke(entry);

        yield return PrepareBundle(entry, request);
        // The bundle could not be loaded, now or earlier. No result is passed on, so that nobody takes the failure for a success.
        if (entry.assetBundle is not { } bundle)
        {
            // A bundle that failed in an earlier request gets here without a log from this one, so
            // the entry's state is logged now.
            if (!request.HasReported)
                Report($"Null asset bundle {def.defID} with state {entry.state} "
                    + $"bundleID {entry.bundleID} type {entry.loadType} refCount {entry.RefCount}");
            yield break;
        }
        // Levels stop here, before the check for assets, because their scenes are loaded by name
        // later.
        if (request.Type == BundleLoadType.Level)
        {
            request.Result?.Invoke(null!);
            entry.state = LoadedAssetBundleState.Ready;
            yield break;
        }
        if (bundle.AssetNames.Count == 0)
        {
            Fail(entry, $"Unable to find any assets in {def.defID}",
                $"Resetting due to no assets found in: {request.ID}", ErrorCode.LoadedEmptyAssetBundle);
            yield break;
        }
        // A global bundle with exactly one asset skips this branch, and its callback gets that
        // asset. With several, an asset name after the colon plays no part.
        if (request.Type == BundleLoadType.GlobalAsset && bundle.AssetNames.Count > 1)
        {
            yield return null;
            yield return LoadAll(bundle, def);
            request.Result?.Invoke(null!);
            entry.state = LoadedAssetBundleState.Ready;
            yield break;
        }

        string assetName = bundle.AssetNames[0];
        // Exactly one of the two loads is started, and the other variable stays null. A multi
        // bundle is loaded as a SceneObject whatever T is, because the wanted asset is picked from
        // its MultiBundle component afterwards.
        var multiBundleLoading = multiBundleID is null ? null : bundle.LoadAsync<SceneObject>(assetName);
        var singleLoading = multiBundleID is null ? bundle.LoadAsync<T>(assetName) : null;
        while (!(multiBundleLoading?.IsOver ?? singleLoading!.IsOver))
        {
            // Repeated while waiting, because another request for the same entry may set its state
            // to Ready meanwhile. The unload pass then no longer skips it because of its state.
            entry.KeepLoaded();
            yield return null;
        }
        var asset = multiBundleID is null ? singleLoading!.Result : PickFrom<T>(multiBundleLoading!.Result, multiBundleID, assetID);
        if (asset is null)
        {
            Fail(entry, $"Unable to load {assetName} from {def.defID}",
                $"Resetting due to failure to load asset from : {request.ID}", ErrorCode.BundleDownloadFailure);
            yield break;
        }
        if (request.Type == BundleLoadType.InstantiateAsset)
        {
            yield return null;
            // Another request for this bundle may have ended meanwhile, and the bundle was unloaded together with its last user.
            if (asset is EngineObject loaded && !loaded.Exists())
            {
                // Starts over with the same request, which also calls EntryResult again. Exists is
                // false both for no user and for a destroyed one, so ReferenceEquals tells them
                // apart: without a user the request goes on, with a destroyed one it ends
                // silently.
                if (ReferenceEquals(request.User, null) || request.User.Exists())
                    yield return ActuallyLoadBundledAsset(request);
                yield break;
            }
            asset = Instantiate(asset, entry);
            if (asset is null)
            {
                Report($"Unable to instantiate BundledAssets/{def.defID}");
                Fail(entry, $"Failed to load: {request.ID}", $"Resetting due to failure to load: {request.ID}",
                    ErrorCode.BundleDownloadFailure);
                yield break;
            }
        }
        // Ready is set only after the callback, since the unload pass skips entries in any other
        // state.
        request.Result?.Invoke(asset);
        entry.state = LoadedAssetBundleState.Ready;
    }

    /// <summary>Finds the bundle that holds an asset: one with several assets if the id names it, otherwise the asset's own.</summary>
    private static ManifestDef? FindDef(ref string? multiBundleID, string assetID, AssetQualityLevel quality)
    {
        // For "ui/icons:gem" this looks up "ui/icons" first, and "gem" only if that has no row.
        var def = ManifestChartData.GetDefWithPathAndQualityLevel(multiBundleID ?? assetID, quality);
        if (def is null && multiBundleID is not null)
        {
            Report($"MultiBundle {multiBundleID} requested but there is no def found for it, "
                + $"falling back to non multi bundle for {assetID}");
            // Tells the caller, through the ref parameter, to load the asset directly instead of
            // searching a MultiBundle.
            multiBundleID = null;
            def = ManifestChartData.GetDefWithPathAndQualityLevel(assetID, quality);
        }
        if (def is null)
            Report($"Can't find manifestdef for {multiBundleID ?? assetID}");
        return def;
    }

    /// <summary>
    /// Returns null after logging the exact reason; the caller then passes the failure to Fail.
    /// </summary>
    private static T? PickFrom<T>(SceneObject? root, string multiBundleID, string assetID) where T : class
    {
        if (root.OrNull()?.Get<MultiBundle>() is not { } multiBundle)
        {
            Report($"Requested a MultiBundle at {multiBundleID} but no MultiBundle found");
            return null;
        }
        var asset = multiBundle.GetAsset<T>(assetID);
        if (asset is null)
            Report($"Requested asset {assetID} from MultiBundle at {multiBundleID} but no matching asset found "
                + "(or it can't be converted to requested type)");
        return asset;
    }

    /// <summary>Copies the template. The copy keeps the bundle loaded as long as it exists.</summary>
    private static T? Instantiate<T>(T template, LoadedAssetBundleEntry entry) where T : class
    {
        // Only a SceneObject or a Component leads to an object that can be copied. Any other type,
        // such as a Texture, gives null, and the request fails.
        var root = template as SceneObject ?? (template as Component)?.SceneObject;
        if (!root.Exists())
            return null;
        var copy = root.Copy(_instantiateLocation, Quaternion.Identity);
        entry.AddReference(copy);
        // For a component type, the caller gets the component on the copy, not the one on the
        // template.
        return typeof(T) == typeof(SceneObject) ? (T)(object)copy : copy.Get<T>();
    }

    /// <summary>Loads everything from a bundle of shared assets. Shaders can then be found by their names.</summary>
    private static IEnumerator LoadAll(Bundle bundle, ManifestDef def)
    {
        foreach (string name in bundle.AssetNames)
        {
            // The first matching extension decides the type, and the comparison is case-sensitive.
            // A name that matches none leaves loading null and is skipped without a log.
            Loading? loading =
                name.Contains(".tga") || name.Contains(".png") || name.Contains(".exr") ? bundle.LoadAsync<Texture>(name)
                : name.Contains(".shader") ? bundle.LoadAsync<Shader>(name)
                : name.Contains(".mat") ? bundle.LoadAsync<Material>(name)
                : name.Contains(".ttf") ? bundle.LoadAsync<Font>(name)
                : null;
            while (loading is { IsOver: false })
                yield return null;
            // A failed asset is only logged, and the loop goes on with the next one. Shaders are
            // stored under their own name, not the asset's, for GlobalShaderFind; a later one with
            // the same name replaces the earlier.
            if (loading is { HasFailed: true })
                Report($"Unable to load {name} from {def.defID}");
            else if (loading is Loading<Shader> { Result: var shader } && shader.Exists())
                _globalShaders[shader.Name] = shader;
        }
    }
}
