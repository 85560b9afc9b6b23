/// <summary>A style for buttons: the colours or sprites for each state.</summary>
[Authored]
public class UI_ButtonThemeData : ThemeData
{
    private static readonly StateColors _noColors = new()
    {
        Normal = Color.Clear,
        Highlighted = Color.Clear,
        Pressed = Color.Clear,
        Selected = Color.Clear,
        Disabled = Color.Clear,
        Multiplier = 0,
        FadeSeconds = 0,
    };

    [Authored] private Transition _transition = Transition.Tint;
    [Authored] private StateColors _colorBlock = _noColors;
    [Authored] private StateSprites _spriteState;

    public UI_ButtonThemeData() { }

    public UI_ButtonThemeData(string inId, string inName)
    {
        Id = inId;
        Name = inName;
    }

    public UI_ButtonThemeData(string inId, string inName, KxButton inSrc) : this(inId, inName) => SetDataFromSrc(inSrc, false);

    public override void SetDefaults()
    {
        _transition = Transition.Tint;
        _colorBlock = _noColors;
        _spriteState = default;
    }

    /// <summary>Copies the current look of a button into this style.</summary>
    /// <param name="inSrc">The button.</param>
    /// <param name="inIgnoreSizeSettings">Has no effect on buttons.</param>
    public void SetDataFromSrc(KxButton inSrc, bool inIgnoreSizeSettings)
    {
        _transition = inSrc.Transition;
        _colorBlock = inSrc.Colors;
        _spriteState = inSrc.Sprites;
    }

    internal void ApplyTo(KxButton target)
    {
        target.Transition = _transition;
        target.Colors = _colorBlock;
        target.Sprites = _spriteState;
    }
}
