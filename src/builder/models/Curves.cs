/*
 * Interpolates with a Catmull-Rom spline, giving each stretch between neighbouring points an equal
 * part of the share.
 */
using System.Numerics;

namespace Tamsel.Builder;

internal static class Curves
{
    /// <summary>A point on a smooth curve that passes through all points.</summary>
    internal static Vector3 Through(Vector3[] points, float share)
    {
        float at = Math.Clamp(share, 0, 1) * (points.Length - 1);
        // Needs two points or more. A share of 1 stays in the last stretch with t = 1.
        int i = Math.Min((int)at, points.Length - 2);
        float t = at - i, t2 = t * t, t3 = t2 * t;
        Vector3 p0 = points[Math.Max(0, i - 1)], p1 = points[i], p2 = points[i + 1], p3 = points[Math.Min(points.Length - 1, i + 2)];
        return 0.5f * (2 * p1 + (p2 - p0) * t + (2 * p0 - 5 * p1 + 4 * p2 - p3) * t2 + (3 * p1 - p0 - 3 * p2 + p3) * t3);
    }
}
