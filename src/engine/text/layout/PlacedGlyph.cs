using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A glyph with its pen position on the baseline, in the element's own space.</summary>
internal struct PlacedGlyph
{
    public FontFace Face;
    public ushort Glyph;
    public float Size;
    public Vector2 Pen;
    public int Character;
    public int Span;
}
