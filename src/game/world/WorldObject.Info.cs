/// <summary>A world object that is built from a record, anew with each record that it gets.</summary>
public abstract partial class WorldObject<T> : WorldObject where T : WorldObjectInfo
{
    private readonly Queue<(T Info, Action<SceneObject, T>? Finished)> _newInfos = [];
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

    public virtual void OnCreate(T inInfo, Action<SceneObject, T>? inFinishedCallback) => SetNewInfo(inInfo, inFinishedCallback);

    /// <summary>Records are applied in the order of the calls, each after the build of the one before.</summary>
    public QRoutine SetNewInfo(T inInfo, Action<SceneObject, T>? inFinishedCallback = null)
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
        if (ReferenceEquals(info, Info))
            yield break;
        _currentSettingInfo = info;
        Info?.UnregisterWorldObject(this);
        Info = info;
        info.RegisterWorldObject(this);
        yield return Build();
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
