using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Makes the meshes of the ground from a grid of squares. Four squares become one where the ground between their corners is even and has one
/// colour.
/// </summary>
internal sealed class LandGround
{
    /// <summary>Further than this from the edge of the grass, in metres, the ground is only grass or only bare.</summary>
    private const float Clear = 0.8f;

    /// <summary>The greatest differences that nobody sees, between a corner and the middle of its neighbours.</summary>
    private const float SameEdge = 0.08f, SameNormal = 0.045f, SameColor = 0.05f;

    /// <summary>The sea bed below this height is left out. Nobody sees it.</summary>
    private const float Deep = -3.4f;

    private readonly Point[] _points;
    private readonly int _cells;
    private readonly float _even;

    private readonly record struct Point(Vector3 At, Vector3 Normal, GroundPaint Paint);

    /// <param name="shape">The land.</param>
    /// <param name="size">Its width in metres.</param>
    /// <param name="cells">The number of squares along each side.</param>
    /// <param name="even">How much the height of larger squares may differ, in metres. 0 keeps all squares small.</param>
    internal LandGround(LandShape shape, float size, int cells, float even)
    {
        (_cells, _even) = (cells, even);
        _points = new Point[(cells + 1) * (cells + 1)];
        Parallel.For(0, cells + 1, z =>
        {
            for (int x = 0; x <= cells; x++)
            {
                var at = new Vector2(x, z) * (size / cells) - new Vector2(size / 2);
                float height = shape.Height(at);
                var normal = shape.Normal(at);
                _points[z * (cells + 1) + x] = new Point(new Vector3(at.X, height, at.Y), normal, shape.Paint(at, height, normal));
            }
        });
    }

    /// <summary>Makes the mesh of one tile. It fits to its neighbours without gaps.</summary>
    internal MeshData Tile(int side, int tileX, int tileZ)
    {
        var triangles = new List<int>();
        for (int z = tileZ * side; z < (tileZ + 1) * side; z++)
        {
            for (int x = tileX * side; x < (tileX + 1) * side; x++)
            {
                if (!IsLarge(x, z))
                    AddSmall(x, z, triangles);
                else if (x % 2 == 0 && z % 2 == 0)
                    AddLarge(x, z, triangles);
            }
        }
        int[] used = [.. triangles.Distinct().Order()];
        var places = new Dictionary<int, int>();
        foreach (int point in used)
            places[point] = places.Count;
        // The shader "Tamsel/Ground" gets the colour of the bare ground and the edge of the grass in place of texture coordinates.
        return new MeshData
        {
            Positions = [.. used.Select(i => _points[i].At)],
            Normals = [.. used.Select(i => _points[i].Normal)],
            Uv = [.. used.Select(i => new Vector2(_points[i].Paint.Bare.X, _points[i].Paint.Bare.Y))],
            Uv2 = [.. used.Select(i => new Vector2(_points[i].Paint.Bare.Z, _points[i].Paint.Edge))],
            Colors = [.. used.Select(i => ((Color)new Vector4(_points[i].Paint.Turf, 1)).Packed)],
            Indices = [.. triangles.Select(i => places[i])],
        };
    }

    private int Index(int x, int z) => z * (_cells + 1) + x;

    private float Height(int x, int z) => _points[Index(x, z)].At.Y;

    /// <summary>True if the square at a place is part of a larger one, which consists of four.</summary>
    private bool IsLarge(int x, int z)
    {
        if (_even <= 0)
            return false;
        (x, z) = (x / 2 * 2, z / 2 * 2);
        if (x < 0 || z < 0 || x + 2 > _cells || z + 2 > _cells)
            return false;
        return IsBetween(x + 1, z, x, z, x + 2, z) && IsBetween(x + 1, z + 2, x, z + 2, x + 2, z + 2)
            && IsBetween(x, z + 1, x, z, x, z + 2) && IsBetween(x + 2, z + 1, x + 2, z, x + 2, z + 2)
            && IsBetween(x + 1, z + 1, x, z, x + 2, z + 2) && IsBetween(x + 1, z + 1, x + 2, z, x, z + 2);
    }

    /// <summary>True if one can't see whether the ground has a point there, or a straight line between two others.</summary>
    private bool IsBetween(int x, int z, int fromX, int fromZ, int toX, int toZ)
    {
        Point point = _points[Index(x, z)], from = _points[Index(fromX, fromZ)], to = _points[Index(toX, toZ)];
        if (MathF.Abs(point.At.Y - (from.At.Y + to.At.Y) / 2) > _even
            || Vector3.Distance(point.Normal, (from.Normal + to.Normal) / 2) > SameNormal)
            return false;
        float least = MathF.Min(point.Paint.Edge, MathF.Min(from.Paint.Edge, to.Paint.Edge));
        float most = MathF.Max(point.Paint.Edge, MathF.Max(from.Paint.Edge, to.Paint.Edge));
        bool hasTurf = most > -Clear, isBare = least < Clear;
        return !(hasTurf && isBare && MathF.Abs(point.Paint.Edge - (from.Paint.Edge + to.Paint.Edge) / 2) > SameEdge)
            && !(hasTurf && Vector3.Distance(point.Paint.Turf, (from.Paint.Turf + to.Paint.Turf) / 2) > SameColor)
            && !(isBare && Vector3.Distance(point.Paint.Bare, (from.Paint.Bare + to.Paint.Bare) / 2) > SameColor);
    }

    private void AddSmall(int x, int z, List<int> triangles)
    {
        if (MathF.Max(Height(x, z), Height(x + 1, z + 1)) < Deep)
            return;
        AddSquare(Index(x, z), Index(x, z + 1), Index(x + 1, z + 1), Index(x + 1, z), triangles);
    }

    /// <summary>Cuts a square along the diagonal with the smaller difference in height, so that ridges stay smooth.</summary>
    private void AddSquare(int a, int b, int c, int d, List<int> triangles)
    {
        bool other = MathF.Abs(_points[a].At.Y - _points[c].At.Y) > MathF.Abs(_points[b].At.Y - _points[d].At.Y);
        triangles.AddRange(other ? [a, b, d, d, b, c] : [a, b, c, a, c, d]);
    }

    private void AddLarge(int x, int z, List<int> triangles)
    {
        if (MathF.Max(Height(x, z), Height(x + 2, z + 2)) < Deep)
            return;
        // Where small squares follow, their corner in the middle of the side must belong to this square too.
        var around = new List<int>();
        int middle = -1;
        AddSide(Index(x, z), Index(x, z + 1), !IsSmall(x - 1, z));
        AddSide(Index(x, z + 2), Index(x + 1, z + 2), !IsSmall(x, z + 2));
        AddSide(Index(x + 2, z + 2), Index(x + 2, z + 1), !IsSmall(x + 2, z));
        AddSide(Index(x + 2, z), Index(x + 1, z), !IsSmall(x, z - 1));
        if (middle < 0)
        {
            AddSquare(around[0], around[1], around[2], around[3], triangles);
            return;
        }
        for (int i = 1; i + 1 < around.Count; i++)
            triangles.AddRange([around[middle], around[(middle + i) % around.Count], around[(middle + i + 1) % around.Count]]);

        void AddSide(int corner, int half, bool isStraight)
        {
            around.Add(corner);
            if (isStraight)
                return;
            middle = around.Count;
            around.Add(half);
        }
    }

    private bool IsSmall(int x, int z) => x >= 0 && z >= 0 && x < _cells && z < _cells && !IsLarge(x, z);
}
