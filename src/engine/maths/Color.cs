/*
 * Stores a colour as four floats and converts it to and from packed bytes, hex text, vectors and
 * hue, saturation and value. The components aren't clamped on construction, so multiplying keeps
 * values above 1, while Packed and ToHex cut them off. TryParse reads hex digits here and leaves
 * names to the palette.
 */
using System.Globalization;
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Red, green, blue and alpha from 0 to 1. Higher values are allowed for colours that glow.</summary>
public record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White => new(1, 1, 1);
    public static Color Black => new(0, 0, 0);
    public static Color Clear => default;
    public static Color Red => new(1, 0, 0);
    public static Color Green => new(0, 1, 0);
    public static Color Blue => new(0, 0, 1);

    public readonly Color WithAlpha(float alpha) => this with { A = alpha };

    public static Color Lerp(Color from, Color to, float share) => (Color)Vector4.Lerp(from, to, Maths.Clamp01(share));

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);
    /// <summary>
    /// Scales alpha too, so halving an opaque colour also makes it half transparent; WithAlpha can
    /// restore it.
    /// </summary>
    public static Color operator *(Color a, float by) => new(a.R * by, a.G * by, a.B * by, a.A * by);

    public static implicit operator Vector4(Color color) => new(color.R, color.G, color.B, color.A);
    public static explicit operator Color(Vector4 vector) => new(vector.X, vector.Y, vector.Z, vector.W);

    /// <summary>The colour as the number 0xRRGGBBAA.</summary>
    public readonly uint Packed => (uint)Byte(R) << 24 | (uint)Byte(G) << 16 | (uint)Byte(B) << 8 | Byte(A);

    /// <summary>
    /// Shifts bind tighter than &amp;, so each channel is moved down before it is masked:
    /// 0xFF800000 gives R = 1 and G = 128 / 255.
    /// </summary>
    public static Color FromPacked(uint rgba) =>
        new((rgba >> 24) / 255f, (rgba >> 16 & 255) / 255f, (rgba >> 8 & 255) / 255f, (rgba & 255) / 255f);

    /// <summary>
    /// Adding 0.5 before the cast rounds to the nearest step: 0.5 becomes 127.5 + 0.5 = 128.
    /// </summary>
    private static byte Byte(float value) => (byte)(Maths.Clamp01(value) * 255 + 0.5f);

    /// <summary>The colour as RRGGBB, or with alpha as RRGGBBAA.</summary>
    public readonly string ToHex(bool alpha = false) => alpha ? Packed.ToString("X8") : (Packed >> 8).ToString("X6");

    /// <summary>Reads "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA" or a name of <see cref="Palette"/>.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = White;
        text = text.Trim();
        if (text.IsEmpty)
            return false;
        if (text[0] != '#')
            return Palette.TryFind(text, out color);
        text = text[1..];
        // The hex style accepts no sign, space or 0x prefix, and a number beyond 32 bits fails
        // here.
        if (!uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value))
            return false;
        switch (text.Length)
        {
            // A short digit stands for itself doubled, and dividing by 15 gives the same share: 8
            // / 15 equals 0x88 / 255.
            case 3:
                color = new Color((value >> 8) / 15f, (value >> 4 & 15) / 15f, (value & 15) / 15f);
                return true;
            case 4:
                color = new Color((value >> 12) / 15f, (value >> 8 & 15) / 15f, (value >> 4 & 15) / 15f, (value & 15) / 15f);
                return true;
            case 6:
                // Makes room for alpha and fills it with 255: FF8000 becomes 0xFF8000FF, which is
                // opaque.
                color = FromPacked(value << 8 | 255);
                return true;
            case 8:
                color = FromPacked(value);
                return true;
            default:
                return false;
        }
    }

    public static Color FromHsv(float hue, float saturation, float value, float alpha = 1)
    {
        // Hue is a share of the full turn, not degrees. A hue of 0.5 gives sector 3 and rest 0, so
        // q equals value and the result at full saturation is cyan.
        float sector = Maths.Repeat(hue, 1) * 6;
        float rest = sector - MathF.Floor(sector);
        float p = value * (1 - saturation), q = value * (1 - saturation * rest), t = value * (1 - saturation * (1 - rest));
        return ((int)sector % 6) switch
        {
            0 => new(value, t, p, alpha),
            1 => new(q, value, p, alpha),
            2 => new(p, value, t, alpha),
            3 => new(p, q, value, alpha),
            4 => new(t, p, value, alpha),
            _ => new(value, p, q, alpha),
        };
    }

    public readonly (float Hue, float Saturation, float Value) ToHsv()
    {
        float max = MathF.Max(R, MathF.Max(G, B)), min = MathF.Min(R, MathF.Min(G, B)), range = max - min;
        // A grey has no hue, and returning here avoids dividing by a zero range, or by a zero max
        // for black.
        if (range <= 0)
            return (0, 0, max);
        // The strongest channel picks the sector: pure blue gives 4, a hue of 4 / 6. Reds that
        // lean to blue come out negative, such as -0.5 for (1, 0, 0.5), so the next line wraps the
        // hue.
        float hue = max == R ? (G - B) / range : max == G ? 2 + (B - R) / range : 4 + (R - G) / range;
        return (Maths.Repeat(hue / 6, 1), range / max, max);
    }
}
