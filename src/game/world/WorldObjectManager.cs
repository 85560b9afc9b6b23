using Kx.Debug;

/// <summary>The objects of the current room, and the templates that they are copied from.</summary>
public partial class WorldObjectManager : SingletonManagerBase<WorldObjectManager>
{
    /// <summary>What players' creatures and the objects of sanctuaries are made from. All others stand in the level already.</summary>

    /// <summary>By definition. They outlive levels.</summary>
    private static readonly Dictionary<string, WorldObject> _prefabsByDefId = [];

    private readonly ObjectCollection _objects = new();
    private BundleDownloadCollection? _prefabBundleDownloadCollection;

    // --- Start and end ------------------------------------------------------------------------------------------

    public override void Init()
    {
        DebugConsole.AddDebugButtons(this);
        _prefabBundleDownloadCollection = new BundleDownloadCollection(SceneObject);
        foreach (var def in WorldObjectChartData.AllDefs)
        {
            if (def.GetComponent<BundleIDDefComponent>() is { } bundle)
                _prefabBundleDownloadCollection.AddBundleLoad<SceneObject>(bundle.BundleID, template => Take(def, template));
        }
        CoreMessageManager.AddListener<WorldObjectInfoMessage>(OnWorldObjectInfoMessage);
        CoreMessageManager.AddListener<WorldObjectInfoAvatarLocalMessage>(OnWorldObjectInfoAvatarLocalMessage);
        CoreMessageManager.AddListener<WorldObjectActionStartMessage>(OnWorldObjectActionStartMessage);
        CoreMessageManager.AddListener<WorldObjectActionCancelMessage>(OnWorldObjectActionCancelMessage);
        CoreMessageManager.AddListener<WorldObjectActionFinishMessage>(OnWorldObjectActionFinishMessage);
        CoreMessageManager.AddListener("LevelLoading", OnLevelLoading);
    }

    private static void Take(BaseDef def, SceneObject template)
    {
        if (template.Get<WorldObject>() is { } prefab)
            _prefabsByDefId[def.defID] = prefab;
    }

    public override bool HasFinishRoutine() => true;

    /// <summary>No room opens before its objects can be made.</summary>
    public override IEnumerator FinishRoutine()
    {
        yield return _prefabBundleDownloadCollection?.WaitForQRoutines();
        _prefabBundleDownloadCollection = null;
        foreach (var def in WorldObjectChartData.AllDefs)
        {
            if (!_prefabsByDefId.ContainsKey(def.defID))
                LogError($"Prefab {def.defName} failed to download!");
        }
    }

    public override void Deinit()
    {
        DebugConsole.RemoveDebugButtons(this);
        CoreMessageManager.RemoveListener<WorldObjectInfoMessage>(OnWorldObjectInfoMessage);
        CoreMessageManager.RemoveListener<WorldObjectInfoAvatarLocalMessage>(OnWorldObjectInfoAvatarLocalMessage);
        CoreMessageManager.RemoveListener<WorldObjectActionStartMessage>(OnWorldObjectActionStartMessage);
        CoreMessageManager.RemoveListener<WorldObjectActionCancelMessage>(OnWorldObjectActionCancelMessage);
        CoreMessageManager.RemoveListener<WorldObjectActionFinishMessage>(OnWorldObjectActionFinishMessage);
        CoreMessageManager.RemoveListener("LevelLoading", OnLevelLoading);
    }

    /// <summary>The objects themselves go with their scene.</summary>
    private void OnLevelLoading(Message message)
    {
        _objects.Clear();
        ForgetWaiting();
    }

    /// <summary>Lets go of the templates. Also forgets which sponsor the splash screen has shown.</summary>
    public static void ClearPrefabs()
    {
        _prefabsByDefId.Clear();
        UI_SplashLogo.sponsorId = null;
    }

    // --- Who is here --------------------------------------------------------------------------------------------

    public static WorldObject? GetByObjectId(string objectId) => instance.OrNull()?._objects.ById(objectId);

    /// <summary>The creature of a player in this room.</summary>
    public static WorldObject? GetByUserUUID(string uuid) => instance.OrNull()?._objects.ByUser(uuid);

    /// <summary>Notes whose object it is, if that player has none yet.</summary>
    public static void TrackUser(UserInfo inUser, WorldObject inObject) => instance.OrNull()?._objects.TrackUser(inUser, inObject);

    public static void RemoveByObjectId(string? objectId) => instance.OrNull()?._objects.Remove(objectId);

    // --- Making objects -----------------------------------------------------------------------------------------

    public static WorldObject? GetPrefabWithDefID(string inPrefabDefID)
    {
        if (_prefabsByDefId.GetValueOrDefault(inPrefabDefID).OrNull() is { } prefab)
            return prefab;
        instance.OrNull()?.LogError("WorldObjectManager.Prefab requested but not downloaded: " + inPrefabDefID);
        return null;
    }

    /// <param name="inInfo">None if the object will hear later what it shows.</param>
    /// <returns>None if there is no template that shows such records.</returns>
    public static SceneObject? CreateWithID<T>(string inWorldObjectInstanceID, string inWorldObjectDefID, T? inInfo, Vector3 inPosition, Quaternion inRotation,
        Action<SceneObject, T>? inResultCallback = null) where T : WorldObjectInfo
    {
        var made = WorldObject<T>.Instantiate(inWorldObjectInstanceID, inWorldObjectDefID, inPosition, inRotation);
        if (!made.Exists())
            return null;
        made.OnCreate(inInfo, inResultCallback);
        return made.SceneObject;
    }

    /// <summary>Makes an object that only this client knows.</summary>
    /// <inheritdoc cref="CreateWithID"/>
    public static SceneObject? Create<T>(string inWorldObjectDefID, T? inInfo, Vector3 inPosition, Quaternion inRotation,
        Action<SceneObject, T>? inResultCallback = null) where T : WorldObjectInfo =>
        CreateWithID(Guid.NewGuid().ToString(), inWorldObjectDefID, inInfo, inPosition, inRotation, inResultCallback);

    /// <summary>Makes an object that looks like another one now; later changes of the one don't reach the other.</summary>
    public static SceneObject? CreateClone<T>(WorldObject<T> inObjectToClone, Vector3 inPosition, Quaternion inRotation,
        Action<SceneObject, T>? inResultCallback = null) where T : WorldObjectInfo, new() =>
        CreateClone(inObjectToClone.WorldObjectDefID, inObjectToClone, inPosition, inRotation, inResultCallback);

    /// <inheritdoc cref="CreateClone{T}(WorldObject{T}, Vector3, Quaternion, Action{SceneObject, T}?)"/>
    public static SceneObject? CreateClone<T>(string inWorldObjectDefID, WorldObject<T> inObjectToClone, Vector3 inPosition, Quaternion inRotation,
        Action<SceneObject, T>? inResultCallback = null) where T : WorldObjectInfo, new() =>
        Create(inWorldObjectDefID, inObjectToClone.Info?.Clone<T>(), inPosition, inRotation, inResultCallback);

    public static void ForceDestroy(WorldObject? inWorldObject) => inWorldObject.OrNull()?.SceneObject.Destroy();
}
