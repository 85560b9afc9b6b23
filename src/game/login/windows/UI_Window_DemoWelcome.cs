using Kx.Waiters;

/// <summary>Greets players of a demo once, when they first see the world. It stays closed unless somebody has the levels report to it.</summary>
public class UI_Window_DemoWelcome : UI_Window
{
    private static bool _firstLoad = true;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_DemoWelcome>();
    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_DemoWelcome>(CoreWindowManager.QueuePriority.Lowest);
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_DemoWelcome>();

    public static void OnLevelLoaded(Message inMessage)
    {
        if (!_firstLoad)
            return;
        _firstLoad = false;
        WaitController.DoAfterWait(1, OpenWindow);
    }
}
