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
///   &lt;Stream points="20 30  4 8  -20 4" width="4" depth="1" bank="2.5" /&gt;  &lt;Tint at="3 3" radius="6" color="#7B8A4E" /&gt;
///   &lt;Scatter file="tuft.model" count="400" on="grass" size="0.7 1.3" /&gt;
///   &lt;Patch file="flower.model" places="2 3  8 -4" radius="2" count="30" /&gt;
///   &lt;Vein points="0 0  4 6" width="0.8" color="#E8571E #FFD27A" /&gt;
/// &lt;/Land&gt;
/// </code>
/// With even="0.04", squares of the ground become larger where that changes its height by less than this, in metres.
/// A stream is as high as the sea. Nothing is scattered on a flat place unless it is grown="true". A tint colours the grass around a
/// place. A patch stands around each of its places. A vein is a ribbon that glows on the ground; its second colour is that of its middle.
/// Bare at="3 3" radius="2" removes what is scattered around a place, and leaves everything else where it is.
/// </summary>
internal static class LandRecipe
{
    /// <summary>The distance up to which grass and flowers are drawn. Farther away they are hardly larger than a pixel.</summary>
    internal const float FarthestGrass = 45;

    /// <summary>
    /// Grass and flowers are cut into tiles of about this size. Cameras leave out whole tiles only, and the many corners of grass take
    /// more time than anything else in a land.
    /// </summary>
    private const float GrassTile = 13;

    /// <summary>Makes one mesh for each tile and material. The ground comes first.</summary>
    internal static List<(string Name, string Material, MeshData Mesh)> Build(XElement land, Func<string, XElement> open)
    {
        var shape = new LandShape(land);
        float size = land.Number("size", 100);
        int cells = land.Whole("cells", 64), tiles = land.Whole("tiles", 4);
        if (cells % tiles != 0)
            throw new FormatException($"{cells} cells cannot be cut into {tiles} tiles");
        var made = new List<(string, string, MeshData)>();
        int grassTiles = Math.Max(1, (int)(size / GrassTile));
        var scattered = Scatter(land, shape, size, grassTiles, open);
        var grounds = new MeshData[tiles * tiles];
        var ground = new LandGround(shape, size, cells, land.Number("even", 0));
        Parallel.For(0, grounds.Length, i => grounds[i] = ground.Tile(cells / tiles, i % tiles, i / tiles));
        for (int i = 0; i < grounds.Length; i++)
        {
            if (grounds[i].Indices.Length > 0)
                made.Add(($"Ground {i % tiles} {i / tiles}", "Ground", grounds[i]));
        }
        for (int i = 0; i < scattered.Length; i++)
        {
            foreach (var (material, solid) in scattered[i])
                made.Add(($"{material} {i % grassTiles} {i / grassTiles}", material, ModelParts.ToMesh(solid)));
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

    private static List<(string Material, Solid Solid)>[] Scatter(XElement land, LandShape shape, float size, int tiles, Func<string, XElement> open)
    {
        var made = new List<(string Material, Solid Solid)>[tiles * tiles];
        for (int i = 0; i < made.Length; i++)
            made[i] = [];
        foreach (var element in land.Elements())
        {
            switch (element.Name.LocalName)
            {
                case "Scatter":
                    Scatter(element);
                    break;
                case "Patch":
                    Patch(element);
                    break;
                case "Vein":
                    var ribbon = LandVein.Build(element, shape, size / land.Whole("cells", 64));
                    Put([("Vein", ribbon.Solid)], ribbon.Middle, Matrix4x4.Identity);
                    break;
            }
        }
        return made;

        void Scatter(XElement element)
        {
            var (solids, random, sizes) = Read(element);
            string on = element.Text("on") ?? "grass";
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
                    _ => throw new RecipeException(element, "things are scattered on grass, sand or shallows"),
                };
                if (!fits || shape.IsKeptClear(at) || clumps > 0 && Noise.Value(at * 0.16f + new Vector2(element.Text("file")!.Length)) < clumps)
                    continue;
                left--;
                Stand(solids, at, height, random, sizes);
            }
        }

        void Patch(XElement element)
        {
            var (solids, random, sizes) = Read(element);
            float radius = element.Number("radius", 2);
            int count = element.Whole("count", 30);
            foreach (var place in element.FlatPoints("places"))
            {
                for (int i = 0; i < count; i++)
                {
                    // Things stand closer together in the middle of the patch.
                    float turn = (float)random.NextDouble() * MathF.Tau, away = MathF.Pow((float)random.NextDouble(), 0.7f) * radius;
                    var at = place + new Vector2(MathF.Cos(turn), MathF.Sin(turn)) * away;
                    float height = shape.Height(at);
                    if (radius > 0 && (shape.Grass(at, height, shape.Normal(at)) < 0.8f || shape.IsKeptClear(at)))
                        continue;
                    Stand(solids, at, height, random, sizes);
                }
            }
        }

        (List<(string Material, Solid Solid)> Solids, Random Random, float[] Sizes) Read(XElement element)
        {
            string file = element.Text("file")
                ?? throw new RecipeException(element, $"{element.Name.LocalName} needs a file: the model that it spreads");
            float[] sizes = element.Numbers("size") is [var from, var to] ? [from, to] : [0.8f, 1.2f];
            return (ModelRecipe.Build(open(file), open).Solids, new Random(element.Whole("seed", file.Length * 7)), sizes);
        }

        void Stand(List<(string Material, Solid Solid)> solids, Vector2 at, float height, Random random, float[] sizes)
        {
            float scale = sizes[0] + (sizes[1] - sizes[0]) * (float)random.NextDouble(), turn = (float)random.NextDouble() * MathF.Tau;
            if (!shape.IsBare(at))
            {
                Put(solids, at, Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationY(turn)
                    * Matrix4x4.CreateTranslation(at.X, height - 0.02f, at.Y));
            }
        }

        // Adds copies of solids to the tile at a place.
        void Put(List<(string Material, Solid Solid)> solids, Vector2 at, Matrix4x4 place)
        {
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
}
