public partial class QRoutineGroup
{
    /// <summary>
    /// Only queues the routine; StartQueuedRoutines starts it during an update, once the cap leaves
    /// room.
    /// </summary>
    public QRoutine StartQRoutine(StartQRoutineOptions options)
    {
        var group = GroupToStartIn(options);
        return group.AddRoutineToQueue(new QRoutine(group, options), options.addPriority);
    }

    [NotYetUsed("Use StartRoutine.")]
    public QRoutine<T> StartQRoutine<T>(StartQRoutineOptions options)
    {
        var group = GroupToStartIn(options);
        return group.AddRoutineToQueue(new QRoutine<T>(group, options), options.addPriority);
    }

    /// <summary>
    /// Returns this group if it is part of the tree of groups, otherwise the standard group. Routines of a group outside
    /// the tree never run, and code that waits for them would wait for ever.
    /// </summary>
    private QRoutineGroup GroupToStartIn(in StartQRoutineOptions options)
    {
        // Climbs to the topmost group, but stops at a removed one. RemoveSubGroup leaves
        // parentGroup set, so without the Removed test the climb would pass through a dead group
        // and still reach the master. With Lamp removed from Master/Standard/Lamp, top stays Lamp.
        var top = this;
        while (!top.Removed && top.parentGroup is { } parent)
            top = parent;
        // The master itself has no parent and is refused, as QRoutineMaster updates just its
        // subgroups. The comparison also refuses groups below a master that ForgetGroups has
        // dropped.
        if (!top.Removed && parentGroup is not null && ReferenceEquals(top, QRoutineMaster.MasterGroup))
            return this;
        Dbg.LogError($"#ROUTINE# QRoutine {options.name} started on invalid/dead group {top.Name}, moving to standard group");
        // This group has no target object, so a routine moved here no longer ends with the scene
        // object of the group it was meant for.
        return QRoutineMaster.StandardGroup;
    }

    /// <summary>Adds a routine to the queue of running and waiting routines. The first ones are started and updated first.</summary>
    public T AddRoutineToQueue<T>(T routine, QRoutineAddPriority addPriority) where T : QRoutine
    {
        // In a queue of Now, Next, Later, Later, a new Now goes to index 0, a Next to 2 and a
        // Later to the end. Next routines thus keep their order, while the newest Now comes first.
        int index = addPriority switch
        {
            QRoutineAddPriority.Now => 0,
            QRoutineAddPriority.Next => _routineQueue.FindIndex(static other => other.addPriority == QRoutineAddPriority.Later),
            _ => -1,
        };
        // FindIndex also gives -1 if no Later is queued, so a Next then goes to the end.
        _routineQueue.Insert(index < 0 ? _routineQueue.Count : index, routine);
        return routine;
    }

    public QRoutine StartQRoutine(IEnumerator routine, Action<QRoutine>? finishedAction = null, Action<QRoutine>? canceledAction = null) =>
        StartQRoutine(new StartQRoutineOptions { routine = routine, finishedAction = finishedAction, canceledAction = canceledAction });

    [NotYetUsed("Use StartRoutine.")]
    public QRoutine<T> StartQRoutine<T>(IEnumerator routine, Action<QRoutine>? finishedAction = null, Action<QRoutine>? canceledAction = null) =>
        StartQRoutine<T>(new StartQRoutineOptions { routine = routine, finishedAction = finishedAction, canceledAction = canceledAction });

    [NotYetUsed("Use StartRoutine.")]
    public QRoutine StartQAction(Action<QRoutine> action, Action<QRoutine>? finishedAction = null, Action<QRoutine>? canceledAction = null) =>
        StartQRoutine(new StartQRoutineOptions { action = action, finishedAction = finishedAction, canceledAction = canceledAction });

    [NotYetUsed("Use a Task.")]
    public async Task<QRoutine> StartQRoutineAsync(IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null)
    {
        var started = StartQRoutine(routine, finishedAction, canceledAction);
        // Time spent in the queue is part of the wait: Running must be true for queued routines
        // too, or pruning would drop them.
        await Pause.Until(() => !started.Running);
        return started;
    }

    [NotYetUsed("Use a Task.")]
    public async Task<T?> StartQRoutineAsync<T>(IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null)
    {
        var started = StartQRoutine<T>(routine, finishedAction, canceledAction);
        await Pause.Until(() => !started.Running);
        return started.Result;
    }

    /// <summary>Lets another routine start this one and wait until it has ended.</summary>
    [NotYetUsed("Use StartRoutine.")]
    public IEnumerator StartQRoutineAndWait(IEnumerator routine, Action<QRoutine>? finishedAction = null, Action<QRoutine>? canceledAction = null)
    {
        // As an iterator, this method queues the routine only when its enumerator is first
        // advanced, not at the call.
        yield return StartQRoutine(routine, finishedAction, canceledAction).Wait();
    }

    [NotYetUsed("Use StartRoutine.")]
    public IEnumerator StartQRoutineAndWait(StartQRoutineOptions options)
    {
        yield return StartQRoutine(options).Wait();
    }

    /// <summary>
    /// Not an iterator: the action is queued at the call itself, even if the returned enumerator is
    /// never advanced.
    /// </summary>
    [NotYetUsed("Use StartRoutine.")]
    public IEnumerator StartQActionAndWait(Action<QRoutine> action, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null) =>
        StartQAction(action, finishedAction, canceledAction).Wait();
}
