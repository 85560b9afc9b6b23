using System.Numerics;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Makes the meshes of a piece of land, cut into square tiles, with small models scattered over it.
/// <code>
/// &lt;Land size="120" cells="80" tiles="4" seed="3"&gt;
///   &lt;Hill at="0 0" radius="45" height="6" flat="0.3" /&gt;  &lt;Noise size="14" height="0.6" /&gt;
///   &lt;Flat at="8 4" radius="7" height="2.2" /&gt;  &lt;Path points="0 -30  4 -10  8 2" width="1.8" /&gt;
///   &lt;Scatter file="tuft.model" count="400" on="grass" size="0.7 1.3" /&gt;
/// &lt;/Land&gt;
/// </code>
/// </summary>
internal static class LandRecipe
{
    /// <summary>Makes one mesh for each tile and material. In each tile the ground comes first.</summary>
    internal static List<(string Name, string Material, MeshData Mesh)> Build(XElement land, Func<string, XElement> open)
    {
        var shape = new LandShape(land);
        float size = land.Number("size", 100);
        int cells = land.Whole("cells", 64), tiles = land.Whole("tiles", 4);
        if (cells % tiles != 0)
            throw new FormatException($"{cells} cells cannot be cut into {tiles} tiles");
        var made = new List<(string, string, MeshData)>();
        var scattered = Scatter(land, shape, size, tiles, open);
        var grounds = new MeshData[tiles * tiles];
        Parallel.For(0, grounds.Length, i => grounds[i] = Ground(shape, size, cells, tiles, i % tiles, i / tiles));
        for (int i = 0; i < grounds.Length; i++)
        {
            if (grounds[i].Indices.Length > 0)
                made.Add(($"Ground {i % tiles} {i / tiles}", "Ground", grounds[i]));
            foreach (var (material, solid) in scattered[i])
                made.Add(($"{material} {i % tiles} {i / tiles}", material, ModelParts.ToMesh(solid)));
        }
        return made;
    }

    /// <summary>Makes the map of the ground's materials. Sounds and dust of footsteps depend on it.</summary>
    internal static TerrainMap Map(XElement land)
    {
        var shape = new LandShape(land);
        var map = new TerrainMap { Layers = ["sand", "grass", "dirt", "rock"], Size = land.Number("size", 100), Cells = land.Whole("cells", 64) * 2 };
        var shares = new int[map.Cells * map.Cells];
        Parallel.For(0, map.Cells, z =>
        {
            for (int x = 0; x < map.Cells; x++)
                shares[z * map.Cells + x] = shape.Ground((new Vector2(x + 0.5f, z + 0.5f) / map.Cells - new Vector2(0.5f)) * map.Size);
        });
        map.Shares = [.. shares];
        return map;
    }

    private static MeshData Ground(LandShape shape, float size, int cells, int tiles, int tileX, int tileZ)
    {
        int side = cells / tiles;
        float cell = size / cells;
        var mesh = new MeshData
        {
            Positions = new Vector3[(side + 1) * (side + 1)],
            Normals = new Vector3[(side + 1) * (side + 1)],
            Uv = new Vector2[(side + 1) * (side + 1)],
            Colors = new uint[(side + 1) * (side + 1)],
        };
        for (int z = 0; z <= side; z++)
        {
            for (int x = 0; x <= side; x++)
            {
                var at = new Vector2(tileX * side + x, tileZ * side + z) * cell - new Vector2(size / 2);
                float height = shape.Height(at);
                var normal = shape.Normal(at);
                int i = z * (side + 1) + x;
                mesh.Positions[i] = new Vector3(at.X, height, at.Y);
                mesh.Normals[i] = normal;
                mesh.Uv[i] = at / size + new Vector2(0.5f);
                mesh.Colors[i] = ((Color)shape.Paint(at, height, normal)).Packed;
            }
        }
        var triangles = new List<int>();
        for (int z = 0; z < side; z++)
        {
            for (int x = 0; x < side; x++)
            {
                int a = z * (side + 1) + x, b = a + side + 1;
                // Leave out the sea bed in deep water, which nobody sees.
                if (MathF.Max(mesh.Positions[a].Y, mesh.Positions[b + 1].Y) < -3.4f)
                    continue;
                // Cut the square along the diagonal with the smaller difference in height, so that ridges stay smooth.
                bool other = MathF.Abs(mesh.Positions[a].Y - mesh.Positions[b + 1].Y) > MathF.Abs(mesh.Positions[b].Y - mesh.Positions[a + 1].Y);
                triangles.AddRange(other ? [a, b, a + 1, a + 1, b, b + 1] : [a, b, b + 1, a, b + 1, a + 1]);
            }
        }
        mesh.Indices = [.. triangles];
        return mesh;
    }

    private static List<(string Material, Solid Solid)>[] Scatter(XElement land, LandShape shape, float size, int tiles, Func<string, XElement> open)
    {
        var made = new List<(string Material, Solid Solid)>[tiles * tiles];
        for (int i = 0; i < made.Length; i++)
            made[i] = [];
        foreach (var element in land.Elements("Scatter"))
        {
            string file = element.Text("file") ?? throw new FormatException("Scatter needs a file: the model that it spreads");
            var solids = ModelRecipe.Build(open(file), open).Solids;
            string on = element.Text("on") ?? "grass";
            var random = new Random(element.Whole("seed", file.Length * 7));
            float[] sizes = element.Numbers("size") is [var from, var to] ? [from, to] : [0.8f, 1.2f];
            float clumps = element.Number("clumps", 0);
            int left = element.Whole("count", 100);
            for (int tries = left * 20; left > 0 && tries > 0; tries--)
            {
                var at = new Vector2((float)random.NextDouble() - 0.5f, (float)random.NextDouble() - 0.5f) * size;
                float height = shape.Height(at);
                var normal = shape.Normal(at);
                float grass = shape.Grass(at, height, normal);
                bool fits = on switch
                {
                    "grass" => grass > 0.8f,
                    "sand" => grass < 0.2f && height > 0.25f && normal.Y > 0.9f,
                    "shallows" => height is < -0.2f and > -1.4f,
                    _ => throw new FormatException("things are scattered on grass, sand or shallows"),
                };
                if (!fits || shape.IsKeptClear(at) || clumps > 0 && Noise.Value(at * 0.16f + new Vector2(file.Length)) < clumps)
                    continue;
                left--;
                float scale = sizes[0] + (sizes[1] - sizes[0]) * (float)random.NextDouble();
                var place = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationY((float)random.NextDouble() * MathF.Tau)
                    * Matrix4x4.CreateTranslation(at.X, height - 0.02f, at.Y);
                int tile = Math.Clamp((int)((at.Y / size + 0.5f) * tiles), 0, tiles - 1) * tiles
                    + Math.Clamp((int)((at.X / size + 0.5f) * tiles), 0, tiles - 1);
                foreach (var (material, solid) in solids)
                {
                    int known = made[tile].FindIndex(part => part.Material == material);
                    if (known < 0)
                    {
                        known = made[tile].Count;
                        made[tile].Add((material, new Solid()));
                    }
                    made[tile][known].Solid.Append(solid, place);
                }
            }
        }
        return made;
    }
}
