/*
 * Asks for a new display name and sends it to the server with the key that the refused login
 * handed over. Setup stores that key and a callback, so it has to run before anything is
 * submitted. The button and the submit event of the input field both lead to BtnClicked_Submit,
 * which runs Rename behind the loading blocker. A success runs the callback and closes the window;
 * a failure marks the field and leaves the window open for another try.
 */
using FieldStatus = UI_FieldStatusIndicator.FieldStatus;

/// <summary>Where a player chooses another name that others see, when they have to. It goes only once the service has taken one.</summary>
public class UI_Window_ChangeDisplayName : UI_Window
{
    [Authored] private Button _submitBtn;
    [Authored] private UI_FieldStatusIndicator _usernameStatusIndicator;
    [Authored] private InputField _usernameInput;
    [Authored] private Label _usernameErrorText;

    private string _renameRequiredKey = "";
    private Action? _renameSuccessCallback;

    /// <param name="inRenameRequiredKey">From the login that was refused.</param>
    public static void OpenWindow(string inRenameRequiredKey, Action inRenameSuccessCallback) =>
        CoreWindowManager.OpenWindow<UI_Window_ChangeDisplayName>(window => window.Setup(inRenameRequiredKey, inRenameSuccessCallback));

    public static void QueueWindow(string inRenameRequiredKey, Action inRenameSuccessCallback) =>
        CoreWindowManager.QueueWindow<UI_Window_ChangeDisplayName>(CoreWindowManager.QueuePriority.Lowest,
            window => window.Setup(inRenameRequiredKey, inRenameSuccessCallback));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ChangeDisplayName>();

    public string Username => _usernameInput.Text;

    public void Setup(string inRenameRequiredKey, Action inRenameSuccessCallback)
    {
        (_renameRequiredKey, _renameSuccessCallback) = (inRenameRequiredKey, inRenameSuccessCallback);
        _usernameErrorText.Text = "";
        // Removing the handler first keeps it registered once if Setup runs again on the same
        // window. Otherwise one submit would send the name twice.
        _usernameInput.onSubmit.Remove(OnInputFieldSubmit_Username);
        _usernameInput.onSubmit.Add(OnInputFieldSubmit_Username);
        RefreshSubmitButton();
    }

    private void RefreshSubmitButton() => _submitBtn.Interactable = Username.Length > 0;

    [Callable]
    public void OnInputFieldChanged_Username(string inValue)
    {
        _usernameInput.SetSilently(inValue);
        _usernameErrorText.Text = "";
        _usernameStatusIndicator.SetStatus(FieldStatus.Empty, false);
        RefreshSubmitButton();
    }

    private void OnInputFieldSubmit_Username(string text)
    {
        // A submit from the field doesn't pass through the button, so the button's state is
        // checked here. This keeps an empty name from being sent.
        if (_submitBtn.Interactable)
            BtnClicked_Submit();
    }

    [Callable]
    public void BtnClicked_Submit() => UI_LoadingBlocker.instance!.BlockInputFor(Rename).FireAndForget();

    private async Task Rename()
    {
        var answer = await DisplayNameSrvHandler.Rename(Username.ToLowerInvariant(), _renameRequiredKey);
        // The window may have been destroyed during the wait, and then neither its fields nor the
        // callback may be used.
        if (!this.Exists())
            return;
        // A call can succeed and still bring an error, so success needs both checks below. Without
        // an error text, the player sees the general failure message.
        string? error = answer.value.error;
        if (answer.IsSuccess && string.IsNullOrEmpty(error))
        {
            _renameSuccessCallback?.Invoke();
            Close();
            return;
        }
        _usernameStatusIndicator.SetStatus(FieldStatus.Invalid, true);
        _usernameErrorText.Text = string.IsNullOrEmpty(error) ? LocalizationChartData.GetString(LocalizationDefDefines.UI_FAILED) : RegisterUserResponse.GetLocalizedError(error);
    }
}
