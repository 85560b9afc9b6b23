using System.Numerics;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>What one point of the ground looks like.</summary>
/// <param name="Turf">The colour of the grass.</param>
/// <param name="Bare">The colour of the path, sand or rock below the grass.</param>
/// <param name="Edge">The distance to the edge of the grass in metres. Negative on bare ground.</param>
internal readonly record struct GroundPaint(Vector3 Turf, Vector3 Bare, float Edge);

/// <summary>Computes the height, slope and colours of a piece of land at any point, from its recipe.</summary>
internal sealed class LandShape : IGround
{
    /// <summary>The largest distance to the edge of the grass. Points farther away have this distance, too.</summary>
    private const float FarthestEdge = 4;

    /// <summary>Up to this distance from a path, the ground below the grass has the colour of the path.</summary>
    private const float PathColorReach = 1.4f;

    /// <summary>The width of the sand beside streams.</summary>
    private const float StreamBeach = 0.8f;

    private readonly List<Func<Vector2, float, float>> _steps = [];

    /// <summary>Streams are cut into the land after all other steps.</summary>
    private readonly List<(Func<Vector2, float, float> Cut, Func<Vector2, float> Distance)> _streams = [];
    private readonly List<(Func<Vector2, float> Edge, Vector3 Color)> _paths = [];
    private readonly List<(Func<Vector2, float> Share, Vector3 Color)> _tints = [];
    private readonly List<Func<Vector2, bool>> _clearings = [];
    private readonly List<(Vector2 Middle, float Radius)> _barePlaces = [];
    private readonly float _seed;
    private readonly Vector3 _sand, _grass, _meadow, _rock;
    private readonly float _shore;

    internal LandShape(XElement land)
    {
        _seed = land.Whole("seed", 1) * 31.7f;
        _shore = land.Number("shore", 0.9f);
        _sand = Rgb(land.Color("sand", Color.FromPacked(0xF4DFAEFF)));
        _grass = Rgb(land.Color("grass", Color.FromPacked(0x6CC07EFF)));
        _meadow = Rgb(land.Color("meadow", Color.FromPacked(0xA6D66BFF)));
        _rock = Rgb(land.Color("rock", Color.FromPacked(0xA49A95FF)));
        float ground = land.Number("ground", -4);
        _steps.Add((_, _) => ground);
        foreach (var element in land.Elements())
            Read(element);
    }

    private static Vector3 Rgb(Color color) => new(color.R, color.G, color.B);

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
                if (!element.Flag("grown"))
                    _clearings.Add(p => (p - at).Length() < radius * 0.85f);
                break;
            case "Tint":
                _tints.Add((p => Fall((p - at).Length() / (radius * (0.7f + 0.6f * Noise.Value(p * 0.3f))), 0.5f),
                    Rgb(element.Color("color", Color.FromPacked(0x7B8A4EFF)))));
                break;
            case "Path":
                ReadPath(element);
                break;
            case "Stream":
                ReadStream(element);
                break;
            case "Bare":
                _barePlaces.Add((at, radius));
                break;
            case "Scatter" or "Patch" or "Vein":
                break;
            default:
                throw new RecipeException(element, "land is made of Hill, Noise, Flat, Tint, Path, Stream, Vein, Scatter, Patch and Bare, "
                    + $"not of {element.Name.LocalName}");
        }
    }

    private void ReadPath(XElement element)
    {
        var line = Line(element);
        float half = element.Number("width", 1.6f) / 2;
        // Between the vertices of the ground, a narrow path would almost close. So it is drawn a little wider.
        float drawnHalf = half + MathF.Max(1.3f - half, 0) * 0.65f;
        _paths.Add((p => DistanceTo(line, p) - drawnHalf, Rgb(element.Color("color", Color.FromPacked(0xDDB98AFF)))));
        _clearings.Add(p => DistanceTo(line, p) < half + 0.3f);
    }

    /// <summary>Adds a stream. Its bed lies below sea level, so that sea and streams share one surface of water.</summary>
    private void ReadStream(XElement element)
    {
        var line = Line(element);
        float half = element.Number("width", 4) / 2, depth = element.Number("depth", 1), bank = element.Number("bank", 2.5f);
        _streams.Add((Cut, p => DistanceTo(line, p) - half));
        _clearings.Add(p => DistanceTo(line, p) < half + 0.4f);

        // Steeper at the water than at the top. So the shore is narrow, and everybody can still climb out.
        static float Rise(float share) => share * (1.6f - 0.6f * share);

        float Cut(Vector2 at, float height)
        {
            float distance = DistanceTo(line, at);
            if (distance >= half + bank)
                return height;
            float share = distance / half;
            return distance < half ? MathF.Min(height, depth * (share * share - 1))
                : height <= 0 ? height : height * Rise((distance - half) / bank);
        }
    }

    /// <summary>The smooth line through the points of an element.</summary>
    internal static Vector2[] Line(XElement element)
    {
        var points = element.FlatPoints("points").Select(p => new Vector3(p.X, 0, p.Y)).ToArray();
        if (points.Length < 2)
            throw new RecipeException(element, $"{element.Name.LocalName} needs at least two points: x and z each");
        return [.. Enumerable.Range(0, points.Length * 8 - 7).Select(i => Curves.Through(points, i / (points.Length * 8f - 8)))
            .Select(p => new Vector2(p.X, p.Z))];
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
            nearest = MathF.Min(nearest, Vector2.DistanceSquared(from, line[i] + way * share));
        }
        return MathF.Sqrt(nearest);
    }

    public Vector3 PointAt(Vector2 place, Vector3 origin = default) =>
        new(place.X, Height(place + new Vector2(origin.X, origin.Z)) - origin.Y, place.Y);

    public float DirectionAt(Vector2 place) => 0;

    internal float Height(Vector2 at)
    {
        float height = DryHeight(at);
        foreach (var (cut, _) in _streams)
            height = cut(at, height);
        return height;
    }

    /// <summary>The height without streams.</summary>
    private float DryHeight(Vector2 at)
    {
        float height = 0;
        foreach (var step in _steps)
            height = step(at, height);
        return height;
    }

    internal Vector3 Normal(Vector2 at) => Normal(at, Height);

    private static Vector3 Normal(Vector2 at, Func<Vector2, float> heightAt)
    {
        const float e = 0.3f;
        return new Vector3(
            heightAt(at - new Vector2(e, 0)) - heightAt(at + new Vector2(e, 0)), 2 * e,
            heightAt(at - new Vector2(0, e)) - heightAt(at + new Vector2(0, e))).Normalized();
    }

    /// <summary>How much grass grows at a point, from 0 to 1.</summary>
    internal float Grass(Vector2 at, float height, Vector3 normal) => Maths.Clamp01(Edge(at, height, normal) / 0.4f + 0.5f);

    /// <summary>The distance to the edge of the grass in metres. Negative on paths, on beaches, beside streams and on steep rock.</summary>
    private float Edge(Vector2 at, float height, Vector3 normal)
    {
        float edge = (normal.Y - 0.8f) * 14;
        if (_streams.Count > 0)
            (height, normal) = (DryHeight(at), Normal(at, DryHeight));
        // The height and the slope tell how far away the upper end of the beach is.
        float slope = MathF.Sqrt(MathF.Max(1 - normal.Y * normal.Y, 0)) / normal.Y;
        edge = MathF.Min(edge, (height - _shore) / MathF.Max(slope, 0.08f));
        foreach (var (_, distance) in _streams)
            edge = MathF.Min(edge, distance(at) - StreamBeach);
        foreach (var (distance, _) in _paths)
            edge = MathF.Min(edge, distance(at));
        return Math.Clamp(edge, -FarthestEdge, FarthestEdge);
    }

    /// <summary>True on paths, in streams and on most levelled places, where nothing is scattered.</summary>
    internal bool IsKeptClear(Vector2 at) => _clearings.Exists(isInside => isInside(at));

    /// <summary>True where an author has removed what was scattered there.</summary>
    internal bool IsBare(Vector2 at) => _barePlaces.Exists(place => Vector2.Distance(place.Middle, at) < place.Radius);

    /// <summary>The shares of sand, grass, dirt and rock at a point, packed as one byte each.</summary>
    internal int Ground(Vector2 at)
    {
        float height = Height(at);
        var normal = Normal(at);
        float dirt = height > _shore * 0.4f && _paths.Count > 0 ? Maths.Clamp01(0.5f - _paths.Min(path => path.Edge(at)) / 0.4f) : 0;
        float grass = Grass(at, height, normal) * (1 - dirt), bare = (1 - grass) * (1 - dirt), sand = Maths.Clamp01((normal.Y - 0.7f) / 0.12f);
        return Byte(bare * sand) | Byte(grass) << 8 | Byte(dirt) << 16 | Byte(bare * (1 - sand)) << 24;

        static int Byte(float share) => (int)(Maths.Clamp01(share) * 255);
    }

    internal GroundPaint Paint(Vector2 at, float height, Vector3 normal)
    {
        var turf = Vector3.Lerp(_grass, _meadow, Maths.SmoothStep(0, 1, Noise.Layers(at / 9 + new Vector2(_seed), 2) * 1.6f - 0.3f));
        foreach (var (share, color) in _tints)
            turf = Vector3.Lerp(turf, color, share(at));
        var bare = Vector3.Lerp(_rock, _sand, Maths.Clamp01((normal.Y - 0.7f) / 0.12f));
        if (height > _shore * 0.4f)
        {
            foreach (var (distance, color) in _paths)
                bare = Vector3.Lerp(bare, color, Maths.Clamp01(1 - (distance(at) - PathColorReach) / PathColorReach));
        }
        // The ground gets darker under water, and slightly uneven everywhere.
        float light = Maths.Lerp(0.62f, 1, Maths.InverseLerp(-2.5f, 0.25f, height)) * (0.95f + 0.1f * Noise.Value(at * 2.1f));
        return new GroundPaint(turf * light, bare * light, Edge(at, height, normal));
    }
}
