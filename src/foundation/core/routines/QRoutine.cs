/// <summary>Queued routines wait for their group to start them. Canceled and Finished ones have ended.</summary>
public enum QRoutineState { Queued = 0, Running = 1, Canceled = 2, Finished = 3 }

/// <summary>
/// The place of a new routine in its group's queue: Later is the end, Now the front, and Next stands before the first
/// routine that was added with Later.
/// </summary>
public enum QRoutineAddPriority { Later = 0, Now = 1, Next = 2 }

/// <summary>How to start a routine. Every field is optional. An action without a routine runs once.</summary>
public struct StartQRoutineOptions
{
    public string? name;
    public QRoutineAddPriority addPriority;
    public IEnumerator? routine;

    /// <summary>Runs at every step of the routine.</summary>
    public Action<QRoutine>? action;
    public Action<QRoutine>? finishedAction;
    public Action<QRoutine>? canceledAction;
}

/// <summary>
/// Work that is spread over several frames. A routine waits in the queue of its group until the group starts it, and
/// calls back when it ends.
/// </summary>
public partial class QRoutine
{
    /// <summary>The nested routines, the innermost on top.</summary>
    private readonly Stack<IEnumerator> _innerEnumeratorStack = new();
    private readonly StartQRoutineOptions _options;
    private string? _name;

    internal QRoutine(QRoutineGroup group, in StartQRoutineOptions options)
    {
        parentGroup = group;
        _options = options;
        _name = options.name;
        finishedAction = options.finishedAction;
        canceledAction = options.canceledAction;
    }

    public QRoutineGroup parentGroup { get; }
    public QRoutineState state { get; private set; }

    /// <summary>True if the last step asked for another step in the same frame.</summary>
    public bool noYield { get; internal set; }

    public QRoutineAddPriority addPriority => _options.addPriority;

    /// <summary>Called when the routine ends by itself.</summary>
    public Action<QRoutine>? finishedAction { get; set; }

    /// <summary>Called when the routine is cancelled after it had started.</summary>
    public Action<QRoutine>? canceledAction { get; set; }

    public bool Canceled => state == QRoutineState.Canceled;
    public bool Finished => state == QRoutineState.Finished;

    /// <summary>True until the routine has ended, also while it waits in the queue.</summary>
    public bool Running => state is QRoutineState.Queued or QRoutineState.Running;

    public void Start()
    {
        if (state != QRoutineState.Queued)
            return;
        state = QRoutineState.Running;
        Update();
    }

    /// <summary>Runs the routine up to its next wait. If the condition of a wait throws an exception, the routine ends.</summary>
    public void Update()
    {
        try
        {
            Step();
        }
        catch (Exception exception)
        {
            Dbg.LogException(exception, parentGroup.TargetObject);
            Finish();
        }
    }

    private void Step()
    {
        while (true)
        {
            Call(_options.action);
            if (state != QRoutineState.Running)
                return;
            bool isNested = _innerEnumeratorStack.TryPeek(out var current);
            current ??= _options.routine;
            if (current is null)
            {
                Finish();
                return;
            }
            if (!isNested && IsResultYield(current.Current))
            {
                OnResultYield(current.Current!);
                Finish();
                return;
            }
            if (current.Current is QRoutineWait { IsOver: false })
                return;
            if (QRoutineMaster.TryMoveNextQRoutine(current, this))
            {
                Enter(current.Current);
                return;
            }
            if (!isNested)
            {
                Finish();
                return;
            }
            // The step may have cancelled the routine, which empties the stack.
            if (_innerEnumeratorStack.TryPeek(out var top) && ReferenceEquals(top, current))
                _innerEnumeratorStack.Pop();
        }
    }

    private void Enter(object? yielded)
    {
        if (state != QRoutineState.Running)
            return;
        var nested = yielded is QRoutine other ? other.Wait() : yielded as IEnumerator;
        if (nested is not null)
            _innerEnumeratorStack.Push(nested);
        noYield |= nested is not null || yielded is QRoutineNoYield;
    }

    /// <summary>Ends the routine. It counts as cancelled if the scene object of its group is gone.</summary>
    public void Finish()
    {
        if (parentGroup.TargetObjectDestroyed)
            Cancel();
        else
            End(QRoutineState.Finished, finishedAction);
    }

    public void Cancel() => End(QRoutineState.Canceled, canceledAction);

    private void End(QRoutineState newState, Action<QRoutine>? callback)
    {
        bool ran = state == QRoutineState.Running;
        // The state changes before the callback runs: a callback that fails must not be called again in the next frame.
        state = newState;
        noYield = false;
        _innerEnumeratorStack.Clear();
        if (ran)
            Call(callback);
    }

    private void Call(Action<QRoutine>? callback)
    {
        try
        {
            callback?.Invoke(this);
        }
        catch (Exception exception)
        {
            Dbg.LogError($"#ROUTINE# A callback of {Name} in {parentGroup.FullPathName} failed");
            Dbg.LogException(exception, parentGroup.TargetObject);
        }
    }

    /// <summary>Lets another routine wait until this one has ended.</summary>
    public IEnumerator Wait()
    {
        while (Running)
            yield return null;
    }

    protected virtual bool IsResultYield(object? current) => false;

    protected virtual void OnResultYield(object current) { }

    /// <summary>The given name; without one, that of the routine's method. For the log.</summary>
    public string Name
    {
        get => string.IsNullOrEmpty(_name) ? RoutineName : _name;
        set => _name = value;
    }

    /// <summary>The name of the method that made the routine, or of its action.</summary>
    public string RoutineName =>
        _options.routine is { } routine ? PrettyRoutineName(routine.GetType().FullName!)
        : _options.action is { } action ? action.Method.Name
        : "None";

    public string? InnerRoutineName => _innerEnumeratorStack.TryPeek(out var inner) ? PrettyRoutineName(inner.GetType().FullName!) : null;

    /// <summary>Makes the compiler's name of an iterator readable: "Outer+&lt;Method&gt;d__5" becomes "Outer.Method()".</summary>
    public static string PrettyRoutineName(string text)
    {
        int end = text.IndexOf('>');
        return end < 0 ? "" : text[..end].Replace('+', '.').Replace("<", "") + "()";
    }
}

/// <summary>A routine with a result, which it yields as <see cref="QRoutine.Result{T}"/>.</summary>
public class QRoutine<T> : QRoutine
{
    internal QRoutine(QRoutineGroup group, in StartQRoutineOptions options) : base(group, options) { }

    public T? Result { get; private set; }

    protected override bool IsResultYield(object? current) => current is QRoutineResult<T>;

    protected override void OnResultYield(object current) => Result = ((QRoutineResult<T>)current).result;
}
