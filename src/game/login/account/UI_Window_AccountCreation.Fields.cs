using FieldStatus = UI_FieldStatusIndicator.FieldStatus;

// The fields of the form. Each has a status: empty if the field is valid, else the key of the error that it shows.
public partial class UI_Window_AccountCreation
{
    [Authored] private UI_FieldStatusIndicator _emailStatusIndicator;
    [Authored] private UI_FieldStatusIndicator _passwordStatusIndicator;
    [Authored] private InputField _emailInput;
    [Authored] private InputField _passwordInput;
    [Authored] private Label _emailErrorText;
    [Authored] private Label _passwordErrorText;

    private string _emailStatus = "";
    private string _passwordStatus = "";

    /// <summary>Whether the field was edited after its last check.</summary>
    private bool _emailIsDirty;
    private bool _passwordIsDirty;

    /// <summary>The status of each e-mail address that was checked, including refusals of the server.</summary>
    private readonly Dictionary<string, string> _cachedEmailValidations = [];
    private List<string> _passwordBlacklist = [];

    public string Email => _emailInput.Text;
    public string Password => _passwordInput.Text;

    public bool IsValidEmail => _emailStatus.Length == 0;
    public bool IsValidPassword => _passwordStatus.Length == 0;

    /// <summary>Sets the status of a field and shows it.</summary>
    /// <param name="field">The variable that holds the status.</param>
    /// <param name="status">The new status.</param>
    /// <param name="errorText">Shows the error.</param>
    /// <param name="indicator">Shows the mark at the end of the field.</param>
    /// <param name="message">The text of the error, if it isn't the usual one.</param>
    private static void Mark(out string field, string status, Label errorText, UI_FieldStatusIndicator indicator, string? message = null)
    {
        field = status;
        errorText.Text = status.Length == 0 ? "" : message ?? RegisterUserResponse.GetLocalizedError(status);
        indicator.SetStatus(status.Length == 0 ? FieldStatus.Valid : FieldStatus.Invalid, true);
    }

    private static void MarkEmpty(Label errorText, UI_FieldStatusIndicator indicator)
    {
        errorText.Text = "";
        indicator.SetStatus(FieldStatus.Empty, false);
    }

    [Callable]
    public void InputFieldValueChanged_Email() => _emailIsDirty = true;

    [Callable]
    public void OnFieldDeselected_Email()
    {
        if (!_emailIsDirty)
            return;
        _emailIsDirty = false;
        RefreshEmailStatus();
    }

    private void RefreshEmailStatus()
    {
        _emailStatus = "username_not_present";
        if (Email.Length == 0)
            MarkEmpty(_emailErrorText, _emailStatusIndicator);
        else
        {
            // The mark for a wrong address shakes when it appears, also after another wrong one.
            _emailStatusIndicator.SetStatus(FieldStatus.Verifying, false);
            Mark(out _emailStatus, CheckEmail(Email), _emailErrorText, _emailStatusIndicator);
        }
        RefreshRegistrationButton();
    }

    private string CheckEmail(string text)
    {
        if (_cachedEmailValidations.TryGetValue(text, out string? known))
            return known;
        bool isValid = EmailAddress.IsValid(text);
        if (isValid)
            AnalyticsManager.Event_EmailSuccess();
        else
            AnalyticsManager.Event_EmailError();
        return _cachedEmailValidations[text] = isValid ? "" : "invalid_username";
    }

    [Callable]
    public void InputFieldValueChanged_Password()
    {
        RefreshPasswordStatus(Password.Length > AccountRules.LongestPassword || _passwordStatus == "password_is_too_long");
        _passwordIsDirty = true;
    }

    [Callable]
    public void OnFieldDeselected_Password()
    {
        if (!_passwordIsDirty)
            return;
        RefreshPasswordStatus(true);
        _passwordIsDirty = false;
    }

    /// <param name="inShowError">False while the player still types: then only a valid password is marked.</param>
    private void RefreshPasswordStatus(bool inShowError)
    {
        _passwordStatus = Password.Length == 0 ? "password_not_present" : CheckPassword(Password);
        if (Password.Length == 0 || !IsValidPassword && !inShowError)
            MarkEmpty(_passwordErrorText, _passwordStatusIndicator);
        else
            Mark(out _passwordStatus, _passwordStatus, _passwordErrorText, _passwordStatusIndicator);
        if (Password.Length > 0)
            _passwordIsDirty = !IsValidPassword && !inShowError;
        if (Password.Length > 0 && inShowError)
            CountPassword();
        RefreshRegistrationButton();
    }

    private string CheckPassword(string text) =>
        text.Length < AccountRules.ShortestPassword ? "password_is_too_short"
        : text.Length > AccountRules.LongestPassword ? "password_is_too_long"
        : _passwordBlacklist.Exists(word => text.Contains(word, StringComparison.OrdinalIgnoreCase)) ? "password_in_blacklist"
        : "";

    private void CountPassword()
    {
        if (IsValidPassword)
            AnalyticsManager.Event_PasswordSuccess();
        else if (_passwordStatus == "password_is_too_short")
            AnalyticsManager.Event_PasswordTooShortError();
        else
            AnalyticsManager.Event_PasswordError();
    }

    /// <summary>After a click on the eye, players go on typing. Enter would otherwise hide the password again instead of sending the form.</summary>
    [Callable]
    public void BtnToggled_ShowPassword(bool inShowPassword)
    {
        _passwordInput.Kind = inShowPassword ? InputKind.Text : InputKind.Password;
        if (Focus.IsMarked || CorePlatformManager.IsMobilePlatform())
            return;
        _passwordInput.Activate();
        _passwordInput.MoveCaretToEnd();
    }
}
