using System.Numerics;

namespace Tamsel.Builder;

/// <summary>Cuts long edges in half until none is longer than a limit. Shadows are stored in corners, so large triangles need more of them.</summary>
internal static class Subdivision
{
    internal static void Cut(Solid solid, float longest)
    {
        for (int round = 0; round < 6 && Round(solid, longest); round++) { }
    }

    /// <summary>Cuts every long edge once. Whether an edge is cut depends only on its ends, so both of its triangles do the same.</summary>
    /// <returns>True if an edge was cut.</returns>
    private static bool Round(Solid solid, float longest)
    {
        int[] old = [.. solid.Triangles];
        var middles = new Dictionary<(int, int), int>();
        solid.Triangles.Clear();
        bool cut = false;
        for (int i = 0; i < old.Length; i += 3)
        {
            int a = old[i], b = old[i + 1], c = old[i + 2];
            int ab = Middle(a, b), bc = Middle(b, c), ca = Middle(c, a);
            cut |= ab >= 0 || bc >= 0 || ca >= 0;
            switch (ab >= 0, bc >= 0, ca >= 0)
            {
                case (false, false, false): Add(a, b, c); break;
                case (true, false, false): Add(a, ab, c); Add(ab, b, c); break;
                case (false, true, false): Add(a, b, bc); Add(a, bc, c); break;
                case (false, false, true): Add(a, b, ca); Add(ca, b, c); break;
                case (true, true, false): Add(ab, b, bc); Add(a, ab, bc); Add(a, bc, c); break;
                case (false, true, true): Add(bc, c, ca); Add(a, b, bc); Add(a, bc, ca); break;
                case (true, false, true): Add(a, ab, ca); Add(ab, b, c); Add(ab, c, ca); break;
                default: Add(a, ab, ca); Add(ab, b, bc); Add(bc, c, ca); Add(ab, bc, ca); break;
            }
        }
        return cut;

        void Add(int a, int b, int c) => solid.Triangles.AddRange([a, b, c]);

        int Middle(int a, int b)
        {
            Corner from = solid.Corners[a], to = solid.Corners[b];
            if (Vector3.DistanceSquared(from.Position, to.Position) <= longest * longest)
                return -1;
            var key = a < b ? (a, b) : (b, a);
            if (!middles.TryGetValue(key, out int middle))
            {
                middles[key] = middle = solid.Corners.Count;
                solid.Corners.Add(new Corner((from.Position + to.Position) / 2, Vector3.Normalize(from.Normal + to.Normal),
                    (from.Paint + to.Paint) / 2, (from.Uv + to.Uv) / 2, from.Joint));
            }
            return middle;
        }
    }
}
