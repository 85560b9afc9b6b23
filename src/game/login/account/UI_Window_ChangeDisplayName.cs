using FieldStatus = UI_FieldStatusIndicator.FieldStatus;

/// <summary>
/// Asks a player for a new display name if they may not keep the old one. The window closes when the server has accepted a name.
/// </summary>
public class UI_Window_ChangeDisplayName : UI_Window, IMessageWindow
{
    /// <summary>The server's error if the key has ended. It is valid for an hour.</summary>
    private const string KeyRefused = "not_authorized";

    /// <summary>A name that couldn't be sent because the key had ended. The next window shows it again.</summary>
    [CoreResetTarget("")] private static string _unsentName = "";

    [Authored] private Button _submitBtn;
    [Authored] private UI_FieldStatusIndicator _usernameStatusIndicator;
    [Authored] private InputField _usernameInput;
    [Authored] private Label _usernameErrorText;

    private string _renameRequiredKey = "";
    private Action? _renameSuccessCallback;

    /// <param name="inRenameRequiredKey">The key from the refused login. It allows one change of the name.</param>
    /// <param name="inRenameSuccessCallback">Called when the server has accepted a name.</param>
    public static void OpenWindow(string inRenameRequiredKey, Action inRenameSuccessCallback) =>
        CoreWindowManager.OpenWindow<UI_Window_ChangeDisplayName>(window => window.Setup(inRenameRequiredKey, inRenameSuccessCallback));

    /// <inheritdoc cref="OpenWindow"/>
    public static void QueueWindow(string inRenameRequiredKey, Action inRenameSuccessCallback) =>
        CoreWindowManager.QueueWindow<UI_Window_ChangeDisplayName>(CoreWindowManager.QueuePriority.Lowest,
            window => window.Setup(inRenameRequiredKey, inRenameSuccessCallback));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ChangeDisplayName>();

    public string Username => _usernameInput.Text;

    public void Setup(string inRenameRequiredKey, Action inRenameSuccessCallback)
    {
        (_renameRequiredKey, _renameSuccessCallback) = (inRenameRequiredKey, inRenameSuccessCallback);
        _usernameErrorText.Text = "";
        DisplayNameField.ShowSmallLetters(_usernameInput);
        if (_unsentName.Length > 0)
            _usernameInput.SetSilently(_unsentName);
        _unsentName = "";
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
        if (_submitBtn.Interactable)
            BtnClicked_Submit();
        else
            _usernameInput.Activate(); // There is no name yet, so the player goes on typing.
    }

    [Callable]
    public void BtnClicked_Submit() => Submit().FireAndForget();

    private async Task Submit()
    {
        string? error = await UI_LoadingBlocker.instance!.BlockInputFor(Rename);
        if (!this.Exists())
            return;
        if (error is null)
        {
            _renameSuccessCallback?.Invoke();
            Close();
            return;
        }
        _usernameStatusIndicator.SetStatus(FieldStatus.Invalid, true);
        _usernameErrorText.Text = error;
        // The next key replaces the refused name.
        _usernameInput.Activate();
        _usernameInput.SelectAll();
    }

    /// <returns>Null if the server has accepted the name, or if the player needs a new key. Otherwise the text of the error.</returns>
    private async Task<string?> Rename()
    {
        var answer = await DisplayNameSrvHandler.Rename(Username.ToLowerInvariant(), _renameRequiredKey);
        if (answer.value.error == KeyRefused)
        {
            // Only a new login brings a new key.
            _unsentName = Username;
            return null;
        }
        return answer.IsSuccess && string.IsNullOrEmpty(answer.value.error) ? null : RegisterUserResponse.GetLocalizedError(answer.value.error);
    }
}
