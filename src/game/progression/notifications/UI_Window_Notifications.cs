/// <summary>News of the game and of friends.</summary>
public partial class UI_Window_Notifications : UI_Window
{
    /// <param name="inOpenTarget">The tab that is shown.</param>
    public static void OpenWindow(int inOpenTarget = 0) => CoreWindowManager.OpenWindow<UI_Window_Notifications>();
}
