/// <summary>
/// Keeps copies of one template for reuse. Whoever gets a copy returns it by deactivating it. A pool without clients
/// destroys itself after a while.
/// </summary>
public class SimpleSceneObjectPool : BehaviourBase
{
    private static readonly Dictionary<string, SimpleSceneObjectPool> _poolsByID = [];
    private static SceneObject? _poolGroup;

    private readonly List<SceneObject> _poolClients = [];
    private readonly List<PooledObject> _inactiveObjects = [];
    private readonly List<PooledObject> _activeObjects = [];
    private SceneObject? _templateInstance;
    private string _poolID = "";
    private float _objectDestroyTime;
    private float _poolDestroyTime;
    private float _poolDestroyTimer;
    private int _minimumPooled;

    private sealed class PooledObject(SceneObject sceneObject)
    {
        internal readonly SceneObject sceneObject = sceneObject;

        /// <summary>For how many seconds the object has been unused while the pool held more than its minimum.</summary>
        internal float inactiveTime;
    }

    /// <summary>True when the template is loaded, so that copies can be handed out.</summary>
    public bool IsReady { get; private set; }

    /// <summary>The parent of all pools. It survives scene changes.</summary>
    public static SceneObject PoolGroup
    {
        get
        {
            if (!_poolGroup.Exists())
            {
                _poolGroup = new SceneObject("Pools");
                _poolGroup.KeepAcrossScenes();
            }
            return _poolGroup;
        }
    }

    [NotYetUsed("Creating a pool finds an existing one by itself.")]
    public static bool HasPool(string id) => _poolsByID.ContainsKey(id);

    /// <summary>Finds a pool by its id and registers the caller as one more client. Null if there is no such pool.</summary>
    public static SimpleSceneObjectPool? GetPool(string id, SceneObject client)
    {
        var pool = _poolsByID.GetValueOrDefault(id);
        pool.OrNull()?.RegisterPoolClient(client);
        return pool;
    }

    /// <param name="minimum">The pool always keeps this many unused objects.</param>
    /// <param name="objectDestroyTime">Unused objects beyond the minimum are destroyed after this many seconds.</param>
    /// <param name="poolDestroyTime">The pool destroys itself after this many seconds without clients.</param>
    [NotYetUsed("For copies of an object that a scene already holds.")]
    public static SimpleSceneObjectPool CreatePoolWithSceneObject(string id, SceneObject client, SceneObject templateInstance, int minimum,
        float objectDestroyTime, float poolDestroyTime)
    {
        if (FindExisting(id, client) is var existing && existing.Exists())
            return existing;
        var pool = Create(id, client, minimum, objectDestroyTime, poolDestroyTime);
        pool.SetTemplate(templateInstance);
        return pool;
    }

    /// <summary>
    /// A routine that creates a pool from an asset in a bundle. Callers may ask the pool for objects at once; they get them
    /// when the asset has loaded.
    /// </summary>
    public static IEnumerator CreatePoolWithBundle(string bundleId, SceneObject client, int minimum, float objectDestroyTime, float poolDestroyTime)
    {
        if (FindExisting(bundleId, client).Exists())
            yield break;
        var pool = Create(bundleId, client, minimum, objectDestroyTime, poolDestroyTime);
        yield return CoreBundleManager2Extensions.InstantiateBundledAssetAndWait<SceneObject>(
            pool.SceneObject, bundleId, pool.Transform, true, OnLoaded, AssetQualityLevel.None, BundlePriority.Normal);

        void OnLoaded(SceneObject? template)
        {
            if (template.Exists())
            {
                pool.SetTemplate(template);
                return;
            }
            Dbg.LogError($"Failed to create pool with bundleID: {bundleId}");
            // Destroying the whole object also ends the routines that wait for the pool.
            pool.SceneObject.Destroy();
            _poolsByID.Remove(bundleId);
        }
    }

    private static SimpleSceneObjectPool? FindExisting(string id, SceneObject client)
    {
        var existing = GetPool(id, client);
        if (existing.Exists())
            Dbg.LogError($"Pool with ID {id} already exists");
        return existing;
    }

    private static SimpleSceneObjectPool Create(string id, SceneObject client, int minimum, float objectDestroyTime, float poolDestroyTime)
    {
        var pool = new SceneObject($"Pool {id}", PoolGroup).Add<SimpleSceneObjectPool>();
        pool._poolID = id;
        pool._minimumPooled = minimum;
        pool._objectDestroyTime = objectDestroyTime;
        pool._poolDestroyTime = poolDestroyTime;
        pool.RegisterPoolClient(client);
        return _poolsByID[id] = pool;
    }

    private void SetTemplate(SceneObject template)
    {
        _templateInstance = template;
        template.SetActive(false);
        template.SetParent(SceneObject);
        _inactiveObjects.Add(new PooledObject(template));
        Prime();
        IsReady = true;
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(_poolsByID.GetValueOrDefault(_poolID), this))
            _poolsByID.Remove(_poolID);
    }

    public void RegisterPoolClient(SceneObject client) => _poolClients.AddIfAbsent(client);

    [NotYetUsed("The pool forgets clients that are destroyed.")]
    public void UnregisterPoolClient(SceneObject client) => _poolClients.Remove(client);

    /// <summary>Creates copies until the pool holds its minimum. The template counts as one of them.</summary>
    public void Prime()
    {
        for (int i = 1; i < _minimumPooled; i++)
            _inactiveObjects.Add(MakeCopy());
    }

    private PooledObject MakeCopy() => new(_templateInstance!.Copy(SceneObject, active: false));

    /// <summary>Hands out an object at a position in the world, as soon as the pool is ready.</summary>
    public void Instantiate(Vector3 position, Quaternion rotation, Action<SceneObject>? resultCallback = null)
    {
        if (!IsReady)
        {
            SceneObject.StartQRoutine(InstantiateWhenReady(position, rotation, resultCallback));
            return;
        }
        // Takes the object that was returned last. Those unused for longest can then be destroyed.
        var pooled = _inactiveObjects.GetLastItem() ?? MakeCopy();
        _inactiveObjects.Remove(pooled);
        _activeObjects.Add(pooled);
        pooled.sceneObject.SetParent(null);
        pooled.sceneObject.Transform.SetLocal(position, rotation, Vector3.One);
        pooled.sceneObject.SetActive(true);
        resultCallback?.Invoke(pooled.sceneObject);
    }

    public IEnumerator InstantiateWhenReady(Vector3 position, Quaternion rotation, Action<SceneObject>? resultCallback)
    {
        while (!IsReady)
            yield return null;
        Instantiate(position, rotation, resultCallback);
    }

    protected override void OnUpdate()
    {
        if (!IsReady)
            return;
        _poolClients.RemoveAll(static client => !client.Exists());
        _poolDestroyTimer = _poolClients.Count > 0 ? 0 : _poolDestroyTimer + Clock.DeltaTime;
        if (_poolDestroyTimer >= _poolDestroyTime && _poolClients.Count == 0 && _activeObjects.Count == 0)
        {
            SceneObject.Destroy();
            return;
        }
        CollectReturnedObjects();
        DestroySurplusObjects();
    }

    private void CollectReturnedObjects()
    {
        for (int i = 0; i < _activeObjects.Count; i++)
        {
            var pooled = _activeObjects[i];
            if (pooled.sceneObject.Exists() && pooled.sceneObject.ActiveSelf)
                continue;
            _activeObjects.RemoveAt(i--);
            if (!pooled.sceneObject.Exists())
                continue;
            pooled.sceneObject.SetParent(SceneObject);
            pooled.inactiveTime = 0;
            _inactiveObjects.Add(pooled);
        }
    }

    private void DestroySurplusObjects()
    {
        for (int i = 0; i < _inactiveObjects.Count && _inactiveObjects.Count > _minimumPooled; i++)
        {
            var pooled = _inactiveObjects[i];
            if (ReferenceEquals(pooled.sceneObject, _templateInstance))
                continue;
            pooled.inactiveTime += Clock.DeltaTime;
            if (pooled.inactiveTime < _objectDestroyTime)
                continue;
            pooled.sceneObject.SafeDestroy();
            _inactiveObjects.RemoveAt(i--);
        }
    }
}
