namespace Tamsel.Engine;

/// <summary>One font of a family, such as "Inter Medium". Characters that it doesn't have are taken from system fonts.</summary>
public sealed class Font : Asset
{
    private const string DefaultPath = "fonts/Inter-Medium";
    private static Font? _default;

    [Authored] private Media? _data;

    /// <summary>The font for bold text. Without one, the strokes of this font are thickened.</summary>
    [Authored] private Font? _bold;

    /// <summary>The font for italic text. Without one, the letters of this font are slanted.</summary>
    [Authored] private Font? _italic;

    private readonly FontFace?[] _faces = new FontFace?[4];

    public Font() { }

    /// <param name="data">A TrueType or OpenType file.</param>
    public Font(Media data, Font? bold = null, Font? italic = null) => (_data, _bold, _italic) = (data, bold, italic);

    /// <summary>Creates a font that isn't part of the content.</summary>
    internal Font(byte[] file, Font? bold = null)
    {
        _bold = bold;
        _faces[0] = Open(file);
    }

    /// <summary>The font of texts that have none set.</summary>
    public static Font Default
    {
        get => _default.OrNull() ?? (_default = Assets.Load<Font>(DefaultPath) ?? new Font());
        set => _default = value;
    }

    protected internal override void Decode()
    {
        if (_data is not null)
            _faces[0] = Open(_data.Read());
    }

    private FontFace? Open(byte[] file)
    {
        var face = FontFace.Open(file);
        if (face is null)
            Log.Error($"{this} holds no font that can be read; a system font stands in. Give it a .ttf or .otf file", this);
        return face;
    }

    /// <summary>The letter shapes for normal, bold or italic text. Other styles are ignored.</summary>
    internal FontFace Face(FontStyle style)
    {
        int index = (int)(style & (FontStyle.Bold | FontStyle.Italic));
        return _faces[index] ??= index == 0 ? Fallback.Any(style)! : Derive(style);
    }

    private FontFace Derive(FontStyle style)
    {
        bool bold = (style & FontStyle.Bold) != 0, italic = (style & FontStyle.Italic) != 0;
        if (bold && _bold.Exists())
            return _bold.Face(style & ~FontStyle.Bold);
        if (italic && _italic.Exists())
            return _italic.Face(style & ~FontStyle.Italic);
        return Face(FontStyle.Normal).Styled(bold, italic);
    }
}
