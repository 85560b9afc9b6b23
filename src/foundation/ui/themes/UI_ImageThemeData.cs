/// <summary>The look of a kind of picture.</summary>
[Authored]
public class UI_ImageThemeData : ThemeData
{
    [Authored] private Sprite? _sprite;
    [Authored] private Color _color = Color.White;
    [Authored] private bool _useOverridePixelsPerUnit;
    [Authored] private float _overridePixelsPerUnit = 100;
    [Authored] private PictureKind _type;
    [Authored] private bool _fillCenter = true;
    [Authored] private FillMethod _fillMethod;
    [Authored] private float _fillAmount = 1;
    [Authored] private bool _fillClockwise = true;
    [Authored] private int _fillOrigin;
    [Authored] private bool _preserveAspect;

    public UI_ImageThemeData() { }

    public UI_ImageThemeData(string inId, string inName) => (Id, Name) = (inId, inName);

    public UI_ImageThemeData(string inId, string inName, Sprite? inSprite, Color inColor) : this(inId, inName) => (_sprite, _color) = (inSprite, inColor);

    public UI_ImageThemeData(string inId, string inName, KxImage inSrc) : this(inId, inName) => SetDataFromSrc(inSrc);

    public Sprite? Sprite => _sprite.OrNull();
    public Color Color => _color;

    public override void SetDefaults()
    {
        Id = "";
        (_sprite, _color, _useOverridePixelsPerUnit, _overridePixelsPerUnit, _type) = (null, Color.White, false, 100, PictureKind.Simple);
        (_fillCenter, _fillMethod, _fillAmount, _fillClockwise, _fillOrigin, _preserveAspect) = (true, FillMethod.Horizontal, 1, true, 0, false);
    }

    /// <summary>Takes down how a picture looks now.</summary>
    public void SetDataFromSrc(KxImage inSrc)
    {
        (_sprite, _color) = (inSrc.Sprite, inSrc.Color);
        (_useOverridePixelsPerUnit, _overridePixelsPerUnit) = (inSrc.useOverridePixelsPerUnit, inSrc.overridePixelsPerUnit);
        (_type, _fillCenter, _fillMethod, _fillAmount) = (inSrc.Kind, inSrc.FillCenter, inSrc.FillMethod, inSrc.FillAmount);
        (_fillClockwise, _fillOrigin, _preserveAspect) = (inSrc.Clockwise, inSrc.FillOrigin, inSrc.KeepAspect);
    }

    internal void ApplyTo(KxImage target, bool ignoreFillAmount)
    {
        (target.Sprite, target.Color) = (Sprite, _color);
        (target.useOverridePixelsPerUnit, target.overridePixelsPerUnit) = (_useOverridePixelsPerUnit, _overridePixelsPerUnit);
        (target.Kind, target.FillCenter, target.FillMethod) = (_type, _fillCenter, _fillMethod);
        if (!ignoreFillAmount)
            target.FillAmount = _fillAmount;
        (target.Clockwise, target.FillOrigin, target.KeepAspect) = (_fillClockwise, _fillOrigin, _preserveAspect);
    }
}
