/// <summary>Explains the HUD.</summary>
public class UI_Window_HUDTutorialOverlay : UI_Window
{
    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_HUDTutorialOverlay>();
}
