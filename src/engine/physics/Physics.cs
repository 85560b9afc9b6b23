using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Finds colliders in the loaded scenes, by rays, moving shapes or overlaps. Changes made earlier in the same frame count.
/// Several hits are sorted by distance, and at equal distance by the order in which the colliders were switched on.
/// </summary>
public static class Physics
{
    private static PhysicsWorld? _world;

    private static PhysicsWorld? _flat;
    private static readonly List<Transform> _moved = [];

    internal static PhysicsWorld World => _world ??= new PhysicsWorld();

    /// <summary>The world of interface elements.</summary>
    internal static PhysicsWorld Flat => _flat ??= new PhysicsWorld(isFlat: true);

    /// <summary>Null as long as no interface element has had a collider or a body.</summary>
    internal static PhysicsWorld? FlatInUse => _flat;

    /// <summary>The world in which the colliders and bodies of an object are.</summary>
    internal static PhysicsWorld WorldOf(SceneObject it) => it.Transform is Rect ? Flat : World;

    /// <summary>Tells bodies and colliders of both worlds that code has moved their objects.</summary>
    internal static void ReportMoves()
    {
        MoveReports.Drain(MoveChannels.Physics, _moved);
        foreach (var transform in _moved)
        {
            var components = transform.SceneObject.Components;
            for (int i = 0; i < components.Count; i++)
            {
                if (components[i] is RigidBody { IsOn: true } body)
                    body.Follow();
                else if (components[i] is Collider collider)
                    collider.World.Queue(collider);
            }
        }
        _moved.Clear();
    }

    internal static void Close()
    {
        _world?.Dispose();
        _world = null;
        _flat?.Dispose();
        _flat = null;
        Walkways.Close();
        Gravity = new Vector3(0, -9.81f, 0);
        SeesTriggers = true;
    }

    /// <summary>The gravity of the 3D world, in units per second squared. Interface elements always fall with 9.81.</summary>
    public static Vector3 Gravity { get; set; } = new(0, -9.81f, 0);

    /// <summary>Whether searches find triggers, unless they set their own rule.</summary>
    public static bool SeesTriggers { get; set; } = true;

    /// <summary>Finds the first collider that a ray hits. Colliders around the start of the ray are ignored.</summary>
    /// <param name="mask">The layers to search. Null means all.</param>
    public static bool Cast(
        Ray ray, out CastHit hit, float length = float.PositiveInfinity, LayerMask? mask = null, TriggerRule triggers = TriggerRule.Usual) =>
        World.Cast(ray, length, out hit, mask, triggers);

    /// <summary>Finds all colliders that a ray hits, each once. If the buffer is too small, it gets the nearest ones.</summary>
    /// <returns>The number of hits in the buffer.</returns>
    public static int CastAll(
        Ray ray, Span<CastHit> hits, float length = float.PositiveInfinity, LayerMask? mask = null, TriggerRule triggers = TriggerRule.Usual) =>
        World.CastAll(ray, length, hits, mask, triggers);

    /// <summary>Casts many rays in one direction. Much faster than one by one.</summary>
    /// <returns>For each ray, the distance of its last hit, or -1 if it hits nothing.</returns>
    internal static float[] CastToLast(Vector3[] origins, Vector3 direction, float length, LayerMask? mask = null,
        TriggerRule triggers = TriggerRule.Usual, Predicate<Collider>? counts = null) =>
        World.CastToLast(origins, direction, length, mask, triggers, counts);

    /// <summary>Finds the first collider between two points.</summary>
    public static bool Line(Vector3 from, Vector3 to, out CastHit hit, LayerMask? mask = null, TriggerRule triggers = TriggerRule.Usual) =>
        Cast(new Ray(from, to - from), out hit, Vector3.Distance(from, to), mask, triggers);

    /// <summary>Finds the first collider that a moving shape hits. Colliders that overlap the shape at its start are ignored.</summary>
    public static bool Cast(in Probe shape, Vector3 direction, out CastHit hit, float length = float.PositiveInfinity, LayerMask? mask = null,
        TriggerRule triggers = TriggerRule.Usual) =>
        World.Cast(shape, direction, length, out hit, mask, triggers);

    /// <summary>Finds all colliders that a moving shape hits. If the buffer is too small, it gets the nearest ones.</summary>
    /// <param name="fromStart">True also finds colliders that overlap the shape at its start, with distance 0.</param>
    public static int CastAll(in Probe shape, Vector3 direction, Span<CastHit> hits, float length = float.PositiveInfinity, LayerMask? mask = null,
        TriggerRule triggers = TriggerRule.Usual, bool fromStart = false) =>
        World.CastAll(shape, direction, length, hits, mask, triggers, fromStart);

    /// <summary>True if any collider overlaps the shape.</summary>
    public static bool Overlaps(in Probe shape, LayerMask? mask = null, TriggerRule triggers = TriggerRule.Usual) =>
        World.Overlaps(shape, [], mask, triggers) > 0;

    /// <summary>Finds all colliders that overlap a shape, in the order in which they were switched on.</summary>
    /// <returns>The number of colliders in the buffer.</returns>
    public static int Overlaps(in Probe shape, Span<Collider> found, LayerMask? mask = null, TriggerRule triggers = TriggerRule.Usual) =>
        World.Overlaps(shape, found, mask, triggers);

    /// <summary>
    /// Finds the colliders of interface elements at a point of their canvas, in the order in which they were switched on.
    /// All other searches look only for colliders in the 3D world.
    /// </summary>
    /// <returns>The number of colliders in the buffer.</returns>
    public static int At(Vector2 point, Span<Collider> found, LayerMask? mask = null, TriggerRule triggers = TriggerRule.Usual) =>
        _flat is null || found.IsEmpty ? 0 : _flat.Overlaps(Probe.Point(_flat.ToLibrary(new Vector3(point, 0))), found, mask, triggers);

    /// <summary>Finds the collider surface nearest to a point.</summary>
    public static bool Nearest(
        Vector3 point, float within, out CastHit hit, LayerMask? mask = null, TriggerRule triggers = TriggerRule.Usual) =>
        World.Nearest(point, within, out hit, mask, triggers);
}
