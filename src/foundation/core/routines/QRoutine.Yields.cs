// The values that a routine can yield, and short forms that start a routine in the standard group.
public partial class QRoutine
{
    public static object NoYield() => QRoutineNoYield.Instance;

    /// <summary>
    /// Ends only a QRoutine&lt;T&gt; of the same T, and only when its outermost iterator yields it.
    /// The next step then stores the value and finishes, so code after that yield doesn't run.
    /// Elsewhere the value has no effect: Result(5) holds an int, and a QRoutine&lt;float&gt;
    /// simply goes on.
    /// </summary>
    [NotYetUsed("Use a Task.")]
    public static object Result<T>(T value) => new QRoutineResult<T>(value);

    /// <summary>Waits for seconds of game time.</summary>
    [NotYetUsed("Use StartRoutine with Wait.")]
    public static object WaitForSeconds(float seconds) => new QRoutineWaitForSeconds(seconds);

    [NotYetUsed("Use StartRoutine with Wait.")]
    public static object WaitForFrames(int frames) => new QRoutineWaitForFrames(frames);

    [NotYetUsed("Use StartRoutine with Wait.")]
    public static object WaitForTrue(Func<bool>? func) => new QRoutineWaitForTrue(func);

    /// <summary>Continues the routine in the same frame.</summary>
    public sealed class QRoutineNoYield
    {
        /// <summary>
        /// One shared object is enough because it has no state: Enter only tests the type and sets
        /// noYield.
        /// </summary>
        internal static readonly QRoutineNoYield Instance = new();
    }

    public sealed class QRoutineResult<T>(T result)
    {
        public readonly T result = result;
    }

    /// <summary>Pauses the routine until the wait is over.</summary>
    public abstract class QRoutineWait
    {
        /// <summary>
        /// Step reads this before it moves the iterator on. While it is false, the routine stays at
        /// the same yield and asks again at its next update.
        /// </summary>
        internal abstract bool IsOver { get; }
    }

    public sealed class QRoutineWaitForSeconds(float seconds) : QRoutineWait
    {
        public readonly float seconds = seconds;
        /// <summary>
        /// The time counts from the creation of the object, not from the yield. A wait that is
        /// created early and yielded late is already partly over.
        /// </summary>
        public readonly double startTime = Clock.Time;

        /// <summary>
        /// Zero or negative seconds are over at the first check, but unlike NoYield they don't ask
        /// for another step in the same frame.
        /// </summary>
        public bool OverTime => Clock.Time - startTime >= seconds;
        internal override bool IsOver => OverTime;
    }

    public sealed class QRoutineWaitForFrames(int frames) : QRoutineWait
    {
        public readonly int frames = frames;
        public readonly int startFrame = Clock.FrameCount;

        /// <summary>
        /// With 3 frames, created in frame 100: frame 102 gives 2 and still waits, frame 103 gives
        /// 3 and goes on.
        /// </summary>
        public bool OverTime => Clock.FrameCount - startFrame >= frames;
        internal override bool IsOver => OverTime;
    }

    public sealed class QRoutineWaitForTrue(Func<bool>? func) : QRoutineWait
    {
        public readonly Func<bool>? func = func;

        /// <summary>
        /// Each read calls the function again, so it should be cheap and free of side effects.
        /// Without a function the wait is over at once.
        /// </summary>
        public bool True => func is null || func();
        internal override bool IsOver => True;
    }

    [NotYetUsed("Use StartRoutine: it ends with its object.")]
    public static QRoutine StartQRoutine(IEnumerator routine, Action<QRoutine>? finishedAction = null, Action<QRoutine>? canceledAction = null) =>
        QRoutineMaster.StandardGroup.StartQRoutine(routine, finishedAction, canceledAction);

    /// <summary>
    /// T can't be inferred from the arguments. It must be the type that the routine passes to
    /// Result, or the routine's result stays at its default.
    /// </summary>
    [NotYetUsed("Use StartRoutine: it ends with its object.")]
    public static QRoutine<T> StartQRoutine<T>(IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null) =>
        QRoutineMaster.StandardGroup.StartQRoutine<T>(routine, finishedAction, canceledAction);

    [NotYetUsed("Use a Task.")]
    public static Task<QRoutine> StartQRoutineAsync(IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null) =>
        QRoutineMaster.StandardGroup.StartQRoutineAsync(routine, finishedAction, canceledAction);

    [NotYetUsed("Use a Task.")]
    public static Task<T?> StartQRoutineAsync<T>(IEnumerator routine, Action<QRoutine>? finishedAction = null,
        Action<QRoutine>? canceledAction = null) =>
        QRoutineMaster.StandardGroup.StartQRoutineAsync<T>(routine, finishedAction, canceledAction);
}
