/*
 * Shrinks a triangle mesh by merging the two ends of one edge at a time into a single point.
 * Reduce sums up the planes around each point in a Planes value, lets HoldRims add further planes
 * along open sides, and fills a priority queue through Offer. Its loop then takes out the cheapest
 * edge, skips it if it is outdated or Flips or Shared speak against it, and offers the edges
 * around the merged point again. The local functions share the arrays at, faces, planes, around
 * and versions, so a merge must update them together.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Reduces the number of triangles. It removes one edge after another, always the one that changes the shape least.</summary>
internal static class Simplifier
{
    /// <summary>Computes the sum of squared distances from a point to many planes. Ten numbers are enough for any number of planes.</summary>
    private struct Planes
    {
        /// <summary>
        /// Sums of the weighted products of a, b, c and d for planes ax + by + cz + d = 0. Sums can
        /// be added, so two points merge without a list of their planes.
        /// </summary>
        private double _aa, _ab, _ac, _ad, _bb, _bc, _bd, _cc, _cd, _dd;

        /// <summary>
        /// The normal needs length 1, otherwise Distance does not give squared distances.
        /// </summary>
        internal void Add(Vector3 normal, float d, float weight)
        {
            double a = normal.X, b = normal.Y, c = normal.Z, w = weight;
            _aa += a * a * w; _ab += a * b * w; _ac += a * c * w; _ad += a * d * w;
            _bb += b * b * w; _bc += b * c * w; _bd += b * d * w;
            _cc += c * c * w; _cd += c * d * w; _dd += d * d * w;
        }

        internal void Add(in Planes o)
        {
            _aa += o._aa; _ab += o._ab; _ac += o._ac; _ad += o._ad; _bb += o._bb;
            _bc += o._bc; _bd += o._bd; _cc += o._cc; _cd += o._cd; _dd += o._dd;
        }

        /// <summary>
        /// Multiplies out the weighted sum of (ax + by + cz + d)². For the plane y = 2 with weight
        /// 1, _bb is 1, _bd is -2 and _dd is 4, so a point at y = 5 gives 25 - 20 + 4 = 9, which is
        /// 3².
        /// </summary>
        internal readonly double Distance(Vector3 p)
        {
            double x = p.X, y = p.Y, z = p.Z;
            return _aa * x * x + 2 * _ab * x * y + 2 * _ac * x * z + 2 * _ad * x + _bb * y * y + 2 * _bc * y * z + 2 * _bd * y
                + _cc * z * z + 2 * _cd * z + _dd;
        }
    }

    /// <summary>Keeps the open rims of a surface in place. It adds planes at right angles to the triangles along the rim.</summary>
    /// <returns>For each point whether it lies on a rim.</returns>
    private static bool[] HoldRims(Vector3[] at, int[] faces, Planes[] planes)
    {
        var rim = new bool[at.Length];
        var edges = new HashSet<(int, int)>();
        // Sides are stored with their direction. Triangles of equal winding run along a common
        // side in opposite directions, so a side without its reverse has a triangle on one side
        // only.
        for (int i = 0; i < faces.Length; i++)
            edges.Add((faces[i], faces[i % 3 == 2 ? i - 2 : i + 1]));
        for (int i = 0; i < faces.Length; i++)
        {
            // a and b are the ends of the side, c is the third corner. For i = 5 they are
            // faces[5], faces[3] and faces[4].
            int a = faces[i], b = faces[i % 3 == 2 ? i - 2 : i + 1], c = faces[i % 3 == 0 ? i + 2 : i - 1];
            if (edges.Contains((b, a)))
                continue;
            var along = at[b] - at[a];
            // The double cross product lies in the plane of the triangle, at a right angle to the
            // side, and points away from c.
            var wall = Vector3.Cross(along, Vector3.Cross(along, at[c] - at[a])).Normalized();
            float weight = along.LengthSquared() * 30;
            planes[a].Add(wall, -Vector3.Dot(wall, at[a]), weight);
            planes[b].Add(wall, -Vector3.Dot(wall, at[a]), weight);
            rim[a] = rim[b] = true;
        }
        return rim;
    }

    /// <param name="points">The points of the surface.</param>
    /// <param name="triangles">Three points each.</param>
    /// <param name="wanted">The greatest number of triangles.</param>
    /// <param name="thinsRims">Whether open rims may lose points, too. They stay smooth, but no longer fit those of other surfaces.</param>
    internal static (List<Vector3> Points, List<int> Triangles) Reduce(List<Vector3> points, List<int> triangles, int wanted, bool thinsRims = false)
    {
        // A mesh that is small enough comes back as the caller's own lists, not as copies.
        if (triangles.Count / 3 <= wanted)
            return (points, triangles);
        var at = points.ToArray();
        var faces = triangles.ToArray();
        var planes = new Planes[at.Length];
        var around = new List<int>[at.Length];
        for (int i = 0; i < at.Length; i++)
            around[i] = new List<int>(8);
        for (int f = 0; f < faces.Length; f += 3)
        {
            var cross = Vector3.Cross(at[faces[f + 1]] - at[faces[f]], at[faces[f + 2]] - at[faces[f]]);
            float area = cross.Length();
            // A triangle without area has no direction. Any normal will do, as its weight is 0,
            // but dividing by 0 would spoil the sums with NaN.
            var normal = area > 0 ? cross / area : Vector3.UnitY;
            for (int c = 0; c < 3; c++)
            {
                planes[faces[f + c]].Add(normal, -Vector3.Dot(normal, at[faces[f]]), area);
                around[faces[f + c]].Add(f);
            }
        }

        var rim = HoldRims(at, faces, planes);

        // Queue entries cannot be removed, so each stores the sum of both versions. Versions only
        // grow, so an equal sum means that neither end has changed since the offer.
        var versions = new int[at.Length];
        var queue = new PriorityQueue<(int A, int B, int Version, Vector3 To), double>();
        for (int f = 0; f < faces.Length; f += 3)
        {
            for (int c = 0; c < 3; c++)
                Offer(faces[f + c], faces[f + (c + 1) % 3]);
        }
        int left = faces.Length / 3;
        while (left > wanted && queue.TryDequeue(out var edge, out _))
        {
            var (a, b, version, to) = edge;
            // An inner edge must have exactly two triangles in common. With thinsRims, an edge
            // between two rim points must have one, so an edge that crosses the surface from rim
            // to rim is not merged, which would pinch it together. Flips needs the old positions,
            // so it runs before at[a] changes.
            if (versions[a] + versions[b] != version || around[a].Count == 0 || around[b].Count == 0
                || Flips(a, b, to) || Flips(b, a, to) || Shared(a, b) != (thinsRims && rim[a] && rim[b] ? 1 : 2))
                continue;
            at[a] = to;
            rim[a] |= rim[b];
            planes[a].Add(planes[b]);
            // Triangles with both ends vanish, the others get a in place of b. The list of b must
            // not change during this loop, so it is skipped below and cleared afterwards.
            foreach (int f in around[b])
            {
                if (Has(f, a))
                {
                    left--;
                    for (int c = 0; c < 3; c++)
                    {
                        if (faces[f + c] != b)
                            around[faces[f + c]].Remove(f);
                    }
                    faces[f] = -1;
                    continue;
                }
                for (int c = 0; c < 3; c++)
                {
                    if (faces[f + c] == b)
                        faces[f + c] = a;
                }
                around[a].Add(f);
            }
            around[b].Clear();
            versions[a]++;
            versions[b] += 1_000_000;
            // The position and planes of a are new, so its edges need new costs. This also gives
            // edges that were refused earlier another chance.
            foreach (int f in around[a])
            {
                for (int c = 0; c < 3; c++)
                {
                    if (faces[f + c] != a)
                        Offer(a, faces[f + c]);
                }
            }
        }

        // Maps old point numbers to new ones in order of first use, so points without a triangle
        // drop out.
        var kept = new Dictionary<int, int>();
        var newPoints = new List<Vector3>();
        var newTriangles = new List<int>();
        for (int f = 0; f < faces.Length; f += 3)
        {
            if (faces[f] < 0)
                continue;
            for (int c = 0; c < 3; c++)
            {
                if (!kept.TryGetValue(faces[f + c], out int index))
                {
                    kept[faces[f + c]] = index = newPoints.Count;
                    newPoints.Add(at[faces[f + c]]);
                }
                newTriangles.Add(index);
            }
        }
        return (newPoints, newTriangles);

        void Offer(int a, int b)
        {
            // Planes is a struct, so this is a copy and the sum of a stays as it is.
            var both = planes[a];
            both.Add(planes[b]);
            // A rim would get teeth if its points moved towards the inside.
            var middle = !thinsRims || rim[a] == rim[b] ? (at[a] + at[b]) / 2 : rim[a] ? at[a] : at[b];
            var best = middle;
            double cost = both.Distance(middle);
            // An end replaces the middle only if it is strictly cheaper, so the middle wins a tie.
            foreach (var other in (ReadOnlySpan<Vector3>)[at[a], at[b]])
            {
                if ((!thinsRims || rim[a] == rim[b]) && both.Distance(other) is var c && c < cost)
                    (best, cost) = (other, c);
            }
            // On flat areas all edges cost nothing. There the short ones go first, so that triangles get even sizes.
            queue.Enqueue((a, b, versions[a] + versions[b], best), Math.Max(cost, 0) + Vector3.DistanceSquared(at[a], at[b]) * 1e-7);
        }

        bool Has(int f, int point) => faces[f] == point || faces[f + 1] == point || faces[f + 2] == point;

        int Shared(int a, int b) => around[a].Count(f => Has(f, b));

        bool Flips(int moved, int other, Vector3 to)
        {
            foreach (int f in around[moved])
            {
                if (Has(f, other))
                    continue;
                // Finds the corner that moves. p and q follow it in winding order, so both cross
                // products can be compared.
                int c = faces[f] == moved ? 0 : faces[f + 1] == moved ? 1 : 2;
                Vector3 p = at[faces[f + (c + 1) % 3]], q = at[faces[f + (c + 2) % 3]];
                var before = Vector3.Cross(p - at[moved], q - at[moved]);
                var after = Vector3.Cross(p - to, q - to);
                // The dot product is the cosine times both lengths, so a triangle may turn by
                // about 78 degrees at most.
                if (Vector3.Dot(before, after) < 0.2f * before.Length() * after.Length())
                    return true;
            }
            return false;
        }
    }
}
