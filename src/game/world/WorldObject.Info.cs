/// <summary>A world object that is built from a record, anew with each record that it gets.</summary>
public abstract class WorldObject<T> : WorldObject where T : WorldObjectInfo
{
    private readonly Queue<(T? Info, Action<SceneObject, T>? Finished)> _newInfos = [];
    private T? _currentSettingInfo;

    /// <summary>What it shows.</summary>
    public T? Info { get; private set; }

    public string WorldObjectDefID { get; set; } = "";

    /// <summary>Where its builds run.</summary>
    protected virtual QRoutineGroup BuildQRoutineGroup => QRoutineMaster.StandardGroup;

    /// <summary>Brings the look in line with <see cref="Info"/>.</summary>
    protected virtual IEnumerator Build()
    {
        yield break;
    }

    /// <summary>Copies the template of a definition into the current scene.</summary>
    /// <returns>None if there is no such template, or one for other records.</returns>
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

    /// <param name="inInfo">None if it will hear later what it shows.</param>
    public virtual void OnCreate(T? inInfo, Action<SceneObject, T>? inFinishedCallback) => SetNewInfo(inInfo, inFinishedCallback);

    /// <summary>Records are applied in the order of the calls, each after the build of the one before.</summary>
    public QRoutine SetNewInfo(T? inInfo, Action<SceneObject, T>? inFinishedCallback = null)
    {
        _newInfos.Enqueue((inInfo, inFinishedCallback));
        return BuildQRoutineGroup.StartQRoutine(ApplyNextInfo());
    }

    private IEnumerator ApplyNextInfo()
    {
        while (_currentSettingInfo is not null)
            yield return null;
        if (DestroyIfNotInInitialRoomID() || IsDead)
            yield break;
        var (info, finished) = _newInfos.Dequeue();
        if (info is null || ReferenceEquals(info, Info))
            yield break;
        _currentSettingInfo = info;
        Info?.UnregisterWorldObject(this);
        Info = info;
        info.RegisterWorldObject(this);
        // A routine of its own: one that fails must not keep the next record waiting for ever.
        yield return BuildQRoutineGroup.StartQRoutine(Build());
        if (!IsDead)
            finished?.Invoke(SceneObject, info);
        _currentSettingInfo = null;
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        Info?.UnregisterWorldObject(this);
    }
}
