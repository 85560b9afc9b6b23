// The groups below a group, in the order in which they run.
public partial class QRoutineGroup
{
    /// <summary>Groups with a lower number run first; equal ones in the order in which they were added.</summary>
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

    [NotYetUsed("For groups whose order matters.")]
    public bool AddSubGroupBefore(QRoutineGroup group, QRoutineGroup? other) => InsertBeside(group, other, 0, "before");

    [NotYetUsed("For groups whose order matters.")]
    public bool AddSubGroupAfter(QRoutineGroup group, QRoutineGroup? other) => InsertBeside(group, other, 1, "after");

    private bool InsertBeside(QRoutineGroup group, QRoutineGroup? other, int offset, string side)
    {
        if (other is null)
        {
            Dbg.LogError($"Cannot add subgroup {side} null group in group {Name}");
            return false;
        }
        int index = _subGroups.IndexOf(other);
        if (index >= 0)
            return InsertSubGroupAtIndex(group, index + offset);
        Dbg.LogError($"Unable to find subgroup {other.Name} in group {Name}");
        return false;
    }

    /// <summary>Removes a subgroup, cancels all its routines and destroys the assets that it tracked.</summary>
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

    /// <summary>The subgroup bound to an object, created on first use. Without an object, the standard group.</summary>
    public QRoutineGroup GetAutomaticSubGroupWithTarget(SceneObject? target)
    {
        if (!target.Exists())
            return QRoutineMaster.StandardGroup;
        if (GetSubGroupWithTarget(target) is { } existing)
            return existing;
        var created = new QRoutineGroup(target.Name, target);
        AddSubGroup(created);
        return created;
    }
}
