using Kx.Waiters;

/// <summary>Welcomes players of a demo when they enter the world for the first time. Nothing opens it in the full game.</summary>
public class UI_Window_DemoWelcome : UI_Window
{
    private static bool _firstLoad = true;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_DemoWelcome>();
    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_DemoWelcome>(CoreWindowManager.QueuePriority.Lowest);
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_DemoWelcome>();

    [NotYetUsed("For a demo of the game.")]
    public static void OnLevelLoaded(Message inMessage)
    {
        if (!_firstLoad)
            return;
        _firstLoad = false;
        WaitController.DoAfterWait(1, OpenWindow);
    }
}
