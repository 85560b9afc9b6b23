namespace Kx.Waiters;

/// <summary>When a waiter is checked, and which time it counts.</summary>
public enum UpdateType
{
    Normal = 0,

    /// <summary>The waiter is checked in each physics step.</summary>
    Fixed = 1,

    /// <summary>The waiter is checked in the late update of each frame.</summary>
    Late = 2,

    /// <summary>The waiter is checked in each frame and counts real time.</summary>
    TimescaleIndependent = 3,
}

/// <summary>The state of a waiter. Failed means that its condition or action threw an exception.</summary>
public enum RoutineState { Running = 0, Completed = 1, Cancelled = 2, Failed = 3 }

/// <summary>An action that runs once a condition holds. <see cref="WaitController"/> checks the condition each frame.</summary>
public class Waiter
{
    private protected Action? _action;
    private protected Func<bool>? _completionCheck;
    private RoutineState _routineState;
    private UpdateType _updateType;
    private int _remainingLoops;
    private object? _id;

    public Waiter() => Init();

    public Waiter(Func<bool>? completionCheck, Action? action) : this()
    {
        _completionCheck = completionCheck;
        _action = action;
    }

    public RoutineState state => _routineState;
    public UpdateType updateType => _updateType;
    public object? ID => _id;
    public bool IsRunning => _routineState == RoutineState.Running;

    public void Init()
    {
        _routineState = RoutineState.Running;
        _remainingLoops = 0;
    }

    /// <summary>Sets an id, usually the owner. All waiters with the same id can be cancelled together.</summary>
    public Waiter SetID(object? id)
    {
        _id = id;
        return this;
    }

    public Waiter SetUpdateType(UpdateType type)
    {
        _updateType = type;
        return this;
    }

    /// <param name="count">How often the action runs in total. Below 0, it runs until the waiter is cancelled.</param>
    [NotYetUsed("Use a routine with a loop.")]
    public Waiter SetLoops(int count)
    {
        _remainingLoops = count > 0 ? count - 1 : count;
        return this;
    }

    public void Cancel() => _routineState = RoutineState.Cancelled;

    public virtual void RestartForLoop() => _routineState = RoutineState.Running;

    public virtual bool CheckForCompletion(float deltaTime) => _completionCheck!();

    public void Update(float deltaTime)
    {
        if (_completionCheck is null || _action is null)
        {
            Dbg.LogError("Simple Routine has null delegates and cannot Update!!!");
            return;
        }
        if (!IsRunning)
            return;
        try
        {
            if (!CheckForCompletion(deltaTime))
                return;
            _action();
            // The action may have cancelled its own waiter.
            if (!IsRunning)
                return;
            _routineState = RoutineState.Completed;
            if (_remainingLoops == 0)
                return;
            RestartForLoop();
            if (_remainingLoops > 0)
                _remainingLoops--;
        }
        catch (Exception exception)
        {
            _routineState = RoutineState.Failed;
            Dbg.LogException(exception, _id as EngineObject);
        }
    }
}

/// <summary>A waiter that runs its action after some seconds.</summary>
public class TimeWaiter : Waiter
{
    private readonly float _timeToWait;
    private float _remainingTime;

    public TimeWaiter(float seconds, Action action)
    {
        _timeToWait = _remainingTime = seconds;
        _completionCheck = () => _remainingTime <= 0;
        _action = action;
    }

    public override void RestartForLoop()
    {
        _remainingTime = _timeToWait;
        base.RestartForLoop();
    }

    public override bool CheckForCompletion(float deltaTime)
    {
        _remainingTime -= deltaTime;
        return base.CheckForCompletion(deltaTime);
    }
}

/// <summary>A waiter that runs its action after some frames.</summary>
public class FrameWaiter : Waiter
{
    private readonly int _framesToWait;
    private int _remainingFrames;

    public FrameWaiter(int frames, Action action)
    {
        _framesToWait = _remainingFrames = frames;
        _completionCheck = () => _remainingFrames < 1;
        _action = action;
    }

    public override void RestartForLoop()
    {
        _remainingFrames = _framesToWait;
        base.RestartForLoop();
    }

    public override bool CheckForCompletion(float deltaTime)
    {
        _remainingFrames--;
        return base.CheckForCompletion(deltaTime);
    }
}
