/// <summary>The owner's tools in their own home: decorate, build rooms, choose another house.</summary>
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

    /// <summary>The tools belong to the HUD, so windows that are open already stay above them.</summary>
    public void Setup() => SceneObject.MoveFirst();

    [Callable]
    public void BtnClicked_Decorate() => UI_Window_SanctuaryDecorate.OpenWindow();

    /// <summary>Opens the plan of the rooms. If a worker has finished a room, the player first accepts it.</summary>
    [Callable]
    public void BtnClicked_Edit()
    {
        var workers = VazozorController.instance;
        if (workers.GetFirstVazozorComponentFinished() is not { } worker)
        {
            UI_Window_Shop_SanctuaryExpansions.OpenWindow();
            return;
        }
        // The room may be in another house, from which the player has moved since.
        UI_Window_OkPopup.OpenWindow(
            LocalizationChartData.GetString(LocalizationDefDefines.WORK_DONETITLE),
            workers.VazozorsFinished("", -1) ? LocalizationChartData.GetString(LocalizationDefDefines.WORK_DONE)
                : LocalizationChartData.Format(LocalizationDefDefines.WORK_DONEELSEWHERE, VazozorController.GetSanctuaryWorkingOnName(worker)),
            LocalizationChartData.GetString(LocalizationDefDefines.UI_OK),
            SanctuaryController.SetSanctuaryJobComplete);
    }

    [Callable]
    public void BtnClicked_Switch() => UI_Window_HouseCustomization.OpenWindow();
}
