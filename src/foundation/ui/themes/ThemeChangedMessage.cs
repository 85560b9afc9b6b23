/// <summary>Sent when the theme has changed. All themed elements then update their look.</summary>
public class ThemeChangedMessage(UI_Theme? inTheme) : Message
{
    public UI_Theme? CurrentTheme { get; } = inTheme;
}
