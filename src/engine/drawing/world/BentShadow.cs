using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// A contact shadow on ground that isn't flat, such as stairs or the foot of a hill. It is a grid of small triangles, each on its own part of
/// the ground. They look like one shadow, because contact.glsl gets their places in the grid as colours.
/// </summary>
internal sealed class BentShadow
{
    /// <summary>From here on, nobody sees whether a shadow is bent.</summary>
    internal const float Farthest = 9;

    /// <summary>The distance of shadows from the ground.</summary>
    internal const float Lift = 0.03f;

    /// <summary>The cells of a side. Must match contact.glsl, which counts half cells.</summary>
    private const int Cells = 6;

    private static readonly Mesh _triangle = new(new MeshData
    {
        Positions = [Vector3.Zero, Vector3.UnitX, Vector3.UnitY],
        Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY],
        Uv = [Vector2.Zero, Vector2.UnitX, Vector2.UnitY],
        Indices = [0, 1, 2],
    });
    private static readonly Vector3[] _corners = new Vector3[(Cells + 1) * (Cells + 1)];

    private readonly Instance[] _triangles = new Instance[Cells * Cells * 8];
    private int _count;

    /// <param name="middle">The middle of the shadow.</param>
    /// <param name="length">One side of its square.</param>
    /// <param name="across">The other side.</param>
    internal void Lay(ContactShadow shadow, Vector3 middle, Vector3 length, Vector3 across, float alpha)
    {
        for (int i = 0; i < _corners.Length; i++)
        {
            var corner = Flat(i % (Cells + 1) * 2, i / (Cells + 1) * 2);
            _corners[i] = corner with { Y = shadow.HeightAt(corner) + Lift };
        }
        _count = 0;
        float steep = length.Length() / Cells;
        for (int row = 0; row < Cells; row++)
        {
            for (int column = 0; column < Cells; column++)
            {
                int at = row * (Cells + 1) + column;
                var (a, b, c, d) = (_corners[at], _corners[at + 1], _corners[at + Cells + 1], _corners[at + Cells + 2]);
                // Both are not a number if one of the corners has no ground.
                float low = MathF.Min(MathF.Min(a.Y, b.Y), MathF.Min(c.Y, d.Y)), high = MathF.Max(MathF.Max(a.Y, b.Y), MathF.Max(c.Y, d.Y));
                if (high - low <= steep)
                {
                    Add(a, b, c, d, column * 2, row * 2, 2, alpha);
                    continue;
                }
                // The edge of a step, a wall or a post is in this cell. So each quarter is level.
                var (x, y) = ((b - a) with { Y = 0 } / 2, (c - a) with { Y = 0 } / 2);
                AddLevel(a, a.Y, column * 2, row * 2);
                AddLevel(a + x, b.Y, column * 2 + 1, row * 2);
                AddLevel(a + y, c.Y, column * 2, row * 2 + 1);
                AddLevel(a + x + y, d.Y, column * 2 + 1, row * 2 + 1);

                void AddLevel(Vector3 corner, float height, int left, int bottom)
                {
                    // Quarters on the lower ground end in the step. On the upper one, they would hang over its edge, seen from the side.
                    corner.Y = MathF.Min(height, shadow.HeightAt(Flat(left + 0.5f, bottom + 0.5f)) + Lift);
                    if (!float.IsNaN(corner.Y))
                        Add(corner, corner + x, corner + y, corner + x + y, left, bottom, 1, alpha);
                }
            }
        }

        // A place of the grid, counted in half cells, as if the ground were flat.
        Vector3 Flat(float column, float row) => middle + length * (column / Cells / 2 - 0.5f) + across * (row / Cells / 2 - 0.5f);
    }

    /// <summary>Adds the two triangles of a cell.</summary>
    /// <param name="size">2 for a whole cell, 1 for a quarter.</param>
    private void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 d, int column, int row, int size, float alpha)
    {
        Add(a, b, c, new Color(column / 255f, row / 255f, size / 255f, alpha));
        Add(d, c, b, new Color((column + size) / 255f, (row + size) / 255f, (size + 2) / 255f, alpha));
    }

    private void Add(Vector3 corner, Vector3 right, Vector3 up, Color cell)
    {
        var (x, y) = (right - corner, up - corner);
        var place = new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, 0, 1, 0, 0, corner.X, corner.Y, corner.Z, 1);
        _triangles[_count++] = new Instance(place, cell);
    }

    internal void Collect(DrawList list, Material material)
    {
        for (int i = 0; i < _count; i++)
            list.Add(_triangle.Uploaded, _triangle.Data.Part(0), material, _triangles[i]);
    }
}
