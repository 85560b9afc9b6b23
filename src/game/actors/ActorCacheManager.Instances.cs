// Pools of finished objects that creatures could copy or share.

public enum ActorCacheGroup { Default = 0, ActorBody = 1, ActorTexture = 2, ActorAnimationGroup = 3 }

/// <summary>An object in a pool.</summary>
public class ActorCachedInstance
{
    public string hash = "";
    public SceneObject? instance;

    /// <summary>The seconds until the object is destroyed, if nothing refers to it.</summary>
    public float timer;

    /// <summary>The objects that use this one.</summary>
    public List<SceneObject> references = [];
}

/// <summary>A pool. Removes its oldest objects if there are too many or, in another mode, objects that nothing uses any more.</summary>
public class CachedInstanceGroup
{
    private ActorCacheGroup _cacheGroup;

    public string editorGroupName = "";
    public SceneObject? transform;

    /// <summary>If true, objects are removed some time after their last user. If false, <see cref="maxCount"/> counts.</summary>
    public bool useReferences;
    public int maxCount = 10;
    public float timeout;

    /// <summary>The hashes of objects that are being built. Objects with these hashes are not removed.</summary>
    public List<string> pendingHashes = [];

    /// <summary>The objects, the oldest first.</summary>
    public List<ActorCachedInstance> instances = [];

    public ActorCacheGroup ActorCacheGroup
    {
        get => _cacheGroup;
        set => (_cacheGroup, editorGroupName) = (value, value.ToString());
    }

    internal void Update(float seconds)
    {
        if (!useReferences)
        {
            if (instances.Count > maxCount && !pendingHashes.Contains(instances[0].hash))
                RemoveAt(0);
            return;
        }
        for (int i = 0; i < instances.Count; i++)
        {
            var cached = instances[i];
            if (cached.references.Count == 0 && !pendingHashes.Contains(cached.hash))
            {
                if (cached.timer > 0)
                    cached.timer -= seconds;
                if (cached.timer <= 0)
                {
                    RemoveAt(i--);
                    continue;
                }
            }
            cached.references.RemoveAll(static user => !user.Exists());
        }
    }

    private void RemoveAt(int index)
    {
        instances[index].instance.OrNull()?.Destroy();
        instances.RemoveAt(index);
    }
}

public partial class ActorCacheManager
{
    private const string Reason = "Creatures are built anew each time. Nothing asks the pools yet.";

    private static SceneObject? _root;

    private readonly List<CachedInstanceGroup> _cachedInstanceGroups = [];

    /// <summary>The inactive parent of all objects in the pools.</summary>
    public static SceneObject Root
    {
        get
        {
            if (_root.Exists())
                return _root;
            _root = new SceneObject("CacheManagerGroup");
            _root.Add<CoreDoNotDestroyOnLoad>();
            _root.SetActive(false);
            return _root;
        }
    }

    private void CreateGroups()
    {
        _root.OrNull()?.Destroy();
        _root = null;
        _cachedInstanceGroups.Clear();
        Add(new CachedInstanceGroup { ActorCacheGroup = ActorCacheGroup.Default, maxCount = 20 });
        Add(new CachedInstanceGroup { ActorCacheGroup = ActorCacheGroup.ActorBody });
        Add(new CachedInstanceGroup { ActorCacheGroup = ActorCacheGroup.ActorTexture });
        Add(new CachedInstanceGroup { ActorCacheGroup = ActorCacheGroup.ActorAnimationGroup, useReferences = true, timeout = 1 });

        void Add(CachedInstanceGroup group)
        {
            group.transform = new SceneObject(group.editorGroupName, Root);
            _cachedInstanceGroups.Add(group);
        }
    }

    /// <summary>Destroys the pools and their objects. Pictures of eyes and decals stay loaded.</summary>
    public void ClearCache()
    {
        _root.OrNull()?.Destroy();
        _root = null;
        _cachedInstanceGroups.Clear();
    }

    private void UpdateGroups(float seconds)
    {
        foreach (var group in _cachedInstanceGroups)
            group.Update(seconds);
    }

    [NotYetUsed(Reason)]
    public CachedInstanceGroup? GetCachedInstanceGroup(ActorCacheGroup inGroup) =>
        _cachedInstanceGroups.Find(group => group.ActorCacheGroup == inGroup);

    [NotYetUsed(Reason)]
    public ActorCachedInstance? GetCachedInstanceWithHash(ActorCacheGroup inGroup, string inHash) =>
        GetCachedInstanceGroup(inGroup)?.instances.Find(cached => cached.hash == inHash);

    /// <summary>Adds an object to a pool. Its hash must be equal for equal objects.</summary>
    /// <param name="inGroup">The pool.</param>
    /// <param name="inHash">Identifies the object.</param>
    /// <param name="inInstance">The object.</param>
    /// <param name="inClone">Adds a copy instead of the object itself.</param>
    [NotYetUsed(Reason)]
    public void SetInstanceWithHash(ActorCacheGroup inGroup, string inHash, SceneObject inInstance, bool inClone)
    {
        if (GetCachedInstanceGroup(inGroup) is not { } group)
            return;
        group.pendingHashes.Remove(inHash);
        if (GetCachedInstanceWithHash(inGroup, inHash) is not null)
            return;
        var kept = inClone ? inInstance.Copy() : inInstance;
        kept.SetParent(group.transform);
        kept.Name = "Cached_" + inHash;
        group.instances.Add(new ActorCachedInstance { hash = inHash, instance = kept, timer = group.timeout });
    }

    /// <summary>Copies an object of a pool.</summary>
    [NotYetUsed(Reason)]
    public SceneObject? GetNewInstanceWithHash(ActorCacheGroup inGroup, string inHash)
    {
        if (Fetch(inGroup, inHash) is not { instance: var instance } || !instance.Exists())
            return null;
        var copy = instance.Copy();
        copy.SetActive(true);
        return copy;
    }

    /// <summary>Returns an object of a pool itself, not a copy. It stays at least as long as the object that refers to it.</summary>
    [NotYetUsed(Reason)]
    public SceneObject? GetReferenceWithHash(ActorCacheGroup inGroup, string inHash, SceneObject inReference)
    {
        var cached = Fetch(inGroup, inHash);
        cached?.references.AddIfAbsent(inReference);
        return cached?.instance.OrNull();
    }

    private ActorCachedInstance? Fetch(ActorCacheGroup inGroup, string inHash)
    {
        if (GetCachedInstanceWithHash(inGroup, inHash) is not { } cached)
            return null;
        cached.timer = GetCachedInstanceGroup(inGroup)!.timeout;
        return cached;
    }

    [NotYetUsed(Reason)]
    public void DereferenceWithHash(ActorCacheGroup inGroup, string inHash, SceneObject inReference) =>
        GetCachedInstanceWithHash(inGroup, inHash)?.references.Remove(inReference);

    [NotYetUsed(Reason)]
    public void SetPendingWithHash(ActorCacheGroup inGroup, string inHash) => GetCachedInstanceGroup(inGroup)?.pendingHashes.AddIfAbsent(inHash);

    [NotYetUsed(Reason)]
    public bool IsPendingWithHash(ActorCacheGroup inGroup, string inHash) => GetCachedInstanceGroup(inGroup)?.pendingHashes.Contains(inHash) ?? false;

    [NotYetUsed(Reason)]
    public void RemovePendingWithHash(ActorCacheGroup inGroup, string inHash) => GetCachedInstanceGroup(inGroup)?.pendingHashes.Remove(inHash);
}
