using System.Numerics;

namespace Tamsel.Engine;

/// <summary>The characters of a label's text and their positions. The arrays can be longer than their contents.</summary>
public sealed class TextInfo
{
    public TextCharacter[] Characters { get; internal set; } = [];
    public int CharacterCount { get; internal set; }

    public List<TextLink> Links { get; } = [];

    public int LineCount { get; internal set; }

    /// <summary>Changes each time the text is laid out again, which discards changes of its vertices.</summary>
    public int Version { get; internal set; }

    /// <summary>The corners of the characters, in the element's own space. After changing them, call <see cref="Label.PushVertices"/>.</summary>
    public Vector3[] Positions { get; internal set; } = [];

    /// <summary>The colour of each corner as 0xRRGGBBAA. It is multiplied with the label's own colour and alpha.</summary>
    public uint[] Colors { get; internal set; } = [];

    public int VertexCount { get; internal set; }

    /// <summary>The picture of each quad (four vertices); null for underlines and strikethrough lines.</summary>
    internal GlyphPicture?[] Pictures = [];

    /// <summary>For each quad, whether it ignores the label's own colour.</summary>
    internal bool[] KeepColor = [];

    /// <summary>For each quad, the number of visible characters before it.</summary>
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
