namespace Tamsel.Engine;

/// <summary>A line of units, including the spaces at its end.</summary>
internal struct TextLine
{
    public int First, End;

    /// <summary>The width without the spaces at the end.</summary>
    public float Width;
    public float Ascent, Descent;

    /// <summary>The distance from the top of the text down to the line's baseline.</summary>
    public float Baseline;

    /// <summary>The line was cut off, and an ellipsis follows its last unit.</summary>
    public bool IsCut;
}
