namespace Tamsel.Engine;

/// <summary>A glyph as pixels, for one size and one place between two pixels.</summary>
internal sealed class GlyphPicture(GlyphKey key)
{
    internal readonly GlyphKey Key = key;

    /// <summary>None for a glyph without ink.</summary>
    internal AtlasSpot? Spot;

    /// <summary>From the pixel on which the pen stands to the picture's lower left corner.</summary>
    internal int Left, Bottom;

    /// <summary>A picture in colours of its own.</summary>
    internal bool IsColored;

    /// <summary>How many texts show it.</summary>
    internal int Users;

    /// <summary>It stands in the queue of those to be dropped.</summary>
    internal bool IsQueued;

    /// <summary>It went with the atlas.</summary>
    internal bool IsLost;
}

/// <param name="Size">Font size in quarters of a pixel.</param>
/// <param name="Shift">How far right of a whole pixel the pen stands, in quarters.</param>
internal readonly record struct GlyphKey(FontFace Face, ushort Glyph, ushort Size, byte Shift);
