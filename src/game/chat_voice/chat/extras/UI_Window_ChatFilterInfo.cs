/// <summary>Explains what the chat filter does.</summary>
public class UI_Window_ChatFilterInfo : UI_Window
{
    public override bool ClosesForTrade => true;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_ChatFilterInfo>();
    /// <summary>
    /// Hands the window to the manager's queue at the lowest priority, whereas OpenWindow asks the
    /// manager to open it directly.
    /// </summary>
    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_ChatFilterInfo>(CoreWindowManager.QueuePriority.Lowest);

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ChatFilterInfo>();
}
