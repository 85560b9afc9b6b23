namespace Tamsel.Engine;

/// <summary>A character at its place in the text. A character that is drawn in several parts has an entry for each part.</summary>
public struct TextCharacter
{
    /// <summary>The index in the original text, including tags.</summary>
    public int Source;

    /// <summary>The code point; 10 for a line break.</summary>
    public int Code;

    /// <summary>True if the character has vertices. Spaces have none.</summary>
    public bool IsVisible;

    /// <summary>The index of the first of four vertices: bottom left, top left, top right, bottom right.</summary>
    public int FirstVertex;

    public int Line;

    /// <summary>True in words that are read from right to left.</summary>
    public bool RunsLeft;

    /// <summary>In the element's own space. Top and bottom are those of the whole line.</summary>
    public float Baseline, Left, Right, Top, Bottom;
}
