/// <summary>What players can write to the people who make the game about. The server gets these names.</summary>
public enum FeedbackCategory
{
    /// <summary>
    /// The numbers are positions in the dropdown: Setup casts the category to one, and the
    /// selection handler casts it back. The names go to the server as text, so renaming a member
    /// changes what is sent.
    /// </summary>
    Clothing = 0,
    Furniture = 1,
    Dyes = 2,
    VedoZavOve = 3,
    DuzuzozAvodudiv = 4,
    DyeGame = 5,
    ExpanseQuests = 6,
    CreatureCustomization = 7,
    DizzyBirdDispatch = 8,
    Other = 9,
}

/// <summary>Lets players write to the people who make the game.</summary>
public class UI_Window_Feedback : UI_Window
{
    [Authored] private InputField _feedbackInput;
    [Authored] private TamselButton _submitButton;

    /// <summary>Stands on the button.</summary>
    [Authored] private UI_Waiting _waiting;

    /// <summary>Its values are in the order of <see cref="FeedbackCategory"/>.</summary>
    [Authored] private UI_Panel_Dropdown _categoryDropdown;

    private FeedbackCategory _feedbackCategory;
    /// <summary>
    /// True from the request until its answer, so that a second press doesn't send the text twice.
    /// </summary>
    private bool _isSending;

    protected override bool HoldsInput => true;

    public FeedbackCategory FeedbackCategory { get => _feedbackCategory; set => _feedbackCategory = value; }

    public static void OpenWindow(FeedbackCategory inCategory) =>
        CoreWindowManager.OpenWindow<UI_Window_Feedback>(window => window.Setup(inCategory));

    public static void QueueWindow(FeedbackCategory inCategory) =>
        CoreWindowManager.QueueWindow<UI_Window_Feedback>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inCategory));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Feedback>();

    private void Setup(FeedbackCategory category)
    {
        _feedbackCategory = category;
        _categoryDropdown.SetupItems(true, (int)category);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        // The field may already hold text or be empty, and no change event tells of that. The
        // handler is called by hand to bring the button in line.
        OnFeedbackTextUpdated(_feedbackInput.Text);
    }

    [Callable]
    public void OnDropDownItemSelected_Category(int inCategory) => _feedbackCategory = (FeedbackCategory)inCategory;

    /// <summary>
    /// Any character counts, even a single space.
    /// </summary>
    [Callable]
    public void OnFeedbackTextUpdated(string inFeedbackText) => _submitButton.Interactable = inFeedbackText.Length > 0;

    [Callable]
    public void BtnClicked_GiveFeedback()
    {
        if (_feedbackInput.Text.Length > 0 && !_isSending)
            Send().FireAndForget();
    }

    /// <summary>
    /// There are three outcomes. A kept message brings thanks and closes the window, an answer that
    /// isn't kept says there were too many, and no answer at all says that sending failed.
    /// </summary>
    private async Task Send()
    {
        _isSending = true;
        // Without a login nothing is sent. The finished task with null leads to the same error as
        // a missing answer.
        var answer = await _waiting.During(NetworkManager.IsLoggedIn
            ? AnalyticsXtHandler.RequestAnalyticsFeedbackSend($"{_feedbackCategory}", _feedbackInput.Text)
            : Task.FromResult<FeedbackResponse?>(null));
        _isSending = false;
        if (answer is { IsKept: true })
        {
            UI_Window_OkPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.FEEDBACK_THANKS),
                LocalizationChartData.GetString(LocalizationDefDefines.FEEDBACK_THANKSMESSAGE));
            // The player may have closed the window while the answer was on its way. The thanks
            // appear all the same.
            if (this.Exists())
                Close();
            return;
        }
        // The text stays in the window, so that the player can send it later.
        UI_Window_OkErrorPopup.OpenWindow("",
            LocalizationChartData.GetString(answer is null ? LocalizationDefDefines.REPORT_FAILED : LocalizationDefDefines.FEEDBACK_TOOMANY));
    }
}
