using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>A point of a <see cref="Curve"/>.</summary>
/// <param name="In">Slope of the curve just before the point.</param>
/// <param name="Out">Slope of the curve just after the point.</param>
[Authored]
public record struct CurveKey(
    [field: Authored] float Time, [field: Authored] float Value, [field: Authored] float In = 0, [field: Authored] float Out = 0);

/// <summary>A value that changes over time, as a smooth line through its keys. Constant before the first and after the last key.</summary>
[Authored]
public sealed class Curve : ITextForm<Curve>
{
    public List<CurveKey> Keys = [];

    public Curve() { }
    public Curve(params IEnumerable<CurveKey> keys) => Keys = [.. keys];

    public static Curve Linear(float from = 0, float to = 1) =>
        new(new CurveKey(0, from, to - from, to - from), new CurveKey(1, to, to - from, to - from));
    public static Curve Smooth(float from = 0, float to = 1) => new(new CurveKey(0, from), new CurveKey(1, to));

    public static string Spelling => "a curve: points time:value, such as 0:0 0.3:1 1:0, with the slope there as a third number if it matters";

    /// <summary>
    /// Reads points such as "0:0 0.3:1 1:0". A third number is the slope at a point, and a fourth one the slope after it. For
    /// points without a slope, one is computed so that the curve is smooth and never overshoots. Two points give a straight line.
    /// </summary>
    public static bool TryParse(string text, [MaybeNullWhen(false)] out Curve value)
    {
        value = new Curve();
        var hasSlope = new List<bool>();
        foreach (string point in text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        {
            string[] parts = point.Split(':');
            var numbers = new float[4];
            if (parts.Length is < 2 or > 4)
                return false;
            for (int i = 0; i < parts.Length; i++)
            {
                if (!float.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i]))
                    return false;
            }
            if (value.Keys.Count > 0 && numbers[0] <= value.Keys[^1].Time)
                return false;
            value.Keys.Add(new CurveKey(numbers[0], numbers[1], numbers[2], parts.Length == 4 ? numbers[3] : numbers[2]));
            hasSlope.Add(parts.Length > 2);
        }
        for (int i = 0; i < hasSlope.Count; i++)
        {
            if (!hasSlope[i])
                value.Keys[i] = value.Keys[i] with { In = value.SlopeAt(i), Out = value.SlopeAt(i) };
        }
        return value.Keys.Count > 0;
    }

    /// <summary>The slope at a point that has none of its own. 0 at peaks, so that the curve does not overshoot.</summary>
    private float SlopeAt(int key)
    {
        float before = key > 0 ? Slope(Keys[key - 1], Keys[key]) : 0;
        float after = key < Keys.Count - 1 ? Slope(Keys[key], Keys[key + 1]) : before;
        if (key == 0)
            return after;
        return before * after <= 0 ? 0 : 2 * before * after / (before + after);

        static float Slope(CurveKey a, CurveKey b) => (b.Value - a.Value) / (b.Time - a.Time);
    }

    /// <summary>Time of the last key.</summary>
    public float Length => Keys.Count == 0 ? 0 : Keys[^1].Time;

    public float Evaluate(float time)
    {
        var keys = CollectionsMarshal.AsSpan(Keys);
        if (keys.IsEmpty)
            return 0;
        if (time <= keys[0].Time)
            return keys[0].Value;
        if (time >= keys[^1].Time)
            return keys[^1].Value;
        int next = 1;
        while (keys[next].Time < time)
            next++;
        ref readonly var a = ref keys[next - 1];
        ref readonly var b = ref keys[next];
        float span = b.Time - a.Time;
        // An infinite slope marks a step: the value stays until the next key.
        if (float.IsInfinity(a.Out) || float.IsInfinity(b.In))
            return a.Value;
        float t = (time - a.Time) / span, t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * span * a.Out
            + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * span * b.In;
    }
}
