/*
 * Clips ears off an outline: the local list of uncut outline indices loses one entry per triangle,
 * so n points (at least three) give n - 2 triangles, whose corners are indices into the outline in
 * its own order.
 */
using System.Numerics;

namespace Tamsel.Builder;

internal static class Polygon
{
    /// <summary>
    /// Cuts an outline into triangles. It must run counter-clockwise. Each step cuts off a corner whose triangle holds no other
    /// point.
    /// </summary>
    internal static List<(int A, int B, int C)> Triangulate(Vector2[] outline)
    {
        var left = Enumerable.Range(0, outline.Length).ToList();
        var triangles = new List<(int, int, int)>();
        while (left.Count > 3)
        {
            // The search passes outline indices, but IsEar takes a position in the list. In [0, 2,
            // 3, 4], index 2 is at position 1.
            int ear = left.FindIndex(index => IsEar(left.IndexOf(index)));
            if (ear < 0)
                throw new FormatException("an outline crosses itself");
            // Neighbours wrap around: with 5 left, ear 0 takes positions 4, 0 and 1. They must be
            // read before the removal shifts them.
            triangles.Add((left[(ear + left.Count - 1) % left.Count], left[ear], left[(ear + 1) % left.Count]));
            left.RemoveAt(ear);
        }
        triangles.Add((left[0], left[1], left[2]));
        return triangles;

        bool IsEar(int at)
        {
            Vector2 a = outline[left[(at + left.Count - 1) % left.Count]], b = outline[left[at]], c = outline[left[(at + 1) % left.Count]];
            // Zero means a straight corner, less a reflex one.
            if (Cross(b - a, c - b) <= 0)
                return false;
            foreach (int other in left)
            {
                var p = outline[other];
                // Points on an edge block the cut too, but those that coincide with a corner do
                // not.
                if (p != a && p != b && p != c && Cross(b - a, p - a) >= 0 && Cross(c - b, p - b) >= 0 && Cross(a - c, p - c) >= 0)
                    return false;
            }
            return true;
        }

        static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
    }
}
