namespace Tamsel.Engine;

/// <summary>An underline or a strikethrough line.</summary>
internal struct TextBar
{
    public Area Place;
    public int Span;

    /// <summary>The last character that the line covers.</summary>
    public int Character;
}
