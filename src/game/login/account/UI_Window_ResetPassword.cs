/// <summary>Sends an e-mail with a link for a new password to players who have forgotten theirs.</summary>
public class UI_Window_ResetPassword : UI_Window
{
    [Authored] private InputField _emailInput;
    [Authored] private Button _resetBtn;

    public static void OpenWindow(string inEmail) => CoreWindowManager.OpenWindow<UI_Window_ResetPassword>(window => window.Setup(inEmail));

    public static void QueueWindow(string inEmail) =>
        CoreWindowManager.QueueWindow<UI_Window_ResetPassword>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inEmail));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ResetPassword>();

    public string Email => _emailInput.Text.Trim();

    public void Setup(string inEmail)
    {
        _emailInput.SetSilently(inEmail);
        OnEmailChanged();
    }

    [Callable]
    public void OnEmailChanged() => _resetBtn.Interactable = IsValidEmail;

    public bool IsValidEmail => EmailAddress.IsValid(Email);

    [Callable]
    public void BtnClicked_ResetPassword()
    {
        if (_resetBtn.Interactable)
            Send().FireAndForget();
        else
        {
            // The address isn't complete yet, so the player goes on typing.
            _emailInput.Activate();
        }
    }

    /// <summary>
    /// Asks the server for the e-mail. The server gives the same answer if there is no account with the address. So nobody can find out
    /// who plays the game.
    /// </summary>
    private async Task Send()
    {
        _emailInput.Interactable = _resetBtn.Interactable = false;
        var answer = await SecurityController.SendWithClientToken(token => AuthenticatorSrvHandler.ResetPassword(Email, token));
        if (!this.Exists() || UI_Reset.resetPopup)
            return;
        if (!answer.IsSuccess)
        {
            _emailInput.Interactable = true;
            OnEmailChanged();
            UI_Window_OkErrorPopup.OpenWindow("", answer.status == -1
                ? LoginHelper.GetLoginStatusErrorMessage(LoginStatus.Error_NotConnected)
                : LocalizationChartData.GetString(LocalizationDefDefines.UI_FAILED));
            return;
        }
        TellSent();
        Close();
    }

    private void TellSent()
    {
        string title = LocalizationChartData.GetString(LocalizationDefDefines.LOGIN_RESETPASSWORDSENT);
        string message = LocalizationChartData.GetString(LocalizationDefDefines.LOGIN_RESETPASSWORDSENTMESSAGE);
        LocalMail.TellOfLink(title, message, Email);
    }
}
