/// <summary>Conversations.</summary>
public partial class UI_Window_Chat : UI_Window
{
    /// <summary>The player writes.</summary>
    public static bool isChatting => false;

    /// <param name="inConversation">Shown first.</param>
    public static void OpenWindow(object? inConversation = null) => CoreWindowManager.OpenWindow<UI_Window_Chat>();
}
