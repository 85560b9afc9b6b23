namespace Ardmoth;

/// <summary>A path for cameras. It knows its length, and finds the position that is closest to a point very precisely.</summary>
public class BezierSpline : global::BezierSpline
{
    /// <summary>The number of straight pieces for measuring the length.</summary>
    [Authored] private int _interpolationAccuracy = 5;

    private float? _length;

    /// <summary>The length in the world. It is measured once.</summary>
    public float Length => _length ??= Measure();

    protected override void OnCreate() => _length = Measure();

    private float Measure()
    {
        float step = 1f / Math.Max(1, _interpolationAccuracy), length = 0;
        var last = GetPosition(0);
        for (int i = 1; i <= Math.Max(1, _interpolationAccuracy); i++)
        {
            var next = GetPosition(i * step);
            length += Vector3.Distance(last, next);
            last = next;
        }
        return length;
    }

    public Vector3 GetPosition(float t) => GetPoint(t);

    /// <summary>Finds the position on the path that is closest to a point. Each iteration is ten times more precise.</summary>
    public float GetClosestPointParam(Vector3 position, int iterations, float scanStart, float scanEnd, float scanStep)
    {
        float best = Scan(position, scanStart, scanEnd, scanStep);
        float reach = 0.01f;
        for (int i = Math.Clamp(iterations, 0, 5); i > 0; i--, reach *= 0.1f)
            best = Scan(position, Maths.Clamp01(best - reach), Maths.Clamp01(best + reach), reach * 0.1f);
        return best;
    }

    private float Scan(Vector3 position, float from, float to, float step)
    {
        float best = 0, nearest = float.MaxValue;
        // Multiply instead of adding up, because adding very small steps to numbers near 1 has no effect.
        for (int i = 0; from + i * step <= to; i++)
        {
            float t = from + i * step;
            float distance = Vector3.DistanceSquared(GetPosition(t), position);
            if (distance < nearest)
                (nearest, best) = (distance, t);
        }
        return best;
    }
}
