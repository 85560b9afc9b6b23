/*
 * Each search calls Begin first, which applies pending collider changes and keeps the origin,
 * direction, mask and trigger rule in fields, because the filters get only a proxy or a result.
 * Searches for several hits use a filter that notes a hit and then refuses it, so that the tree
 * goes on looking. They empty the shared lists before they return. As fields and lists are shared,
 * one search must end before the next begins in the same world. Only CastToLast uses several
 * threads, and those only read the fields.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tamsel.Engine;

// Rays, moving shapes and overlaps. The physics library's tree finds the candidates. The filters, created once, decide
// which of them count, and collect the hits.
internal sealed partial class PhysicsWorld
{
    /// <summary>Length of searches without a limit.</summary>
    private const float MaxLength = 1e5f;

    private readonly List<CastHit> _hits = [];
    private readonly List<ColliderForm> _touched = [];
    private readonly DynamicTree.RayCastFilterPre _countsForRay;
    private readonly DynamicTree.RayCastFilterPost _collectRay;
    private readonly DynamicTree.SweepCastFilterPre _countsForSweep;
    private readonly DynamicTree.SweepCastFilterPost _skipsOverlapped;
    private readonly DynamicTree.SweepCastFilterPost _collectSweep;
    private readonly DynamicTree.FindNearestFilterPre _countsForNearest;
    /// <summary>
    /// State of the current search, set by Begin. The direction has length 1, or is zero for
    /// searches that don't move and for casts without a direction.
    /// </summary>
    private Vector3 _origin, _direction;
    private int _mask;
    private bool _triggers, _fromStart;

    private void Begin(Vector3 origin, Vector3 direction, LayerMask? mask, TriggerRule triggers)
    {
        Sync();
        (_origin, _direction) = (origin, direction);
        // Without a mask, -1 has all bits set, so that colliders of all layers count.
        _mask = mask?.Bits ?? -1;
        _triggers = triggers == TriggerRule.Count || triggers == TriggerRule.Usual && Physics.SeesTriggers;
    }

    /// <summary>
    /// Bit n of the mask stands for layer n. With the mask 0b101, layer 2 gives 0b101 &gt;&gt; 2
    /// &amp; 1 = 1 and counts, while layer 1 gives 0 and doesn't.
    /// </summary>
    private bool Counts(IDynamicTreeProxy proxy)
    {
        var collider = ((ColliderForm)proxy).Owner;
        return (_mask >> collider.SceneObject.Layer & 1) != 0 && (_triggers || !collider.IsTrigger);
    }

    internal bool Cast(Ray ray, float length, out CastHit hit, LayerMask? mask, TriggerRule triggers)
    {
        // With a direction of length 1, the library's result is a distance in world units. A zero
        // direction has no line to follow, so it counts as no hit.
        var direction = ray.Direction.Normalized();
        Begin(ray.Origin, direction, mask, triggers);
        hit = default;
        if (direction == Vector3.Zero
            || !_library.DynamicTree.RayCast(ray.Origin, direction, MathF.Min(length, MaxLength), _countsForRay, null,
                out var proxy, out var normal, out float distance))
            return false;
        hit = new CastHit((ColliderForm)proxy!, ray.Origin + direction * distance, normal, distance);
        return true;
    }

    internal int CastAll(Ray ray, float length, Span<CastHit> hits, LayerMask? mask, TriggerRule triggers)
    {
        var direction = ray.Direction.Normalized();
        Begin(ray.Origin, direction, mask, triggers);
        if (direction != Vector3.Zero)
            _library.DynamicTree.RayCast(ray.Origin, direction, MathF.Min(length, MaxLength), _countsForRay, _collectRay, out _, out _, out _);
        // The tree call's own result is of no use here, because CollectRay refuses each hit. The
        // hits are in the list.
        return TakeHits(hits);
    }

    /// <summary>Casts many rays in one direction, on several threads.</summary>
    /// <param name="counts">Rays pass through colliders for which this is false. It runs on several threads.</param>
    /// <returns>For each ray, the distance of its last hit, or -1 if it hits nothing.</returns>
    internal float[] CastToLast(Vector3[] origins, Vector3 direction, float length, LayerMask? mask, TriggerRule triggers,
        Predicate<Collider>? counts)
    {
        Begin(default, direction.Normalized(), mask, triggers);
        var distances = new float[origins.Length];
        // Each worker has a LastHit of its own, and each index writes only its own element of the
        // array, so no lock is needed.
        Parallel.For(0, origins.Length, () => new LastHit(counts), (index, state, last) =>
        {
            // A worker uses its LastHit for many rays, so the result of the previous ray must go.
            // The -1 stays if nothing is hit.
            last.Distance = -1;
            _library.DynamicTree.RayCast(origins[index], _direction, length, _countsForRay, last.Collect, out _, out _, out _);
            distances[index] = last.Distance;
            return last;
        }, static _ => { });
        return distances;
    }

    /// <summary>
    /// Keeps the greatest distance among the hits of one ray. Hits at 3, 8 and 5, in whatever order
    /// the tree finds them, give 8.
    /// </summary>
    private sealed class LastHit
    {
        internal readonly DynamicTree.RayCastFilterPost Collect;
        internal float Distance;

        internal LastHit(Predicate<Collider>? counts) => Collect = result =>
        {
            // Without a predicate the left side is null, and each hit counts.
            if (counts?.Invoke(((ColliderForm)result.Entity!).Owner) ?? true)
                Distance = MathF.Max(Distance, result.Lambda);
            // A refused hit doesn't shorten the ray, so colliders behind it are still found.
            return false;
        };
    }

    private bool CollectRay(DynamicTree.RayCastResult result)
    {
        _hits.Add(new CastHit((ColliderForm)result.Entity!, _origin + _direction * result.Lambda, result.Normal, result.Lambda));
        return false;
    }

    /// <summary>Moves the collected hits to the buffer, sorted as <see cref="Physics"/> promises.</summary>
    private int TakeHits(Span<CastHit> into)
    {
        // List.Sort isn't stable, so hits at equal distances need the collider's Order to come out
        // the same way each time.
        _hits.Sort(static (a, b) => a.Distance != b.Distance ? a.Distance.CompareTo(b.Distance) : a.Collider.Order.CompareTo(b.Collider.Order));
        // Sorting comes before the cut, so a short buffer gets the nearest hits. Of five hits, a
        // buffer for three receives the first three, and the rest are dropped.
        int count = Math.Min(_hits.Count, into.Length);
        System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_hits)[..count].CopyTo(into);
        _hits.Clear();
        return count;
    }

    internal bool Cast(in Probe shape, Vector3 direction, float length, out CastHit hit, LayerMask? mask, TriggerRule triggers)
    {
        var motion = direction.Normalized();
        Begin(shape.Center, motion, mask, triggers);
        return Sweep(shape, length, _skipsOverlapped, out hit);
    }

    internal int CastAll(in Probe shape, Vector3 direction, float length, Span<CastHit> hits, LayerMask? mask, TriggerRule triggers, bool fromStart)
    {
        var motion = direction.Normalized();
        Begin(shape.Center, motion, mask, triggers);
        // Sweep sets this back to false, so the choice holds for one search and a later single
        // cast doesn't inherit it.
        _fromStart = fromStart;
        Sweep(shape, length, _collectSweep, out _);
        return TakeHits(hits);
    }

    private bool Sweep(in Probe shape, float length, DynamicTree.SweepCastFilterPost post, out CastHit hit)
    {
        // Also turns an infinite length into a finite one.
        length = MathF.Min(length, MaxLength);
        return shape.Kind switch
        {
            ProbeKind.Point => Sweep(SupportPrimitives.CreatePoint(), shape, length, post, out hit),
            ProbeKind.Sphere => Sweep(SupportPrimitives.CreateSphere(shape.Half.X), shape, length, post, out hit),
            ProbeKind.Capsule => Sweep(SupportPrimitives.CreateCapsule(shape.Half.X, shape.Half.Y), shape, length, post, out hit),
            _ => Sweep(SupportPrimitives.CreateBox(shape.Half), shape, length, post, out hit),
        };
    }

    private bool Sweep<T>(in T support, in Probe shape, float length, DynamicTree.SweepCastFilterPost post, out CastHit hit)
        where T : ISupportMappable
    {
        // The rule for overlapped colliders and the length reach MeshForm through static members,
        // which must be set before the sweep and put back after it, so that they don't outlast
        // this search.
        hit = default;
        (MeshForm.SkipsOverlapped, MeshForm.MaxSweep) = (!_fromStart, length);
        // With CollectSweep as the filter, this ends up false even if there were hits, because
        // that filter refuses them all. CastAll therefore ignores the result and reads the list.
        bool met = _direction != Vector3.Zero
            && _library.DynamicTree.SweepCast(support, shape.Rotation, shape.Center, _direction, length, _countsForSweep, post,
                out var proxy, out _, out var point, out var normal, out float distance)
            && Take(proxy!, point, normal, distance, out hit);
        (MeshForm.SkipsOverlapped, MeshForm.MaxSweep) = (false, float.PositiveInfinity);
        _fromStart = false;
        return met;
    }

    /// <summary>
    /// Makes a hit from the library's numbers. Distance 0 without a normal means that the shape
    /// overlapped the collider at the start. There is no point of impact then, so the hit lies at
    /// the shape's centre and its normal points against the motion. It returns true so that it can
    /// stand in a chain of conditions.
    /// </summary>
    private bool Take(IDynamicTreeProxy? proxy, Vector3 point, Vector3 normal, float distance, out CastHit hit)
    {
        hit = distance == 0 && normal == Vector3.Zero
            ? new CastHit((ColliderForm)proxy!, _origin, -_direction, 0)
            : new CastHit((ColliderForm)proxy!, point, -normal, distance);
        return true;
    }

    /// <summary>
    /// True keeps the hit. Lambda 0 with the normal (0, 1, 0) is a touch at the start and is kept.
    /// Lambda 0 with a zero normal is an overlap and is passed over.
    /// </summary>
    private bool SkipsOverlapped(DynamicTree.SweepCastResult result) => result.Lambda > 0 || result.Normal != JVector.Zero;

    private bool CollectSweep(DynamicTree.SweepCastResult result)
    {
        if ((_fromStart || SkipsOverlapped(result)) && Take(result.Entity, result.PointB, result.Normal, result.Lambda, out var hit))
            _hits.Add(hit);
        return false;
    }

    /// <summary>
    /// Returns how many colliders were written, or, for an empty buffer, how many there are. With
    /// five touched colliders, a buffer for three gives 3 and an empty one gives 5.
    /// </summary>
    internal int Overlaps(in Probe shape, Span<Collider> found, LayerMask? mask, TriggerRule triggers)
    {
        Begin(shape.Center, default, mask, triggers);
        switch (shape.Kind)
        {
            case ProbeKind.Point:
                FindTouched(SupportPrimitives.CreatePoint(), shape);
                break;
            case ProbeKind.Sphere:
                FindTouched(SupportPrimitives.CreateSphere(shape.Half.X), shape);
                break;
            case ProbeKind.Capsule:
                FindTouched(SupportPrimitives.CreateCapsule(shape.Half.X, shape.Half.Y), shape);
                break;
            default:
                FindTouched(SupportPrimitives.CreateBox(shape.Half), shape);
                break;
        }
        // The tree's order depends on its inner structure. Sorting by Order makes the result, and
        // the choice for a short buffer, repeatable.
        _touched.Sort(static (a, b) => a.Owner.Order.CompareTo(b.Owner.Order));
        int count = Math.Min(found.Length, _touched.Count);
        for (int i = 0; i < count; i++)
            found[i] = _touched[i].Owner;
        int all = _touched.Count;
        _touched.Clear();
        return found.IsEmpty ? all : count;
    }

    /// <summary>
    /// The boxes give a quick first choice, and Touches then tests the real shapes. The list must
    /// be empty on entry, which Overlaps ensures by clearing it at its end.
    /// </summary>
    private void FindTouched<T>(in T support, in Probe shape) where T : ISupportMappable
    {
        ShapeHelper.CalculateBoundingBox(support, shape.Rotation, shape.Center, out var box);
        Near(box, _touched);
        // Kept forms move to the front of the same list. The write index never passes the read
        // index, so no unread form is lost. If the second and fourth of four forms touch, they end
        // up at 0 and 1, and the last two places are removed.
        int kept = 0;
        for (int i = 0; i < _touched.Count; i++)
        {
            var form = _touched[i];
            if (Counts(form) && form.Touches(support, shape.Rotation, shape.Center))
                _touched[kept++] = form;
        }
        _touched.RemoveRange(kept, _touched.Count - kept);
    }

    /// <summary>Finds all forms whose bounding boxes overlap the given box.</summary>
    internal void Near(in JBoundingBox box, List<ColliderForm> into)
    {
        // Adds to the list without clearing it, and applies neither the mask nor the trigger rule.
        // Pending changes aren't applied here either.
        var sink = new FormSink(into);
        _library.DynamicTree.Query(ref sink, box);
    }

    /// <summary>
    /// The cast relies on the tree holding nothing but ColliderForms, which are what Attach puts
    /// into it.
    /// </summary>
    private readonly struct FormSink(List<ColliderForm> forms) : Jitter2.DataStructures.ISink<IDynamicTreeProxy>
    {
        public void Add(in IDynamicTreeProxy proxy) => forms.Add((ColliderForm)proxy);
    }

    internal bool Nearest(Vector3 point, float within, out CastHit hit, LayerMask? mask, TriggerRule triggers)
    {
        Begin(point, default, mask, triggers);
        hit = default;
        if (!_library.DynamicTree.FindNearestPoint(point, MathF.Min(within, MaxLength), _countsForNearest, null,
            out var proxy, out _, out var nearest, out var normal, out float distance))
            return false;
        // At distance 0 the point touches the collider or lies in it, and no direction leads away
        // from a nearest point. The hit is then the point itself with a zero normal.
        hit = distance > 0
            ? new CastHit((ColliderForm)proxy!, nearest, -(Vector3)normal, distance)
            : new CastHit((ColliderForm)proxy!, point, Vector3.Zero, 0);
        return true;
    }
}
