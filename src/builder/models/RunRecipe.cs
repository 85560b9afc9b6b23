using System.Numerics;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Makes the snow of a sled run that leads down a valley, with small models on both sides.
/// <code>
/// &lt;Run points="0 0  10 60  -8 130" slopes="0 0.05  20 0.25  120 0" width="9" seed="3" material="a/path"&gt;
///   &lt;Jump at="80" height="1.2" length="9" /&gt;
///   &lt;Beside file="fir.model" count="300" from="10" to="45" size="0.8 1.6" trunk="0.35" /&gt;
///   &lt;Row file="lamp.model" every="30" side="7" /&gt;
/// &lt;/Run&gt;
/// </code>
/// The points are those of its middle, x and z. The slopes are pairs too: a distance from the start, and how far the run falls there on
/// each metre. A jump ends at its place. The models of a row stand alternately left and right, and face the run. In a scene with a run,
/// <c>position="-2 ~ 80"</c> is 80 m from the start and 2 m left of the middle. <c>rotation="~"</c> looks down the run there, and
/// <c>rotation="~90"</c> to the right of that.
/// </summary>
internal static class RunRecipe
{
    /// <summary>Metres between two rows of the snow, and the number of rows in one mesh.</summary>
    private const float RowLength = 1.5f;
    private const int RowsPerTile = 28;

    /// <summary>Snow farther away than this is not solid: no sled gets there.</summary>
    private const float SolidWidth = 40;

    /// <summary>The distances of the snow's corners from the middle.</summary>
    private static readonly float[] _columns = Mirror([0, 1.1f, 2.2f, 3.3f, 4.2f, 4.9f, 5.6f, 6.3f, 7, 8.2f, 10, 13, 17, 23, 31, 42, 58, 80]);

    private static readonly Vector4 _track = Rgb(0xC3DAF4), _groove = Rgb(0x9CBFE8);
    private static readonly Vector4 _bank = Rgb(0xF8FBFF), _slope = Rgb(0xE9EFFB), _steep = Rgb(0xAEB9DC);

    private static float[] Mirror(float[] half) => [.. half.Skip(1).Reverse().Select(static value => -value), .. half];

    private static Vector4 Rgb(uint color) => Color.FromPacked(color << 8 | 0xFF);

    internal static List<ModelPiece> Build(XElement run, Func<string, XElement> open)
    {
        var shape = new RunShape(run);
        int rows = (int)((shape.Last.Y - shape.First.Y) / RowLength), tiles = (rows + RowsPerTile - 1) / RowsPerTile;
        var corners = new (Vector3 At, Vector3 Normal, uint Color)[rows + 1, _columns.Length];
        Parallel.For(0, rows + 1, row =>
        {
            float z = shape.First.Y + row * RowLength;
            var (middle, stretch) = shape.Across(z);
            for (int column = 0; column < _columns.Length; column++)
            {
                var at = new Vector2(middle + _columns[column] * stretch, z);
                var normal = shape.Normal(at);
                corners[row, column] = (new Vector3(at.X, shape.Height(at), z), normal, Paint(shape, at, normal));
            }
        });
        var pieces = new List<ModelPiece>();
        string material = ModelPieces.Full(run.Text("material") ?? "World");
        for (int tile = 0; tile < tiles; tile++)
        {
            int first = tile * RowsPerTile;
            pieces.Add(new ModelPiece($"Snow {tile}", material,
                Sheet(corners, first, Math.Min(rows, first + RowsPerTile), 0, _columns.Length - 1), false, false, false));
        }
        // One solid mesh for all of it. Sleds would stumble over the seams between several ones.
        int edge = Array.FindIndex(_columns, static column => column >= -SolidWidth);
        pieces.Add(Solid("Ground", Sheet(corners, 0, rows, edge, _columns.Length - 1 - edge)));
        AddBeside(run, shape, tiles, open, pieces);
        return pieces;
    }

    private static ModelPiece Solid(string name, MeshData mesh) => new(name, "", mesh, false, true, false) { IsHidden = true };

    private static uint Paint(RunShape shape, Vector2 at, Vector3 normal)
    {
        var (along, side) = shape.Find(at);
        float away = MathF.Abs(side) - shape.HalfWidth;
        // Sleds have left grooves. Seen from the sled, they show how fast it goes.
        float groove = Maths.Clamp01(Noise.Layers(new Vector2(side * 1.1f, along * 0.16f), 2) * 2.4f - 0.8f);
        var paint = Vector4.Lerp(Vector4.Lerp(_track, _groove, groove), _bank, Maths.SmoothStep(0, 1, (away + 0.6f) / 1.4f));
        paint = Vector4.Lerp(paint, _slope, Maths.Clamp01((away - 3) / 8));
        paint = Vector4.Lerp(paint, _steep, Maths.Clamp01((0.86f - normal.Y) * 4));
        paint *= 0.96f + 0.06f * Noise.Value(at * 0.8f);
        return ((Color)(paint with { W = 1 })).Packed;
    }

    private static MeshData Sheet((Vector3 At, Vector3 Normal, uint Color)[,] corners, int firstRow, int lastRow, int firstColumn, int lastColumn)
    {
        int width = lastColumn - firstColumn + 1, count = (lastRow - firstRow + 1) * width;
        var mesh = new MeshData { Positions = new Vector3[count], Normals = new Vector3[count], Colors = new uint[count], Uv = new Vector2[count] };
        var triangles = new List<int>();
        for (int i = 0; i < count; i++)
        {
            int row = firstRow + i / width, column = firstColumn + i % width;
            (mesh.Positions[i], mesh.Normals[i], mesh.Colors[i]) = corners[row, column];
            mesh.Uv[i] = new Vector2(_columns[column], row * RowLength);
            if (row < lastRow && column < lastColumn)
                triangles.AddRange([i, i + width, i + width + 1, i, i + width + 1, i + 1]);
        }
        mesh.Indices = [.. triangles];
        return mesh;
    }

    /// <summary>Puts models on both sides of the run. Trunks near the run are solid.</summary>
    private static void AddBeside(XElement run, RunShape shape, int tiles, Func<string, XElement> open, List<ModelPiece> pieces)
    {
        var made = new SortedDictionary<string, Solid>(StringComparer.Ordinal);
        var trunks = new Solid();
        float length = RowsPerTile * RowLength;
        foreach (var element in run.Elements("Beside"))
        {
            var solids = Read(element);
            float[] sizes = element.Numbers("size") is [var least, var most] ? [least, most] : [0.8f, 1.2f];
            float from = element.Number("from", 10), to = element.Number("to", 40), trunk = element.Number("trunk", 0);
            var random = new Random(element.Whole("seed", solids[0].Solid.Corners.Count));
            for (int left = element.Whole("count", 100); left > 0; left--)
            {
                // More of them stand near the run, where they rush by.
                float away = from + (to - from) * MathF.Pow((float)random.NextDouble(), 1.6f), side = random.Next(2) == 0 ? -away : away;
                var at = shape.PointAt(new Vector2(side, (float)random.NextDouble() * shape.Length));
                float scale = Maths.Lerp(sizes[0], sizes[1], (float)random.NextDouble()), turn = (float)random.NextDouble() * MathF.Tau;
                // In narrow bends, a place far on one side can lie on another part of the run.
                if (MathF.Abs(shape.Find(new Vector2(at.X, at.Z)).Side) < from - 1)
                    continue;
                var place = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationY(turn) * Matrix4x4.CreateTranslation(at - Vector3.UnitY * 0.1f);
                Put(solids, at.Z, place);
                if (trunk > 0 && away < SolidWidth / 2)
                    trunks.Append(Forms.Turned([new(trunk, -0.5f), new(trunk * 0.8f, 3), new(0, 3.2f)], 6), place);
            }
        }
        foreach (var element in run.Elements("Row"))
        {
            var solids = Read(element);
            float every = element.Number("every", 30), side = element.Number("side", 7);
            for (float along = element.Number("from", every); along < element.Number("to", shape.Length); along += every, side = -side)
            {
                var at = shape.PointAt(new Vector2(side, along));
                float turn = (shape.DirectionAt(new Vector2(side, along)) - 90 * MathF.Sign(side)) * Maths.ToRadians;
                Put(solids, at.Z, Matrix4x4.CreateRotationY(turn) * Matrix4x4.CreateTranslation(at));
            }
        }
        foreach (var (name, solid) in made)
            pieces.Add(new ModelPiece(name, ModelPieces.Full(name[..name.LastIndexOf(' ')]), ModelParts.ToMesh(solid), false, false, false));
        if (trunks.Triangles.Count > 0)
            pieces.Add(Solid("Trunks", ModelParts.ToMesh(trunks)));

        List<(string Material, Solid Solid)> Read(XElement element)
        {
            string file = element.Text("file") ?? throw new RecipeException(element, $"{element.Name.LocalName} needs a file: its model");
            return ModelRecipe.Build(open(file), open).Solids;
        }

        // Adds copies of solids to the tile at a depth of the land.
        void Put(List<(string Material, Solid Solid)> solids, float z, in Matrix4x4 place)
        {
            int tile = Math.Clamp((int)((z - shape.First.Y) / length), 0, tiles - 1);
            foreach (var (material, solid) in solids)
            {
                string name = $"{material} {tile:00}";
                if (!made.TryGetValue(name, out var whole))
                    made[name] = whole = new Solid();
                whole.Append(solid, place);
            }
        }
    }
}
