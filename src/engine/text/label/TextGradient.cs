namespace Tamsel.Engine;

/// <summary>A colour for each corner of every character.</summary>
[Authored]
public record struct TextGradient
{
    public Color TopLeft, TopRight, BottomLeft, BottomRight;

    public TextGradient(Color topLeft, Color topRight, Color bottomLeft, Color bottomRight) =>
        (TopLeft, TopRight, BottomLeft, BottomRight) = (topLeft, topRight, bottomLeft, bottomRight);

    public static TextGradient White => new(Color.White, Color.White, Color.White, Color.White);
}

/// <summary>A gradient that several texts share.</summary>
public sealed class TextGradientPreset : Asset
{
    public TextGradient gradient = TextGradient.White;
}
