using System.Numerics;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Makes a ribbon that lies on the ground and glows, such as a stream of lava or a crack full of light.</summary>
internal static class LandVein
{
    /// <summary>How far the middle and the rims lie above the ground.</summary>
    private const float Rise = 0.1f, RimRise = 0.02f;

    /// <param name="cell">The width of the ground's cells. The ribbon needs shorter steps, or the ground would cover it.</param>
    internal static (Solid Solid, Vector2 Middle) Build(XElement element, LandShape shape, float cell)
    {
        var line = LandShape.Line(element);
        float width = element.Number("width", 1);
        string[] colors = (element.Text("color") ?? "#E8571E #FFD27A").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        Vector4 rim = Read(colors[0]), middle = Read(colors[^1]);
        var points = Spread(line, MathF.Min(cell / 2, 0.8f));
        // The vein ends in a curve, which needs more points than its straight parts.
        var (before, end) = (points[^2], points[^1]);
        points.RemoveAt(points.Count - 1);
        points.AddRange([Vector2.Lerp(before, end, 0.4f), Vector2.Lerp(before, end, 0.7f), Vector2.Lerp(before, end, 0.9f), end]);
        var solid = new Solid();
        for (int i = 0; i < points.Count; i++)
        {
            var along = Vector2.Normalize(points[Math.Min(i + 1, points.Count - 1)] - points[Math.Max(i - 1, 0)]);
            var across = new Vector2(along.Y, -along.X);
            // The ribbon is uneven. It begins in a point, and ends in a round tongue, like everything that flows slowly and cools.
            float share = (float)i / (points.Count - 1), half = width / 2 * (0.75f + 0.5f * Noise.Value(points[i] * 0.9f))
                * MathF.Min(1, share * 12 + 0.15f) * Tongue(Vector2.Distance(points[i], points[^1]) / width);
            for (int side = -2; side <= 2; side++)
            {
                var at = points[i] + across * (half * side / 2);
                float rise = side == 0 ? Rise : Math.Abs(side) == 1 ? Rise * 0.8f : RimRise;
                int corner = solid.Add(new Vector3(at.X, Height(at) + rise, at.Y), Vector3.UnitY, new Vector2(side / 4f + 0.5f, share));
                float toRim = Math.Abs(side) switch { 0 => 0, 1 => 0.45f, _ => 1 };
                solid.Corners[corner] = solid.Corners[corner] with { Paint = Vector4.Lerp(middle, rim, toRim) };
            }
            for (int strip = 0; strip < 4 && i > 0; strip++)
            {
                int here = i * 5 + strip;
                solid.Quad(here - 5, here - 4, here + 1, here);
            }
        }
        return (solid, line[line.Length / 2]);

        // How much wider the ribbon is, by the distance to its end in widths.
        static float Tongue(float toEnd) =>
            (1 + 0.7f * Maths.SmoothStep(0, 1, 1.6f - toEnd / 1.8f)) * MathF.Sqrt(1 - MathF.Pow(1 - Maths.Clamp01(toEnd / 0.9f), 2));

        // The land is a curve, but it is drawn in flat triangles. At the foot of a hill, these are higher than the curve and would cover the ribbon.
        float Height(Vector2 at)
        {
            Vector2 one = new(cell / 2, cell / 2), other = new(cell / 2, -cell / 2);
            return MathF.Max(shape.Height(at),
                (shape.Height(at + one) + shape.Height(at - one) + shape.Height(at + other) + shape.Height(at - other)) / 4);
        }

        static Vector4 Read(string name) => Color.TryParse(name, out var color) ? color
            : throw new FormatException($"\"{name}\" is no colour: write #RRGGBB or a name such as coral");
    }

    /// <summary>Points along a line, all with the same distance.</summary>
    private static List<Vector2> Spread(Vector2[] line, float step)
    {
        var points = new List<Vector2> { line[0] };
        float left = step;
        for (int i = 0; i + 1 < line.Length; i++)
        {
            var way = line[i + 1] - line[i];
            float length = way.Length(), at = 0;
            while (length - at >= left)
            {
                at += left;
                points.Add(line[i] + way * (at / length));
                left = step;
            }
            left -= length - at;
        }
        if (points.Count < 2)
            points.Add(line[^1]);
        return points;
    }
}
