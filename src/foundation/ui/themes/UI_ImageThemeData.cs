/// <summary>A style for images.</summary>
[Authored]
public class UI_ImageThemeData : ThemeData
{
    [Authored] private Sprite? _sprite;
    [Authored] private Color _color = Color.White;
    [Authored] private bool _useOverridePixelsPerUnit;
    /// <summary>
    /// Travels with the flag above: both are copied and applied, even while the flag is false.
    /// </summary>
    [Authored] private float _overridePixelsPerUnit = 100;
    [Authored] private PictureKind _type;
    [Authored] private bool _fillCenter = true;
    [Authored] private FillMethod _fillMethod;
    [Authored] private float _fillAmount = 1;
    [Authored] private bool _fillClockwise = true;
    [Authored] private int _fillOrigin;
    [Authored] private bool _preserveAspect;

    public UI_ImageThemeData() { }

    public UI_ImageThemeData(string inId, string inName)
    {
        Id = inId;
        Name = inName;
    }

    /// <summary>
    /// Sets only sprite and colour. The other settings keep the initial values of their fields.
    /// </summary>
    public UI_ImageThemeData(string inId, string inName, Sprite? inSprite, Color inColor) : this(inId, inName)
    {
        _sprite = inSprite;
        _color = inColor;
    }

    public UI_ImageThemeData(string inId, string inName, KxImage inSrc) : this(inId, inName) => SetDataFromSrc(inSrc);

    /// <summary>
    /// ApplyTo reads this property rather than the field, so the image gets a usable sprite or
    /// null.
    /// </summary>
    public Sprite? Sprite => _sprite.OrNull();
    public Color Color => _color;

    /// <summary>
    /// Clears the id as well but keeps the name.
    /// </summary>
    public override void SetDefaults()
    {
        Id = "";
        _sprite = null;
        _color = Color.White;
        _useOverridePixelsPerUnit = false;
        _overridePixelsPerUnit = 100;
        _type = PictureKind.Simple;
        _fillCenter = true;
        _fillMethod = FillMethod.Horizontal;
        _fillAmount = 1;
        _fillClockwise = true;
        _fillOrigin = 0;
        _preserveAspect = false;
    }

    /// <summary>Copies the current look of an image into this style.</summary>
    public void SetDataFromSrc(KxImage inSrc)
    {
        // Must cover the same settings as ApplyTo. A new setting needs a field and a line in
        // SetDefaults, here and in ApplyTo. If it is missing here, a style taken from an image
        // keeps its earlier value.
        _sprite = inSrc.Sprite;
        _color = inSrc.Color;
        _useOverridePixelsPerUnit = inSrc.useOverridePixelsPerUnit;
        _overridePixelsPerUnit = inSrc.overridePixelsPerUnit;
        _type = inSrc.Kind;
        _fillCenter = inSrc.FillCenter;
        _fillMethod = inSrc.FillMethod;
        // Copied in each case. Whether an image receives it is decided in ApplyTo.
        _fillAmount = inSrc.FillAmount;
        _fillClockwise = inSrc.Clockwise;
        _fillOrigin = inSrc.FillOrigin;
        _preserveAspect = inSrc.KeepAspect;
    }

    /// <summary>
    /// Writes all settings, even those at their defaults, because the image may still carry values
    /// from the previous theme. The fill amount is the exception: when ignored, the image keeps its
    /// own, so a bar at 0.3 stays there although the style says 1.
    /// </summary>
    internal void ApplyTo(KxImage target, bool ignoreFillAmount)
    {
        target.Sprite = Sprite;
        target.Color = _color;
        target.useOverridePixelsPerUnit = _useOverridePixelsPerUnit;
        target.overridePixelsPerUnit = _overridePixelsPerUnit;
        target.Kind = _type;
        target.FillCenter = _fillCenter;
        target.FillMethod = _fillMethod;
        if (!ignoreFillAmount)
            target.FillAmount = _fillAmount;
        target.Clockwise = _fillClockwise;
        target.FillOrigin = _fillOrigin;
        target.KeepAspect = _preserveAspect;
    }
}
