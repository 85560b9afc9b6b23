using System.Numerics;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>A point of the snow beside or on a run.</summary>
/// <param name="Along">The distance from the start, measured along the middle of the run.</param>
/// <param name="Side">The distance from the middle. Negative on the left.</param>
internal readonly record struct RunPlace(float Along, float Side);

/// <summary>
/// Computes the middle, the height and the slope of a sled run from its recipe. The run may turn, but always leads towards positive z.
/// </summary>
internal sealed class RunShape : IGround
{
    /// <summary>The distance between two samples of the run's middle line, in metres.</summary>
    private const float Step = 0.5f;

    /// <summary>How wide and how high the bank beside the run is.</summary>
    private const float BankWidth = 2.6f, BankHeight = 1.7f;

    /// <summary>Between these distances from the middle, the run's own ground changes to that of the valley.</summary>
    private const float ValleyFrom = 11, ValleyFull = 30;

    /// <summary>The steepest sideways tilt in bends, and how much tilt a bend of radius 1 would get.</summary>
    private const float MostTilt = 0.34f, TiltOfBend = 15;

    private readonly List<(Vector2 At, Vector2 Ahead, float Height, float Tilt)> _middle = [];
    private readonly List<(float Along, float Height, float Length)> _jumps = [];
    private readonly float _halfWidth, _seed;

    internal RunShape(XElement run)
    {
        _halfWidth = run.Number("width", 9) / 2;
        _seed = run.Whole("seed", 1) * 17.3f;
        foreach (var jump in run.Elements("Jump"))
            _jumps.Add((jump.Number("at", 0), jump.Number("height", 1), jump.Number("length", 9)));
        var points = run.FlatPoints("points");
        if (points.Length < 3)
            throw new FormatException("a run needs at least three points: x and z each");
        var slopes = run.FlatPoints("slopes");
        var line = Sample(points);
        float height = run.Number("top", 0);
        for (int i = 0; i < line.Count; i++)
        {
            var ahead = Vector2.Normalize(line[Math.Min(i + 2, line.Count - 1)] - line[Math.Max(i - 2, 0)]);
            if (ahead.Y < 0.3f)
                throw new FormatException($"the run turns too far at {line[i].X:0} {line[i].Y:0}: it must lead towards positive z");
            _middle.Add((line[i], ahead, height, 0));
            height -= Between(slopes, i * Step) * Step;
        }
        for (int i = 0; i < _middle.Count; i++)
            _middle[i] = _middle[i] with { Tilt = TiltAt(i) };
    }

    internal float Length => (_middle.Count - 1) * Step;

    internal float HalfWidth => _halfWidth;

    internal Vector2 First => _middle[0].At;

    internal Vector2 Last => _middle[^1].At;

    /// <summary>Points on a smooth curve, all with the same distance.</summary>
    private static List<Vector2> Sample(Vector2[] points)
    {
        Vector3[] curve = [.. points.Select(static point => new Vector3(point.X, 0, point.Y))];
        var line = new List<Vector2> { points[0] };
        int parts = points.Length * 400;
        for (int i = 1; i <= parts; i++)
        {
            var next = Curves.Through(curve, (float)i / parts);
            var way = new Vector2(next.X, next.Z) - line[^1];
            if (way.Length() >= Step)
                line.Add(line[^1] + Vector2.Normalize(way) * Step);
        }
        return line;
    }

    /// <summary>Reads a list of places and values. Between two places the value changes evenly.</summary>
    private static float Between(Vector2[] list, float at)
    {
        if (list.Length == 0)
            return 0.15f;
        int next = Array.FindIndex(list, point => point.X > at);
        return next < 0 ? list[^1].Y : next == 0 ? list[0].Y
            : Maths.Lerp(list[next - 1].Y, list[next].Y, Maths.InverseLerp(list[next - 1].X, list[next].X, at));
    }

    /// <summary>Bends lean inwards. The tilt begins before the bend and ends after it.</summary>
    private float TiltAt(int index)
    {
        const int reach = 24;
        var (before, after) = (_middle[Math.Max(0, index - reach)].Ahead, _middle[Math.Min(_middle.Count - 1, index + reach)].Ahead);
        float turn = MathF.Asin(Math.Clamp(before.Y * after.X - before.X * after.Y, -1, 1)) / (2 * reach * Step);
        return Math.Clamp(turn * TiltOfBend, -MostTilt, MostTilt);
    }

    private (Vector2 At, Vector2 Ahead, float Height, float Tilt) Middle(float along)
    {
        float at = Math.Clamp(along / Step, 0, _middle.Count - 1.001f);
        int i = (int)at;
        var (a, b) = (_middle[i], _middle[i + 1]);
        float share = at - i;
        return (Vector2.Lerp(a.At, b.At, share), Vector2.Normalize(Vector2.Lerp(a.Ahead, b.Ahead, share)),
            Maths.Lerp(a.Height, b.Height, share), Maths.Lerp(a.Tilt, b.Tilt, share));
    }

    /// <summary>The sample of the middle at a depth of the land.</summary>
    internal int IndexAt(float z)
    {
        int low = 0, high = _middle.Count - 1;
        while (low < high)
        {
            int half = (low + high) / 2;
            if (_middle[half].At.Y < z)
                low = half + 1;
            else
                high = half;
        }
        return low;
    }

    /// <summary>The middle of the run at a depth of the land, and how much wider the run is there along x.</summary>
    internal (float X, float Stretch) Across(float z)
    {
        var (at, ahead, _, _) = _middle[IndexAt(z)];
        return (at.X, 1 / ahead.Y);
    }

    /// <summary>Finds the point of the middle that is nearest to a point of the land.</summary>
    internal RunPlace Find(Vector2 point)
    {
        int start = IndexAt(point.Y), reach = (int)Math.Clamp(MathF.Abs(point.X - _middle[start].At.X) / Step + 8, 8, 110), best = start;
        float least = float.MaxValue;
        for (int i = Math.Max(0, start - reach); i <= Math.Min(_middle.Count - 1, start + reach); i++)
        {
            float distance = Vector2.DistanceSquared(_middle[i].At, point);
            if (distance < least)
                (best, least) = (i, distance);
        }
        var (at, ahead, _, _) = _middle[best];
        var way = point - at;
        return new RunPlace(best * Step + Vector2.Dot(way, ahead), way.X * ahead.Y - way.Y * ahead.X);
    }

    internal float Height(Vector2 point)
    {
        var (along, side) = Find(point);
        var (_, _, height, tilt) = Middle(along);
        float away = MathF.Abs(side), beyond = MathF.Max(0, away - _halfWidth);
        float run = height + 0.014f * MathF.Min(away, _halfWidth) * MathF.Min(away, _halfWidth)
            - tilt * Math.Clamp(side, -_halfWidth - 1, _halfWidth + 1) + Jump(along) * Maths.Clamp01(1.5f - beyond)
            + BankHeight * Maths.SmoothStep(0, 1, beyond / BankWidth) + 0.1f * MathF.Max(0, beyond - BankWidth);
        float valley = Maths.SmoothStep(0, 1, (away - ValleyFrom) / (ValleyFull - ValleyFrom));
        if (valley <= 0)
            return run;
        // Slopes rise on both sides, so that a sled that leaves the run comes back to it.
        float rise = 0.16f + 0.22f * Noise.Value(point / 70 + new Vector2(_seed));
        float far = _middle[IndexAt(point.Y)].Height + BankHeight + (away - ValleyFrom) * rise
            + (Noise.Layers(point / 16 + new Vector2(_seed * 2), 3) - 0.5f) * MathF.Min(5, (away - ValleyFrom) * 0.2f);
        return Maths.Lerp(run, far, valley);
    }

    /// <summary>A ramp that becomes steeper, and ends in a short drop.</summary>
    private float Jump(float along)
    {
        foreach (var (at, height, length) in _jumps)
        {
            float share = (along - at) / length + 1;
            if (share is > 0 and <= 1)
                return height * share * share;
            if (share > 1 && along - at < 1.5f)
                return height * (1 - (along - at) / 1.5f);
        }
        return 0;
    }

    internal Vector3 Normal(Vector2 at)
    {
        const float e = 0.4f;
        return new Vector3(Height(at - new Vector2(e, 0)) - Height(at + new Vector2(e, 0)), 2 * e,
            Height(at - new Vector2(0, e)) - Height(at + new Vector2(0, e))).Normalized();
    }

    /// <param name="place">The distance from the middle, negative on the left, and the distance from the start.</param>
    /// <param name="origin">The position of the surrounding object. The result is relative to it.</param>
    public Vector3 PointAt(Vector2 place, Vector3 origin = default)
    {
        var (at, ahead, _, _) = Middle(place.Y);
        at += new Vector2(ahead.Y, -ahead.X) * place.X;
        return new Vector3(at.X, Height(at), at.Y) - origin;
    }

    /// <summary>Objects look down the run.</summary>
    public float DirectionAt(Vector2 place)
    {
        var ahead = Middle(place.Y).Ahead;
        return MathF.Atan2(ahead.X, ahead.Y) * Maths.ToDegrees;
    }
}
