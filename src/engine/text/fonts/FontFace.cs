using SkiaSharp;
using SkiaSharp.HarfBuzz;
using HB = HarfBuzzSharp;

namespace Tamsel.Engine;

/// <summary>The letter shapes of one font file, and what is needed to use them. Lengths are shares of the font size.</summary>
internal sealed class FontFace
{
    /// <summary>Whether the font has a character, by blocks of 256 code points. Filled in at the first question for a character.</summary>
    private readonly Presence[]?[] _presence = new Presence[]?[0x1100];

    // The names of font tables with coloured glyphs: CBDT, COLR, sbix and SVG.
    private const uint ColorBitmaps = 0x43424454, ColorLayers = 0x434F4C52, Sbix = 0x73626978, ColorDrawings = 0x53564720;

    private enum Presence : byte { Unknown, Missing, Present }

    private FontFace(SKTypeface typeface, HB.Font shaper, bool thicken, bool slant)
    {
        (Typeface, Shaper, Thicken, Slant) = (typeface, shaper, thicken, slant);
        using var font = new SKFont(typeface, 1000) { Subpixel = true, LinearMetrics = true };
        var metrics = font.Metrics;
        UnitsPerEm = typeface.UnitsPerEm;
        IsColored = typeface.GetTableTags().Any(tag => tag is ColorBitmaps or ColorLayers or Sbix or ColorDrawings);
        Ascent = -metrics.Ascent / 1000;
        Descent = metrics.Descent / 1000;
        Gap = metrics.Leading / 1000;
        LineThickness = (metrics.UnderlineThickness ?? 60) / 1000;
        Underline = -(metrics.UnderlinePosition ?? 110) / 1000;
        Strikethrough = (metrics.XHeight > 0 ? metrics.XHeight : 500) / 2000;
    }

    internal SKTypeface Typeface { get; }
    internal HB.Font Shaper { get; }

    /// <summary>Letters are thickened or slanted when drawn, because the family has no bold or italic font.</summary>
    internal bool Thicken { get; }
    internal bool Slant { get; }

    /// <summary>The font contains coloured glyphs.</summary>
    internal bool IsColored { get; }
    internal float UnitsPerEm { get; }
    internal float Ascent { get; }
    internal float Descent { get; }
    internal float Gap { get; }

    /// <summary>The heights of underlines and strikethrough lines above the baseline.</summary>
    internal float Underline { get; }
    internal float Strikethrough { get; }
    internal float LineThickness { get; }

    /// <summary>The glyphs of words that were shaped before; see <see cref="Engine.Shaper"/>.</summary>
    internal Dictionary<string, TextUnit[]> Words { get; } = [];

    internal static FontFace? Open(byte[] file)
    {
        var typeface = SKTypeface.FromData(SKData.CreateCopy(file));
        return typeface is null ? null : Open(typeface);
    }

    internal static FontFace Open(SKTypeface typeface, bool thicken = false, bool slant = false)
    {
        // The blob uses the stream's memory and closes the stream when it is released.
        using var blob = typeface.OpenStream(out int index).ToHarfBuzzBlob();
        using var face = new HB.Face(blob, index);
        var shaper = new HB.Font(face);
        shaper.SetScale(face.UnitsPerEm, face.UnitsPerEm);
        return new FontFace(typeface, shaper, thicken, slant);
    }

    /// <summary>The same letter shapes, thickened or slanted.</summary>
    internal FontFace Styled(bool thicken, bool slant) => new(Typeface, Shaper, thicken, slant);

    internal bool Has(int code)
    {
        ref var present = ref (_presence[code >> 8] ??= new Presence[256])[code & 255];
        if (present == Presence.Unknown)
            present = Shaper.TryGetNominalGlyph((uint)code, out uint glyph) && glyph != 0 ? Presence.Present : Presence.Missing;
        return present == Presence.Present;
    }
}
