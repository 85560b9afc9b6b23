namespace Tamsel.Engine;

[Flags]
internal enum UnitFlags : byte
{
    None = 0,

    /// <summary>Begins what a reader takes for one character: the caret can stand before it, a line can end there in need.</summary>
    Starts = 1,
    Space = 2,
    LineBreak = 4,

    /// <summary>A line can end before it.</summary>
    CanBreak = 8,

    /// <summary>A further part of the one before; its place is told from where that began.</summary>
    Follows = 16,
}

/// <summary>A character with its glyph, in reading order. Lengths are in ems.</summary>
internal struct TextUnit
{
    /// <summary>Place in the words without tags.</summary>
    public int Index;
    public int Code;
    public int Span;
    public float Advance, OffsetX, OffsetY;

    /// <summary>Place in the table of faces, or -1 when nothing is drawn.</summary>
    public short Face;
    public ushort Glyph;
    public UnitFlags Flags;

    /// <summary>Odd where it is read from right to left.</summary>
    public byte Level;

    public readonly bool Is(UnitFlags flags) => (Flags & flags) != 0;
}
