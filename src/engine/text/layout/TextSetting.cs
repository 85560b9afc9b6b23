namespace Tamsel.Engine;

/// <summary>The settings for dividing a text into lines.</summary>
internal record struct TextSetting
{
    public float Size;

    /// <summary>The maximum width of a line; infinite if lines don't wrap.</summary>
    public float Width;

    /// <summary>The distance between lines; 1 is the font's normal distance.</summary>
    public float Spacing;
}
