/// <summary>Calculates points on Bézier curves.</summary>
public static class Bezier
{
    [NotYetUsed("The curves of the game have four points. This is for curves with three.")]
    public static Vector3 GetPoint(Vector3 p0, Vector3 p1, Vector3 p2, float t)
    {
        // Values outside 0 to 1 give an end point instead of running past the curve.
        t = Maths.Clamp01(t);
        float u = 1 - t;
        return u * u * p0 + 2 * u * t * p1 + t * t * p2;
    }

    public static Vector3 GetPoint(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float t)
    {
        t = Maths.Clamp01(t);
        float u = 1 - t;
        // The weights add up to 1. At t = 0.5 they are 0.125, 0.375, 0.375 and 0.125, so p1 and p2
        // pull the curve most there.
        return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
    }

    [NotYetUsed("The curves of the game have four points. This is for curves with three.")]
    public static Vector3 GetFirstDerivative(Vector3 p0, Vector3 p1, Vector3 p2, float t) => 2 * (1 - t) * (p1 - p0) + 2 * t * (p2 - p1);

    [NotYetUsed("Belongs to BezierSpline.GetVelocity.")]
    public static Vector3 GetFirstDerivative(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float t)
    {
        t = Maths.Clamp01(t);
        float u = 1 - t;
        // The result is a change per unit of t, not a position: at t = 0 it is 3 * (p1 - p0).
        return 3 * u * u * (p1 - p0) + 6 * u * t * (p2 - p1) + 3 * t * t * (p3 - p2);
    }
}
