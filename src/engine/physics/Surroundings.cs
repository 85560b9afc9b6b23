using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tamsel.Engine;

/// <summary>Where a character controller met something.</summary>
/// <param name="Normal">Towards the controller.</param>
/// <param name="Point">As seen from where the move began.</param>
internal readonly record struct SurfaceContact(ColliderForm Form, Vector3 Normal, Vector3 Point);

/// <summary>
/// What stands around a character controller, gathered once for all ways of a move. All places are given as seen from where
/// the move began, so that they are as exact far out in the world as near its middle.
/// </summary>
internal sealed class Surroundings(PhysicsWorld world)
{
    /// <summary>The gap that it always keeps; what stands in its way never truly touches it.</summary>
    private const float Skin = 0.01f;

    private const float Exactness = 1e-4f;

    private readonly List<Piece> _pieces = [];
    private readonly List<ColliderForm> _near = [];
    private Vector3 _origin;
    private float _half, _radius;

    /// <summary>A triangle of a mesh, or a whole convex shape.</summary>
    private readonly record struct Piece(ColliderForm Form, Bounds Box, bool IsTriangle, TriangleSupport Triangle, Vector3 Normal, Vector3 Position, Quaternion Rotation);

    /// <summary>The line inside the capsule. Its distance tells that of the capsule, and stays exact when the two touch.</summary>
    private readonly struct Line(float half) : ISupportMappable
    {
        public void SupportMap(in JVector direction, out JVector result) => result = new JVector(0, direction.Y >= 0 ? half : -half, 0);
        public void GetCenter(out JVector point) => point = JVector.Zero;
    }

    internal Vector3 ToWorld(Vector3 point) => _origin + point;

    /// <summary>Height of the lowest point of the capsule.</summary>
    internal float Sole(Vector3 at) => at.Y - _half - _radius;

    // --- Gathering ----------------------------------------------------------------------------------------------

    internal void Gather(CharacterController controller, Vector3 center, float half, float radius, Vector3 by, float step)
    {
        (_origin, _half, _radius) = (center, half, radius);
        _pieces.Clear();
        var reach = new Bounds(-new Vector3(radius, half + radius, radius), new Vector3(radius, half + radius, radius));
        float aside = new Vector2(by.X, by.Z).Length() + Skin * 4;
        reach.Min -= new Vector3(aside, MathF.Max(0, -by.Y) + step + Skin * 4, aside);
        // It may follow a slope as far up as it goes ahead.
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

    private readonly struct GatherVisitor(Surroundings around, MeshForm mesh, Matrix4x4 toWorld, Bounds reach) : ITriangleVisitor
    {
        public void Visit(int triangle, ref float limit)
        {
            var placed = mesh.Place(triangle, toWorld);
            var box = new Bounds(Vector3.Min(placed.A, Vector3.Min(placed.B, placed.C)), Vector3.Max(placed.A, Vector3.Max(placed.B, placed.C)));
            if (box.Intersects(reach))
                around._pieces.Add(new Piece(mesh, box, true, placed, placed.Normal, default, Quaternion.Identity));
        }
    }

    // --- Measuring ----------------------------------------------------------------------------------------------

    /// <summary>Gap between the capsule and a piece; below 0 by how deep they are in each other.</summary>
    private float Gap(in Piece piece, Vector3 at, out Vector3 normal, out Vector3 point)
    {
        var line = new Line(_half);
        JVector onPiece, towards;
        float distance;
        bool apart = piece.IsTriangle
            ? NarrowPhase.Distance(line, piece.Triangle, JQuaternion.Identity, JQuaternion.Identity, at, JVector.Zero, out _, out onPiece, out towards, out distance)
            : NarrowPhase.Distance(line, piece.Form, JQuaternion.Identity, piece.Rotation, at, piece.Position, out _, out onPiece, out towards, out distance);
        if (apart)
        {
            (normal, point) = (-(Vector3)towards, onPiece);
            return distance - _radius;
        }
        if (piece.IsTriangle)
        {
            // The line itself runs through the triangle: it goes back to the side that it is seen from.
            normal = piece.Normal;
            float depth = Vector3.Dot(piece.Triangle.A - at, normal) + MathF.Abs(normal.Y) * _half;
            point = at + normal * depth;
            return -depth - _radius;
        }
        NarrowPhase.MprEpa(line, piece.Form, JQuaternion.Identity, piece.Rotation, at, piece.Position, out _, out onPiece, out towards, out distance);
        (normal, point) = (-(Vector3)towards, onPiece);
        return -distance - _radius;
    }

    /// <summary>Pushes it out of what has come too near.</summary>
    internal Vector3 Free(Vector3 at)
    {
        for (int turn = 0; turn < 4; turn++)
        {
            float deepest = -Skin / 10;
            var way = Vector3.Zero;
            var box = Box(at);
            foreach (ref readonly var piece in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_pieces))
            {
                if (!piece.Box.Intersects(box) || IsSeenFromBehind(piece, at))
                    continue;
                float gap = Gap(piece, at, out var normal, out _);
                if (gap < deepest)
                    (deepest, way) = (gap, normal * (Skin - gap));
            }
            if (way == Vector3.Zero)
                break;
            at += way;
        }
        return at;
    }

    private Bounds Box(Vector3 at)
    {
        var reach = new Vector3(_radius + Skin, _half + _radius + Skin, _radius + Skin);
        return new Bounds(at - reach, at + reach);
    }

    private static bool IsSeenFromBehind(in Piece piece, Vector3 at) => piece.IsTriangle && Vector3.Dot(at - piece.Triangle.A, piece.Normal) < 0;

    /// <summary>Follows a straight way up to the first contact.</summary>
    /// <returns>The share of the way that is free; 1 if it meets nothing.</returns>
    internal float Sweep(Vector3 from, Vector3 way, out SurfaceContact contact)
    {
        contact = default;
        float best = 1, length = way.Length();
        if (length < 1e-7f)
            return 1;
        var box = Box(from);
        box.Add(Box(from + way));
        foreach (ref readonly var piece in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_pieces))
        {
            if (!piece.Box.Intersects(box))
                continue;
            if (piece.IsTriangle && (Vector3.Dot(way, piece.Normal) >= 0 || IsSeenFromBehind(piece, from)))
                continue;
            if (Meets(piece, from, way, length, best, out float share, out var normal, out var point))
                (best, contact) = (share, new SurfaceContact(piece.Form, normal, point));
        }
        return best;
    }

    /// <summary>
    /// The gap to a convex piece shrinks ever more slowly on a straight way. So the place where it would be gone at its present
    /// rate never lies behind the contact, and a few such leaps reach it.
    /// </summary>
    private bool Meets(in Piece piece, Vector3 from, Vector3 way, float length, float limit, out float share, out Vector3 normal, out Vector3 point)
    {
        share = 0;
        float gap = Gap(piece, from, out normal, out point) - Skin;
        for (int leap = 0; leap < 16; leap++)
        {
            float approach = -Vector3.Dot(way, normal);
            if (approach <= length * Exactness)
                return false;
            if (gap <= Exactness)
                return true;
            share += gap / approach;
            if (share >= limit)
                return false;
            gap = Gap(piece, from + way * share, out normal, out point) - Skin;
        }
        return true;
    }

    /// <summary>Whether it can stand on what it met: the surface there counts, not the round sole that rests on an edge.</summary>
    internal bool Supports(in SurfaceContact contact, float leastRise)
    {
        var normal = contact.Normal;
        if (normal.Y >= leastRise)
            return true;
        if (normal.Y < 0.01f)
            return false;
        var inward = new Vector3(-normal.X, 0, -normal.Z).Normalized() * 0.02f;
        Vector3 above = ToWorld(contact.Point) + inward + new Vector3(0, 0.1f, 0);
        return contact.Form.RayCast(above, -Vector3.UnitY, out var surface, out float distance) && distance < 0.2f && surface.Y >= leastRise;
    }
}
