/// <summary>Searches for a player by name and opens their card.</summary>
public class UI_Window_FindPlayer : PlayerSearchWindow
{
    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_FindPlayer>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_FindPlayer>(CoreWindowManager.QueuePriority.Lowest);

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_FindPlayer>();

    /// <summary>
    /// The base class calls this with an id that is neither empty nor the player's own, and closes
    /// the search window afterwards, so the card opens first.
    /// </summary>
    protected override void OnFound(string uuid) => UI_Window_PlayerCard.OpenWindow(uuid);
}
