/// <summary>Not built yet: the window for talks with characters of the world.</summary>
public class UI_Window_Dialog : UI_Window
{
    /// <summary>How much of the current text is visible, in characters. The fraction is for the character that just appears.</summary>
    public float visibleCharacters { get; protected set; } = float.PositiveInfinity;

    public static bool IsInstantiatedAndOpen => false;
}
