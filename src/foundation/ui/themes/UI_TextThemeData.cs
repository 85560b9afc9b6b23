/// <summary>The look of a kind of text.</summary>
[Authored]
public class UI_TextThemeData : ThemeData
{
    [Authored] private Color _color = Color.White;

    /// <summary>None for the usual font.</summary>
    [Authored] private Font? _fontAsset;
    [Authored] private float _fontSize = 12;
    [Authored] private bool _autoSize;
    [Authored] private float _minFontSize = 8;
    [Authored] private float _maxFontSize = 30;
    [Authored] private FontStyle _fontStyle;
    [Authored] private bool _useGradient;
    [Authored] private TextGradient _vertexGradient = TextGradient.White;
    [Authored] private TextGradientPreset? _gradientPreset;

    public UI_TextThemeData() { }

    public UI_TextThemeData(string inId, string inName) => (Id, Name) = (inId, inName);

    public UI_TextThemeData(string inId, string inName, KxTextLabel inSrc) : this(inId, inName) => SetDataFromSrc(inSrc, false);

    public override void SetDefaults()
    {
        (_color, _fontAsset, _fontSize, _autoSize, _minFontSize, _maxFontSize) = (Color.White, null, 12, false, 8, 30);
        (_useGradient, _vertexGradient, _gradientPreset) = (false, TextGradient.White, null);
    }

    /// <summary>Takes down how a text looks now.</summary>
    public void SetDataFromSrc(KxTextLabel inSrc, bool inIgnoreSizeSettings)
    {
        (_color, _fontAsset, _fontStyle) = (inSrc.Color, inSrc.Font, inSrc.Style);
        (_useGradient, _vertexGradient, _gradientPreset) = (inSrc.UsesGradient, inSrc.Gradient, inSrc.GradientPreset);
        if (!inIgnoreSizeSettings)
            (_fontSize, _autoSize, _minFontSize, _maxFontSize) = (inSrc.FontSize, inSrc.AutoSize, inSrc.MinSize, inSrc.MaxSize);
    }

    internal void ApplyTo(KxTextLabel target, bool ignoreSizeSettings)
    {
        (target.Color, target.Font, target.Style) = (_color, _fontAsset.OrNull(), _fontStyle);
        (target.UsesGradient, target.Gradient, target.GradientPreset) = (_useGradient, _vertexGradient, _gradientPreset.OrNull());
        if (!ignoreSizeSettings)
            (target.FontSize, target.AutoSize, target.MinSize, target.MaxSize) = (_fontSize, _autoSize, _minFontSize, _maxFontSize);
    }
}
