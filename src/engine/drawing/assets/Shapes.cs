/*
 * Builds three unit-sized meshes centred on the origin: a cube, a sphere of diameter 1 and a
 * square that faces negative Z. Each is made when its property is first read, and later reads
 * return the same mesh, so a change to it shows everywhere it is used. The cube and the quad get
 * their sides from Face, while the sphere computes its own grid.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Simple shapes, created on first use.</summary>
internal static class Shapes
{
    private static readonly Lazy<Mesh> _cube = new(MakeCube), _sphere = new(MakeSphere), _quad = new(MakeQuad);

    internal static Mesh Cube => _cube.Value;
    internal static Mesh Sphere => _sphere.Value;
    internal static Mesh Quad => _quad.Value;

    private static Mesh MakeCube()
    {
        // Each side has its own 4 vertices, because a corner needs a different normal on each of
        // its three sides.
        var data = new MeshData { Positions = new Vector3[24], Normals = new Vector3[24], Uv = new Vector2[24], Indices = new int[36] };
        ReadOnlySpan<Vector3> sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ];
        for (int side = 0; side < 6; side++)
        {
            var normal = sides[side];
            // Up must not be parallel to the normal, or the cross product below is zero and the
            // side collapses to a line.
            var up = normal.Y == 0 ? Vector3.UnitY : Vector3.UnitZ;
            Face(data, side * 4, side * 6, normal / 2, Vector3.Cross(up, -normal) / 2, up / 2, normal);
        }
        return new Mesh(data) { Name = "Cube" };
    }

    private static Mesh MakeQuad()
    {
        var data = new MeshData { Positions = new Vector3[4], Normals = new Vector3[4], Uv = new Vector2[4], Indices = new int[6] };
        Face(data, 0, 0, Vector3.Zero, Vector3.UnitX / 2, Vector3.UnitY / 2, -Vector3.UnitZ);
        return new Mesh(data) { Name = "Quad" };
    }

    /// <summary>
    /// Right and up are half edges, so the side reaches from center - right - up to center + right
    /// + up.
    /// </summary>
    private static void Face(MeshData data, int vertex, int index, Vector3 center, Vector3 right, Vector3 up, Vector3 normal)
    {
        for (int i = 0; i < 4; i++)
        {
            // The corners in clockwise order, starting at the lower left.
            float x = i is 0 or 1 ? -1 : 1, y = i is 0 or 3 ? -1 : 1;
            data.Positions[vertex + i] = center + right * x + up * y;
            data.Normals[vertex + i] = normal;
            data.Uv[vertex + i] = new Vector2(x, y) / 2 + new Vector2(0.5f);
        }
        // Both triangles keep the clockwise order, which GpuState treats as the front.
        ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
        for (int i = 0; i < 6; i++)
            data.Indices[index + i] = vertex + corners[i];
    }

    private static Mesh MakeSphere()
    {
        const int around = 24, down = 14;
        var positions = new List<Vector3>();
        var uv = new List<Vector2>();
        var indices = new List<int>();
        for (int row = 0; row <= down; row++)
        {
            // The last column repeats the positions of the first with u = 1 instead of 0, so the
            // texture doesn't run backwards across the seam.
            for (int column = 0; column <= around; column++)
            {
                float height = row * MathF.PI / down, turn = column * MathF.Tau / around;
                positions.Add(new Vector3(MathF.Sin(height) * MathF.Sin(turn), -MathF.Cos(height), MathF.Sin(height) * -MathF.Cos(turn)) / 2);
                uv.Add(new Vector2((float)column / around, (float)row / down));
                if (row == down || column == around)
                    continue;
                // Rows hold 25 vertices, so row 2, column 3 is vertex 53, and the one above it is
                // 78.
                int corner = row * (around + 1) + column;
                // At the poles a whole row shares one point, so one triangle of each cell would
                // have no area and is left out.
                if (row > 0)
                    indices.AddRange([corner, corner + around + 1, corner + 1]);
                if (row < down - 1)
                    indices.AddRange([corner + 1, corner + around + 1, corner + around + 2]);
            }
        }
        return new Mesh(new MeshData
        {
            Positions = [.. positions],
            Normals = [.. positions.Select(position => position * 2)],
            Uv = [.. uv],
            Indices = [.. indices],
        })
        { Name = "Sphere" };
    }
}
