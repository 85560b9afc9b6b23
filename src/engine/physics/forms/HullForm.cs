/*
 * Answers the physics library's questions about a convex shape through its support map, the
 * furthest point in a direction. Set must run first, because SupportMap, GetCenter and the mass
 * calculation, which samples this same support map, depend on what it stores. Corners reduces a
 * large point set beforehand.
 */
using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tamsel.Engine;

/// <summary>The convex hull of a mesh.</summary>
internal sealed class HullForm(Collider owner) : ColliderForm(owner)
{
    private VertexSupportMap _points;
    private JVector _center;

    internal void Set(ReadOnlySpan<Vector3> corners, in Matrix4x4 toFrame)
    {
        var placed = new JVector[corners.Length];
        var middle = Vector3.Zero;
        for (int i = 0; i < corners.Length; i++)
        {
            var point = Vector3.Transform(corners[i], toFrame);
            placed[i] = point;
            // The average of the corners lies within their hull, as a centre must. Dividing each
            // term leaves zero for an empty span, where dividing the sum would give NaN.
            middle += point / corners.Length;
        }
        _points = new VertexSupportMap(placed);
        _center = middle;
    }

    /// <summary>Picks the outermost of many points. Their hull is nearly the hull of all points.</summary>
    internal static Vector3[] Corners(ReadOnlySpan<Vector3> points)
    {
        var all = new JVector[points.Length];
        for (int i = 0; i < all.Length; i++)
            all[i] = points[i];
        // Neighbouring search directions often end at the same point, so Distinct removes the
        // repeats.
        return [.. ShapeHelper.SampleHull(all, subdivisions: 3).Distinct().Select(static corner => (Vector3)corner)];
    }

    public override void SupportMap(in JVector direction, out JVector result) => _points.SupportMap(direction, out result);

    public override void GetCenter(out JVector point) => point = _center;

    /// <summary>Rays that start inside don't hit the shape.</summary>
    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda) =>
        base.LocalRayCast(origin, direction, out normal, out lambda) && normal != JVector.Zero;

    public override void CalculateMassInertia(out JSymmetricMatrix inertia, out JVector com, out float mass) =>
        ShapeHelper.CalculateMassInertia(this, out inertia, out com, out mass);
}
