/// <summary>Searches for a player by name, and closes when there is one.</summary>
[NotYetUsed("The call's window opens UI_Window_FindPlayer instead: it leads to the player's card, which has a button for calls.")]
public class UI_Window_FindVoicePlayer : PlayerSearchWindow
{
    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_FindVoicePlayer>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_FindVoicePlayer>(CoreWindowManager.QueuePriority.Lowest);

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_FindVoicePlayer>();
}
