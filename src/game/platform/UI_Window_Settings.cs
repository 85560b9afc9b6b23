/// <summary>What the player can set.</summary>
public partial class UI_Window_Settings : UI_Window
{
    private const string AskToQuitText = "4793";

    /// <summary>As long as there is nothing to set, it asks whether to quit.</summary>
    public static void OpenWindow()
    {
        if (CoreWindowManager.HasBundle(nameof(UI_Window_Settings)))
            CoreWindowManager.OpenWindow<UI_Window_Settings>();
        else
            UI_Window_YesNoPopup.OpenWindow(inMessage: LocalizationChartData.GetString(AskToQuitText), inResponseCallback: static yes =>
            {
                if (yes)
                    GameLoop.Quit();
            });
    }
}
