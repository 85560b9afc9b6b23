/*
 * Lets the library's convex tests run on a single triangle, whose furthest point in a direction is
 * one of its corners.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Tamsel.Engine;

/// <summary>A triangle as a shape of the physics library.</summary>
internal readonly struct TriangleSupport(Vector3 a, Vector3 b, Vector3 c) : ISupportMappable
{
    internal readonly Vector3 A = a, B = b, C = c;

    /// <summary>
    /// Depends on the corner order: swapping B and C turns it around, which MeshForm.Place uses.
    /// </summary>
    internal Vector3 Normal => Vector3.Cross(B - A, C - A).Normalized();

    public void SupportMap(in JVector direction, out JVector result)
    {
        Vector3 way = direction;
        float a = Vector3.Dot(A, way), b = Vector3.Dot(B, way), c = Vector3.Dot(C, way);
        result = a >= b && a >= c ? A : b >= c ? B : C;
    }

    public void GetCenter(out JVector point) => point = (A + B + C) / 3;
}
