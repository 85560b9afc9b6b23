/*
 * Builds tweens for the colour, alpha and fill of visuals, groups and materials by giving
 * Tweens.To a getter and a setter. Where alpha is only a part of a colour, the setter reads the
 * current colour and writes it back with the new alpha. Material tweens first look up a property
 * id through ColorId.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Tweens of colours, transparency and other visual values.</summary>
public static class LookTweens
{
    public static Tween<float> TweenAlpha(this AlphaGroup it, float to, float seconds) =>
        Tweens.To(it, static g => g.Alpha, static (g, value) => g.Alpha = value, to, seconds);

    public static Tween<Color> TweenColor(this Graphic it, Color to, float seconds) =>
        Tweens.To(it, static g => g.Color, static (g, value) => g.Color = value, to, seconds);

    /// <summary>
    /// Red, green and blue are read afresh at each write, so other code can change them meanwhile.
    /// A TweenColor on the same graphic writes alpha as well, so the two would overwrite each
    /// other.
    /// </summary>
    public static Tween<float> TweenAlpha(this Graphic it, float to, float seconds) =>
        Tweens.To(it, static g => g.Color.A, static (g, value) => g.Color = g.Color.WithAlpha(value), to, seconds);

    public static Tween<float> TweenFill(this Picture it, float to, float seconds) =>
        Tweens.To(it, static p => p.FillAmount, static (p, value) => p.FillAmount = value, to, seconds);

    public static Tween<Color> TweenColor(this SpriteVisual it, Color to, float seconds) =>
        Tweens.To(it, static s => s.Color, static (s, value) => s.Color = value, to, seconds);

    public static Tween<float> TweenAlpha(this SpriteVisual it, float to, float seconds) =>
        Tweens.To(it, static s => s.Color.A, static (s, value) => s.Color = s.Color.WithAlpha(value), to, seconds);

    /// <param name="property">The name of the material's colour property; null for the main colour.</param>
    public static Tween<Color> TweenColor(this Material it, Color to, float seconds, string? property = null)
    {
        // The id is looked up once here and captured by both lambdas, which therefore can't be
        // static, so no step repeats the lookup by name.
        int id = ColorId(property);
        return Tweens.To(it, m => m.GetColor(id), (m, value) => m.SetColor(id, value), to, seconds);
    }

    /// <inheritdoc cref="TweenColor(Material, Color, float, string?)"/>
    public static Tween<float> TweenAlpha(this Material it, float to, float seconds, string? property = null)
    {
        int id = ColorId(property);
        return Tweens.To(it, m => m.GetColor(id).A, (m, value) => m.SetColor(id, m.GetColor(id).WithAlpha(value)), to, seconds);
    }

    /// <summary>
    /// An empty name counts like null and gives the main colour.
    /// </summary>
    private static int ColorId(string? property) => string.IsNullOrEmpty(property) ? Material.MainColor : Names.Id(property);
}
