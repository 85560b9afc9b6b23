/// <summary>Talks with creatures that no player steers.</summary>
public class UI_Window_Dialog : UI_Window
{
    /// <summary>How many characters of the present text have been told, the last one by its fraction.</summary>
    public float visibleCharacters { get; protected set; } = float.PositiveInfinity;

    public static bool IsInstantiatedAndOpen => false;
}
