/// <summary>
/// Base of components that have their own group of routines. The routines end when the component is disabled.
/// </summary>
[NotYetUsed("For components that stop or count several routines at once. For others, StartRoutine is enough: it ends with them, too.")]
public abstract class QRoutineBehaviour : ManagedBehaviour
{
    private static QRoutineGroup? _defaultParentGroup;
    private QRoutineGroup? _behaviourGroup;

    public static QRoutineGroup DefaultParentGroup
    {
        get
        {
            if (_defaultParentGroup.IsValid())
                return _defaultParentGroup;
            _defaultParentGroup = new QRoutineGroup("Default Behaviours");
            QRoutineMaster.MasterGroup.AddSubGroup(_defaultParentGroup);
            return _defaultParentGroup;
        }
    }

    /// <summary>The group in which the component's own group is created.</summary>
    protected virtual QRoutineGroup OverrideParentGroup() => DefaultParentGroup;

    public QRoutineGroup ParentGroup => OverrideParentGroup();

    /// <summary>The component's own group, created on first use. Null while its object is inactive.</summary>
    public QRoutineGroup? BehaviourGroup
    {
        get
        {
            InitBehaviourGroup();
            return _behaviourGroup.IsValid() ? _behaviourGroup : null;
        }
    }

    protected override void MOnEnable()
    {
        base.MOnEnable();
        InitBehaviourGroup();
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        DeinitBehaviourGroup();
    }

    public void InitBehaviourGroup()
    {
        if (_behaviourGroup.IsValid() || !SceneObject.Active)
            return;
        _behaviourGroup = new QRoutineGroup($"{Name} {GetType().Name} Behaviour", SceneObject);
        ParentGroup.AddSubGroup(_behaviourGroup);
    }

    public void DeinitBehaviourGroup()
    {
        if (!_behaviourGroup.IsValid())
            return;
        _behaviourGroup.parentGroup?.RemoveSubGroup(_behaviourGroup);
        _behaviourGroup = null;
    }

    /// <summary>Starts a routine that ends when the component is disabled. On an inactive object it is cancelled in the next frame.</summary>
    public QRoutine StartQRoutine(IEnumerator routine, Action<QRoutine>? finishedAction = null) =>
        BehaviourGroup is { } group ? group.StartQRoutine(routine, finishedAction) : SceneObject.StartQRoutine(routine, finishedAction);
}
