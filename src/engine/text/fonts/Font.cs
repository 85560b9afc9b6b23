namespace Tamsel.Engine;

/// <summary>One face of a font family: "Inter Medium". Characters that it lacks are taken from the system's fonts.</summary>
public sealed class Font : Asset
{
    [Authored] private Media? _data;

    /// <summary>The face for bold text; without one the strokes are thickened.</summary>
    [Authored] private Font? _bold;

    /// <summary>The face for italic text; without one the letters are slanted.</summary>
    [Authored] private Font? _italic;

    private static Font? _default;

    public Font() { }

    /// <param name="data">A TrueType or OpenType file.</param>
    public Font(Media data, Font? bold = null, Font? italic = null) => (_data, _bold, _italic) = (data, bold, italic);

    /// <summary>What texts without a font of their own are set in.</summary>
    public static Font Default
    {
        get => throw new NotImplementedException();
        set => _default = value;
    }
}
