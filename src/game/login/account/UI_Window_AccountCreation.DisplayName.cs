using FieldStatus = UI_FieldStatusIndicator.FieldStatus;
using Kx.Waiters;

// The field for the name that other players see. The server decides whether a name is free.
public partial class UI_Window_AccountCreation
{
    /// <summary>The server is asked this many seconds after the last key.</summary>
    private const float UsernameCheckDelay = 1;

    private const string NoAnswer = "unknown";

    [Authored] private UI_FieldStatusIndicator _usernameStatusIndicator;
    [Authored] private InputField _usernameInput;
    [Authored] private Label _usernameErrorText;

    private string _usernameStatus = "";
    private Waiter? _usernameValidationWaiter;

    public string Username => _usernameInput.Text;
    public bool IsValidUsername => _usernameStatus.Length == 0;

    [Callable]
    public void InputFieldValueChanged_Username() => RefreshUsernameStatus();

    private void RefreshUsernameStatus()
    {
        _usernameValidationWaiter?.Cancel();
        // The server has refused the password only together with the old name.
        if (_passwordStatus == "display_name_cannot_contain_password")
            RefreshPasswordStatus(true);
        _usernameStatus = "username_not_present";
        RefreshRegistrationButton();
        if (Username.Length == 0)
        {
            MarkEmpty(_usernameErrorText, _usernameStatusIndicator);
            return;
        }
        _usernameErrorText.Text = "";
        _usernameStatusIndicator.SetStatus(FieldStatus.Verifying, false);
        VerifyUsernameSoon();
    }

    private void VerifyUsernameSoon() => _usernameValidationWaiter =
        WaitController.DoAfterWait(UsernameCheckDelay, () => VerifyUsername().FireAndForget()).SetID(this);

    private async Task VerifyUsername()
    {
        string text = Username;
        string verdict = await CheckUsername(text);
        // If the player has changed the name meanwhile, the new name gets its own check.
        if (!this.Exists() || text != Username)
            return;
        Mark(out _usernameStatus, verdict, _usernameErrorText, _usernameStatusIndicator);
        RefreshRegistrationButton();
        // The server has not answered, so nobody has refused the name.
        if (verdict == NoAnswer && IsOpenOrOpening)
            VerifyUsernameSoon();
    }

    private static async Task<string> CheckUsername(string text)
    {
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
        var answer = await SecurityController.SendWithClientToken(token => DisplayNameSrvHandler.Validate(text, token));
        if (!string.IsNullOrEmpty(answer.value.error))
        {
            AnalyticsManager.Event_UsernameError(answer.value.error);
            return answer.value.error;
        }
        if (!answer.IsSuccess)
        {
            AnalyticsManager.Event_UsernameError_Unknown();
            return NoAnswer;
        }
        AnalyticsManager.Event_UsernameSuccess();
        return "";
    }
}
