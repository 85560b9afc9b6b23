/// <summary>Everything themed takes on the look of another theme.</summary>
public class ThemeChangedMessage(UI_Theme? inTheme) : Message
{
    public UI_Theme? CurrentTheme { get; } = inTheme;
}
