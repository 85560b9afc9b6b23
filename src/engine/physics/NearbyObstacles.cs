using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tamsel.Engine;

/// <summary>A contact of a character controller with an obstacle.</summary>
/// <param name="Normal">Points towards the controller.</param>
/// <param name="Point">Relative to where the move began.</param>
internal readonly record struct SurfaceContact(ColliderForm Form, Vector3 Normal, Vector3 Point);

/// <summary>
/// The obstacles around a character controller. They are collected once per move, and then used for all its parts.
/// All positions are relative to where the move began. So they stay precise even far away from the world's origin.
/// </summary>
internal sealed class NearbyObstacles(PhysicsWorld world)
{
    /// <summary>The controller always keeps this gap to obstacles.</summary>
    private const float Skin = 0.01f;

    private const float Tolerance = 1e-4f;

    /// <summary>Obstacles may push the controller so far into each other, as in a narrow corner. The next steps bring it out again.</summary>
    private const float MaxSqueeze = 0.05f;

    private readonly List<Piece> _pieces = [];
    private readonly List<ColliderForm> _near = [];
    private Vector3 _origin;
    private float _half, _radius;

    /// <summary>One triangle of a mesh, or a whole convex shape.</summary>
    private readonly record struct Piece(
        ColliderForm Form, Bounds Box, bool IsTriangle, TriangleSupport Triangle, Vector3 Normal, Vector3 Position, Quaternion Rotation);

    /// <summary>
    /// The line between the centres of the capsule's ends. Distances are measured from this line, because measuring stays
    /// precise as long as the two shapes are apart. The radius is subtracted afterwards.
    /// </summary>
    private readonly struct Line(float half) : ISupportMappable
    {
        public void SupportMap(in JVector direction, out JVector result) => result = new JVector(0, direction.Y >= 0 ? half : -half, 0);
        public void GetCenter(out JVector point) => point = JVector.Zero;
    }

    internal Vector3 ToWorld(Vector3 point) => _origin + point;

    /// <summary>Height of the lowest point of the capsule.</summary>
    internal float Bottom(Vector3 at) => at.Y - _half - _radius;

    internal void Gather(CharacterController controller, Vector3 center, float half, float radius, Vector3 by, float step)
    {
        (_origin, _half, _radius) = (center, half, radius);
        _pieces.Clear();
        var reach = new Bounds(-new Vector3(radius, half + radius, radius), new Vector3(radius, half + radius, radius));
        float aside = new Vector2(by.X, by.Z).Length() + Skin * 4;
        reach.Min -= new Vector3(aside, MathF.Max(0, -by.Y) + step + Skin * 4, aside);
        // On a slope, the controller may rise as far as it moves ahead.
        reach.Max += new Vector3(aside, MathF.Max(0, by.Y) + step + aside, aside);
        world.Near(new JBoundingBox(reach.Min + center, reach.Max + center), _near);
        foreach (var form in _near)
        {
            if (!IsObstacle(controller, form.Owner))
                continue;
            if (form is MeshForm mesh)
                GatherTriangles(mesh, reach);
            else
            {
                var box = form.WorldBoundingBox;
                _pieces.Add(new Piece(form, new Bounds((Vector3)box.Min - center, (Vector3)box.Max - center), false, default, default,
                    (Vector3)form.RigidBody!.Position - center, form.RigidBody.Orientation));
            }
        }
        _near.Clear();
    }

    private static bool IsObstacle(CharacterController controller, Collider other) =>
        !other.IsTrigger && !ReferenceEquals(other, controller) && Layers.Meet(controller.SceneObject.Layer, other.SceneObject.Layer)
        && controller.Ignored?.Contains(other) != true && !other.SceneObject.IsBelowOrSame(controller.SceneObject);

    private void GatherTriangles(MeshForm mesh, in Bounds reach)
    {
        var toWorld = mesh.ToWorld(_origin);
        if (!Matrix4x4.Invert(toWorld, out var toMesh))
            return;
        var visitor = new GatherVisitor(this, mesh, toWorld, reach);
        float limit = 0;
        mesh.Tree.Around(reach.Transform(toMesh), ref limit, ref visitor);
    }

    private readonly struct GatherVisitor(NearbyObstacles obstacles, MeshForm mesh, Matrix4x4 toWorld, Bounds reach) : ITriangleVisitor
    {
        public void Visit(int triangle, ref float limit)
        {
            var placed = mesh.Place(triangle, toWorld);
            var box = new Bounds(Vector3.Min(placed.A, Vector3.Min(placed.B, placed.C)), Vector3.Max(placed.A, Vector3.Max(placed.B, placed.C)));
            if (box.Intersects(reach))
                obstacles._pieces.Add(new Piece(mesh, box, true, placed, placed.Normal, default, Quaternion.Identity));
        }
    }

    /// <summary>The gap between the capsule and a piece. Negative if they overlap.</summary>
    private float Gap(in Piece piece, Vector3 at, out Vector3 normal, out Vector3 point)
    {
        var line = new Line(_half);
        JVector onPiece, towards;
        float distance;
        bool apart = piece.IsTriangle
            ? NarrowPhase.Distance(line, piece.Triangle, JQuaternion.Identity, JQuaternion.Identity, at, JVector.Zero,
                out _, out onPiece, out towards, out distance)
            : NarrowPhase.Distance(line, piece.Form, JQuaternion.Identity, piece.Rotation, at, piece.Position,
                out _, out onPiece, out towards, out distance);
        if (apart)
        {
            (normal, point) = (-(Vector3)towards, onPiece);
            return distance - _radius;
        }
        if (piece.IsTriangle)
        {
            // The capsule's middle line cuts through the triangle. The capsule must go back to the front side.
            normal = piece.Normal;
            float depth = Vector3.Dot(piece.Triangle.A - at, normal) + MathF.Abs(normal.Y) * _half;
            point = at + normal * depth;
            return -depth - _radius;
        }
        NarrowPhase.MprEpa(line, piece.Form, JQuaternion.Identity, piece.Rotation, at, piece.Position, out _, out onPiece, out towards, out distance);
        (normal, point) = (-(Vector3)towards, onPiece);
        return -distance - _radius;
    }

    /// <summary>
    /// Moves the capsule out of the pieces that it overlaps, but never through another one close to it: an object may appear around the
    /// controller, and the way out from below a shelf would lead through the floor. Obstacles further away aren't gathered.
    /// </summary>
    internal Vector3 PushOut(Vector3 at)
    {
        for (int attempt = 0; attempt < 4; attempt++)
        {
            float deepest = -Skin / 10;
            var correction = Vector3.Zero;
            var box = Box(at);
            foreach (ref readonly var piece in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_pieces))
            {
                if (!piece.Box.Intersects(box) || IsSeenFromBehind(piece, at))
                    continue;
                float gap = Gap(piece, at, out var normal, out _);
                if (gap < deepest && !IsBlocked(piece.Form, at, normal * (Skin - gap)))
                    (deepest, correction) = (gap, normal * (Skin - gap));
            }
            if (correction == Vector3.Zero)
                break;
            at += correction;
        }
        return at;
    }

    /// <summary>Whether the capsule would get into another obstacle, or through it, on its way out of one.</summary>
    private bool IsBlocked(ColliderForm left, Vector3 at, Vector3 push)
    {
        float length = push.Length();
        var box = Box(at + push);
        ColliderForm? passed = null;
        foreach (ref readonly var piece in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_pieces))
        {
            if (ReferenceEquals(piece.Form, left) || IsSeenFromBehind(piece, at))
                continue;
            if (piece.Box.Intersects(box) && Gap(piece, at + push, out _, out _) < MathF.Min(-MaxSqueeze, Gap(piece, at, out _, out _)))
                return true;
            if (ReferenceEquals(piece.Form, passed))
                continue;
            passed = piece.Form;
            if (passed.RayCast(ToWorld(at), push / length, out _, out float distance) && distance < length)
                return true;
        }
        return false;
    }

    private Bounds Box(Vector3 at)
    {
        var reach = new Vector3(_radius + Skin, _half + _radius + Skin, _radius + Skin);
        return new Bounds(at - reach, at + reach);
    }

    private static bool IsSeenFromBehind(in Piece piece, Vector3 at) => piece.IsTriangle && Vector3.Dot(at - piece.Triangle.A, piece.Normal) < 0;

    /// <summary>Moves the capsule along a straight line until the first contact.</summary>
    /// <returns>The fraction of the motion before the contact. 1 if there is no contact.</returns>
    internal float Sweep(Vector3 from, Vector3 motion, out SurfaceContact contact)
    {
        contact = default;
        float best = 1, length = motion.Length();
        if (length < 1e-7f)
            return 1;
        var box = Box(from);
        box.Add(Box(from + motion));
        foreach (ref readonly var piece in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_pieces))
        {
            if (!piece.Box.Intersects(box))
                continue;
            if (piece.IsTriangle && (Vector3.Dot(motion, piece.Normal) >= 0 || IsSeenFromBehind(piece, from)))
                continue;
            if (Hits(piece, from, motion, length, best, out float share, out var normal, out var point))
                (best, contact) = (share, new SurfaceContact(piece.Form, normal, point));
        }
        return best;
    }

    /// <summary>
    /// Finds out whether a motion of the capsule hits a piece. On a straight line the gap to a convex piece closes more and more
    /// slowly. So the place where the gap would be gone at its present rate is never behind the contact, and a few such leaps
    /// reach the contact.
    /// </summary>
    private bool Hits(
        in Piece piece, Vector3 from, Vector3 motion, float length, float limit, out float share, out Vector3 normal, out Vector3 point)
    {
        share = 0;
        float gap = Gap(piece, from, out normal, out point) - Skin;
        for (int leap = 0; leap < 16; leap++)
        {
            float approach = -Vector3.Dot(motion, normal);
            if (approach <= length * Tolerance)
                return false;
            if (gap <= Tolerance)
                return true;
            share += gap / approach;
            if (share >= limit)
                return false;
            gap = Gap(piece, from + motion * share, out normal, out point) - Skin;
        }
        return true;
    }

    /// <summary>
    /// Whether the controller can stand on an obstacle. The slope of the surface decides. The contact normal alone would be
    /// misleading where the round bottom of the capsule rests on an edge.
    /// </summary>
    internal bool Supports(in SurfaceContact contact, float minNormalY)
    {
        var normal = contact.Normal;
        if (normal.Y >= minNormalY)
            return true;
        if (normal.Y < 0.01f)
            return false;
        var inward = new Vector3(-normal.X, 0, -normal.Z).Normalized() * 0.02f;
        Vector3 above = ToWorld(contact.Point) + inward + new Vector3(0, 0.1f, 0);
        return contact.Form.RayCast(above, -Vector3.UnitY, out var surface, out float distance) && distance < 0.2f && surface.Y >= minNormalY;
    }
}
