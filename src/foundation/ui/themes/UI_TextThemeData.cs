/// <summary>A style for labels.</summary>
[Authored]
public class UI_TextThemeData : ThemeData
{
    [Authored] private Color _color = Color.White;

    /// <summary>Null means the default font.</summary>
    [Authored] private Font? _fontAsset;
    /// <summary>
    /// This and the next three fields are the size settings, which are skipped together when a
    /// caller ignores sizes.
    /// </summary>
    [Authored] private float _fontSize = 12;
    [Authored] private bool _autoSize;
    [Authored] private float _minFontSize = 8;
    [Authored] private float _maxFontSize = 30;
    [Authored] private FontStyle _fontStyle;
    [Authored] private bool _useGradient;
    [Authored] private TextGradient _vertexGradient = TextGradient.White;
    [Authored] private TextGradientPreset? _gradientPreset;

    public UI_TextThemeData() { }

    public UI_TextThemeData(string inId, string inName)
    {
        Id = inId;
        Name = inName;
    }

    /// <summary>
    /// Takes the sizes too, as a new style has no earlier ones worth keeping.
    /// </summary>
    public UI_TextThemeData(string inId, string inName, KxTextLabel inSrc) : this(inId, inName) => SetDataFromSrc(inSrc, false);

    public override void SetDefaults()
    {
        _color = Color.White;
        _fontAsset = null;
        _fontSize = 12;
        _autoSize = false;
        _minFontSize = 8;
        _maxFontSize = 30;
        _useGradient = false;
        _vertexGradient = TextGradient.White;
        _gradientPreset = null;
    }

    /// <summary>Copies the current look of a label into this style.</summary>
    public void SetDataFromSrc(KxTextLabel inSrc, bool inIgnoreSizeSettings)
    {
        _color = inSrc.Color;
        _fontAsset = inSrc.Font;
        _fontStyle = inSrc.Style;
        _useGradient = inSrc.UsesGradient;
        _vertexGradient = inSrc.Gradient;
        _gradientPreset = inSrc.GradientPreset;
        // Everything above is copied in each case. When sizes are ignored, the style keeps its
        // own: updated from a label of size 20, a style of size 12 stays at 12.
        if (inIgnoreSizeSettings)
            return;
        _fontSize = inSrc.FontSize;
        _autoSize = inSrc.AutoSize;
        _minFontSize = inSrc.MinSize;
        _maxFontSize = inSrc.MaxSize;
    }

    /// <summary>
    /// The counterpart of SetDataFromSrc, with the same split between look and size. A setting
    /// added to one belongs in the other, on the same side of the return.
    /// </summary>
    internal void ApplyTo(KxTextLabel target, bool ignoreSizeSettings)
    {
        target.Color = _color;
        // Assigned even if null, so that a font from the previous theme doesn't remain on the
        // label.
        target.Font = _fontAsset.OrNull();
        target.Style = _fontStyle;
        target.UsesGradient = _useGradient;
        target.Gradient = _vertexGradient;
        target.GradientPreset = _gradientPreset.OrNull();
        // The label keeps its font size, automatic sizing and limits, so one style can serve
        // labels of different sizes.
        if (ignoreSizeSettings)
            return;
        target.FontSize = _fontSize;
        target.AutoSize = _autoSize;
        target.MinSize = _minFontSize;
        target.MaxSize = _maxFontSize;
    }
}
