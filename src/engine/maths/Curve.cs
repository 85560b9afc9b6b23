namespace Tamsel.Engine;

/// <param name="In">Slope that arrives at the key.</param>
/// <param name="Out">Slope that leaves it.</param>
public record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);

/// <summary>A value over time through keys with tangents; flat before the first and after the last key.</summary>
public sealed class Curve
{
    public List<CurveKey> Keys = [];

    public Curve() { }
    public Curve(params IEnumerable<CurveKey> keys) => Keys = [.. keys];

    public static Curve Linear(float from = 0, float to = 1) => new(new CurveKey(0, from, to - from, to - from), new CurveKey(1, to, to - from, to - from));
    public static Curve Smooth(float from = 0, float to = 1) => new(new CurveKey(0, from), new CurveKey(1, to));

    /// <summary>Time of the last key.</summary>
    public float Length => Keys.Count == 0 ? 0 : Keys[^1].Time;

    public float Evaluate(float time)
    {
        if (Keys.Count == 0)
            return 0;
        if (time <= Keys[0].Time)
            return Keys[0].Value;
        if (time >= Keys[^1].Time)
            return Keys[^1].Value;
        int next = 1;
        while (Keys[next].Time < time)
            next++;
        var a = Keys[next - 1];
        var b = Keys[next];
        float span = b.Time - a.Time;
        if (float.IsInfinity(a.Out) || float.IsInfinity(b.In))
            return a.Value;
        float t = (time - a.Time) / span, t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * span * a.Out
            + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * span * b.In;
    }
}
