/// <summary>The window with the player's settings.</summary>
public class UI_Window_Settings : UI_Window
{
    private const string LastTabKey = "Settings_LastTab";
    /// <summary>
    /// Position of the tab that opens without a login, whatever tab was saved.
    /// </summary>
    private const int TabWithoutLogin = 1;

    /// <summary>Tabs that only show if the player is logged in.</summary>
    [Authored] private List<SceneObject> _loggedInOnlyGroups = [];
    [Authored] private UI_TabGroup _tabGroup;

    /// <summary>
    /// Static, so it outlives the window. It is null until the first opening, and after that the
    /// saved value is no longer read.
    /// </summary>
    private static int? _lastSelectedTab;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_Settings>();
    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_Settings>(CoreWindowManager.QueuePriority.Lowest);
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Settings>();

    public override void OnOpen()
    {
        base.OnOpen();
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(true));
        bool isLoggedIn = UserManager.Me is not null;
        foreach (var group in _loggedInOnlyGroups)
            CoreSharedUtils.SetActive(group, isLoggedIn);
        // For a logged-in player the tab of this run comes first, then the saved one: with 3 saved
        // and nothing chosen yet, tab 3 opens. The field is set before the tabs are, so
        // OnTabSelected ignores a report of that same tab and saves nothing.
        _lastSelectedTab = isLoggedIn ? _lastSelectedTab ?? LocalSaveManager.instance.GetInt(LastTabKey) : TabWithoutLogin;
        _tabGroup.Setup(_lastSelectedTab.Value, OnTabSelected);
    }

    private static void OnTabSelected(int tab)
    {
        if (tab == _lastSelectedTab)
            return;
        _lastSelectedTab = tab;
        LocalSaveManager.instance.SetInt(LastTabKey, tab);
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(false));
        GameSettingsManager.instance.OrNull()?.ApplySettings();
        // The instance is null if the graphics panel was never started, and then there is nothing
        // to apply. During a reset the screen is left as it is.
        if (!Core.IsResetting)
            UI_SettingsPanel_Graphics.instance.OrNull()?.Apply();
    }

    [Callable]
    public void BtnClicked_Logout() => AskToLogOut().FireAndForget();

    /// <summary>
    /// The window hides while the question is open and comes back if the answer is no, provided it
    /// still exists.
    /// </summary>
    private async Task AskToLogOut()
    {
        // Once the connection ends, the server no longer hears of the changes.
        GameSettingsManager.instance.OrFail().ApplySettings();
        Hide();
        // The loss is either empty or ends with a space, so the question can follow directly.
        string question = WindowClosing.Loss + LocalizationChartData.GetString(LocalizationDefDefines.UI_ASKTOLOGOUT);
        if (await UI_Window_YesNoPopup.Ask(question, prefersNo: true, isQueued: true))
        {
            // Must come before the reset, so that the player isn't logged in again by the next
            // start.
            NetworkManager.AutoLogin = NetworkManager.AutoLoginState.NoAutoLogin;
            CoreSharedUtils.CoreReset(SplashError.NONE, TamselErrorCode.Logout);
        }
        else if (this.Exists())
            Show();
    }

    [Callable]
    public void BtnClicked_GiveFeedback() => UI_Window_Feedback.OpenWindow(FeedbackCategory.Clothing);

    [Callable]
    public void BtnClicked_Quit()
    {
        // Once the game ends, the server may no longer hear of the changes.
        GameSettingsManager.instance.OrFail().ApplySettings();
        string question = WindowClosing.Loss + LocalizationChartData.GetString(LocalizationDefDefines.UI_ASKTOQUIT);
        // Unlike the logout, this leaves the settings window open behind the question, so a no
        // needs no further step.
        UI_Window_YesNoPopup.OpenWindow(inMessage: question, inResponseCallback: static yes =>
        {
            if (yes)
                GameLoop.Quit();
        }, prefersNo: true);
    }
}
