using Kx.Debug;

/// <summary>Keeps the objects of the current room, and creates new ones from templates.</summary>
public partial class WorldObjectManager : SingletonManagerBase<WorldObjectManager>
{
    /// <summary>The templates by the ids of their definitions. They are kept when the level changes.</summary>
    private static readonly Dictionary<string, WorldObject> _prefabsByDefId = [];

    private readonly ObjectCollection _objects = new();
    private BundleDownloadCollection? _prefabBundleDownloadCollection;

    public override void Init()
    {
        DebugConsole.AddDebugButtons(this);
        _prefabBundleDownloadCollection = new BundleDownloadCollection(SceneObject);
        foreach (var def in WorldObjectChartData.AllDefs)
        {
            if (def.GetComponent<BundleIDDefComponent>() is { } bundle)
                _prefabBundleDownloadCollection.AddBundleLoad<SceneObject>(bundle.BundleID, template => Take(def, template));
        }
        this.Listen<WorldObjectInfoMessage>(OnWorldObjectInfoMessage);
        this.Listen<WorldObjectInfoAvatarLocalMessage>(OnWorldObjectInfoAvatarLocalMessage);
        this.Listen<WorldObjectActionStartMessage>(OnWorldObjectActionStartMessage);
        this.Listen<WorldObjectActionCancelMessage>(OnWorldObjectActionCancelMessage);
        this.Listen<WorldObjectActionFinishMessage>(OnWorldObjectActionFinishMessage);
        this.Listen<Message>("LevelLoading", OnLevelLoading);
    }

    private static void Take(BaseDef def, SceneObject template)
    {
        if (template.Get<WorldObject>() is { } prefab)
            _prefabsByDefId[def.defID] = prefab;
    }

    public override bool HasFinishRoutine() => true;

    /// <summary>Waits until all templates are loaded. The game starts only then, so that objects can always be created.</summary>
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

    public override void Deinit() => DebugConsole.RemoveDebugButtons(this);

    /// <summary>Forgets all objects. They are destroyed together with their scene.</summary>
    private void OnLevelLoading(Message message)
    {
        _objects.Clear();
        FormerRoom.Clear();
        _keepsPlayer = false;
        ClearWaiting();
    }

    /// <summary>Forgets the templates, and also which sponsor the splash screen has shown.</summary>
    public static void ClearPrefabs()
    {
        _prefabsByDefId.Clear();
        UI_SplashLogo.sponsorId = null;
    }

    public static WorldObject? GetByObjectId(string objectId) => instance.OrNull()?._objects.ById(objectId);

    /// <summary>The creature of a player in this room.</summary>
    public static WorldObject? GetByUserUUID(string uuid) => instance.OrNull()?._objects.ByUser(uuid);

    /// <summary>Remembers the object as that of a player, unless the player already has one.</summary>
    public static void TrackUser(UserInfo inUser, WorldObject inObject) => instance.OrNull()?._objects.TrackUser(inUser, inObject);

    public static void RemoveByObjectId(string? objectId) => instance.OrNull()?._objects.Remove(objectId);

    public static WorldObject? GetPrefabWithDefID(string inPrefabDefID)
    {
        if (_prefabsByDefId.GetValueOrDefault(inPrefabDefID).OrNull() is { } prefab)
            return prefab;
        instance.OrNull()?.LogError("WorldObjectManager.Prefab requested but not downloaded: " + inPrefabDefID);
        return null;
    }

    /// <param name="inInfo">The data to show. Null if it follows later.</param>
    /// <returns>Null if there is no template for such data.</returns>
    public static SceneObject? CreateWithID<T>(string inWorldObjectInstanceID, string inWorldObjectDefID,
        T? inInfo, Vector3 inPosition, Quaternion inRotation,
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

    /// <summary>Makes a copy of an object. Later changes to one of them do not affect the other.</summary>
    [NotYetUsed("For doubles of an object.")]
    public static SceneObject? CreateClone<T>(WorldObject<T> inObjectToClone, Vector3 inPosition, Quaternion inRotation,
        Action<SceneObject, T>? inResultCallback = null) where T : WorldObjectInfo, new() =>
        CreateClone(inObjectToClone.WorldObjectDefID, inObjectToClone, inPosition, inRotation, inResultCallback);

    /// <inheritdoc cref="CreateClone{T}(WorldObject{T}, Vector3, Quaternion, Action{SceneObject, T}?)"/>
    [NotYetUsed("For doubles of an object.")]
    public static SceneObject? CreateClone<T>(string inWorldObjectDefID, WorldObject<T> inObjectToClone, Vector3 inPosition, Quaternion inRotation,
        Action<SceneObject, T>? inResultCallback = null) where T : WorldObjectInfo, new() =>
        Create(inWorldObjectDefID, inObjectToClone.Info?.Clone<T>(), inPosition, inRotation, inResultCallback);

    [NotYetUsed("Use Destroy.")]
    public static void ForceDestroy(WorldObject? inWorldObject) => inWorldObject.OrNull()?.SceneObject.Destroy();
}
