/// <summary>A map of the world from which players can travel.</summary>
public class UI_Window_QuickTravel : UI_Window
{
    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_QuickTravel>();
}
