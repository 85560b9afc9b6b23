namespace Tamsel.Engine;

/// <summary>How a tween's speed changes between its ends. In kinds start slowly, Out kinds end slowly.</summary>
public enum Ease
{
    Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,

    /// <summary>In kinds swing back before they start; Out kinds go past the end and return.</summary>
    InBack, OutBack, InOutBack,

    InElastic, OutElastic, InOutElastic,
    InBounce, OutBounce, InOutBounce,

    /// <summary>Uses the curve that was given to the tween.</summary>
    Custom,
}

internal static class Eases
{
    internal const float DefaultOvershoot = 1.70158f;

    /// <summary>The progress of the value (0 to 1, at times beyond) when this share of the time has passed.</summary>
    internal static float At(Ease ease, float t, float overshoot)
    {
        if (ease is Ease.Linear or Ease.Custom)
            return t;
        // The enumeration lists each family of eases as In, Out, InOut.
        int index = ease - Ease.InSine;
        var family = Ease.InSine + index / 3 * 3;
        return (index % 3) switch
        {
            0 => In(family, t, overshoot),
            1 => 1 - In(family, 1 - t, overshoot),
            _ when t < 0.5f => In(family, t * 2, overshoot * 1.525f) / 2,
            _ => 1 - In(family, 2 - t * 2, overshoot * 1.525f) / 2,
        };
    }

    private static float In(Ease family, float t, float overshoot)
    {
        // Rounding makes some formulas miss 0 and 1 at the ends.
        if (t <= 0 || t >= 1)
            return t <= 0 ? 0 : 1;
        return family switch
        {
            Ease.InSine => 1 - MathF.Cos(t * MathF.PI / 2),
            Ease.InQuad => t * t,
            Ease.InCubic => t * t * t,
            Ease.InQuart => t * t * t * t,
            Ease.InExpo => MathF.Pow(2, 10 * (t - 1)),
            Ease.InCirc => 1 - MathF.Sqrt(1 - t * t),
            Ease.InBack => t * t * ((overshoot + 1) * t - overshoot),
            Ease.InElastic => -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * 2 * MathF.PI / 0.3f),
            _ => 1 - Bounce(1 - t),
        };
    }

    private static float Bounce(float t)
    {
        const float strength = 7.5625f, width = 2.75f;
        if (t < 1 / width)
            return strength * t * t;
        if (t < 2 / width)
            return strength * (t -= 1.5f / width) * t + 0.75f;
        if (t < 2.5f / width)
            return strength * (t -= 2.25f / width) * t + 0.9375f;
        return strength * (t -= 2.625f / width) * t + 0.984375f;
    }
}
