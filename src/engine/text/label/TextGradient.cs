namespace Tamsel.Engine;

/// <summary>A colour for each corner of every character.</summary>
[Authored]
public record struct TextGradient(Color TopLeft, Color TopRight, Color BottomLeft, Color BottomRight)
{
    public static TextGradient White => new(Color.White, Color.White, Color.White, Color.White);
}

/// <summary>A gradient that several texts share.</summary>
public sealed class TextGradientPreset : Asset
{
    public TextGradient gradient = TextGradient.White;
}
