using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>Receives the triangles that a search finds. Lower the limit after a hit to skip everything further away.</summary>
internal interface ITriangleVisitor
{
    void Visit(int triangle, ref float limit);
}

/// <summary>
/// The triangles of a mesh, sorted into nested boxes. Searches then test only a few of them. All colliders with the same
/// mesh share one tree.
/// </summary>
internal sealed class TriangleTree
{
    private const int MaxDepth = 64;

    private static readonly ConditionalWeakTable<Mesh, TriangleTree> _cache = [];

    private readonly Vector3[] _positions;
    private readonly int[] _corners;
    private readonly Vector2[] _uv, _uv2;
    private readonly int _version;
    private readonly int[] _triangles;
    private readonly List<Node> _nodes = [];
    private byte[]? _ridges;
    private Vector3[]? _hull;

    /// <summary>A box with either two child nodes, at Children and Children + 1, or one triangle if Children is 0.</summary>
    private readonly record struct Node(Vector3 Min, Vector3 Max, int Children, int Triangle);

    private TriangleTree(Mesh mesh)
    {
        var data = mesh.Data;
        (_positions, _corners, _uv, _uv2, _version) = (data.Positions, data.Indices, data.Uv, data.Uv2, mesh.Version);
        _triangles = [.. Enumerable.Range(0, _corners.Length / 3).Where(triangle => Normal(triangle) != Vector3.Zero)];
        if (_triangles.Length > 0)
            Build();
    }

    /// <summary>The tree for the current triangles of a mesh.</summary>
    internal static TriangleTree Of(Mesh mesh)
    {
        if (_cache.TryGetValue(mesh, out var cached) && cached._version == mesh.Version)
            return cached;
        var tree = new TriangleTree(mesh);
        _cache.AddOrUpdate(mesh, tree);
        return tree;
    }

    internal bool IsEmpty => _nodes.Count == 0;
    internal int Count => _corners.Length / 3;

    /// <summary>The outermost points. Their hull is nearly the hull of all points.</summary>
    internal Vector3[] Hull => _hull ??= HullForm.Corners(_positions);

    internal (Vector3 A, Vector3 B, Vector3 C) Corners(int triangle) =>
        (_positions[_corners[triangle * 3]], _positions[_corners[triangle * 3 + 1]], _positions[_corners[triangle * 3 + 2]]);

    private Vector3 Normal(int triangle)
    {
        var (a, b, c) = Corners(triangle);
        var cross = Vector3.Cross(b - a, c - a);
        float length = cross.Length();
        return length > 1e-12f ? cross / length : Vector3.Zero;
    }

    private void Build()
    {
        var middles = new Vector3[Count];
        foreach (int triangle in _triangles)
        {
            var (a, b, c) = Corners(triangle);
            middles[triangle] = (a + b + c) / 3;
        }
        _nodes.Add(default);
        var open = new Stack<(int Node, int First, int Count)>();
        open.Push((0, 0, _triangles.Length));
        while (open.TryPop(out var part))
        {
            var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
            var (low, high, sum) = (min, max, Vector3.Zero);
            foreach (int triangle in _triangles.AsSpan(part.First, part.Count))
            {
                var (a, b, c) = Corners(triangle);
                min = Vector3.Min(min, Vector3.Min(a, Vector3.Min(b, c)));
                max = Vector3.Max(max, Vector3.Max(a, Vector3.Max(b, c)));
                low = Vector3.Min(low, middles[triangle]);
                high = Vector3.Max(high, middles[triangle]);
                sum += middles[triangle];
            }
            if (part.Count == 1)
            {
                _nodes[part.Node] = new Node(min, max, 0, _triangles[part.First]);
                continue;
            }
            int children = _nodes.Count;
            _nodes[part.Node] = new Node(min, max, children, 0);
            _nodes.Add(default);
            _nodes.Add(default);
            int split = Split(part.First, part.Count, middles, high - low, sum / part.Count);
            open.Push((children, part.First, split));
            open.Push((children + 1, part.First + split, part.Count - split));
        }
    }

    /// <summary>Splits a part at the average position along its longest side, or into halves if that would be too uneven.</summary>
    /// <returns>The number of triangles in the first half.</returns>
    private int Split(int first, int count, Vector3[] middles, Vector3 size, Vector3 average)
    {
        int axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        var part = _triangles.AsSpan(first, count);
        int below = 0;
        for (int i = 0; i < count; i++)
        {
            if (middles[part[i]][axis] < average[axis])
            {
                (part[below], part[i]) = (part[i], part[below]);
                below++;
            }
        }
        if (below > count / 4 && below < count - count / 4)
            return below;
        part.Sort((a, b) => middles[a][axis].CompareTo(middles[b][axis]));
        return count / 2;
    }

    /// <summary>
    /// Visits the triangles that a moving box may hit, nearest first. The limit is the length of the search, in multiples of the
    /// direction's length.
    /// </summary>
    internal void Along<T>(Vector3 center, Vector3 half, Vector3 direction, ref float limit, ref T visitor) where T : ITriangleVisitor
    {
        if (_nodes.Count == 0)
            return;
        var inverse = new Vector3(Inverse(direction.X), Inverse(direction.Y), Inverse(direction.Z));
        Span<(int Node, float Enter)> open = stackalloc (int, float)[MaxDepth];
        int count = 0;
        float first = Enter(_nodes[0], center, half, inverse);
        if (first < limit)
            open[count++] = (0, first);
        while (count > 0)
        {
            var (index, enter) = open[--count];
            if (enter >= limit)
                continue;
            var node = _nodes[index];
            if (node.Children == 0)
            {
                visitor.Visit(node.Triangle, ref limit);
                continue;
            }
            var near = (Node: node.Children, Enter: Enter(_nodes[node.Children], center, half, inverse));
            var far = (Node: node.Children + 1, Enter: Enter(_nodes[node.Children + 1], center, half, inverse));
            if (far.Enter < near.Enter)
                (near, far) = (far, near);
            if (far.Enter < limit)
                open[count++] = far;
            if (near.Enter < limit)
                open[count++] = near;
        }

        static float Inverse(float value) => 1 / (MathF.Abs(value) > 1e-20f ? value : 1e-20f);
    }

    /// <summary>How far a box can move before it enters a node. Infinity if it misses the node.</summary>
    private static float Enter(in Node node, Vector3 center, Vector3 half, Vector3 inverse)
    {
        var a = (node.Min - half - center) * inverse;
        var b = (node.Max + half - center) * inverse;
        var (low, high) = (Vector3.Min(a, b), Vector3.Max(a, b));
        float enter = MathF.Max(MathF.Max(low.X, low.Y), MathF.Max(low.Z, 0));
        float leave = MathF.Min(MathF.Min(high.X, high.Y), high.Z);
        return enter <= leave ? enter : float.PositiveInfinity;
    }

    /// <summary>Visits the triangles within a distance of a box, nearest first. The visitor can end the search with a negative limit.</summary>
    internal void Around<T>(in Bounds box, ref float limit, ref T visitor) where T : ITriangleVisitor
    {
        if (_nodes.Count == 0)
            return;
        Span<(int Node, float Gap)> open = stackalloc (int, float)[MaxDepth];
        int count = 0;
        open[count++] = (0, Gap(_nodes[0], box));
        while (count > 0)
        {
            var (index, gap) = open[--count];
            if (gap > limit)
                continue;
            var node = _nodes[index];
            if (node.Children == 0)
            {
                visitor.Visit(node.Triangle, ref limit);
                continue;
            }
            var near = (Node: node.Children, Gap: Gap(_nodes[node.Children], box));
            var far = (Node: node.Children + 1, Gap: Gap(_nodes[node.Children + 1], box));
            if (far.Gap < near.Gap)
                (near, far) = (far, near);
            open[count++] = far;
            open[count++] = near;
        }
    }

    private static float Gap(in Node node, in Bounds box) =>
        Vector3.Max(Vector3.Zero, Vector3.Max(node.Min - box.Max, box.Min - node.Max)).Length();

    /// <summary>
    /// Expresses a point in a triangle's plane as a mix of the three corners (barycentric coordinates). The weights add up to 1.
    /// </summary>
    internal static Vector3 CornerWeights(Vector3 a, Vector3 b, Vector3 c, Vector3 point)
    {
        Vector3 ab = b - a, ac = c - a, ap = point - a;
        float bb = Vector3.Dot(ab, ab), bc = Vector3.Dot(ab, ac), cc = Vector3.Dot(ac, ac);
        float pb = Vector3.Dot(ap, ab), pc = Vector3.Dot(ap, ac);
        float whole = bb * cc - bc * bc;
        if (whole <= 0)
            return Vector3.UnitX;
        float ofB = (cc * pb - bc * pc) / whole, ofC = (bb * pc - bc * pb) / whole;
        return new Vector3(1 - ofB - ofC, ofB, ofC);
    }

    internal Vector2 Uv(int triangle, Vector3 point, bool second)
    {
        var uv = second ? _uv2 : _uv;
        if (uv.Length != _positions.Length)
            return Vector2.Zero;
        var (a, b, c) = Corners(triangle);
        var weights = CornerWeights(a, b, c, point);
        return uv[_corners[triangle * 3]] * weights.X + uv[_corners[triangle * 3 + 1]] * weights.Y + uv[_corners[triangle * 3 + 2]] * weights.Z;
    }

    /// <summary>
    /// Whether the edge opposite a corner is a ridge, so that other shapes can rest on it. Edges inside a flat or hollow surface
    /// are no ridges. They must not cause contacts of their own, or bodies that slide over the surface would stumble.
    /// </summary>
    internal bool IsRidge(int triangle, int opposite) => ((_ridges ??= FindRidges())[triangle] >> opposite & 1) != 0;

    private byte[] FindRidges()
    {
        var ridges = new byte[Count];
        var edges = new Dictionary<(Vector3, Vector3), (int Triangle, int Opposite)>();
        foreach (int triangle in _triangles)
        {
            ridges[triangle] = 7;
            for (int opposite = 0; opposite < 3; opposite++)
                edges[Edge(triangle, opposite)] = (triangle, opposite);
        }
        foreach (int triangle in _triangles)
        {
            for (int opposite = 0; opposite < 3; opposite++)
            {
                var (from, to) = Edge(triangle, opposite);
                if (!edges.TryGetValue((to, from), out var other))
                    continue;
                var toOther = _positions[_corners[other.Triangle * 3 + other.Opposite]] - from;
                if (Vector3.Dot(toOther.Normalized(), Normal(triangle)) > -0.02f)
                    ridges[triangle] &= (byte)~(1 << opposite);
            }
        }
        return ridges;

        (Vector3, Vector3) Edge(int triangle, int opposite) =>
            (_positions[_corners[triangle * 3 + (opposite + 1) % 3]], _positions[_corners[triangle * 3 + (opposite + 2) % 3]]);
    }
}
