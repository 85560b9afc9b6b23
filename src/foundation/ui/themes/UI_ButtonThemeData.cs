/// <summary>How a kind of button shows its states.</summary>
[Authored]
public class UI_ButtonThemeData : ThemeData
{
    private static readonly StateColors _noColors = new()
    {
        Normal = Color.Clear, Highlighted = Color.Clear, Pressed = Color.Clear, Selected = Color.Clear, Disabled = Color.Clear, Multiplier = 0, FadeSeconds = 0,
    };

    [Authored] private Transition _transition = Transition.Tint;
    [Authored] private StateColors _colorBlock = _noColors;
    [Authored] private StateSprites _spriteState;

    public UI_ButtonThemeData() { }

    public UI_ButtonThemeData(string inId, string inName) => (Id, Name) = (inId, inName);

    public UI_ButtonThemeData(string inId, string inName, KxButton inSrc) : this(inId, inName) => SetDataFromSrc(inSrc, false);

    public override void SetDefaults() => (_transition, _colorBlock, _spriteState) = (Transition.Tint, _noColors, default);

    /// <summary>Takes down how a button looks now.</summary>
    /// <param name="inIgnoreSizeSettings">Means nothing to buttons.</param>
    public void SetDataFromSrc(KxButton inSrc, bool inIgnoreSizeSettings) =>
        (_transition, _colorBlock, _spriteState) = (inSrc.Transition, inSrc.Colors, inSrc.Sprites);

    internal void ApplyTo(KxButton target) => (target.Transition, target.Colors, target.Sprites) = (_transition, _colorBlock, _spriteState);
}
