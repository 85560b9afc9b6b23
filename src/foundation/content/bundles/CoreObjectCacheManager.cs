/// <summary>
/// Shares one loaded asset, such as a picture, among all objects that show it. The asset is dropped when none of them is
/// left.
/// </summary>
public class CoreObjectCacheManager : CoreManagerBase<CoreObjectCacheManager>
{
    private const string ForcedCachePrefix = "*ForcedCache*";

    public class CachedObject
    {
        /// <summary>The id in the form of <see cref="GetStoredBundleID"/>.</summary>
        public string bundleID = "";

        /// <summary>True for a copy that was created for the cache.</summary>
        public bool forceCachedTexture;
        public EngineObject? objectReference;
        public readonly List<SceneObject> gameObjectReferences = [];

        /// <summary>True if the bundle was left open. It is then closed together with the entry.</summary>
        public bool manualUnload;
        public BundleLoadType bundleLoadType;
        public string bundlePath = "";
        public AssetQualityLevel qualityLevel;
    }

    private readonly List<CachedObject> _cachedObjects = [];
    private int _fixDuplicateCache;

    public override void MStart()
    {
        base.MStart();
        StartRoutine(RemoveUnusedEntries());
    }

    public override void MOnDestroy()
    {
        base.MOnDestroy();
        _cachedObjects.Clear();
    }

    /// <summary>The id under which an asset is cached. Different spellings of one bundle id give the same result.</summary>
    public static string GetStoredBundleID(string inBundleID, AssetQualityLevel inQuality, Type inType)
    {
        string id = inBundleID.StartsWith('/') ? inBundleID[1..] : inBundleID;
        if (id.EndsWith('/'))
            id = id[..^1];
        return $"{id}.{inType.Name}".Replace("//", "/").ToLowerInvariant() + inQuality.ToString().ToLowerInvariant();
    }

    /// <summary>A routine that loads an asset, unless another object already shows it.</summary>
    /// <param name="inPriorBundleID">The bundle id of the asset that the object has shown until now.</param>
    public IEnumerator GetCachedObject<T>(string inBundleID, SceneObject? inGameObject, BundleLoadType inBundleLoadType, BundleQueue inBundleQueue,
        Action<T?> inObjectCallback, AssetQualityLevel inQuality, string? inPriorBundleID = null,
        bool inManualBundleUnload = false) where T : EngineObject
    {
        if (!inGameObject.Exists())
        {
            LogError($"The object that wants {inBundleID} is NULL");
            yield break;
        }
        if (!string.IsNullOrEmpty(inPriorBundleID))
            ClearCachedObject(inPriorBundleID, inQuality, typeof(T), inGameObject);
        string id = GetStoredBundleID(inBundleID, inQuality, typeof(T));
        if (TryShare(id, inGameObject, inObjectCallback))
            yield break;

        T? asset = null;
        yield return GCR.instance.OrNull()?.StartRoutine(CoreBundleManager.coreInstance!.LoadBundledAsset<T>(inBundleID, loaded => asset = loaded,
            inBundleLoadType, inBundleQueue, inQuality, inManualBundleUnload));
        if (!asset.Exists())
        {
            inObjectCallback(null);
            yield break;
        }
        Add(new CachedObject
        {
            bundleID = id,
            objectReference = asset,
            manualUnload = inManualBundleUnload,
            bundleLoadType = inBundleLoadType,
            bundlePath = inBundleID,
            qualityLevel = inQuality,
        }, inGameObject);
        inObjectCallback(asset);
    }

    /// <summary>Hands out a shared copy of a texture. Textures with the same name share one copy.</summary>
    [NotYetUsed("For textures without a bundle.")]
    public IEnumerator GetAndSetCachedTexture(Texture? inObject, SceneObject? inGameObject, Action<Texture?> inObjectCallback)
    {
        if (!inGameObject.Exists())
            LogError("The object that wants a texture is NULL");
        else if (!inObject.Exists())
            LogError($"inObject is NULL for {inGameObject.Name}");
        else if (ForcedCachePrefix + inObject.Name is var id && !TryShare(id, inGameObject, inObjectCallback))
        {
            var copy = new Texture(inObject.Width, inObject.Height) { Name = inObject.Name };
            inObject.Pixels.CopyTo(copy.Pixels);
            copy.Apply();
            Add(new CachedObject { bundleID = id, forceCachedTexture = true, objectReference = copy }, inGameObject);
            inObjectCallback(copy);
        }
        yield break;
    }

    private bool TryShare<T>(string id, SceneObject user, Action<T?> callback) where T : EngineObject
    {
        var known = _cachedObjects.Find(entry => entry.bundleID == id && entry.objectReference.Exists());
        if (known is null)
            return false;
        known.gameObjectReferences.AddIfAbsent(user);
        callback(known.objectReference as T);
        return true;
    }

    private void Add(CachedObject entry, SceneObject user)
    {
        entry.gameObjectReferences.Add(user);
        _cachedObjects.Add(entry);
    }

    public void ClearCachedObject(string inBundleID, AssetQualityLevel inQuality, Type inType, SceneObject inGameObject)
    {
        string id = GetStoredBundleID(inBundleID, inQuality, inType);
        foreach (var entry in _cachedObjects)
        {
            if (entry.bundleID == id)
                entry.gameObjectReferences.Remove(inGameObject);
        }
    }

    [NotYetUsed("For objects that stay, but no longer need their assets.")]
    public void ClearCachedObject(SceneObject inGameObject)
    {
        foreach (var entry in _cachedObjects)
            entry.gameObjectReferences.RemoveAll(user => ReferenceEquals(user, inGameObject));
    }

    [NotYetUsed("For textures that GetAndSetCachedTexture has copied.")]
    public static void DestroyForcedCachedObject(CachedObject inCachedObject)
    {
        if (inCachedObject.forceCachedTexture)
            inCachedObject.objectReference.OrNull()?.Destroy();
    }

    private IEnumerator RemoveUnusedEntries()
    {
        while (true)
        {
            FixDuplicateCache(_fixDuplicateCache);
            if (++_fixDuplicateCache >= _cachedObjects.Count)
                _fixDuplicateCache = 0;
            for (int i = _cachedObjects.Count - 1; i >= 0; i--)
            {
                if (!IsUsed(_cachedObjects[i]))
                    RemoveEntry(i);
            }
            yield return null;
        }
    }

    private static bool IsUsed(CachedObject entry)
    {
        var users = entry.gameObjectReferences;
        for (int i = users.Count - 1; i >= 0; i--)
        {
            if (!users[i].Exists())
                users.RemoveAt(i);
        }
        if (!entry.objectReference.Exists())
            users.Clear();
        return users.Count > 0;
    }

    private void RemoveEntry(int index)
    {
        var entry = _cachedObjects[index];
        _cachedObjects.RemoveAt(index);
        // Two requests at the same time can create two entries for one asset. The last of them closes the bundle.
        if (entry.manualUnload && !_cachedObjects.Exists(other => other.bundleID == entry.bundleID))
            CoreBundleManager.UnloadAssetBundle(entry.bundlePath, entry.qualityLevel, entry.bundleLoadType, true);
    }

    /// <summary>Merges an entry with the next one for the same asset: that entry's users are moved here.</summary>
    public void FixDuplicateCache(int inIdx)
    {
        if (inIdx >= _cachedObjects.Count)
            return;
        var entry = _cachedObjects[inIdx];
        for (int i = 0; i < _cachedObjects.Count; i++)
        {
            if (i == inIdx || _cachedObjects[i].bundleID != entry.bundleID)
                continue;
            foreach (var user in _cachedObjects[i].gameObjectReferences)
                entry.gameObjectReferences.AddIfAbsent(user);
            _cachedObjects.RemoveAt(i);
            return;
        }
    }
}
