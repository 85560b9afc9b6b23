/// <summary>Sends a letter to players who have forgotten their password.</summary>
public class UI_Window_ResetPassword : UI_Window
{
    [Authored] private InputField _emailInput;
    [Authored] private Button _resetBtn;

    public static void OpenWindow(string inEmail) => CoreWindowManager.OpenWindow<UI_Window_ResetPassword>(window => window.Setup(inEmail));

    public static void QueueWindow(string inEmail) =>
        CoreWindowManager.QueueWindow<UI_Window_ResetPassword>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inEmail));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ResetPassword>();

    public string Email => _emailInput.Text;

    public void Setup(string inEmail)
    {
        // The change handler is called by hand after the silent change, so that the button matches
        // the address filled in from outside.
        _emailInput.SetSilently(inEmail);
        OnEmailChanged();
    }

    [Callable]
    public void OnEmailChanged() => _resetBtn.Interactable = IsValidEmail;

    public bool IsValidEmail => EmailAddress.IsValid(Email);

    [Callable]
    public void BtnClicked_ResetPassword()
    {
        // Send turns the button off before its first wait, so this check also drops a second press
        // while a request is running.
        if (_resetBtn.Interactable)
            Send().FireAndForget();
    }

    /// <summary>The answer does not tell whether there is an account with the address.</summary>
    private async Task Send()
    {
        _emailInput.Interactable = _resetBtn.Interactable = false;
        string token = await SecurityController.GetClientToken();
        var answer = await AuthenticatorSrvHandler.ResetPassword(Email, token);
        // After the two waits the window may be gone, or the game may be starting over with its
        // own message. In both cases no popup is opened here.
        if (!this.Exists() || UI_Reset.resetPopup)
            return;
        // Only -1 is treated as a missing connection. The window then stays open, and
        // OnEmailChanged turns the button on again only if the address is still valid. Any other
        // status leads to the confirmation below.
        if (answer.status == -1)
        {
            _emailInput.Interactable = true;
            OnEmailChanged();
            UI_Window_OkErrorPopup.OpenWindow("", LoginHelper.GetLoginStatusErrorMessage(LoginStatus.Error_NotConnected));
            return;
        }
        UI_Window_OkPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.LOGIN_RESETPASSWORDSENT), LocalizationChartData.GetString(LocalizationDefDefines.LOGIN_RESETPASSWORDSENTMESSAGE));
        Close();
    }
}
