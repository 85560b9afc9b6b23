/*
 * Samples the distance field at the nodes of a regular grid, where values below 0 count as inside.
 * AddPoint then gives each cell with corners on both sides one point, and Face joins the points of
 * four cells around each crossed grid edge. All points must exist before the first face, since
 * Face looks them up in cells. A node and the cell that starts there share one number, (z * ny +
 * y) * nx + x.
 */
using System.Numerics;

namespace Tamsel.Builder;

/// <summary>
/// Turns blended forms into triangles. It divides the space into cells, puts one point into each cell that the surface crosses,
/// and connects the points of neighbouring cells.
/// </summary>
internal static class SkinMesher
{
    internal static (List<Vector3> Points, List<int> Triangles) Mesh(SoftField field, Vector3 min, Vector3 max, float cell)
    {
        int nx = Count(max.X - min.X), ny = Count(max.Y - min.Y), nz = Count(max.Z - min.Z);
        // The product is taken as long, because it could overflow an int before the check.
        if ((long)nx * ny * nz > 12_000_000)
            throw new FormatException($"detail {cell} is too fine for a skin of this size: raise it");
        var values = new float[nx * ny * nz];
        // Each z writes its own range of values, so the threads need no lock.
        Parallel.For(0, nz, z =>
        {
            for (int y = 0; y < ny; y++)
            {
                for (int x = 0; x < nx; x++)
                    values[(z * ny + y) * nx + x] = field.Distance(min + new Vector3(x, y, z) * cell);
            }
        });

        var points = new List<Vector3>();
        var triangles = new List<int>();
        var cells = new Dictionary<int, int>();
        for (int z = 0; z < nz - 1; z++)
        {
            for (int y = 0; y < ny - 1; y++)
            {
                for (int x = 0; x < nx - 1; x++)
                    AddPoint(x, y, z);
            }
        }
        foreach (var (at, _) in cells)
        {
            int x = at % nx, y = at / nx % ny, z = at / (nx * ny);
            // Face looks at cells one step lower. From x = 0, that step would land at the end of
            // the row before.
            if (x == 0 || y == 0 || z == 0)
                continue;
            // Four cells share each edge. Where the surface crosses the edge, their points form a face.
            Face(at, 1, nx, nx * ny);
            // The axes rotate in order, so that u × v points along the edge each time and one
            // winding rule serves all three.
            Face(at, nx, nx * ny, 1);
            Face(at, nx * ny, 1, nx);
        }
        return (points, triangles);

        // Counts nodes, not cells: length 1 with cell 0.3 gives 4 cells and 5 nodes.
        int Count(float length) => (int)MathF.Ceiling(length / cell) + 1;

        void AddPoint(int x, int y, int z)
        {
            Span<int> corners = stackalloc int[8];
            int first = (z * ny + y) * nx + x;
            int inside = 0;
            for (int i = 0; i < 8; i++)
            {
                // The bits of i are the steps in x, y and z: corner 5 is one step on in x and z.
                corners[i] = first + (i & 1) + (i >> 1 & 1) * nx + (i >> 2) * nx * ny;
                if (values[corners[i]] < 0)
                    inside++;
            }
            if (inside is 0 or 8)
                return;
            var sum = Vector3.Zero;
            int crossings = 0;
            for (int a = 0; a < 8; a++)
            {
                for (int axis = 1; axis < 8; axis <<= 1)
                {
                    int b = a | axis;
                    // Skipping axes already set in a visits each of the 12 edges once. The signs
                    // differ after this test, so the division below cannot be by 0: -0.1 and 0.3
                    // give a share of 0.25.
                    if (b == a || values[corners[a]] < 0 == values[corners[b]] < 0)
                        continue;
                    float share = values[corners[a]] / (values[corners[a]] - values[corners[b]]);
                    sum += Vector3.Lerp(Corner(a), Corner(b), share);
                    crossings++;
                }
            }
            cells[first] = points.Count;
            points.Add(min + (new Vector3(x, y, z) + sum / crossings) * cell);

            static Vector3 Corner(int i) => new(i & 1, i >> 1 & 1, i >> 2);
        }

        void Face(int at, int along, int u, int v)
        {
            bool from = values[at] < 0;
            if (at + along >= values.Length || from == values[at + along] < 0)
                return;
            if (!cells.TryGetValue(at, out int a) || !cells.TryGetValue(at - u, out int b)
                || !cells.TryGetValue(at - u - v, out int c) || !cells.TryGetValue(at - v, out int d))
                return;
            // Turns the face so that its normal points from inside to outside.
            triangles.AddRange(from ? [a, b, c, a, c, d] : [a, c, b, a, d, c]);
        }
    }
}
