/// <summary>Not built yet: will explain the buttons of the HUD to new players.</summary>
public class UI_Window_HUDTutorialOverlay : UI_Window
{
    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_HUDTutorialOverlay>();
}
