/*
 * Answers ray, sweep, overlap and distance searches against a triangle mesh. Each search brings
 * the ray or the shape's box into the mesh's axes and walks the TriangleTree with a visitor
 * struct. The visitor tests single triangles and lowers the shared limit, so that the tree skips
 * what can no longer matter. Shapes are tested in world axes with their own position as origin,
 * and the points found are moved back afterwards. Set must run before any search. The static
 * SkipsOverlapped and MaxSweep apply to the sweeps of all mesh forms.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tamsel.Engine;

/// <summary>The triangles of a mesh, solid only from their front. Only code can move such a form, not the physics.</summary>
internal sealed partial class MeshForm(Collider owner) : ColliderForm(owner), IAngularSweepTestable, IDistanceTestable
{
    // The library treats the shapes of all bodies as convex. So its search interfaces are implemented here again, for triangles.

    /// <summary>Only for the search in the tree: a line exactly along the edge of two boxes would miss both.</summary>
    private const float RayWidth = 1e-5f;

    private TriangleTree _tree = null!;
    private Matrix4x4 _toFrame, _toMesh;
    private Bounds _bounds;
    private bool _isMirrored;
    /// <summary>
    /// Rays and sweeps write this only on a hit, so after a miss it still names an earlier
    /// triangle. A distance search writes it each time, with -1 if it found none.
    /// </summary>
    private int _lastTriangle;

    /// <summary>Set during a search whose moving shape ignores triangles that it overlaps at its start.</summary>
    internal static bool SkipsOverlapped;

    /// <summary>Length limit of the running search with a moving shape. Triangles further away are skipped.</summary>
    internal static float MaxSweep = float.PositiveInfinity;

    internal TriangleTree Tree => _tree;
    internal override int LastTriangle => _lastTriangle;

    internal void Set(Mesh mesh, in Matrix4x4 toFrame)
    {
        // The form keeps this tree until the next Set, even if the mesh changes in the meantime.
        _tree = TriangleTree.Of(mesh);
        _bounds = mesh.Bounds;
        _toFrame = toFrame;
        // A matrix without an inverse, such as a scale of zero along one axis, gives an all-zero
        // _toMesh. Ray directions then become zero, and RayVisitor rejects each triangle.
        _toMesh = Matrix4x4.Invert(toFrame, out var inverse) ? inverse : default;
        // A scale of (-1, 1, 1) has determinant -1 and reverses the winding of the triangles.
        // Place swaps two corners to undo that.
        _isMirrored = toFrame.GetDeterminant() < 0;
    }

    /// <summary>Transforms a triangle. Its front stays the front, even if the mesh is mirrored.</summary>
    internal TriangleSupport Place(int triangle, in Matrix4x4 matrix)
    {
        var (a, b, c) = _tree.Corners(triangle);
        if (_isMirrored)
            (b, c) = (c, b);
        return new TriangleSupport(Vector3.Transform(a, matrix), Vector3.Transform(b, matrix), Vector3.Transform(c, matrix));
    }

    /// <summary>Transforms from the mesh to world space relative to the given origin. Near that origin, positions stay small and precise.</summary>
    internal Matrix4x4 ToWorld(Vector3 origin)
    {
        var frame = Matrix4x4.CreateFromQuaternion(RigidBody!.Orientation);
        frame.Translation = (Vector3)RigidBody.Position - origin;
        // Row vectors pass through the left matrix first: from the mesh to the body's frame, then
        // by the body's rotation and offset.
        return _toFrame * frame;
    }

    internal Vector3 WorldToMesh(Vector3 point) => Vector3.Transform(WorldToFrame(point), _toMesh);

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        var frame = Matrix4x4.CreateFromQuaternion(orientation);
        frame.Translation = position;
        // Transforms the bounds of the whole mesh, so the cost doesn't grow with the number of
        // triangles.
        var bounds = _bounds.Transform(_toFrame * frame);
        box = new JBoundingBox(bounds.Min, bounds.Max);
    }

    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        // The direction is not normalized, so lambda means the same in both spaces. In a mesh
        // scaled by 2, direction (4, 0, 0) becomes (2, 0, 0). A hit at x = 1 in the mesh gives
        // 0.5, and 0.5 * 4 is the right x = 2 in the frame.
        var ray = new RayVisitor(this, Vector3.Transform(origin, _toMesh), Vector3.TransformNormal(direction, _toMesh));
        lambda = float.PositiveInfinity;
        normal = default;
        _tree.Along(ray.From, new Vector3(RayWidth), ray.Direction, ref lambda, ref ray);
        if (ray.Found < 0)
            return false;
        _lastTriangle = ray.Found;
        // Taken from the placed corners, because a normal from the mesh would tilt under uneven
        // scaling.
        normal = Place(ray.Found, _toFrame).Normal;
        return true;
    }

    private struct RayVisitor(MeshForm form, Vector3 from, Vector3 direction) : ITriangleVisitor
    {
        internal readonly Vector3 From = from, Direction = direction;
        internal int Found = -1;

        public void Visit(int triangle, ref float limit)
        {
            var (a, b, c) = form._tree.Corners(triangle);
            Vector3 ab = b - a, ac = c - a;
            var across = Vector3.Cross(Direction, ac);
            // Positive only if the ray runs against the triangle's front. For corners (0,0,0),
            // (1,0,0), (0,1,0) and direction (0,0,-1) it is 1. From (0.25, 0.25, 2), ofB and ofC
            // are then 0.25 and at is 2. Mirroring needs no swap here, since ray and triangle are
            // both in the mesh's own axes.
            float facing = Vector3.Dot(ab, across);
            if (facing <= 0)
                return;
            var fromA = From - a;
            float ofB = Vector3.Dot(fromA, across) / facing;
            var up = Vector3.Cross(fromA, ab);
            float ofC = Vector3.Dot(Direction, up) / facing;
            float at = Vector3.Dot(ac, up) / facing;
            // The small tolerance keeps rays from slipping between two triangles that share an
            // edge.
            if (ofB < -1e-6f || ofC < -1e-6f || ofB + ofC > 1 + 1e-6f || at < 0 || at >= limit)
                return;
            limit = at;
            Found = triangle;
        }
    }

    bool ISweepTestable.Sweep<T>(in T support, in JQuaternion orientation, in JVector position, in JVector sweep,
        out JVector pointA, out JVector pointB, out JVector normal, out float lambda)
    {
        var toWorld = ToWorld(position);
        var box = ToMesh(support, orientation, toWorld);
        Matrix4x4.Invert(toWorld, out var toMesh);
        var visitor = new SweepVisitor<T>(this, support, orientation, sweep, toWorld);
        // The limit counts in multiples of the sweep: with a sweep 10 long, a MaxSweep of 0.5 ends
        // the search after 5 units.
        lambda = MaxSweep;
        _tree.Along(box.Center, box.Extents, Vector3.TransformNormal(sweep, toMesh), ref lambda, ref visitor);
        pointA = visitor.PointA + position;
        pointB = visitor.PointB + position;
        normal = visitor.Normal;
        if (visitor.Found < 0)
        {
            // Without a hit, lambda would still hold MaxSweep and look like a distance.
            lambda = float.PositiveInfinity;
            return false;
        }
        _lastTriangle = visitor.Found;
        return true;
    }

    bool IAngularSweepTestable.Sweep<T>(in T support, in JQuaternion orientation, in JVector position,
        in JVector velocity, in JVector angularVelocity, float extent, float maximumTime,
        out JVector pointA, out JVector pointB, out JVector normal, out float lambda)
    {
        // Searches along the straight path of the whole time span, then turns the fraction into a
        // time. With speed 3 and a maximumTime of 2, a hit after 4.5 units is at 0.75 of the path,
        // so lambda becomes 1.5.
        bool met = ((ISweepTestable)this).Sweep(support, orientation, position, velocity * maximumTime,
            out pointA, out pointB, out normal, out lambda);
        lambda *= maximumTime;
        return met;
    }

    private struct SweepVisitor<T>(MeshForm form, T support, JQuaternion orientation, JVector sweep, Matrix4x4 toWorld) : ITriangleVisitor
        where T : ISupportMappable
    {
        internal JVector PointA, PointB, Normal;
        internal int Found = -1;

        public void Visit(int triangle, ref float limit)
        {
            var placed = form.Place(triangle, toWorld);
            // Shapes that move along the face or out through it pass freely. A sweep of zero
            // therefore hits nothing.
            if (Vector3.Dot(sweep, placed.Normal) >= 0)
                return;
            if (!NarrowPhase.Sweep(support, placed, orientation, JQuaternion.Identity, JVector.Zero, JVector.Zero, sweep, JVector.Zero,
                    out var pointA, out var pointB, out var normal, out float at) || at >= limit)
                return;
            // Returns before the limit is lowered, so triangles further along the path can still
            // be found.
            if (at == 0 && SkipsOverlapped)
                return;
            (PointA, PointB, Normal, Found, limit) = (pointA, pointB, normal, triangle, at);
        }
    }

    /// <summary>The bounding box of a shape in the mesh's axes.</summary>
    /// <param name="toWorld">Transforms from the mesh to world space relative to the shape's position.</param>
    private static Bounds ToMesh<T>(in T support, in JQuaternion orientation, in Matrix4x4 toWorld) where T : ISupportMappable
    {
        // The shape sits at zero because toWorld is already relative to its position.
        ShapeHelper.CalculateBoundingBox(support, orientation, JVector.Zero, out var box);
        return Matrix4x4.Invert(toWorld, out var toMesh) ? new Bounds(box.Min, box.Max).Transform(toMesh) : Bounds.Empty;
    }

    internal override bool Touches<T>(in T support, in JQuaternion orientation, in JVector position)
    {
        var toWorld = ToWorld(position);
        var visitor = new TouchVisitor<T>(this, support, orientation, toWorld);
        // With a limit of 0 the tree visits only boxes that touch the shape's box. The visitor
        // sets -1 at the first overlap, which both ends the search and is the result. Front and
        // back count alike here.
        float limit = 0;
        _tree.Around(ToMesh(support, orientation, toWorld), ref limit, ref visitor);
        return limit < 0;
    }

    private readonly struct TouchVisitor<T>(MeshForm form, T support, JQuaternion orientation, Matrix4x4 toWorld) : ITriangleVisitor
        where T : ISupportMappable
    {
        public void Visit(int triangle, ref float limit)
        {
            if (limit >= 0
                && NarrowPhase.Overlap(support, form.Place(triangle, toWorld), orientation, JQuaternion.Identity, JVector.Zero, JVector.Zero))
                limit = -1;
        }
    }

    bool IDistanceTestable.Distance<T>(in T support, in JQuaternion orientation, in JVector position,
        out JVector pointA, out JVector pointB, out JVector normal, out float distance)
    {
        var toWorld = ToWorld(position);
        var visitor = new NearestVisitor<T>(this, support, orientation, toWorld);
        float limit = float.PositiveInfinity;
        _tree.Around(ToMesh(support, orientation, toWorld), ref limit, ref visitor);
        pointA = visitor.PointA + position;
        pointB = visitor.PointB + position;
        normal = visitor.Normal;
        distance = visitor.Best;
        _lastTriangle = visitor.Found;
        // False means overlap. A mesh without usable triangles leaves the limit infinite, so the
        // result is true with an infinite distance.
        return limit >= 0;
    }

    /// <summary>
    /// Three rows of length at most L can stretch a vector by at most √3 L, hence the factor below.
    /// For a mesh scaled by 0.5, the rows of _toMesh have length 2 and the factor is about 3.46. A
    /// world distance of 3 gives a limit of 10.4, safely above the true 6.
    /// </summary>
    private struct NearestVisitor<T>(MeshForm form, T support, JQuaternion orientation, Matrix4x4 toWorld) : ITriangleVisitor
        where T : ISupportMappable
    {
        // The tree measures distances in the mesh's axes. This factor converts distances of the world, and is never too small.
        private readonly float _toMeshDistance = 1.7321f * MathF.Sqrt(MathF.Max(form._toMesh.X.AsVector3().LengthSquared(),
            MathF.Max(form._toMesh.Y.AsVector3().LengthSquared(), form._toMesh.Z.AsVector3().LengthSquared())));

        internal JVector PointA, PointB, Normal;
        /// <summary>
        /// Kept in world units, apart from the limit, which is in the mesh's units.
        /// </summary>
        internal float Best = float.PositiveInfinity;
        internal int Found = -1;

        public void Visit(int triangle, ref float limit)
        {
            if (limit < 0)
                return;
            bool apart = NarrowPhase.Distance(support, form.Place(triangle, toWorld), orientation, JQuaternion.Identity, JVector.Zero, JVector.Zero,
                out var pointA, out var pointB, out var normal, out float distance);
            // Nothing can be nearer than an overlap, so the negative limit ends the search.
            if (!apart)
                (PointA, PointB, Normal, Best, Found, limit) = (default, default, default, 0, triangle, -1);
            else if (distance < Best)
                (PointA, PointB, Normal, Best, Found, limit) = (pointA, pointB, normal, distance, triangle, distance * _toMeshDistance);
        }
    }

    // The library asks for these only on bodies that it moves, and those never have triangle forms.
    public override void SupportMap(in JVector direction, out JVector result) => result = default;
    public override void GetCenter(out JVector point) => point = default;
    public override void CalculateMassInertia(out JSymmetricMatrix inertia, out JVector com, out float mass) =>
        (inertia, com, mass) = (default, default, 0);
}
