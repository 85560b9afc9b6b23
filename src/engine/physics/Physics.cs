using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Searches among the colliders of the loaded scenes. They see every change made before them, in the same frame too.
/// Buffers are filled from the nearest hit on; equal distances in the order in which the colliders were switched on.
/// </summary>
public static class Physics
{
    private static PhysicsWorld? _world;

    internal static PhysicsWorld World => _world ??= new PhysicsWorld();

    internal static void Close()
    {
        _world?.Dispose();
        _world = null;
        Gravity = new Vector3(0, -9.81f, 0);
        SeesTriggers = true;
    }

    /// <summary>Units a second, each second.</summary>
    public static Vector3 Gravity { get; set; } = new(0, -9.81f, 0);

    /// <summary>Whether searches find triggers when they do not say.</summary>
    public static bool SeesTriggers { get; set; } = true;

    // --- Rays ---------------------------------------------------------------------------------------------------

    /// <summary>The first collider on the way of a ray. One that the ray begins in is not met.</summary>
    /// <param name="mask">The layers to look at; none given: all.</param>
    public static bool Cast(Ray ray, out CastHit hit, float length = float.PositiveInfinity, LayerMask? mask = null, TriggerRule triggers = TriggerRule.Usual) =>
        World.Cast(ray, length, out hit, mask, triggers);

    /// <summary>All colliders on the way of a ray, each once; if the buffer is too small, the nearest.</summary>
    /// <returns>How many were written.</returns>
    public static int CastAll(Ray ray, Span<CastHit> hits, float length = float.PositiveInfinity, LayerMask? mask = null, TriggerRule triggers = TriggerRule.Usual) =>
        World.CastAll(ray, length, hits, mask, triggers);

    /// <summary>The first collider between two points.</summary>
    public static bool Line(Vector3 from, Vector3 to, out CastHit hit, LayerMask? mask = null, TriggerRule triggers = TriggerRule.Usual) =>
        Cast(new Ray(from, to - from), out hit, Vector3.Distance(from, to), mask, triggers);

    // --- Moved shapes -------------------------------------------------------------------------------------------

    /// <summary>The first collider that a moved shape meets. Those that it overlaps at the start are not met.</summary>
    public static bool Cast(in Probe shape, Vector3 direction, out CastHit hit, float length = float.PositiveInfinity, LayerMask? mask = null, TriggerRule triggers = TriggerRule.Usual) =>
        World.Cast(shape, direction, length, out hit, mask, triggers);

    /// <summary>All colliders that a moved shape meets; if the buffer is too small, the nearest.</summary>
    /// <param name="fromStart">Includes, at distance 0, those that it overlaps at the start.</param>
    public static int CastAll(in Probe shape, Vector3 direction, Span<CastHit> hits, float length = float.PositiveInfinity, LayerMask? mask = null,
        TriggerRule triggers = TriggerRule.Usual, bool fromStart = false) =>
        World.CastAll(shape, direction, length, hits, mask, triggers, fromStart);

    // --- Standing shapes ----------------------------------------------------------------------------------------

    /// <summary>Whether any collider overlaps a shape.</summary>
    public static bool Overlaps(in Probe shape, LayerMask? mask = null, TriggerRule triggers = TriggerRule.Usual) => World.Overlaps(shape, [], mask, triggers) > 0;

    /// <summary>The colliders that overlap a shape, in the order in which they were switched on.</summary>
    public static int Overlaps(in Probe shape, Span<Collider> found, LayerMask? mask = null, TriggerRule triggers = TriggerRule.Usual) => World.Overlaps(shape, found, mask, triggers);

    /// <summary>The nearest point of any collider around a point.</summary>
    public static bool Nearest(Vector3 point, float within, out CastHit hit, LayerMask? mask = null, TriggerRule triggers = TriggerRule.Usual) => World.Nearest(point, within, out hit, mask, triggers);
}
