/*
 * Takes a new player from the empty form to a logged-in account. Enter and the button both lead to
 * BtnClicked_CreateAccount, which insists on the terms and then starts CreateAccount without a
 * code. When the server wants a code, UI_Window_RegistrationVerification hands it to Retry, which
 * runs CreateAccount again with the same name, address and password. Success passes on to LogIn,
 * and other errors go to ShowRefusal. SetBusy locks the form from the request until the login has
 * ended.
 */
using Kx.Waiters;

/// <summary>
/// The form for a new account. It checks each field while the player fills it in. After the player has proved their e-mail address
/// with a code, the window logs them in.
/// </summary>
public partial class UI_Window_AccountCreation : UI_Window
{
    private const int FramesBeforeSubmission = 3;

    /// <summary>Holds everything that can be used. It is locked while an account is being created.</summary>
    [Authored] private AlphaGroup _formGroup;
    [Authored] private Button _registrationBtn;

    /// <summary>Fields in which Enter sends the form.</summary>
    [Authored] private List<InputField> _submitFields = [];
    [Authored] private Toggle _agreeToTOSToggle;
    [Authored] private Label _agreeToTOSErrorText;
    [Authored] private Toggle _marketingOptInToggle;

    private bool _agreesToTOS;
    /// <summary>
    /// Changed only through SetBusy. While it is true, CreateAccount refuses a second run and the
    /// back button does nothing.
    /// </summary>
    private bool _accountBeingCreated;

    /// <summary>The address of a new account for which the server hasn't answered. It may have made the account nevertheless.</summary>
    private string? _unansweredEmail;
    /// <summary>
    /// The submission that Enter has scheduled. A new Enter replaces it, and going back cancels it.
    /// </summary>
    private Waiter? _postSubmissionWaiter;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_AccountCreation>();
    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_AccountCreation>(CoreWindowManager.QueuePriority.Lowest);
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_AccountCreation>();

    public override void OnOpen()
    {
        base.OnOpen();
        string blacklist = GlobalChartData.GetStringWithDefID(GlobalDefDefines.BAD_PASSWORDS);
        _passwordBlacklist = [.. blacklist.Split(',', StringSplitOptions.RemoveEmptyEntries)];
        DisplayNameField.ShowSmallLetters(_usernameInput);
        RefreshEmailStatus();
        RefreshPasswordStatus(true);
        RefreshUsernameStatus();
        MarkNoBirthday();
        foreach (var field in _submitFields)
            field.onSubmit.Add(OnFieldSubmit);
    }

    public override void OnClose(bool inAnimate)
    {
        // The waiter from OnFieldSubmit carries this window as its ID, so an Enter pressed just
        // before closing no longer sends the form.
        WaitController.CancelWaitersWithID(this);
        // The result of a request that is still running reaches nobody. The input must not stay blocked until it comes.
        if (_accountBeingCreated)
            SetBusy(false);
        base.OnClose(inAnimate);
    }

    public override void OnBackButton()
    {
        if (!_accountBeingCreated)
            BtnClicked_Back();
    }

    [Callable]
    public void BtnClicked_Back()
    {
        _postSubmissionWaiter?.Cancel();
        var login = CoreWindowManager.GetWindow<UI_Window_Login>();
        if (login.Exists())
            login.Show();
        else
            CoreWindowManager.OpenWindow<UI_Window_Login>();
        Close();
    }

    public bool AgreeToTOS
    {
        get => _agreesToTOS;
        set
        {
            // Compare before the new value is stored, so that only real changes are counted.
            // Setting the same value again still clears the error text.
            if (value != _agreesToTOS)
                CountAgreement(value);
            _agreesToTOS = value;
            _agreeToTOSToggle.SetSilently(value);
            _agreeToTOSErrorText.Text = "";
            RefreshRegistrationButton();
        }
    }

    [Callable]
    public void BtnToggled_AgreeToTOS(bool inIsOn)
    {
        AgreeToTOS = inIsOn;
        _registrationBtn.TakeEnterKey();
    }

    [Callable]
    public void BtnToggled_MarketingOptIn(bool inIsOn) => _registrationBtn.TakeEnterKey();

    private static void CountAgreement(bool agrees)
    {
        if (agrees)
            AnalyticsManager.Event_TOSAgree();
        else
            AnalyticsManager.Event_TOSDisagree();
    }

    [Callable]
    public void BtnClicked_PrivacyPolicy() => WebLink.Open(URLDefDefines.PRIVACY);

    [Callable]
    public void BtnClicked_TermsOfService() => WebLink.Open(URLDefDefines.TOS);

    /// <summary>
    /// The terms are left out on purpose of this condition: the button stays usable without them,
    /// and BtnClicked_CreateAccount then shows the error and selects the toggle.
    /// </summary>
    private void RefreshRegistrationButton() => _registrationBtn.Interactable = IsValidEmail && IsValidPassword && IsValidUsername;

    private void OnFieldSubmit(string text)
    {
        // Enter leads to the next empty field, for example from the name to the address.
        _submitFields.Find(static field => field.Text.Length == 0).OrNull()?.Activate();
        // Two Enters within three frames lead to one submission, because the second cancels the
        // first and starts the count again.
        _postSubmissionWaiter?.Cancel();
        // After these frames, the field has lost the focus and was checked.
        _postSubmissionWaiter = WaitController.DoAfterFrames(FramesBeforeSubmission, () =>
        {
            // The fields are checked here because this path calls the method directly and doesn't
            // look at the button. If one is invalid, the selected field becomes active again.
            if (IsValidEmail && IsValidPassword && IsValidUsername)
                BtnClicked_CreateAccount();
            else
                Focus.Selected.OrNull()?.Get<InputField>()?.Activate();
        }).SetID(this);
    }

    [Callable]
    public void BtnClicked_CreateAccount()
    {
        AnalyticsManager.Event_TapSecondRegister();
        // The birthday is optional, and stays on this machine.
        if (!_agreesToTOS)
        {
            _agreeToTOSErrorText.Text = LocalizationChartData.GetString(LocalizationDefDefines.ACCOUNTERROR_TERMSMISSING);
            Focus.Select(_agreeToTOSToggle.SceneObject);
            return;
        }
        // Reached only with the terms accepted, so a refused click counts no choice. Retry calls
        // CreateAccount directly and doesn't count it again.
        if (_marketingOptInToggle.Value)
            AnalyticsManager.Event_CommunicationOptIn();
        else
            AnalyticsManager.Event_CommunicationOptOut();
        CreateAccount(Username, Email, Password, "").FireAndForget();
    }

    private void SetBusy(bool busy)
    {
        _accountBeingCreated = busy;
        _formGroup.Interactable = !busy;
        if (busy)
            UI_LoadingBlocker.instance.OrNull()?.Show();
        else
            UI_LoadingBlocker.instance.OrNull()?.Hide();
    }

    private async Task CreateAccount(string inUsername, string inEmail, string inPassword, string inEmailVerificationCode)
    {
        if (_accountBeingCreated)
            return;
        SetBusy(true);
        // Stays in place if the call throws. The code below then still runs and unlocks the form.
        var answer = new WWWResponse<RegisterUserResponse>(-1);
        try
        {
            answer = await CreateAccountHelper.CreateAccount(inUsername, inEmail, inPassword, inEmailVerificationCode);
        }
        catch (Exception problem)
        {
            Dbg.LogException(problem, this);
        }
        // The window can be closed during the wait. OnClose has released the lock in that case.
        if (!this.Exists())
            return;
        string? error = answer.value.error;
        // The second case covers an account that was made although its answer got lost. Say a
        // request with a code brings no error and no success: the address is remembered. If the
        // next try for that address reports "username_already_exists", the player is logged in.
        // For another address, the same error is shown as a refusal.
        if (answer.IsSuccess || error == "username_already_exists" && inEmail == _unansweredEmail)
        {
            // The form stays locked here, as LogIn unlocks it when it has its result.
            LogIn(inEmail, inPassword).FireAndForget();
            AttributionManager.SendRegistrationEvent(answer.value.uuid);
            return;
        }
        // Must come before the verification window opens, or Retry would be stopped by the check
        // at the top of this method.
        SetBusy(false);
        // The game starts over and tells the player why.
        if (UI_Reset.resetPopup)
            return;
        // Without a code, the server only sends one.
        if (error is null && inEmailVerificationCode.Length > 0)
            _unansweredEmail = inEmail;
        if (RegisterUserResponse.IsInvalidOTP(error))
        {
            Dbg.LogError(error!);
            UI_Window_RegistrationVerification.OpenWindow(Retry, inEmailVerificationCode, LocalMail.FindCode(inEmail));
        }
        else if (RegisterUserResponse.IsPendingEmailValidationError(error))
            UI_Window_RegistrationVerification.OpenWindow(Retry, null, LocalMail.FindCode(inEmail));
        else
            ShowRefusal(error, inEmail);

        // Cancelling gives null, so nothing is sent and the player is back at the unlocked form.
        void Retry(string? code)
        {
            if (!string.IsNullOrEmpty(code))
                CreateAccount(inUsername, inEmail, inPassword, code).FireAndForget();
        }
    }

    /// <summary>Shows an error of the server at the field that it is about. Other errors open a popup.</summary>
    private void ShowRefusal(string? error, string sentEmail)
    {
        Dbg.Log($"The registration was refused: {error}");
        // Puts the raw error into texts with a placeholder: "Failed: {0}" becomes "Failed:
        // some_error". If the error is null, the placeholder is simply removed.
        string message = RegisterUserResponse.GetLocalizedError(error).Replace("{0}", error);
        // Handled ahead of the field checks, so it opens a popup and marks no field.
        if (error == "age_criteria_failed")
        {
            UI_Window_OkErrorPopup.QueueWindow("", message);
            return;
        }
        if (RegisterUserResponse.IsBirthdayError(error))
            Mark(out _birthdayStatus, error!, _birthdayErrorText, _birthdayStatusIndicator, message);
        else if (RegisterUserResponse.IsEmailError(error))
        {
            Mark(out _emailStatus, error!, _emailErrorText, _emailStatusIndicator, message);
            // Stored under the address that was sent, because Retry repeats the earlier address
            // whatever the field holds by then.
            _cachedEmailValidations[sentEmail] = error!;
        }
        else if (RegisterUserResponse.IsPasswordError(error))
            Mark(out _passwordStatus, error!, _passwordErrorText, _passwordStatusIndicator, message);
        else if (RegisterUserResponse.IsDisplaynameError(error))
            Mark(out _usernameStatus, error!, _usernameErrorText, _usernameStatusIndicator, message);
        else
            UI_Window_OkErrorPopup.QueueWindow("", message);
        RefreshRegistrationButton();
    }

    private async Task LogIn(string email, string password)
    {
        // Counts as the result if the login throws, so the player still gets the message below.
        var result = new LoginMessage(LoginStatus.Error_UnexpectedError);
        try
        {
            result = await LoginHelper.Login(email, password);
        }
        catch (Exception problem)
        {
            Dbg.LogException(problem, this);
        }
        if (!this.Exists())
            return;
        SetBusy(false);
        if (result.Success)
        {
            LoginHelper.GoOn();
            CoreWindowManager.GetWindow<UI_Window_Login>().OrNull()?.Close();
            Close();
        }
        else if (!UI_Reset.resetPopup)
        {
            // The account exists by now, only the login failed. OK therefore leads to the login
            // window instead of back to the form.
            UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(LocalizationDefDefines.ACCOUNT_CREATEDWITHOUTLOGIN),
                LocalizationChartData.GetString(LocalizationDefDefines.UI_OK), BtnClicked_Back);
        }
    }
}
