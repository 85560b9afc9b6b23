namespace Tamsel.Engine;

/// <param name="Size">The font size in quarters of a pixel.</param>
/// <param name="Shift">How far the pen is to the right of a whole pixel, in quarters of a pixel.</param>
internal readonly record struct GlyphKey(FontFace Face, ushort Glyph, ushort Size, byte Shift);
