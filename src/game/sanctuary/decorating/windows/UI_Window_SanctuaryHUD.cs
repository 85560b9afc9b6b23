/// <summary>The owner's tools in their own home.</summary>
public class UI_Window_SanctuaryHUD : UI_Window
{
    [AtStart(StartMoment.BeforeFirstScene)]
    private static void StaticInit()
    {
        CoreMessageManager.AddStaticListener<SanctuaryEnterMessage>(OnSanctuaryEntered);
        CoreMessageManager.AddStaticListener<SanctuaryExitMessage>(OnSanctuaryExited);
    }

    private static void OnSanctuaryEntered(SanctuaryEnterMessage inMessage)
    {
        if (inMessage.mySanctuary)
            OpenWindow();
    }

    private static void OnSanctuaryExited(SanctuaryExitMessage inMessage) => CloseWindow();

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_SanctuaryHUD>(static window => window.Setup());

    public static void QueueWindow() =>
        CoreWindowManager.QueueWindow<UI_Window_SanctuaryHUD>(CoreWindowManager.QueuePriority.Lowest, static window => window.Setup());

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SanctuaryHUD>();

    public void Setup() { }

    [Callable]
    public void BtnClicked_Decorate() => UI_Window_SanctuaryDecorate.OpenWindow();
}
