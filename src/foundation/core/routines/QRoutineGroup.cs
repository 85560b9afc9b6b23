/// <summary>
/// A named group of routines and of further groups. It sets who goes first, how many run at once, and it can be bound to
/// a scene object, with which its routines end.
/// </summary>
public partial class QRoutineGroup
{
    private readonly List<QRoutine> _routineQueue = [];
    private readonly List<QRoutineGroup> _subGroups = [];
    private readonly int _emptyTimeout;
    private readonly int _creationTime;
    private List<EngineObject>? _trackedAssets;
    private SceneObject? _targetObject;
    private string? _fullPathName;
    private int _priority = 1000;

    /// <param name="targetObject">The group ends when this object is destroyed or switched off.</param>
    /// <param name="maxRoutinesPerFrame">How many routines may run at a time in the whole tree of a top-level group; -1 for any number.</param>
    /// <param name="emptyTimeout">Seconds; -1 for none.</param>
    public QRoutineGroup(string name, SceneObject? targetObject = null, int maxRoutinesPerFrame = -1, int emptyTimeout = -1)
    {
        Name = name;
        TargetObject = targetObject;
        MaxRoutinesPerFrame = maxRoutinesPerFrame;
        _creationTime = (int)Clock.Time;
        _emptyTimeout = emptyTimeout;
    }

    public string Name { get; }
    public QRoutineGroup? parentGroup { get; private set; }

    /// <summary>It was taken out of its parent and runs nothing any more.</summary>
    public bool Removed { get; set; }

    public int MaxRoutinesPerFrame { get; set; }

    /// <summary>When false, a routine that runs may end before the group follows its object.</summary>
    public bool CanBeCanceledBeforeFinish { get; set; } = true;
    public bool CanTrackAssets { get; set; } = true;

    public IReadOnlyList<QRoutine> RoutineQueue => _routineQueue;
    public IReadOnlyList<QRoutineGroup> SubGroups => _subGroups;
    public IReadOnlyList<EngineObject> TrackedAssets => _trackedAssets ?? [];

    /// <summary>The topmost group above it.</summary>
    public QRoutineGroup? RootParentGroup => parentGroup?.RootParentGroup ?? parentGroup;

    /// <summary>Such as "Master/Standard/Lamp".</summary>
    public string FullPathName => _fullPathName ??= parentGroup is null ? Name : $"{parentGroup.FullPathName}/{Name}";

    public bool HasRoutines => _routineQueue.Count > 0 || _subGroups.Exists(static group => group.HasRoutines);

    public int CurrentRunningRoutineCount
    {
        get
        {
            int count = 0;
            GetGroupRunningRoutineCount(ref count);
            return count;
        }
    }

    public bool EmptyTimeoutHit => _emptyTimeout != -1 && !HasRoutines && Clock.Time - _creationTime >= _emptyTimeout;

    // --- Its object ---------------------------------------------------------------------------------------------

    public SceneObject? TargetObject
    {
        get => _targetObject;
        set
        {
            _targetObject = value;
            // One that is gone already is a target too: the group ends with it.
            HasTargetObject = !ReferenceEquals(value, null);
            TargetName = HasTargetObject ? value!.Name : "No target";
        }
    }

    public bool HasTargetObject { get; private set; }
    public string TargetName { get; private set; } = "";

    /// <summary>Its object is gone or has been switched off itself. A parent that is switched off does not count.</summary>
    public bool TargetObjectDestroyed => HasTargetObject && !(_targetObject.Exists() && _targetObject.ActiveSelf);

    // --- Assets that end with it --------------------------------------------------------------------------------

    public void TrackAsset(EngineObject asset)
    {
        if (CanTrackAssets)
            (_trackedAssets ??= new(1)).AddIfAbsent(asset);
    }

    public void DestroyTrackedAssets()
    {
        foreach (var asset in TrackedAssets)
        {
            if (!asset.Exists())
                continue;
            Log.Info($"#ROUTINE# Destroying tracked asset {asset.Name}");
            if (asset is SceneObject)
                asset.Destroy();
            else
                asset.DestroyNow();
        }
        _trackedAssets = null;
    }

    // --- Groups below it, by ascending priority -----------------------------------------------------------------

    /// <summary>Lower goes first; equal ones in the order in which they were added.</summary>
    public int Priority
    {
        get => _priority;
        set
        {
            if (_priority == value)
                return;
            _priority = value;
            parentGroup?.SortSubGroupsByPriority();
        }
    }

    public void SortSubGroupsByPriority() => CoreSharedUtils.InsertionSort(_subGroups, static (a, b) => a._priority.CompareTo(b._priority));

    public void AddSubGroup(QRoutineGroup group)
    {
        if (Removed)
            Dbg.LogError($"#ROUTINE# Unable to add sub group {group.Name} as the parent group is invalid");
        else
            InsertSubGroupAtIndex(group, _subGroups.Count);
    }

    public bool InsertSubGroupAtIndex(QRoutineGroup group, int index)
    {
        if (index < 0 || index > _subGroups.Count)
        {
            Dbg.LogError($"Cannot insert subgroup at index {index} in group {Name}");
            return false;
        }
        group.parentGroup = this;
        _subGroups.Insert(index, group);
        SortSubGroupsByPriority();
        return true;
    }

    public bool AddSubGroupBefore(QRoutineGroup group, QRoutineGroup? other) => InsertBeside(group, other, 0, "before");

    public bool AddSubGroupAfter(QRoutineGroup group, QRoutineGroup? other) => InsertBeside(group, other, 1, "after");

    private bool InsertBeside(QRoutineGroup group, QRoutineGroup? other, int offset, string side)
    {
        if (other is null)
        {
            Dbg.LogError($"Cannot add subgroup {side} null group in group {Name}");
            return false;
        }
        int place = _subGroups.IndexOf(other);
        if (place >= 0)
            return InsertSubGroupAtIndex(group, place + offset);
        Dbg.LogError($"Unable to find subgroup {other.Name} in group {Name}");
        return false;
    }

    /// <summary>Takes a group out, cancels all its routines and destroys what it tracked.</summary>
    public bool RemoveSubGroup(QRoutineGroup group)
    {
        if (!_subGroups.Contains(group))
        {
            Dbg.LogError($"Unable to remove subgroup {group.Name} in group {Name}");
            return false;
        }
        group.Removed = true;
        group.CancelAllRoutines();
        group.DestroyTrackedAssets();
        return _subGroups.Remove(group);
    }

    public QRoutineGroup? GetSubGroupWithTarget(SceneObject target) => _subGroups.Find(group => ReferenceEquals(group._targetObject, target));

    /// <summary>The group below it that is bound to an object, made when missing; the standard group without an object.</summary>
    public QRoutineGroup GetAutomaticSubGroupWithTarget(SceneObject? target)
    {
        if (!target.Exists())
            return QRoutineMaster.StandardGroup;
        if (GetSubGroupWithTarget(target) is { } existing)
            return existing;
        var made = new QRoutineGroup(target.Name, target);
        AddSubGroup(made);
        return made;
    }
}
