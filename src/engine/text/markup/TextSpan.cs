namespace Tamsel.Engine;

/// <summary>The look that tags give to a part of the text. It applies until the next span begins.</summary>
internal record struct TextSpan
{
    public int Start;
    public FontStyle Style;

    /// <summary>The font size as a share of the text's own size; 0 if <see cref="Points"/> is set instead.</summary>
    public float Scale;
    public float Points;

    /// <summary>A fixed width for every character; 0 for normal widths.</summary>
    public float Pitch;

    /// <summary>0xRRGGBBAA. Only used if <see cref="HasColor"/> is true.</summary>
    public uint Color;
    public bool HasColor;

    /// <summary>The index of the innermost link in <see cref="MarkedText.Links"/>, or -1.</summary>
    public int Link;
}
