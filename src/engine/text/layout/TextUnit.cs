namespace Tamsel.Engine;

[Flags]
internal enum UnitFlags : byte
{
    None = 0,

    /// <summary>
    /// The unit begins a character as readers see it. The caret can be placed before it, and a line that is too narrow can break there.
    /// </summary>
    Starts = 1,
    Space = 2,
    LineBreak = 4,

    /// <summary>A line may end before this unit.</summary>
    CanBreak = 8,

    /// <summary>The unit is another glyph of the unit before it. Its offset counts from where that unit began.</summary>
    Follows = 16,
}

/// <summary>A character with its glyph, in reading order. Lengths are relative to the font size.</summary>
internal struct TextUnit
{
    /// <summary>The index in the text without tags.</summary>
    public int Index;
    public int Code;
    public int Span;
    public float Advance, OffsetX, OffsetY;

    /// <summary>The index in <see cref="ShapedText.Faces"/>, or -1 if nothing is drawn.</summary>
    public short Face;
    public ushort Glyph;
    public UnitFlags Flags;

    /// <summary>Odd for text from right to left; see <see cref="Direction"/>.</summary>
    public byte Level;

    public readonly bool Is(UnitFlags flags) => (Flags & flags) != 0;
}
