namespace Tamsel.Engine;

/// <summary>The colours of a character's four corners. Each character shows the whole gradient.</summary>
[Authored]
public record struct TextGradient
{
    public Color TopLeft, TopRight, BottomLeft, BottomRight;

    public TextGradient(Color topLeft, Color topRight, Color bottomLeft, Color bottomRight) =>
        (TopLeft, TopRight, BottomLeft, BottomRight) = (topLeft, topRight, bottomLeft, bottomRight);

    public static TextGradient White => new(Color.White, Color.White, Color.White, Color.White);
}

/// <summary>A gradient that several labels can share.</summary>
public sealed class TextGradientPreset : Asset
{
    public TextGradient gradient = TextGradient.White;
}
