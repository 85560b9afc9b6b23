using System.Numerics;

namespace Tamsel.Engine;

/// <summary>One character as it was set. A character that is drawn in several parts has an entry for each.</summary>
public struct TextCharacter
{
    /// <summary>Its place in the text as it was given, tags counted.</summary>
    public int Source;

    /// <summary>The code point; 10 for a line break.</summary>
    public int Code;

    /// <summary>Whether it has vertices: spaces have none.</summary>
    public bool IsVisible;

    /// <summary>Of its four vertices: bottom left, top left, top right, bottom right.</summary>
    public int FirstVertex;

    public int Line;

    /// <summary>Part of words that are read from the right.</summary>
    public bool RunsLeft;

    /// <summary>In the element's own axes. Top and bottom are those of its line.</summary>
    public float Baseline, Left, Right, Top, Bottom;
}

/// <summary>A stretch of text between link tags.</summary>
/// <param name="First">The first of its characters in <see cref="TextInfo.Characters"/>.</param>
public readonly record struct TextLink(string Id, int First, int Count);

/// <summary>A text character by character, as a label has set it. The arrays can be longer than what they hold.</summary>
public sealed class TextInfo
{
    public TextCharacter[] Characters { get; internal set; } = [];
    public int CharacterCount { get; internal set; }

    public List<TextLink> Links { get; } = [];

    public int LineCount { get; internal set; }

    /// <summary>Another one each time that the text has been set anew: what was written to its vertices is gone.</summary>
    public int Version { get; internal set; }

    /// <summary>Corners of the characters, in the element's own axes. Write here, then call <see cref="Label.PushVertices"/>.</summary>
    public Vector3[] Positions { get; internal set; } = [];

    /// <summary>0xRRGGBBAA for each corner; the label's own colour and alpha are applied on top.</summary>
    public uint[] Colors { get; internal set; } = [];

    public int VertexCount { get; internal set; }

    /// <summary>For every four vertices the picture that they show; none for a line under or through words.</summary>
    internal GlyphPicture?[] Pictures = [];

    /// <summary>For every four vertices whether they keep their colour, whatever the label's own is.</summary>
    internal bool[] KeepColor = [];

    /// <summary>For every four vertices how many visible characters stand before.</summary>
    internal int[] Order = [];

    internal void Reserve(int quads)
    {
        if (Pictures.Length >= quads)
            return;
        int room = quads * 3 / 2;
        Pictures = new GlyphPicture?[room];
        KeepColor = new bool[room];
        Order = new int[room];
        Positions = new Vector3[room * 4];
        Colors = new uint[room * 4];
    }
}
