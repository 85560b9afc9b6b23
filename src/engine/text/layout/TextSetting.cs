namespace Tamsel.Engine;

/// <summary>How glyphs are set into lines.</summary>
internal record struct TextSetting
{
    public float Size;

    /// <summary>How wide lines may be; infinite when they do not wrap.</summary>
    public float Width;

    /// <summary>1 for the font's own distance of lines.</summary>
    public float Spacing;
}

/// <summary>A line of units, spaces at its end included.</summary>
internal struct TextLine
{
    public int First, End;

    /// <summary>Without the spaces at its end.</summary>
    public float Width;
    public float Ascent, Descent;

    /// <summary>Below the top of the text, growing downward.</summary>
    public float Baseline;

    /// <summary>Cut short: an ellipsis follows the last unit.</summary>
    public bool IsCut;
}
