public enum QRoutineState { Queued = 0, Running = 1, Canceled = 2, Finished = 3 }

/// <summary>Where in its group's queue a routine goes: last, first, or before the first that was added with <see cref="Later"/>.</summary>
public enum QRoutineAddPriority { Later = 0, Now = 1, Next = 2 }

/// <summary>How to start a routine; everything is optional. An action without a routine runs once.</summary>
public struct StartQRoutineOptions
{
    public string? name;
    public QRoutineAddPriority addPriority;
    public IEnumerator? routine;

    /// <summary>Runs at every step.</summary>
    public Action<QRoutine>? action;
    public Action<QRoutine>? finishedAction;
    public Action<QRoutine>? canceledAction;
}

/// <summary>
/// Work that is spread over frames. It waits in the queue of its group until the group lets it run, and tells how it ended.
/// </summary>
public partial class QRoutine
{
    /// <summary>Nested enumerators, the innermost on top.</summary>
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

    /// <summary>Its last step asked to be followed by another one in the same frame.</summary>
    public bool noYield { get; internal set; }

    public QRoutineAddPriority addPriority => _options.addPriority;

    /// <summary>Runs when it ends by itself.</summary>
    public Action<QRoutine>? finishedAction { get; set; }

    /// <summary>Runs when it is cancelled after it had begun.</summary>
    public Action<QRoutine>? canceledAction { get; set; }

    public bool Canceled => state == QRoutineState.Canceled;
    public bool Finished => state == QRoutineState.Finished;

    /// <summary>It has not ended yet; it may still wait for its turn.</summary>
    public bool Running => state is QRoutineState.Queued or QRoutineState.Running;

    // --- Steps --------------------------------------------------------------------------------------------------

    public void Start()
    {
        if (state != QRoutineState.Queued)
            return;
        state = QRoutineState.Running;
        Update();
    }

    /// <summary>One step: up to the next value that makes it wait. A wait whose condition fails ends it.</summary>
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
            // The step itself may have cancelled the routine, and with it everything nested.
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

    /// <summary>Ends it; as cancelled if the object that its group is bound to has gone.</summary>
    public void Finish()
    {
        if (parentGroup.TargetObjectDestroyed)
            Cancel();
        else
            End(QRoutineState.Finished, finishedAction);
    }

    public void Cancel() => End(QRoutineState.Canceled, canceledAction);

    private void End(QRoutineState with, Action<QRoutine>? callback)
    {
        bool ran = state == QRoutineState.Running;
        // Before the callback: one that fails must not be called again in the next frame.
        state = with;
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

    /// <summary>For other routines: yields until this one has ended.</summary>
    public IEnumerator Wait()
    {
        while (Running)
            yield return null;
    }

    protected virtual bool IsResultYield(object? current) => false;

    protected virtual void OnResultYield(object current) { }

    // --- Names, for the log -------------------------------------------------------------------------------------

    public string Name
    {
        get => string.IsNullOrEmpty(_name) ? RoutineName : _name;
        set => _name = value;
    }

    /// <summary>The method that made the routine, or its action.</summary>
    public string RoutineName =>
        _options.routine is { } routine ? PrettyRoutineName(routine.GetType().FullName!)
        : _options.action is { } action ? action.Method.Name
        : "None";

    public string? InnerRoutineName => _innerEnumeratorStack.TryPeek(out var inner) ? PrettyRoutineName(inner.GetType().FullName!) : null;

    /// <summary>From the name that the compiler gives an iterator: "Outer+&lt;Method&gt;d__5" reads "Outer.Method()".</summary>
    public static string PrettyRoutineName(string text)
    {
        int end = text.IndexOf('>');
        return end < 0 ? "" : text[..end].Replace('+', '.').Replace("<", "") + "()";
    }
}

/// <summary>A routine that ends with a result: it yields <see cref="QRoutine.Result{T}"/>.</summary>
public class QRoutine<T> : QRoutine
{
    internal QRoutine(QRoutineGroup group, in StartQRoutineOptions options) : base(group, options) { }

    public T? Result { get; private set; }

    protected override bool IsResultYield(object? current) => current is QRoutineResult<T>;

    protected override void OnResultYield(object current) => Result = ((QRoutineResult<T>)current).result;
}
