using System.Diagnostics.CodeAnalysis;

/// <summary>Starts routines that are bound to a scene object: they end when it is destroyed or deactivated.</summary>
public static class QRoutineExtensions
{
    private const string Reason = "The game uses StartQRoutine with a callback, or StartRoutine.";

    /// <summary>True if the group can still run routines. Otherwise create a new one.</summary>
    public static bool IsValid([NotNullWhen(true)] this QRoutineGroup? group) => group is { Removed: false };

    private static QRoutineGroup GroupOf(SceneObject? target) => QRoutineMaster.StandardGroup.GetAutomaticSubGroupWithTarget(target);

    public static QRoutine StartQRoutine(this SceneObject? target, IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null) =>
        GroupOf(target).StartQRoutine(routine, finishedAction, canceledAction);

    [NotYetUsed(Reason)]
    public static QRoutine<T> StartQRoutine<T>(this SceneObject? target, IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null) =>
        GroupOf(target).StartQRoutine<T>(routine, finishedAction, canceledAction);

    [NotYetUsed(Reason)]
    public static Task<QRoutine> StartQRoutineAsync(this SceneObject? target, IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null) =>
        GroupOf(target).StartQRoutineAsync(routine, finishedAction, canceledAction);

    [NotYetUsed(Reason)]
    public static Task<T?> StartQRoutineAsync<T>(this SceneObject? target, IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null) =>
        GroupOf(target).StartQRoutineAsync<T>(routine, finishedAction, canceledAction);

    /// <summary>Lets another routine start this one and wait until it has ended.</summary>
    [NotYetUsed(Reason)]
    public static IEnumerator StartQRoutineAndWait(this SceneObject? target, IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null)
    {
        yield return GroupOf(target).StartQRoutineAndWait(routine, finishedAction, canceledAction);
    }

    /// <summary>Sets the callback for a routine that ends by itself. Replaces an earlier callback.</summary>
    [NotYetUsed(Reason)]
    public static T OnFinish<T>(this T routine, Action<QRoutine> action) where T : QRoutine
    {
        routine.finishedAction = action;
        return routine;
    }

    /// <summary>Sets the callback for a routine that is cancelled after it had started. Replaces an earlier callback.</summary>
    [NotYetUsed(Reason)]
    public static T OnCancel<T>(this T routine, Action<QRoutine> action) where T : QRoutine
    {
        routine.canceledAction = action;
        return routine;
    }
}
