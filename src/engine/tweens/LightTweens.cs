/*
 * Builds tweens for the colour and strength of lights and for the colour and range of fog. Each
 * method gives Tweens.To the target with a getter and a setter for one property; the static
 * lambdas capture nothing and get the target as an argument.
 */
namespace Tamsel.Engine;

/// <summary>Tweens of lights and of fog.</summary>
public static class LightTweens
{
    public static Tween<Color> TweenColor(this Light it, Color to, float seconds) =>
        Tweens.To(it, static light => light.Color, static (light, value) => light.Color = value, to, seconds);

    public static Tween<float> TweenIntensity(this Light it, float to, float seconds) =>
        Tweens.To(it, static light => light.Intensity, static (light, value) => light.Intensity = value, to, seconds);

    public static Tween<Color> TweenFogColor(this Atmosphere it, Color to, float seconds) =>
        Tweens.To(it, static air => air.FogColor, static (air, value) => air.FogColor = value, to, seconds);

    /// <summary>
    /// Leaves FogStart as it is, so shifting the whole range takes a TweenFogStart too.
    /// </summary>
    public static Tween<float> TweenFogEnd(this Atmosphere it, float to, float seconds) =>
        Tweens.To(it, static air => air.FogEnd, static (air, value) => air.FogEnd = value, to, seconds);

    public static Tween<float> TweenFogStart(this Atmosphere it, float to, float seconds) =>
        Tweens.To(it, static air => air.FogStart, static (air, value) => air.FogStart = value, to, seconds);
}
