/// <summary>Says that the browser will open the page for new accounts.</summary>
public class UI_Window_LoadingRegistrationWebApp : UI_Window
{
    private const int ShownMs = 2500;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_LoadingRegistrationWebApp>(static window => window.Setup());

    public static void QueueWindow() =>
        CoreWindowManager.QueueWindow<UI_Window_LoadingRegistrationWebApp>(CoreWindowManager.QueuePriority.Lowest, static window => window.Setup());

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_LoadingRegistrationWebApp>();

    /// <summary>
    /// Returns at once while the countdown runs on, so the window closes itself 2.5 seconds after
    /// its setup.
    /// </summary>
    public void Setup() => CloseLater().FireAndForget();

    private async Task CloseLater()
    {
        await Pause.Milliseconds(ShownMs);
        // Something else, such as CloseWindow, may have removed the window during the pause.
        if (this.Exists())
            Close();
    }
}
