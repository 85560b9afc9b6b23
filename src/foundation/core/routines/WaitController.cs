/*
 * Runs actions once a condition holds or a time or number of frames has passed. The static DoAfter
 * methods put a waiter into the pending list of one shared controller, which is created on first
 * use and kept across scenes. The late update moves pending waiters to the tracked list, where the
 * callback that fits their updateType updates them. Cancelling only changes a waiter's state; the
 * next cleanup takes it off the tracked list.
 */
namespace Kx.Waiters;

/// <summary>Checks all waiters each frame. A new waiter is checked for the first time in the frame after its creation.</summary>
public class WaitController : BehaviourBase
{
    private static WaitController? _instance;

    private readonly List<Waiter> _trackedWaiters = [];
    /// <summary>
    /// Keeps new waiters out of the running loop. If an action called DoAfterFrames(1) for itself
    /// again and the waiter went straight into the tracked list, the same loop would reach it and
    /// never end.
    /// </summary>
    private readonly List<Waiter> _pendingWaiters = [];
    private double _timeLastFrame;

    public static WaitController Instance
    {
        get
        {
            if (!_instance.Exists())
            {
                var host = new SceneObject("[WaitController]");
                host.KeepAcrossScenes();
                _instance = host.Add<WaitController>();
            }
            return _instance;
        }
    }

    public static IReadOnlyList<Waiter> TrackedWaiters => Instance._trackedWaiters;
    public static IReadOnlyList<Waiter> PendingWaiters => Instance._pendingWaiters;

    public static Waiter DoAfter(Func<bool> completionCheck, Action action) => Add(new Waiter(completionCheck, action));

    /// <summary>
    /// The time counts from the first check: 0.05 seconds with steps of 0.02 end at the third.
    /// </summary>
    public static Waiter DoAfterWait(float seconds, Action action) => Add(new TimeWaiter(seconds, action));

    /// <summary>
    /// Each check lowers the count first, so 0 and 1 both run the action at the first check, and 3
    /// at the third.
    /// </summary>
    public static Waiter DoAfterFrames(int frames, Action action) => Add(new FrameWaiter(frames, action));

    private static Waiter Add(Waiter waiter)
    {
        Instance._pendingWaiters.Add(waiter);
        return waiter;
    }

    /// <summary>The waiters with this id. With null, those that have none.</summary>
    public static List<Waiter> GetWaitersWithID(object? id) =>
        [.. TrackedWaiters.Concat(PendingWaiters).Where(waiter => ReferenceEquals(waiter.ID, id))];

    /// <summary>
    /// Ids are compared by reference, so a number boxed anew matches nothing; pass the same object
    /// as to SetID.
    /// </summary>
    public static void CancelWaitersWithID(object? id)
    {
        foreach (var waiter in GetWaitersWithID(id))
            waiter.Cancel();
    }

    [NotYetUsed("Use CancelWaitersWithID: the others belong to other code.")]
    public static void CancelAllWaiters()
    {
        foreach (var waiter in TrackedWaiters.Concat(PendingWaiters))
            waiter.Cancel();
    }

    protected override void OnCreate() => _timeLastFrame = Clock.RealTime;

    protected override void OnStart()
    {
        if (!_instance.Exists())
            _instance = this;
        else if (!ReferenceEquals(_instance, this))
            SceneObject.Destroy();
    }

    protected override void OnFixedUpdate() => Run(UpdateType.Fixed, Clock.DeltaTime);

    protected override void OnUpdate()
    {
        double now = Clock.RealTime;
        // Subtracted as double before the cast, so that small steps stay exact after a long run
        // time.
        float realStep = (float)(now - _timeLastFrame);
        for (int i = 0; i < _trackedWaiters.Count; i++)
        {
            var waiter = _trackedWaiters[i];
            if (waiter.updateType == UpdateType.Normal)
                waiter.Update(Clock.DeltaTime);
            else if (waiter.updateType == UpdateType.TimescaleIndependent)
                waiter.Update(realStep);
        }
        CleanUp();
        _timeLastFrame = now;
    }

    protected override void OnLateUpdate()
    {
        // Runs before the pending waiters move over; otherwise a new Late waiter would be checked
        // in the frame of its creation.
        Run(UpdateType.Late, Clock.DeltaTime);
        _trackedWaiters.AddRange(_pendingWaiters);
        _pendingWaiters.Clear();
    }

    private void Run(UpdateType type, float step)
    {
        for (int i = 0; i < _trackedWaiters.Count; i++)
        {
            if (_trackedWaiters[i].updateType == type)
                _trackedWaiters[i].Update(step);
        }
        CleanUp();
    }

    /// <summary>
    /// Called after the loops, since removal inside them would shift the indexes and skip a waiter.
    /// A looping waiter is Running again by then and stays.
    /// </summary>
    private void CleanUp() => _trackedWaiters.RemoveAll(static waiter => !waiter.IsRunning);
}
