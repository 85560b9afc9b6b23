/*
 * Sorts behaviours into lists by the callbacks that their type has, so that a frame step only
 * visits those that need it. Join and Leave keep the lists current, and the frame steps run them.
 * Start works through a separate queue, which gives each behaviour its OnStart once.
 */
namespace Tamsel.Engine;

/// <summary>The behaviours that get frame callbacks, in the order in which they were switched on.</summary>
internal static class Ticks
{
    private static readonly List<Behaviour> _starting = [];
    private static readonly TickList<UpdateTick> _updates = new();
    private static readonly TickList<FixedTick> _fixed = new();
    /// <summary>
    /// Keyed by the type's late order: lower numbers run first, and behaviours with the same number
    /// run in the order in which they joined.
    /// </summary>
    private static readonly SortedList<int, TickList<LateTick>> _late = [];

    private readonly struct UpdateTick : ITick
    {
        public static void Call(Behaviour behaviour) => behaviour.OnUpdate();
        public static ref int Place(Behaviour behaviour) => ref behaviour.UpdatePlace;
    }

    private readonly struct FixedTick : ITick
    {
        public static void Call(Behaviour behaviour) => behaviour.OnFixedUpdate();
        public static ref int Place(Behaviour behaviour) => ref behaviour.FixedPlace;
    }

    private readonly struct LateTick : ITick
    {
        public static void Call(Behaviour behaviour) => behaviour.OnLateUpdate();
        public static ref int Place(Behaviour behaviour) => ref behaviour.LatePlace;
    }

    internal static void Join(Behaviour behaviour)
    {
        var type = ComponentType.Of(behaviour.GetType());
        if (type.HasStart && !behaviour.HasStarted)
            _starting.Add(behaviour);
        if (type.HasUpdate)
            _updates.Add(behaviour);
        if (type.HasFixedUpdate)
            _fixed.Add(behaviour);
        if (type.HasLateUpdate)
            Late(type.LateOrder).Add(behaviour);
    }

    internal static void Leave(Behaviour behaviour)
    {
        _updates.Remove(behaviour);
        _fixed.Remove(behaviour);
        // The place is checked first so that a behaviour without a late callback doesn't create an
        // empty list for its order.
        if (behaviour.LatePlace >= 0)
            Late(ComponentType.Of(behaviour.GetType()).LateOrder).Remove(behaviour);
    }

    private static TickList<LateTick> Late(int order)
    {
        if (!_late.TryGetValue(order, out var list))
            _late[order] = list = new TickList<LateTick>();
        return list;
    }

    /// <summary>Calls <see cref="Behaviour.OnStart"/> on new behaviours, including those created during these calls.</summary>
    internal static void Start()
    {
        // Count is read again on each pass, which is how behaviours queued by an OnStart still
        // start in this call.
        for (int i = 0; i < _starting.Count; i++)
        {
            var behaviour = _starting[i];
            // Leave doesn't touch the queue, so an entry may be switched off by now; its next Join
            // queues it again. One switched off and on before this call is queued twice, and the
            // second entry is skipped.
            if (!behaviour.IsOn || behaviour.HasStarted)
                continue;
            // Set before the call, so an OnStart that throws isn't tried again.
            behaviour.HasStarted = true;
            try
            {
                behaviour.OnStart();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, behaviour);
            }
        }
        _starting.Clear();
    }

    internal static void FixedUpdate() => _fixed.Run();

    internal static void Update() => _updates.Run();

    internal static void LateUpdate()
    {
        for (int i = 0; i < _late.Count; i++)
            _late.Values[i].Run();
    }

    internal static void Clear()
    {
        _starting.Clear();
        _updates.Clear();
        _fixed.Clear();
        _late.Clear();
    }
}
