public partial class QRoutineGroup
{
    public QRoutine StartQRoutine(StartQRoutineOptions options)
    {
        var group = GroupToStartIn(options);
        return group.AddRoutineToQueue(new QRoutine(group, options), options.addPriority);
    }

    public QRoutine<T> StartQRoutine<T>(StartQRoutineOptions options)
    {
        var group = GroupToStartIn(options);
        return group.AddRoutineToQueue(new QRoutine<T>(group, options), options.addPriority);
    }

    /// <summary>
    /// A group that is not, or no more, part of the tree is never stepped: its routines go to the standard group,
    /// so that nobody waits for them in vain.
    /// </summary>
    private QRoutineGroup GroupToStartIn(in StartQRoutineOptions options)
    {
        var dead = this;
        while (!dead.Removed && dead.parentGroup is { } parent)
            dead = parent;
        if (!dead.Removed && parentGroup is not null && ReferenceEquals(dead, QRoutineMaster.MasterGroup))
            return this;
        Dbg.LogError($"#ROUTINE# QRoutine {options.name} started on invalid/dead group {dead.Name}, moving to standard group");
        return QRoutineMaster.StandardGroup;
    }

    /// <summary>The queue holds those that run and those that wait: the place decides who is started and stepped first.</summary>
    public T AddRoutineToQueue<T>(T routine, QRoutineAddPriority addPriority) where T : QRoutine
    {
        int place = addPriority switch
        {
            QRoutineAddPriority.Now => 0,
            QRoutineAddPriority.Next => _routineQueue.FindIndex(static other => other.addPriority == QRoutineAddPriority.Later),
            _ => -1,
        };
        _routineQueue.Insert(place < 0 ? _routineQueue.Count : place, routine);
        return routine;
    }

    // --- Shorter forms ------------------------------------------------------------------------------------------

    public QRoutine StartQRoutine(IEnumerator routine, Action<QRoutine>? finishedAction = null, Action<QRoutine>? canceledAction = null) =>
        StartQRoutine(new StartQRoutineOptions { routine = routine, finishedAction = finishedAction, canceledAction = canceledAction });

    public QRoutine<T> StartQRoutine<T>(IEnumerator routine, Action<QRoutine>? finishedAction = null, Action<QRoutine>? canceledAction = null) =>
        StartQRoutine<T>(new StartQRoutineOptions { routine = routine, finishedAction = finishedAction, canceledAction = canceledAction });

    public QRoutine StartQAction(Action<QRoutine> action, Action<QRoutine>? finishedAction = null, Action<QRoutine>? canceledAction = null) =>
        StartQRoutine(new StartQRoutineOptions { action = action, finishedAction = finishedAction, canceledAction = canceledAction });

    // --- Starting and waiting -----------------------------------------------------------------------------------

    public async Task<QRoutine> StartQRoutineAsync(IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null)
    {
        var started = StartQRoutine(routine, finishedAction, canceledAction);
        await Pause.Until(() => !started.Running);
        return started;
    }

    public async Task<T?> StartQRoutineAsync<T>(IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null)
    {
        var started = StartQRoutine<T>(routine, finishedAction, canceledAction);
        await Pause.Until(() => !started.Running);
        return started.Result;
    }

    /// <summary>For other routines: starts one at the first step and yields until it has ended.</summary>
    public IEnumerator StartQRoutineAndWait(IEnumerator routine, Action<QRoutine>? finishedAction = null, Action<QRoutine>? canceledAction = null)
    {
        yield return StartQRoutine(routine, finishedAction, canceledAction).Wait();
    }

    public IEnumerator StartQRoutineAndWait(StartQRoutineOptions options)
    {
        yield return StartQRoutine(options).Wait();
    }

    public IEnumerator StartQActionAndWait(Action<QRoutine> action, Action<QRoutine>? finishedAction = null, Action<QRoutine>? canceledAction = null) =>
        StartQAction(action, finishedAction, canceledAction).Wait();
}
