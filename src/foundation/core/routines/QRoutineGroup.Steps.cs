// What a group does in each frame, for its own routines and those of all groups below it.
public partial class QRoutineGroup
{
    public void Update()
    {
        // Counted before any routine ends: the place of a routine that ends now is filled in the next frame.
        int running = 0;
        GetGroupRunningRoutineCount(ref running);
        UpdateTimedoutSubGroups();
        UpdateRunningRoutines();
        StartQueuedRoutines(ref running, MaxRoutinesPerFrame);
        PruneNullAndFinishedRoutines();
    }

    public void GetGroupRunningRoutineCount(ref int count)
    {
        foreach (var routine in _routineQueue)
        {
            if (routine.state == QRoutineState.Running)
                count++;
        }
        foreach (var group in _subGroups)
            group.GetGroupRunningRoutineCount(ref count);
    }

    /// <summary>Removes the subgroups whose scene object is gone.</summary>
    public void UpdateTimedoutSubGroups()
    {
        for (int i = 0; i < _subGroups.Count; i++)
        {
            var group = _subGroups[i];
            group.UpdateTimedoutSubGroups();
            if (!group.TargetObjectDestroyed || (!group.CanBeCanceledBeforeFinish && group.CurrentRunningRoutineCount > 0))
                continue;
            RemoveSubGroup(group);
            i--;
        }
    }

    /// <summary>Updates all running routines: first those of the subgroups, then the group's own.</summary>
    public void UpdateRunningRoutines()
    {
        for (int i = 0; i < _subGroups.Count; i++)
            _subGroups[i].UpdateRunningRoutines();
        for (int i = 0; i < _routineQueue.Count; i++)
        {
            var routine = _routineQueue[i];
            if (routine.state == QRoutineState.Running)
                routine.Update();
            if (routine.noYield && routine.state == QRoutineState.Running)
                i--;
            routine.noYield = false;
        }
    }

    /// <summary>Starts waiting routines until the cap is reached.</summary>
    /// <param name="running">The number of running routines in the whole tree of the top-level group.</param>
    public void StartQueuedRoutines(ref int running, int cap)
    {
        cap = cap == -1 ? MaxRoutinesPerFrame : MaxRoutinesPerFrame == -1 ? cap : Math.Min(cap, MaxRoutinesPerFrame);
        for (int i = 0; i < _subGroups.Count; i++)
            _subGroups[i].StartQueuedRoutines(ref running, cap);
        for (int i = 0; i < _routineQueue.Count && (cap == -1 || running < cap); i++)
        {
            if (_routineQueue[i].state != QRoutineState.Queued)
                continue;
            running++;
            _routineQueue[i].Start();
        }
    }

    public void PruneNullAndFinishedRoutines()
    {
        foreach (var group in _subGroups)
            group.PruneNullAndFinishedRoutines();
        _routineQueue.RemoveAll(static routine => !routine.Running);
    }

    public void CancelAllRoutines()
    {
        for (int i = 0; i < _subGroups.Count; i++)
            _subGroups[i].CancelAllRoutines();
        for (int i = 0; i < _routineQueue.Count; i++)
            _routineQueue[i].Cancel();
    }
}
