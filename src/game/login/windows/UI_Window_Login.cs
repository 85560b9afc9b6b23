using Kx.Debug;
using Kx.Waiters;

/// <summary>
/// The login form: the first window of the game, in front of its own stage. From here players also reach new accounts, forgotten
/// passwords and the settings.
/// </summary>
public class UI_Window_Login : UI_Window
{
    private const string EmailKey = "Email";
    private const string RememberMeKey = "RememberMe";

    private const int FramesBeforeLogin = 3;

    /// <summary>The loading screen appears only if the login takes longer than this many seconds.</summary>
    private const float LoadingScreenAfter = 1;

    private const float UnlockAfter = 0.5f;

    /// <summary>Holds everything that can be used. It is locked while a login runs.</summary>
    [Authored] private AlphaGroup inputGroup;
    [Authored] private Label _serverTierText;
    [Authored] private InputField _emailAddressInput;
    [Authored] private InputField _passwordInput;
    [Authored] private Button _loginBtn;
    [Authored] private Toggle _rememberMeToggle;

    private bool _isValidEmail;
    private bool _isValidPassword;
    private Waiter? _loginWaiter;

    /// <summary>Whether the window is open. It then reports lost connections itself.</summary>
    public static bool IsThere => Objects.First<UI_Window_Login>().OrNull() is { IsOpenOrOpening: true };

    /// <summary>Set before the game starts over because the player's tokens are no longer valid. The window then says why.</summary>
    public static bool HasPasswordChanged { get; set; }

    public string Email
    {
        get => _emailAddressInput.Text;
        set
        {
            _emailAddressInput.SetSilently(value);
            InputFieldValueChanged_Email();
        }
    }

    public string Password
    {
        get => _passwordInput.Text;
        set
        {
            _passwordInput.SetSilently(value);
            InputFieldValueChanged_Password();
        }
    }

    public bool RememberMe
    {
        get => _rememberMeToggle.Value;
        set => _rememberMeToggle.SetSilently(value);
    }

    /// <summary>After the credits, the game starts over with this window.</summary>
    [Callable]
    public void BtnClicked_Credits()
    {
        Close();
        Scenes.Load("Credits");
    }

    [Callable]
    public void InputFieldValueChanged_Email()
    {
        _isValidEmail = Email.Length > 0;
        RefreshLoginButton();
    }

    [Callable]
    public void InputFieldValueChanged_Password()
    {
        _isValidPassword = Password.Length > 0;
        RefreshLoginButton();
    }

    private void RefreshLoginButton() => _loginBtn.Interactable = _isValidEmail && _isValidPassword;

    private void OnSubmit(string text)
    {
        if (CorePlatformManager.IsMobilePlatform())
            return;
        if (!_isValidEmail || !_isValidPassword)
        {
            // Go on with the field that is still empty.
            (_isValidEmail ? _passwordInput : _emailAddressInput).Activate();
            return;
        }
        _loginWaiter?.Cancel();
        _loginWaiter = WaitController.DoAfterFrames(FramesBeforeLogin, BtnClicked_Login).SetID(this);
    }

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<WindowOpenedMessage>(OnOtherOpened, nameof(UI_Window_Settings));
        this.Listen<WindowClosedMessage>(OnSettingsClosed, nameof(UI_Window_Settings));
        this.Listen<WindowOpenedMessage>(OnOtherOpened, nameof(UI_Window_AccountCreation));
    }

    public override void OnOpen()
    {
        DebugConsole.AddDebugButtons(this);
        base.OnOpen();
        Email = LocalSaveManager.instance.GetString(EmailKey);
        if (Email.Length > 0)
            _selectOnFocus = _passwordInput.SceneObject;
        InputFieldValueChanged_Password();
        RememberMe = LocalSaveManager.instance.GetBool(RememberMeKey);
        if (!UI_LoginAndRegistrationStage.instance.Exists())
            RoomManager.instance.OrFail().AddLevel(LevelDefDefines.UI_LOGINANDREGISTRATIONSTAGE);
        KeepPopups();
        _emailAddressInput.onSubmit.Add(OnSubmit);
        _passwordInput.onSubmit.Add(OnSubmit);
        string? tier = CoreGlobalSettingsManager.ServerTier switch
        {
            ServerTier.DEV => "Server Tier: DEV",
            ServerTier.STAGE => "Server Tier: STAGE",
            ServerTier.PROD => "",
            _ => null,
        };
        if (tier is not null)
            _serverTierText.Text = tier;
    }

    public override void OnOpenComplete()
    {
        base.OnOpenComplete();
        // Show the message only now. An opening window takes the keys, and the message needs them.
        if (HasPasswordChanged)
            UI_Window_OkPopup.QueueWindow(inMessage: LocalizationChartData.GetString(LocalizationDefDefines.LOGIN_PASSWORDCHANGED));
        HasPasswordChanged = false;
    }

    /// <summary>Loads the popups that report a lost connection. Without a connection they couldn't be loaded.</summary>
    private void KeepPopups()
    {
        foreach (string popup in new[] { nameof(UI_Window_OkErrorPopup), nameof(UI_Window_YesNoPopup) })
            SceneObject.LoadBundledAsset<SceneObject>(CoreWindowManager.WindowBundles + popup, static _ => { });
    }

    public override void OnClose(bool inAnimate)
    {
        WaitController.CancelWaitersWithID(this);
        _emailAddressInput.onSubmit.Remove(OnSubmit);
        _passwordInput.onSubmit.Remove(OnSubmit);
        DebugConsole.RemoveDebugButtons(this);
        base.OnClose(inAnimate);
    }

    /// <summary>
    /// Hides this window once another one is open. If the other one can't be opened, this one must stay visible.
    /// </summary>
    private void OnOtherOpened(WindowOpenedMessage message) => Hide();

    private void OnSettingsClosed(WindowClosedMessage message) => Show();

    protected override void DoDelayedOpenAnimation()
    {
        // The opening animation fades the window in.
        Get<AlphaGroup>()?.Alpha = 0;
        double latest = Clock.RealTime + UI_LoginAndRegistrationStage.LongestWait;
        WaitController.DoAfter(
            () => UI_LoginAndRegistrationStage.instance.Exists() || Clock.RealTime >= latest, PlayOpenAnimation).SetID(this);
    }

    [Callable]
    public void BtnClicked_Login()
    {
        // While the question for a new name loads, a second press would ask it twice.
        if (inputGroup.Interactable && !CoreWindowManager.IsQueued(nameof(UI_Window_ChangeDisplayName)))
            LogIn().FireAndForget();
    }

    private async Task LogIn()
    {
        inputGroup.Interactable = false;
        var loading = WaitController.DoAfterWait(LoadingScreenAfter, ShowLoadingScreen).SetID(this);
        LoginMessage result;
        try
        {
            result = await LoginHelper.Login(Email, Password);
        }
        catch (Exception problem)
        {
            Dbg.LogException(problem, this);
            result = new LoginMessage(LoginStatus.Error_UnexpectedError);
        }
        loading.Cancel();
        if (!this.Exists())
            return;
        if (result.Success)
        {
            GoOn();
            return;
        }
        CoreLoadingManager.Close();
        await Pause.Seconds(UnlockAfter);
        if (!this.Exists())
            return;
        inputGroup.Interactable = true;
        Refuse(result);
    }

    private static void ShowLoadingScreen()
    {
        CoreLoadingManager.ShowProgressScreen();
        UI_ProgressScreen.instance.OrNull()?.SetSpinnerLabelWithIndex(0, LocalizationChartData.GetString(LocalizationDefDefines.LOGIN_PROGRESS));
    }

    private void GoOn()
    {
        LocalSaveManager.instance.SetBool(RememberMeKey, RememberMe);
        LocalSaveManager.instance.SetString(EmailKey, RememberMe ? Email : "");
        LoginHelper.GoOn();
        GlobalSettingsManager.instance.OrNull()?.forceOfflineMode = false;
        Close();
    }

    private void Refuse(LoginMessage result)
    {
        // The game starts over and tells the player why.
        if (UI_Reset.resetPopup)
            return;
        if (result.Status == LoginStatus.Error_ClientVersionMismatch)
            UI_Reset.instance.OrNull()?.Reset(SplashError.WRONG_VERSION, ErrorCode.StoreVersionMismatchOnlineMode.WithSubCode($"{result.Status}"));
        else if (result.Status == LoginStatus.Rename_Required)
            UI_Window_ChangeDisplayName.QueueWindow(result.renameRequiredKey, BtnClicked_Login);
        else
        {
            // After the popup closes, this field has the focus, and typing replaces the wrong password.
            Focus.Select(_passwordInput.SceneObject);
            string title = LocalizationChartData.GetString(LocalizationDefDefines.LOGIN_FAILED);
            string message = LoginHelper.GetLoginStatusErrorMessage(result.Status);
            if (result.Status == LoginStatus.Error_TooManyAttempts)
                LocalMail.TellOfLink(title, message, Email);
            else
                UI_Window_OkErrorPopup.QueueWindow(title, message);
        }
    }

    [Callable]
    public void BtnToggled_RememberMe(bool inIsOn)
    {
        LocalSaveManager.instance.SetBool(RememberMeKey, inIsOn);
        _loginBtn.TakeEnterKey();
    }

    [Callable]
    public void BtnClicked_NewAccount()
    {
        AnalyticsManager.Event_TapFirstRegister();
        if (GlobalChartData.GetBoolWithDefID(GlobalDefDefines.WEBBASEDREGISTRATION) && !CorePlatformManager.IsMobilePlatform())
        {
            UI_Window_LoadingRegistrationWebApp.OpenWindow();
            WebLink.Open(URLDefDefines.ACCOUNTREGISTRATION);
            return;
        }
        UI_Window_AccountCreation.OpenWindow();
    }

    [Callable]
    public void BtnClicked_ForgotPassword() => UI_Window_ResetPassword.OpenWindow(Email);

    [Callable]
    public void BtnClicked_Settings() => UI_Window_Settings.OpenWindow();

    public override void OnBackButton() => BtnClicked_Quit();

    [Callable]
    public void BtnClicked_Quit()
    {
        _loginWaiter?.Cancel();
        UI_Window_YesNoPopup.OpenWindow("", LocalizationChartData.GetString(LocalizationDefDefines.UI_ASKTOQUIT), "", "", static yes =>
        {
            if (yes)
                GameLoop.Quit();
        }, prefersNo: true);
    }
}
