/// <summary>The map of the world, to travel by.</summary>
public class UI_Window_QuickTravel : UI_Window
{
    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_QuickTravel>();
}
