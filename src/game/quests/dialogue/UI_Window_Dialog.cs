/// <summary>Talks with creatures that no player steers.</summary>
public partial class UI_Window_Dialog : UI_Window
{
    public static bool IsInstantiatedAndOpen => false;
}
