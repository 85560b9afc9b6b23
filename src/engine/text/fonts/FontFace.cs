using SkiaSharp;
using SkiaSharp.HarfBuzz;
using HB = HarfBuzzSharp;

namespace Tamsel.Engine;

/// <summary>Letter forms from one font file, with what shaping and drawing need. Lengths are in ems: shares of the font size.</summary>
internal sealed class FontFace
{
    /// <summary>For each code point, in blocks: whether the font has it, once it was asked for.</summary>
    private readonly Presence[]?[] _present = new Presence[]?[0x1100];

    // Names of the tables that hold pictures: CBDT, COLR, sbix and SVG.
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

    /// <summary>Drawn bolder, or slanted, than the file has it, because no such face was at hand.</summary>
    internal bool Thicken { get; }
    internal bool Slant { get; }

    /// <summary>Holds pictures in colours of their own.</summary>
    internal bool IsColored { get; }
    internal float UnitsPerEm { get; }
    internal float Ascent { get; }
    internal float Descent { get; }
    internal float Gap { get; }

    /// <summary>Middle of the lines, above the baseline.</summary>
    internal float Underline { get; }
    internal float Strikethrough { get; }
    internal float LineThickness { get; }

    /// <summary>Words that were shaped before.</summary>
    internal Dictionary<string, TextUnit[]> Words { get; } = [];

    internal static FontFace? Open(byte[] file)
    {
        var typeface = SKTypeface.FromData(SKData.CreateCopy(file));
        return typeface is null ? null : Open(typeface);
    }

    internal static FontFace Open(SKTypeface typeface, bool thicken = false, bool slant = false)
    {
        // The blob reads from the stream's memory and closes it at its own end.
        using var blob = typeface.OpenStream(out int index).ToHarfBuzzBlob();
        using var face = new HB.Face(blob, index);
        var shaper = new HB.Font(face);
        shaper.SetScale(face.UnitsPerEm, face.UnitsPerEm);
        return new FontFace(typeface, shaper, thicken, slant);
    }

    /// <summary>The same letters, made bolder or slanted.</summary>
    internal FontFace Styled(bool thicken, bool slant) => new(Typeface, Shaper, thicken, slant);

    internal bool Has(int code)
    {
        ref var present = ref (_present[code >> 8] ??= new Presence[256])[code & 255];
        if (present == Presence.Unknown)
            present = Shaper.TryGetNominalGlyph((uint)code, out uint glyph) && glyph != 0 ? Presence.Present : Presence.Missing;
        return present == Presence.Present;
    }
}
