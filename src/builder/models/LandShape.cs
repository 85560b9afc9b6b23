using System.Numerics;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Computes the height, slope and colour of a piece of land at any point, from its recipe.</summary>
internal sealed class LandShape
{
    private readonly List<Func<Vector2, float, float>> _steps = [];
    private readonly List<(Func<Vector2, float> Share, Vector4 Paint)> _paints = [];
    private readonly List<Func<Vector2, bool>> _clearings = [];
    private readonly float _seed;
    private readonly Vector4 _sand, _grass, _meadow, _rock;
    private readonly float _shore;

    internal LandShape(XElement land)
    {
        _seed = land.Whole("seed", 1) * 31.7f;
        _shore = land.Number("shore", 0.9f);
        _sand = land.Color("sand", Color.FromPacked(0xF4DFAEFF));
        _grass = land.Color("grass", Color.FromPacked(0x6CC07EFF));
        _meadow = land.Color("meadow", Color.FromPacked(0xA6D66BFF));
        _rock = land.Color("rock", Color.FromPacked(0xA49A95FF));
        float ground = land.Number("ground", -4);
        _steps.Add((_, _) => ground);
        foreach (var element in land.Elements())
            Read(element);
    }

    private void Read(XElement element)
    {
        var at = element.Numbers("at") is [var x, var z] ? new Vector2(x, z) : default;
        float radius = element.Number("radius", 10), height = element.Number("height", 1);
        switch (element.Name.LocalName)
        {
            case "Hill":
                float flat = element.Number("flat", 0), uneven = element.Number("uneven", 0.25f);
                var size = element.Numbers("size") is [var sx, var sz] ? new Vector2(sx, sz) : Vector2.One;
                _steps.Add((p, h) =>
                {
                    float waves = Noise.Layers(p / radius + new Vector2(_seed), 2) * 2 - 1;
                    return h + height * Fall(((p - at) / size).Length() / (radius * (1 + uneven * waves)), flat);
                });
                break;
            case "Noise":
                float grain = element.Number("size", 12);
                _steps.Add((p, h) => h + height * (Noise.Layers(p / grain + new Vector2(_seed * 2), 3) * 2 - 1) * Maths.Clamp01((h + 0.5f) / 1.5f));
                break;
            case "Flat":
                _steps.Add((p, h) => Maths.Lerp(h, height, Fall((p - at).Length() / radius, 0.6f)));
                _clearings.Add(p => (p - at).Length() < radius * 0.85f);
                break;
            case "Path":
                var points = element.FlatPoints("points").Select(p => new Vector3(p.X, 0, p.Y)).ToArray();
                if (points.Length < 2)
                    throw new FormatException("a path needs at least two points: x and z each");
                var line = Enumerable.Range(0, points.Length * 8 - 7).Select(i => Curves.Through(points, i / (points.Length * 8f - 8)))
                    .Select(p => new Vector2(p.X, p.Z)).ToArray();
                float width = element.Number("width", 1.6f);
                Vector4 paint = element.Color("color", Color.FromPacked(0xDDB98AFF));
                _paints.Add((p => Maths.Clamp01(1.35f - (DistanceTo(line, p) + (Noise.Value(p * 1.3f) - 0.5f) * 0.5f) / (width / 2)), paint));
                _clearings.Add(p => DistanceTo(line, p) < width * 0.6f);
                break;
            case "Scatter":
                break;
            default:
                throw new FormatException($"land is made of Hill, Noise, Flat, Path and Scatter, not of {element.Name.LocalName}");
        }
    }

    /// <summary>Falls smoothly from 1 in the middle to 0 at the rim.</summary>
    /// <param name="flat">The part of the distance over which the value stays 1.</param>
    private static float Fall(float distance, float flat) => 1 - Maths.SmoothStep(0, 1, (distance - flat) / (1 - flat));

    private static float DistanceTo(Vector2[] line, Vector2 from)
    {
        float nearest = float.PositiveInfinity;
        for (int i = 0; i + 1 < line.Length; i++)
        {
            var way = line[i + 1] - line[i];
            float share = Math.Clamp(Vector2.Dot(from - line[i], way) / MathF.Max(way.LengthSquared(), 1e-6f), 0, 1);
            nearest = MathF.Min(nearest, Vector2.Distance(from, line[i] + way * share));
        }
        return nearest;
    }

    internal float Height(Vector2 at)
    {
        float height = 0;
        foreach (var step in _steps)
            height = step(at, height);
        return height;
    }

    internal Vector3 Normal(Vector2 at)
    {
        const float e = 0.3f;
        return new Vector3(
            Height(at - new Vector2(e, 0)) - Height(at + new Vector2(e, 0)), 2 * e,
            Height(at - new Vector2(0, e)) - Height(at + new Vector2(0, e))).Normalized();
    }

    /// <summary>How much grass grows at a point, from 0 to 1.</summary>
    internal float Grass(Vector2 at, float height, Vector3 normal) =>
        Maths.Clamp01((height - _shore - (Noise.Value(at * 0.5f) - 0.5f) * 0.5f) / 0.35f) * Maths.Clamp01((normal.Y - 0.78f) / 0.08f);

    /// <summary>True on paths and levelled places, where nothing is scattered.</summary>
    internal bool IsKeptClear(Vector2 at) => _clearings.Exists(isInside => isInside(at));

    /// <summary>The shares of sand, grass, dirt and rock at a point, packed as one byte each.</summary>
    internal int Ground(Vector2 at)
    {
        float height = Height(at);
        var normal = Normal(at);
        float dirt = height > _shore * 0.4f ? _paints.Count == 0 ? 0 : _paints.Max(paint => paint.Share(at)) : 0;
        float grass = Grass(at, height, normal) * (1 - dirt), bare = (1 - grass) * (1 - dirt), sand = Maths.Clamp01((normal.Y - 0.7f) / 0.12f);
        return Byte(bare * sand) | Byte(grass) << 8 | Byte(dirt) << 16 | Byte(bare * (1 - sand)) << 24;

        static int Byte(float share) => (int)(Maths.Clamp01(share) * 255);
    }

    internal Vector4 Paint(Vector2 at, float height, Vector3 normal)
    {
        var grass = Vector4.Lerp(_grass, _meadow, Maths.SmoothStep(0, 1, Noise.Layers(at / 9 + new Vector2(_seed), 2) * 1.6f - 0.3f));
        var bare = Vector4.Lerp(_rock, _sand, Maths.Clamp01((normal.Y - 0.7f) / 0.12f));
        var paint = Vector4.Lerp(bare, grass, Grass(at, height, normal));
        foreach (var (share, color) in _paints)
            paint = Vector4.Lerp(paint, color, share(at) * (height > _shore * 0.4f ? 1 : 0));
        // The ground gets darker under water, and slightly uneven everywhere.
        float light = Maths.Lerp(0.62f, 1, Maths.InverseLerp(-2.5f, 0.25f, height)) * (0.95f + 0.1f * Noise.Value(at * 2.1f));
        return new Vector4(paint.X * light, paint.Y * light, paint.Z * light, 1);
    }
}
