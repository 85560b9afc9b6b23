/*
 * Checks the birthday, e-mail, password and display name of a new account, and shows each verdict
 * beside its field. The password is checked at every change, with most errors held back until the
 * player leaves the box. E-mail and date are checked when left, and the name after a pause in
 * typing, partly by the service. Each check stores a status key that the IsValid properties read.
 * Mark shows a verdict, while MarkEmpty only clears the display, so an empty field looks neutral
 * but still counts as invalid through its key.
 */
using System.Globalization;
using FieldStatus = UI_FieldStatusIndicator.FieldStatus;
using Kx.Waiters;

// The fields. Each has a status: empty when it will do, else the key of what is wrong with it.
public partial class UI_Window_AccountCreation
{
    /// <summary>Seconds without a key before the service is asked about a name.</summary>
    private const float UsernameCheckDelay = 1;

    [Authored] private UI_FieldStatusIndicator _birthdayStatusIndicator;
    [Authored] private UI_FieldStatusIndicator _emailStatusIndicator;
    [Authored] private UI_FieldStatusIndicator _passwordStatusIndicator;
    [Authored] private UI_FieldStatusIndicator _usernameStatusIndicator;
    [Authored] private UI_Panel_Dropdown _monthDropdown;
    [Authored] private InputField _dayInput;
    [Authored] private InputField _yearInput;
    [Authored] private InputField _emailInput;
    [Authored] private InputField _passwordInput;
    [Authored] private InputField _usernameInput;
    [Authored] private Label _birthdayErrorText;
    [Authored] private Label _emailErrorText;
    [Authored] private Label _passwordErrorText;
    [Authored] private Label _usernameErrorText;

    /// <summary>
    /// 0 counts as no month: RefreshBirthdayStatus takes it as not chosen, and CheckBirthday
    /// rejects the 00 that Month makes of it.
    /// </summary>
    private int _monthCategory;
    private string _birthdayStatus = "";
    private string _emailStatus = "";
    private string _passwordStatus = "";
    private string _usernameStatus = "";

    // Edited since the last check.
    private bool _birthdayIsDirty;
    private bool _emailIsDirty;
    private bool _passwordIsDirty;

    /// <summary>
    /// The pending check of the name. Each edit cancels it, and starts another unless the box is
    /// empty.
    /// </summary>
    private Waiter? _usernameValidationWaiter;

    /// <summary>Verdicts by the exact text, the service's among them.</summary>
    private readonly Dictionary<string, string> _cachedEmailValidations = [];
    /// <summary>
    /// Words that a password may not contain, whatever their case. While the list is empty, this
    /// rule rejects nothing.
    /// </summary>
    private List<string> _passwordBlacklist = [];

    public string Month => $"{_monthCategory:00}";
    public string Day => _dayInput.Text;
    public string Year => _yearInput.Text;
    /// <summary>
    /// Month 3, day 7 and year 2010 give 03/7/2010. The month must stay in front, because
    /// CheckBirthday parses this text with the en-US culture.
    /// </summary>
    public string Birthday => $"{Month}/{Day}/{Year}";
    public string Email => _emailInput.Text;
    public string Password => _passwordInput.Text;
    public string Username => _usernameInput.Text;

    public bool IsValidBirthday => _birthdayStatus.Length == 0;
    public bool IsValidEmail => _emailStatus.Length == 0;
    public bool IsValidPassword => _passwordStatus.Length == 0;
    public bool IsValidUsername => _usernameStatus.Length == 0;

    /// <summary>
    /// Stores a verdict and shows it. The status comes in by value, so RefreshPasswordStatus can
    /// pass the same field as target and as status. Without a message of its own, the text is
    /// looked up by the key.
    /// </summary>
    private static void Mark(out string field, string status, Label errorText, UI_FieldStatusIndicator indicator, string? message = null)
    {
        field = status;
        errorText.Text = status.Length == 0 ? "" : message ?? RegisterUserResponse.GetLocalizedError(status);
        indicator.SetStatus(status.Length == 0 ? FieldStatus.Valid : FieldStatus.Invalid, true);
    }

    /// <summary>
    /// Doesn't touch the status key. The caller must have set one already, or the empty field would
    /// keep its last verdict.
    /// </summary>
    private static void MarkEmpty(Label errorText, UI_FieldStatusIndicator indicator)
    {
        errorText.Text = "";
        indicator.SetStatus(FieldStatus.Empty, false);
    }

    // --- E-mail -------------------------------------------------------------------------------------------------

    [Callable]
    public void InputFieldValueChanged_Email() => _emailIsDirty = true;

    [Callable]
    public void OnFieldDeselected_Email()
    {
        // Going through the box without an edit neither marks it nor repeats a check.
        if (!_emailIsDirty)
            return;
        _emailIsDirty = false;
        RefreshEmailStatus();
    }

    private void RefreshEmailStatus()
    {
        // Stays only if the box is empty. Otherwise Mark replaces it with the verdict.
        _emailStatus = "username_not_present";
        if (Email.Length == 0)
            MarkEmpty(_emailErrorText, _emailStatusIndicator);
        else
            Mark(out _emailStatus, CheckEmail(Email), _emailErrorText, _emailStatusIndicator);
        RefreshRegistrationButton();
    }

    private string CheckEmail(string text)
    {
        // A stored verdict returns before the analytics events, so the same address isn't counted
        // again.
        if (_cachedEmailValidations.TryGetValue(text, out string? known))
            return known;
        bool isValid = EmailAddress.IsValid(text);
        if (isValid)
            AnalyticsManager.Event_EmailSuccess();
        else
            AnalyticsManager.Event_EmailError();
        return _cachedEmailValidations[text] = isValid ? "" : "invalid_username";
    }

    // --- Password -----------------------------------------------------------------------------------------------

    [Callable]
    public void InputFieldValueChanged_Password()
    {
        // Too long is the one error shown during typing, as more keys can't cure it. The old
        // status is read before the refresh replaces it: whoever deletes the surplus characters
        // sees the message change at once.
        RefreshPasswordStatus(Password.Length > AccountRules.LongestPassword || _passwordStatus == "password_is_too_long");
        // Must follow the refresh, which clears the flag when it shows a verdict. Leaving the box
        // then checks once more.
        _passwordIsDirty = true;
    }

    [Callable]
    public void OnFieldDeselected_Password()
    {
        if (!_passwordIsDirty)
            return;
        RefreshPasswordStatus(true);
        // Needed for an empty password, for which the refresh leaves the flag as it was.
        _passwordIsDirty = false;
    }

    /// <param name="inShowError">Without it only what is right shows: nobody is told off while they still type.</param>
    private void RefreshPasswordStatus(bool inShowError)
    {
        _passwordStatus = Password.Length == 0 ? "password_not_present" : CheckPassword(Password);
        if (Password.Length == 0 || !IsValidPassword && !inShowError)
            MarkEmpty(_passwordErrorText, _passwordStatusIndicator);
        else
            Mark(out _passwordStatus, _passwordStatus, _passwordErrorText, _passwordStatusIndicator);
        // An error that was held back keeps the field dirty, so that it appears when the player
        // leaves the box.
        if (Password.Length > 0)
            _passwordIsDirty = !IsValidPassword && !inShowError;
        if (Password.Length > 0 && inShowError)
            CountPassword();
        RefreshRegistrationButton();
    }

    /// <summary>
    /// The first rule that fails decides. A listed word counts anywhere in the text: "abc" would
    /// reject "xABC123".
    /// </summary>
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

    [Callable]
    public void BtnToggled_ShowPassword(bool inShowPassword) => _passwordInput.Kind = inShowPassword ? InputKind.Text : InputKind.Password;

    // --- Display name -------------------------------------------------------------------------------------------

    [Callable]
    public void InputFieldValueChanged_Username() => RefreshUsernameStatus();

    private void RefreshUsernameStatus()
    {
        // Stops only a check that is still waiting. One that already runs is sorted out in
        // VerifyUsername by comparing the text.
        _usernameValidationWaiter?.Cancel();
        // Also holds while the check is pending, so the name counts as invalid until its verdict
        // arrives.
        _usernameStatus = "username_not_present";
        RefreshRegistrationButton();
        if (Username.Length == 0)
        {
            MarkEmpty(_usernameErrorText, _usernameStatusIndicator);
            return;
        }
        _usernameErrorText.Text = "";
        _usernameStatusIndicator.SetStatus(FieldStatus.Verifying, false);
        _usernameValidationWaiter = WaitController.DoAfterWait(UsernameCheckDelay, () => VerifyUsername().FireAndForget()).SetID(this);
    }

    private async Task VerifyUsername()
    {
        // Kept because the box can change during the wait for the service.
        string text = Username;
        string verdict = await CheckUsername(text);
        // What was typed meanwhile has a check of its own.
        if (!this.Exists() || text != Username)
            return;
        Mark(out _usernameStatus, verdict, _usernameErrorText, _usernameStatusIndicator);
        RefreshRegistrationButton();
    }

    private static async Task<string> CheckUsername(string text)
    {
        // The rules that need no service come first and save a request. A space is reported before
        // a wrong length.
        if (text.Contains(' '))
        {
            AnalyticsManager.Event_UsernameInappropriateError();
            return "display_name_invalid_format";
        }
        if (text.Length < AccountRules.ShortestName)
        {
            AnalyticsManager.Event_UsernameError_TooShort();
            return "display_name_too_short";
        }
        if (text.Length > AccountRules.LongestName)
        {
            AnalyticsManager.Event_UsernameError_TooLong();
            return "display_name_too_long";
        }
        var answer = await DisplayNameSrvHandler.Validate(text, await SecurityController.GetClientToken());
        // Tested before IsSuccess, so that a specific reason from the service wins over "unknown".
        if (!string.IsNullOrEmpty(answer.value.error))
        {
            AnalyticsManager.Event_UsernameError(answer.value.error);
            return answer.value.error;
        }
        if (!answer.IsSuccess)
        {
            AnalyticsManager.Event_UsernameError_Unknown();
            return "unknown";
        }
        AnalyticsManager.Event_UsernameSuccess();
        return "";
    }

    // --- Birthday -----------------------------------------------------------------------------------------------

    [Callable]
    public void OnDropDownItemSelected_Category(int inCategory) => _monthCategory = inCategory;

    /// <summary>The month mostly comes first: without the rest there is nothing to say yet.</summary>
    [Callable]
    public void InputFieldValueChanged_Month()
    {
        _birthdayIsDirty = true;
        // Reads the month through Birthday, so OnDropDownItemSelected_Category must have stored
        // the new one before.
        if (Day.Length > 0 && Year.Length > 0)
            RefreshBirthdayStatus();
    }

    [Callable]
    public void InputFieldValueChanged_Day() => _birthdayIsDirty = true;

    [Callable]
    public void InputFieldValueChanged_Year() => _birthdayIsDirty = true;

    /// <summary>Whoever only goes from one part of the date to the next is not done yet.</summary>
    [Callable]
    public void OnFieldDeslected_Birthday() => WaitController.DoAfterFrames(1, () =>
    {
        // One frame later, the focus is already on the next control. From the day to an empty
        // year, nothing happens and the date stays dirty. From there to the e-mail box, the check
        // runs and reports the missing year.
        if (!_birthdayIsDirty || IsInBirthday(Focus.Selected) && (Day.Length == 0 || Year.Length == 0))
            return;
        _birthdayIsDirty = false;
        RefreshBirthdayStatus();
    }).SetID(this);

    /// <summary>
    /// Controls inside the dropdown count as part of the date. No selection at all counts as having
    /// left it.
    /// </summary>
    private bool IsInBirthday(SceneObject? selected) => selected.Exists()
        && (selected.IsBelowOrSame(_monthDropdown.SceneObject) || selected.IsBelowOrSame(_dayInput.SceneObject) || selected.IsBelowOrSame(_yearInput.SceneObject));

    private void RefreshBirthdayStatus()
    {
        // An untouched date is no error to show, and sends no analytics event. A single filled
        // part is enough for the full check.
        if (_monthCategory == 0 && Day.Length == 0 && Year.Length == 0)
        {
            _birthdayStatus = "birthday_not_present";
            MarkEmpty(_birthdayErrorText, _birthdayStatusIndicator);
            return;
        }
        Mark(out _birthdayStatus, CheckBirthday(), _birthdayErrorText, _birthdayStatusIndicator);
        if (IsValidBirthday)
            AnalyticsManager.Event_BirthdaySuccess();
        else
            AnalyticsManager.Event_BirthdayError();
    }

    /// <summary>
    /// Short years are refused first, because the parser would accept 99 and pick a century itself.
    /// Dates that don't exist, such as 02/30/2001, fail in the parser. Today passes, since its
    /// midnight isn't later than now, and so does FirstBirthYear itself.
    /// </summary>
    private string CheckBirthday() =>
        Day.Length is not (1 or 2) || Year.Length < 4
        || !DateTime.TryParse(Birthday, CultureInfo.GetCultureInfo("en-US"), DateTimeStyles.None, out var date) ? "invalid_date_format"
        : date > CoreDateUtils.Now ? "future_date_not_allowed"
        : date.Year < AccountRules.FirstBirthYear ? "date_out_of_range"
        : "";
}
