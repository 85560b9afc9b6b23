namespace Tamsel.Engine;

/// <summary>The picture of a glyph, for one font size and one position between two pixels.</summary>
internal sealed class GlyphPicture(GlyphKey key)
{
    internal readonly GlyphKey Key = key;

    /// <summary>The place in the atlas; null for glyphs without visible parts, such as spaces.</summary>
    internal AtlasSpot? Spot;

    /// <summary>The distance from the pixel of the pen to the picture's lower left corner.</summary>
    internal int Left, Bottom;

    /// <summary>The picture has its own colours, like an emoji.</summary>
    internal bool IsColored;

    /// <summary>The number of texts that show the picture.</summary>
    internal int Users;

    /// <summary>The picture is in the queue of unused pictures.</summary>
    internal bool IsQueued;

    /// <summary>The atlas was cleared, so the picture's place no longer exists.</summary>
    internal bool IsLost;
}
