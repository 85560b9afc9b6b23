namespace Tamsel.Engine;

/// <summary>What happens to text that doesn't fit into its rectangle.</summary>
public enum TextOverflow
{
    /// <summary>It continues beyond the rectangle.</summary>
    Show,

    /// <summary>It is cut off and ends with an ellipsis.</summary>
    Ellipsis,

    /// <summary>It is cut off.</summary>
    Cut,
}

/// <summary>Shows a text on a canvas.</summary>
public partial class Label : Graphic, IMeasured
{
    [Authored] private LocalizedText _text = new("");

    /// <summary>Text set by code. It replaces the authored text and is never translated.</summary>
    [Authored] private string? _words;

    [Authored] private bool _readsMarkup = true;
    [Authored] private Font? _font;
    [Authored] private float _fontSize = 24;
    [Authored] private FontStyle _style;
    [Authored] private bool _autoSize;
    [Authored] private float _minSize = 8;
    [Authored] private float _maxSize = 72;
    [Authored] private Alignment _align;
    [Authored] private bool _wraps = true;
    [Authored] private TextOverflow _overflow;
    [Authored] private float _lineSpacing = 1;
    [Authored] private bool _usesGradient;
    [Authored] private TextGradient _gradient = TextGradient.White;
    [Authored] private TextGradientPreset? _gradientPreset;

    /// <summary>
    /// May contain tags; see <see cref="Markup"/>. Insert text written by players with <see cref="Markup.Literal"/>, or switch
    /// <see cref="ReadsMarkup"/> off.
    /// </summary>
    public string Text
    {
        get => _words ?? _text.ToString();
        set => Change(ref _words, value);
    }

    /// <summary>If false, tags are shown as text.</summary>
    public bool ReadsMarkup
    {
        get => _readsMarkup;
        set => Change(ref _readsMarkup, value);
    }

    /// <summary>Updates all authored texts after the language has changed or translations were loaded.</summary>
    public static void RefreshTexts()
    {
        foreach (var label in Objects.Everywhere<Label>())
        {
            if (label._words is null && label._text.Id.Length > 0)
                label.MarkText();
        }
    }

    /// <summary>Null uses <see cref="Engine.Font.Default"/>.</summary>
    public Font? Font
    {
        get => _font;
        set => Change(ref _font, value);
    }

    public float FontSize
    {
        get => _fontSize;
        set => Change(ref _fontSize, value);
    }

    public FontStyle Style
    {
        get => _style;
        set => Change(ref _style, value);
    }

    /// <summary>Uses the largest size between <see cref="MinSize"/> and <see cref="MaxSize"/> at which the text fits its rectangle.</summary>
    public bool AutoSize
    {
        get => _autoSize;
        set => Change(ref _autoSize, value);
    }

    public float MinSize
    {
        get => _minSize;
        set => Change(ref _minSize, value);
    }

    public float MaxSize
    {
        get => _maxSize;
        set => Change(ref _maxSize, value);
    }

    public Alignment Align
    {
        get => _align;
        set => Change(ref _align, value);
    }

    public bool Wraps
    {
        get => _wraps;
        set => Change(ref _wraps, value);
    }

    public TextOverflow Overflow
    {
        get => _overflow;
        set => Change(ref _overflow, value);
    }

    /// <summary>The distance between lines; 1 is the font's normal distance.</summary>
    public float LineSpacing
    {
        get => _lineSpacing;
        set => Change(ref _lineSpacing, value);
    }

    public bool UsesGradient
    {
        get => _usesGradient;
        set => Change(ref _usesGradient, value);
    }

    public TextGradient Gradient
    {
        get => _gradient;
        set => Change(ref _gradient, value);
    }

    /// <summary>Replaces <see cref="Gradient"/> if it is set.</summary>
    public TextGradientPreset? GradientPreset
    {
        get => _gradientPreset;
        set => Change(ref _gradientPreset, value);
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkText();
    }

    private protected override void FieldsChanged() => MarkText();

    /// <summary>Updates mesh and layout after the text or its look has changed.</summary>
    private void MarkText()
    {
        _isStale = true;
        _measuredWidth = float.NaN;
        MarkMesh();
        if (IsCreated)
            Layout.Mark(Rect);
    }
}
