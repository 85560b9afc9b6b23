using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Darkens the corners of a model where little light reaches them, such as under eaves and between stones.</summary>
internal sealed class Shade
{
    private const int Rays = 20;
    private const float Buried = -1;

    /// <summary>Rays that pass a triangle this closely are tested too. Rounding may turn them into hits.</summary>
    private const float Margin = 0.002f;

    private static readonly Vector3[] _directions = [.. Enumerable.Range(0, Rays).Select(i =>
    {
        // The golden angle spreads the directions evenly over a sphere.
        float z = 1 - 2 * (i + 0.5f) / Rays, radius = MathF.Sqrt(1 - z * z), turn = i * 2.39996323f;
        return new Vector3(radius * MathF.Cos(turn), z, radius * MathF.Sin(turn));
    })];

    private readonly List<(Vector3 A, Vector3 AB, Vector3 AC)> _triangles = [];
    private readonly TriangleTree _tree;

    /// <summary>Triangles further away than this cast no shade.</summary>
    private readonly float _reach;

    /// <param name="all">Everything that casts a shadow.</param>
    internal Shade(IEnumerable<Solid> all)
    {
        var corners = new List<Vector3>();
        var bounds = Bounds.Empty;
        foreach (var solid in all)
        {
            for (int i = 0; i < solid.Triangles.Count; i += 3)
            {
                Vector3 a = solid.Corners[solid.Triangles[i]].Position, b = solid.Corners[solid.Triangles[i + 1]].Position,
                    c = solid.Corners[solid.Triangles[i + 2]].Position;
                _triangles.Add((a, b - a, c - a));
                corners.AddRange([a, b, c]);
                bounds.Add(a);
            }
        }
        _reach = Math.Clamp(bounds.Size.Length() * 0.3f, 0.2f, 2.5f);
        _tree = TriangleTree.Of(new Mesh(new MeshData { Positions = [.. corners], Indices = [.. Enumerable.Range(0, corners.Count)] }));
    }

    internal void Darken(Solid solid)
    {
        // Very large models stay unshaded.
        if (_triangles.Count == 0 || (long)_triangles.Count * solid.Corners.Count > 60_000_000)
            return;
        var open = new float[solid.Corners.Count];
        Parallel.For(0, open.Length, i =>
        {
            var corner = solid.Corners[i];
            var from = corner.Position + corner.Normal * 0.01f;
            float seen = 0, total = 0, inside = 0;
            foreach (var direction in _directions)
            {
                var way = Vector3.Dot(direction, corner.Normal) < 0 ? -direction : direction;
                float weight = Vector3.Dot(way, corner.Normal);
                total += weight;
                seen += weight * Openness(from, way, out bool fromInside);
                if (fromInside)
                    inside += weight;
            }
            // Corners inside another form are dark but invisible. They must not darken the visible part of their triangles.
            open[i] = inside > total * 0.4f ? Buried : seen / total;
        });
        LightBuried(solid, open);
        for (int i = 0; i < open.Length; i++)
        {
            var paint = solid.Corners[i].Paint;
            float light = 0.5f + 0.5f * open[i];
            solid.Corners[i] = solid.Corners[i] with { Paint = new Vector4(paint.X * light, paint.Y * light, paint.Z * light, paint.W) };
        }
    }

    /// <summary>Gives hidden corners the brightness of their visible neighbours.</summary>
    private static void LightBuried(Solid solid, float[] open)
    {
        for (int round = 0; round < 4; round++)
        {
            var sum = new float[open.Length];
            var count = new int[open.Length];
            for (int t = 0; t < solid.Triangles.Count; t += 3)
            {
                for (int c = 0; c < 3; c++)
                {
                    int to = solid.Triangles[t + c];
                    foreach (int from in (ReadOnlySpan<int>)[solid.Triangles[t + (c + 1) % 3], solid.Triangles[t + (c + 2) % 3]])
                    {
                        if (open[from] == Buried)
                            continue;
                        sum[to] += open[from];
                        count[to]++;
                    }
                }
            }
            for (int i = 0; i < open.Length; i++)
            {
                if (count[i] > 0)
                    open[i] = open[i] == Buried ? sum[i] / count[i] : open[i] * 0.6f + sum[i] / count[i] * 0.4f;
            }
        }
        for (int i = 0; i < open.Length; i++)
            open[i] = open[i] == Buried ? 1 : open[i];
    }

    /// <summary>How free the view in one direction is: 1 if nothing is in the way, and less the nearer the obstacle is.</summary>
    private float Openness(Vector3 from, Vector3 way, out bool fromInside)
    {
        var ray = new Ray(_triangles, from, way);
        float nearest = _reach;
        _tree.Along(from, new Vector3(Margin), way, ref nearest, ref ray);
        fromInside = ray.FromInside;
        return nearest / _reach;
    }

    /// <summary>Keeps the nearest hit, and the first triangle if two are equally near, whatever the order of the search.</summary>
    private struct Ray(List<(Vector3 A, Vector3 AB, Vector3 AC)> triangles, Vector3 from, Vector3 way) : ITriangleVisitor
    {
        private int _hit = -1;

        internal bool FromInside { get; private set; }

        public void Visit(int triangle, ref float limit)
        {
            var (a, ab, ac) = triangles[triangle];
            var p = Vector3.Cross(way, ac);
            float det = Vector3.Dot(ab, p);
            if (MathF.Abs(det) < 1e-9f)
                return;
            float inverse = 1 / det;
            var s = from - a;
            float u = Vector3.Dot(s, p) * inverse;
            if (u is < 0 or > 1)
                return;
            var q = Vector3.Cross(s, ab);
            float v = Vector3.Dot(way, q) * inverse;
            if (v < 0 || u + v > 1)
                return;
            float distance = Vector3.Dot(ac, q) * inverse;
            if (distance > 0.001f && (distance < limit || distance == limit && triangle < _hit))
                (limit, _hit, FromInside) = (distance, triangle, det < 0);
        }
    }
}
