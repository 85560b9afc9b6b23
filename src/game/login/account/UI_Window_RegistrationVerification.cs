/// <summary>Asks new players for the code that they have received by e-mail.</summary>
public class UI_Window_RegistrationVerification : UI_Window
{
    [Authored] private Label _titleText;
    [Authored] private Label _questionText;
    [Authored] private InputField _codeInput;
    [Authored] private UI_FieldStatusIndicator _codeStatusIndicator;
    [Authored] private Label _codeErrorText;
    [Authored] private Button _submitBtn;

    private Action<string?>? callback;

    /// <param name="inCodeCallback">Called with the code, or with null if the player cancels.</param>
    /// <param name="inFailedCode">The last code, if it was wrong.</param>
    /// <param name="knownCode">The right code, if the game has read the letter itself.</param>
    public static void OpenWindow(Action<string?> inCodeCallback, string? inFailedCode, string? knownCode = null) =>
        CoreWindowManager.OpenWindow<UI_Window_RegistrationVerification>(window => window.Setup(inCodeCallback, inFailedCode, knownCode));

    public static void QueueWindow(Action<string?> inCodeCallback, string? inFailedCode) =>
        CoreWindowManager.QueueWindow<UI_Window_RegistrationVerification>(
            CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inCodeCallback, inFailedCode));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_RegistrationVerification>();

    public string Code
    {
        get => _codeInput.Text;
        set
        {
            _codeInput.SetSilently(value);
            _submitBtn.Interactable = Code.Length > 0;
        }
    }

    public override void OnOpen()
    {
        base.OnOpen();
        _codeInput.onSubmit.Add(OnCodeSubmitted);
    }

    public void Setup(Action<string?> inCodeCallback, string? inFailedCode, string? knownCode = null)
    {
        callback = inCodeCallback;
        if (knownCode is not null)
        {
            _titleText.Text = LocalizationChartData.GetString(LocalizationDefDefines.ACCOUNT_YOURLETTER);
            _questionText.Text = LocalizationChartData.Format(LocalizationDefDefines.ACCOUNT_KNOWNCODE, knownCode);
        }
        bool hasFailed = !string.IsNullOrEmpty(inFailedCode);
        Code = hasFailed ? "" : knownCode ?? "";
        if (hasFailed)
            _codeInput.SetSilently(inFailedCode);
        _codeErrorText.Text = hasFailed ? RegisterUserResponse.GetLocalizedError("invalid_otp") : "";
        _codeStatusIndicator.SetStatus(hasFailed ? UI_FieldStatusIndicator.FieldStatus.Invalid : UI_FieldStatusIndicator.FieldStatus.Empty, true);
        if (!hasFailed)
            return;
        // The window may have opened again before it was closed. Then the field is still selected, but no longer edited.
        _codeInput.Activate();
        _codeInput.SelectAll();
    }

    public override void OnClose(bool inAnimate)
    {
        _codeInput.onSubmit.Remove(OnCodeSubmitted);
        base.OnClose(inAnimate);
    }

    public override void OnBackButton() => BtnClicked_Cancel();

    [Callable]
    public void OnInputFieldChanged_Code(string inValue)
    {
        Code = inValue;
        _codeErrorText.Text = "";
        _codeStatusIndicator.SetStatus(UI_FieldStatusIndicator.FieldStatus.Empty, false);
    }

    private void OnCodeSubmitted(string text)
    {
        BtnClicked_Submit();
        // Without a code, the window stays open. Enter must not end the typing then.
        if (Code.Length == 0)
            _codeInput.Activate();
    }

    [Callable]
    public void BtnClicked_Submit()
    {
        if (Code.Length > 0)
            Answer(Code);
    }

    [Callable]
    public void BtnClicked_Cancel() => Answer(null);

    private void Answer(string? code)
    {
        if (!CanClose)
            return;
        callback?.Invoke(code);
        Close();
    }
}
