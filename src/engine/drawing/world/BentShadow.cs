using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// A contact shadow on ground that isn't flat, such as steps or the foot of a hill. It is made of small triangles, each on its own part of the
/// ground. They look like one shadow, because contact.glsl gets the place of their corners in the whole.
/// </summary>
internal sealed class BentShadow(ContactShadow shadow)
{
    /// <summary>From here on, nobody sees whether a shadow is bent.</summary>
    internal const float Farthest = 8;

    /// <summary>The distance of shadows from the ground.</summary>
    internal const float Lift = 0.03f;

    /// <summary>The cells along each side of the shadow.</summary>
    private const int Side = 6;

    /// <summary>If the heights in a cell differ by more than this, there is an edge or a slope in it.</summary>
    private const float Edge = 0.09f;

    /// <summary>Where the heights in a cell differ by more than this, there is always an edge: the side of a wall can lean, too.</summary>
    private const float HighestSlope = 0.32f;

    private static readonly Mesh _triangle = new(new MeshData
    {
        Positions = [Vector3.Zero, Vector3.UnitX, Vector3.UnitY],
        Normals = [Vector3.UnitZ, Vector3.UnitZ, Vector3.UnitZ],
        Uv = [Vector2.Zero, Vector2.UnitX, Vector2.UnitY],
        Indices = [0, 1, 2],
    });

    // All points are relative to the shadow's square: x and z from 0 to 1, and y in metres above it.
    private static readonly Vector3[] _corners = new Vector3[(Side + 1) * (Side + 1)];

    private readonly Instance[] _triangles = new Instance[Side * Side * 8];
    private int _count;
    private Vector3 _middle, _length, _across;
    private float _alpha;

    /// <param name="middle">The middle of the square.</param>
    /// <param name="length">One of its sides.</param>
    /// <param name="across">The other side.</param>
    internal void Lay(Vector3 middle, Vector3 length, Vector3 across, float alpha)
    {
        (_middle, _length, _across, _alpha, _count) = (middle, length, across, alpha, 0);
        for (int i = 0; i < _corners.Length; i++)
            _corners[i] = Find((float)(i % (Side + 1)) / Side, (float)(i / (Side + 1)) / Side);
        for (int i = 0; i < Side * Side; i++)
        {
            int at = i / Side * (Side + 1) + i % Side;
            Cover([_corners[at], _corners[at + 1], _corners[at + Side + 2], _corners[at + Side + 1]]);
        }
    }

    /// <summary>Covers the ground in a cell.</summary>
    private void Cover(ReadOnlySpan<Vector3> cell)
    {
        float low = float.PositiveInfinity, high = float.NegativeInfinity, below = high;
        foreach (var corner in cell)
            (low, high) = (MathF.Min(low, corner.Y), MathF.Max(high, corner.Y));
        if (high - low <= Edge || high - low < HighestSlope && IsSlope(cell, high - low))
        {
            AddAll(cell);
            return;
        }
        if (!float.IsFinite(high))
            return;
        // The part on the upper ground ends at the edge. What lies on the lower ground can be whole, since the upper one hides the rest.
        Span<Vector3> upper = stackalloc Vector3[8];
        int count = 0;
        float limit = high - Edge;
        for (int i = 0; i < cell.Length; i++)
        {
            var (corner, next) = (cell[i], cell[(i + 1) % cell.Length]);
            if (corner.Y >= limit)
                upper[count++] = corner;
            else
                below = MathF.Max(below, corner.Y + Rise(corner));
            if (corner.Y >= limit != next.Y >= limit)
                upper[count++] = corner.Y >= limit ? FindEdge(corner, next, limit) : FindEdge(next, corner, limit);
        }
        AddAll(upper[..count]);
        if (float.IsFinite(below))
            AddAll([Level(cell[0]), Level(cell[1]), Level(cell[2]), Level(cell[3])]);

        Vector3 Level(Vector3 corner) => corner with { Y = below - Rise(corner) };
    }

    /// <summary>How much higher the square is at a point than in its middle. It can be slanted while the lower ground is level.</summary>
    private float Rise(Vector3 point) => _length.Y * (point.X - 0.5f) + _across.Y * (point.Z - 0.5f);

    /// <summary>
    /// Whether the ground in a cell falls evenly, or nearly so. At an edge, the middle is as high as one of the sides, or one corner lies alone.
    /// </summary>
    private bool IsSlope(ReadOnlySpan<Vector3> cell, float fall)
    {
        float mean = (cell[0].Y + cell[1].Y + cell[2].Y + cell[3].Y) / 4;
        return MathF.Abs(cell[0].Y + cell[2].Y - cell[1].Y - cell[3].Y) < fall * 0.6f
            && MathF.Abs(Find((cell[0].X + cell[2].X) / 2, (cell[0].Z + cell[2].Z) / 2).Y - mean) < fall * 0.3f;
    }

    /// <summary>The last point of the upper ground on the way to the lower one. It stays level, even if the edge is round.</summary>
    private Vector3 FindEdge(Vector3 upper, Vector3 lower, float limit)
    {
        for (int i = 0; i < 4; i++)
        {
            var between = Find((upper.X + lower.X) / 2, (upper.Z + lower.Z) / 2);
            if (between.Y >= limit)
                upper = between with { Y = upper.Y };
            else
                lower = between;
        }
        return upper;
    }

    /// <summary>The ground at a place of the square.</summary>
    private Vector3 Find(float x, float z)
    {
        var place = ToWorld(new Vector3(x, 0, z));
        return new Vector3(x, shadow.HeightAt(place) - place.Y + Lift, z);
    }

    private Vector3 ToWorld(Vector3 point) => _middle + _length * (point.X - 0.5f) + _across * (point.Z - 0.5f) + new Vector3(0, point.Y, 0);

    /// <summary>Adds the triangles of a convex shape.</summary>
    private void AddAll(ReadOnlySpan<Vector3> shape)
    {
        for (int i = 2; i < shape.Length; i++)
            Add(shape[0], shape[i - 1], shape[i]);
    }

    private void Add(Vector3 a, Vector3 b, Vector3 c)
    {
        var corner = ToWorld(a);
        var (x, y) = (ToWorld(b) - corner, ToWorld(c) - corner);
        // A triangle has no depth, so the third axis has room for the places of its corners.
        var places = new Vector3(Pack(a), Pack(b), Pack(c));
        // Mirrored objects would need a draw call of their own.
        if (Vector3.Dot(Vector3.Cross(x, y), places) < 0)
            places = -places;
        var place = new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, places.X, places.Y, places.Z, 0, corner.X, corner.Y, corner.Z, 1);
        _triangles[_count++] = new Instance(place, Color.Black.WithAlpha(_alpha));
    }

    /// <summary>Both coordinates in one number, in steps of 1/1000. See contact.glsl.</summary>
    private static float Pack(Vector3 point) => MathF.Round(point.X * 1000) * 1024 + MathF.Round(point.Z * 1000);

    internal void Collect(DrawList list, Material material)
    {
        for (int i = 0; i < _count; i++)
            list.Add(_triangle.Uploaded, _triangle.Data.Part(0), material, _triangles[i]);
    }
}
