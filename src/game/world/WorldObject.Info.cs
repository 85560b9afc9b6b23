/// <summary>A world object whose look is built from data. New data builds it again.</summary>
public abstract class WorldObject<T> : WorldObject where T : WorldObjectInfo
{
    private readonly Queue<(T? Info, Action<SceneObject, T>? Finished)> _newInfos = [];
    private bool _isBuilding;

    /// <summary>The data that the object shows.</summary>
    public T? Info { get; private set; }

    public string WorldObjectDefID { get; set; } = "";

    /// <summary>The group of routines in which the object is built.</summary>
    protected virtual QRoutineGroup BuildQRoutineGroup => QRoutineMaster.StandardGroup;

    /// <summary>Changes the look of the object so that it fits <see cref="Info"/>.</summary>
    protected virtual IEnumerator Build()
    {
        yield break;
    }

    /// <summary>Copies the template of a definition into the current scene.</summary>
    /// <returns>Null if there is no such template, or if it is for other data.</returns>
    public static WorldObject<T>? Instantiate(string inWorldObjectInstanceID, string inWorldObjectDefID, Vector3 inPosition, Quaternion inRotation)
    {
        var template = WorldObjectManager.GetPrefabWithDefID(inWorldObjectDefID) as WorldObject<T>;
        if (!template.Exists())
            return null;
        var made = template.Copy(inPosition, inRotation);
        (made.Id, made.WorldObjectDefID) = (inWorldObjectInstanceID, inWorldObjectDefID);
        made._initialRoomIDAtInstantiation = NetworkManager.RoomID == -1 ? null : NetworkManager.RoomID;
        return made;
    }

    /// <param name="inInfo">The data to show. Null if it follows later.</param>
    public virtual void OnCreate(T? inInfo, Action<SceneObject, T>? inFinishedCallback) => SetNewInfo(inInfo, inFinishedCallback);

    /// <summary>Shows new data. Several calls are applied in order: each waits until the build before it has ended.</summary>
    public QRoutine SetNewInfo(T? inInfo, Action<SceneObject, T>? inFinishedCallback = null)
    {
        _newInfos.Enqueue((inInfo, inFinishedCallback));
        return BuildQRoutineGroup.StartQRoutine(ApplyNextInfo());
    }

    private IEnumerator ApplyNextInfo()
    {
        while (_isBuilding)
            yield return null;
        if (DestroyIfNotInInitialRoomID() || IsDead)
            yield break;
        var (info, finished) = _newInfos.Dequeue();
        if (info is null || ReferenceEquals(info, Info))
            yield break;
        Info?.UnregisterWorldObject(this);
        Info = info;
        info.RegisterWorldObject(this);
        _isBuilding = true;
        // Build in a separate routine. If it fails, this one still goes on and the next data can be shown.
        yield return BuildQRoutineGroup.StartQRoutine(Build());
        // Cleared also if the callback fails. Otherwise the object would never change its look again.
        try
        {
            if (!IsDead)
                finished?.Invoke(SceneObject, info);
        }
        finally
        {
            _isBuilding = false;
        }
    }

    /// <summary>Builds the object once more from the same data, as soon as no other build is running.</summary>
    protected QRoutine BuildAgain() => BuildQRoutineGroup.StartQRoutine(BuildAgain(Info));

    private IEnumerator BuildAgain(T? info)
    {
        while (_isBuilding)
            yield return null;
        // New data was built in the meantime. It needs no second build.
        if (IsDead || !ReferenceEquals(info, Info))
            yield break;
        _isBuilding = true;
        yield return BuildQRoutineGroup.StartQRoutine(Build());
        _isBuilding = false;
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        Info?.UnregisterWorldObject(this);
    }
}
