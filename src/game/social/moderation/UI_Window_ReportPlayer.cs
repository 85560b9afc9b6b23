/// <summary>Reports another player's bad behaviour to the moderators. Each report has a window of its own, which keeps its text.</summary>
public class UI_Window_ReportPlayer : UI_Window, IMessageWindow
{
    /// <summary>
    /// The numbers are the positions in the drop-down, and the names are sent to the server as
    /// text. Reordering or renaming entries therefore changes what gets reported.
    /// </summary>
    public enum ReportCategory { BadUsername = 0, Harassment = 1, Spamming = 2, TermsOfService = 3, Other = 4 }

    [Authored] private InputField _input;
    [Authored] private TamselButton _submitButton;

    /// <summary>Stands on the button.</summary>
    [Authored] private UI_Waiting _waiting;

    /// <summary>
    /// Starts as BadUsername, the entry with number 0, until the player selects another.
    /// </summary>
    private ReportCategory _category;
    private UserInfo? _userInfo;

    protected override bool HoldsInput => true;

    public ReportCategory Category => _category;

    public static void OpenWindow(UserInfo inUser) => CoreWindowManager.OpenWindow<UI_Window_ReportPlayer>(window => window.Setup(inUser));

    public static void QueueWindow(UserInfo inUser) =>
        CoreWindowManager.QueueWindow<UI_Window_ReportPlayer>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inUser));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ReportPlayer>();

    public void Setup(UserInfo inUser) => _userInfo = inUser;

    public override void OnOpen()
    {
        base.OnOpen();
        // The text may be left from before, so the button is set from it now instead of waiting
        // for the next edit.
        OnFeedbackTextUpdated(_input.Text);
    }

    [Callable]
    public void OnDropDownItemSelected_Category(int index) => _category = (ReportCategory)index;

    [Callable]
    public void OnFeedbackTextUpdated(string text) => _submitButton.Interactable = text.Length > 0;

    [Callable]
    public void BtnClicked_ReportPlayer()
    {
        // Without a text or a user, nothing is sent.
        if (_input.Text.Length > 0 && _userInfo is { } user)
            Report(user).FireAndForget();
    }

    /// <summary>
    /// Sends the report and waits for the answer while _waiting is shown. The category goes out by
    /// name, so index 1 is sent as "Harassment".
    /// </summary>
    private async Task Report(UserInfo user)
    {
        var answer = await _waiting.During(FacilitatorXtHandler.RequestReportUser(user.UUID, $"{_category}", _input.Text));
        // Matches both no answer and an answer without success. The popup tells them apart: null
        // gives REPORT_FAILED, a refusal gives FEEDBACK_TOOMANY.
        if (answer is not { success: true })
        {
            // The text stays in the window, so that the player can send it again.
            UI_Window_OkErrorPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.CHAT_FAILED),
                LocalizationChartData.GetString(answer is null ? LocalizationDefDefines.REPORT_FAILED : LocalizationDefDefines.FEEDBACK_TOOMANY));
            return;
        }
        // The name passes through Markup.Literal because it is placed inside a colour tag.
        UI_Window_OkPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.REPORT_THANKS),
            LocalizationChartData.GetString(LocalizationDefDefines.REPORT_THANKSMESSAGE)
                .Replace("{0}", $"<color=#FCFF76>{Markup.Literal(user.Name)}</color>"));
        // The window may have gone during the wait. The player is thanked either way.
        if (this.Exists())
            Close();
    }
}
