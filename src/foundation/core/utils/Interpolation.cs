/// <summary>Easing curves from 0 to 1.</summary>
public static class Interpolation
{
    public enum InterpolationType { Linear = 0, EaseIn = 1, EaseOut = 2, EaseInOut = 3 }

    /// <summary>
    /// A type outside the enum gives 0. The value of t isn't clamped here.
    /// </summary>
    public static float Interpolate(InterpolationType type, float t) => type switch
    {
        InterpolationType.Linear => Linear(t),
        InterpolationType.EaseIn => EaseIn(t),
        InterpolationType.EaseOut => EaseOut(t),
        InterpolationType.EaseInOut => EaseInOut(t),
        _ => 0,
    };

    public static float Linear(float t) => t;
    public static float EaseIn(float t) => t * t;
    /// <summary>
    /// Mirrors EaseIn at both ends: 0.5 gives 1 - 0.25 = 0.75.
    /// </summary>
    public static float EaseOut(float t) => Flip(EaseIn(Flip(t)));
    /// <summary>
    /// Blends from one curve to the other as t grows: 0.25 gives 0.0625 + 0.25 * (0.4375 - 0.0625)
    /// = 0.15625.
    /// </summary>
    public static float EaseInOut(float t) => Maths.Lerp(EaseIn(t), EaseOut(t), t);
    public static float Flip(float t) => 1 - t;
}
