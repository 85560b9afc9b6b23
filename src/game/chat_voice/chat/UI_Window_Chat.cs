/// <summary>Conversations.</summary>
public partial class UI_Window_Chat : UI_Window
{
    /// <param name="inConversation">Shown first.</param>
    public static void OpenWindow(object? inConversation = null) => CoreWindowManager.OpenWindow<UI_Window_Chat>();
}
