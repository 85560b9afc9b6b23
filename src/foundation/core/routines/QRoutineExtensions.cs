using System.Diagnostics.CodeAnalysis;

/// <summary>Routines bound to a scene object: they end when it is destroyed or switched off.</summary>
public static class QRoutineExtensions
{
    /// <summary>The group can still run routines; make a new one otherwise.</summary>
    public static bool IsValid([NotNullWhen(true)] this QRoutineGroup? group) => group is { Removed: false };

    private static QRoutineGroup GroupOf(SceneObject? target) => QRoutineMaster.StandardGroup.GetAutomaticSubGroupWithTarget(target);

    public static QRoutine StartQRoutine(this SceneObject? target, IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null) =>
        GroupOf(target).StartQRoutine(routine, finishedAction, canceledAction);

    public static QRoutine<T> StartQRoutine<T>(this SceneObject? target, IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null) =>
        GroupOf(target).StartQRoutine<T>(routine, finishedAction, canceledAction);

    public static Task<QRoutine> StartQRoutineAsync(this SceneObject? target, IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null) =>
        GroupOf(target).StartQRoutineAsync(routine, finishedAction, canceledAction);

    public static Task<T?> StartQRoutineAsync<T>(this SceneObject? target, IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null) =>
        GroupOf(target).StartQRoutineAsync<T>(routine, finishedAction, canceledAction);

    /// <summary>For other routines: starts one at the first step and yields until it has ended.</summary>
    public static IEnumerator StartQRoutineAndWait(this SceneObject? target, IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null)
    {
        yield return GroupOf(target).StartQRoutineAndWait(routine, finishedAction, canceledAction);
    }

    /// <summary>Sets what runs when the routine ends by itself, in place of what was set before.</summary>
    public static T OnFinish<T>(this T routine, Action<QRoutine> action) where T : QRoutine
    {
        routine.finishedAction = action;
        return routine;
    }

    /// <summary>Sets what runs when the routine is cancelled after it had begun, in place of what was set before.</summary>
    public static T OnCancel<T>(this T routine, Action<QRoutine> action) where T : QRoutine
    {
        routine.canceledAction = action;
        return routine;
    }
}
