/// <summary>
/// Tells the player about a fatal error, with at most one button, and then starts a core reset. Errors without a message
/// start the reset at once.
/// </summary>
public partial class UI_Reset : BehaviourBase
{
    private static UI_Reset? _instance;

    public static UI_Reset? instance => _instance.OrNull();

    /// <summary>For this many seconds, the button ignores keys: the player may have pressed them for the game.</summary>
    private const float KeyDelay = 1;

    /// <summary>True while an error is being handled.</summary>
    public static bool resetPopup;

    public SceneObject groupError;
    public SceneObject groupButton;
    public Label labelMessage;
    public Label labelButton;

    [Authored] private Canvas _canvas;
    private SplashError _resetError;
    private ErrorCode _resetErrorCode = ErrorCode.None;
    private double _keysFrom;

    protected override void OnCreate()
    {
        if (_instance.Exists())
        {
            SceneObject.Destroy();
            return;
        }
        _instance = this;
        SceneObject.KeepAcrossScenes();
        SetVisible(false);
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    protected override void OnUpdate() => TakeKeys();

    /// <summary>Keeps the keys away from the windows behind the message, which stay open.</summary>
    private void TakeKeys()
    {
        if (!groupError.Active)
            return;
        // The connection may have been lost while a loading screen kept all keys away.
        Focus.TakesKeys = true;
        Focus.Select(groupButton.Active && Clock.RealTime >= _keysFrom ? groupButton : groupError);
    }

    [AtStart(StartMoment.Earliest)]
    private static void Begin() => resetPopup = false;

    public void Show()
    {
        SetVisible(true);
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(true));
    }

    public void Hide()
    {
        SetVisible(false);
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(false));
    }

    private void SetVisible(bool visible)
    {
        _canvas.Enabled = visible;
        if (visible)
            return;
        groupButton.SetActive(false);
        groupError.SetActive(false);
    }

    public void Reset(SplashError inResetError, ErrorCode inErrorCode)
    {
        string reason = $"Reset. splash error: {inResetError}. error code: {inErrorCode.ToString(true)}";
        // Some resets are no fault, such as those of players who log out.
        if (inResetError == SplashError.NONE && !inErrorCode.IsShownAsError)
            Dbg.ReleaseLog(reason);
        else
            Dbg.Report(reason);
        if (_resetError != SplashError.NONE)
            return;
        if (resetPopup)
        {
            Dbg.LogError("Attempting to reset during a reset");
            return;
        }
        resetPopup = true;
        (_resetError, _resetErrorCode) = (inResetError, inErrorCode);
        ResetCheck();
    }

    /// <summary>Tests the connection first, unless the error is about that anyway. Without a connection, the player is told this instead.</summary>
    public void ResetCheck()
    {
        if (_resetError is SplashError.NO_INTERNET or SplashError.SLOW_INTERNET)
            ResetInCallback();
        else
            GCR.instance.OrNull()?.StartRoutine(CheckInternet());
    }

    private IEnumerator CheckInternet()
    {
        bool isConnected = true;
        yield return CoreSharedUtils.InternetConnected(connected => isConnected = connected);
        if (!isConnected && CoreGlobalSettingsManager.coreInstance.OrNull() is not { chartAllowOfflineMode: true })
        {
            _resetError = CoreSharedUtils.ErrorWithoutConnection;
            _resetErrorCode = _resetError == SplashError.NO_INTERNET ? ErrorCode.NoInternet : ErrorCode.LostServerConnection;
        }
        if (this.Exists())
            ResetInCallback();
    }

    public void ResetInCallback()
    {
        var (message, caption) = TamselErrors(_resetError, _resetErrorCode);
        UI_SplashLogo.sponsorId = null;
        labelMessage.Text = message ?? "";
        labelButton.Text = caption ?? "";
        if (message is null)
        {
            BtnClicked_Button();
            return;
        }
        // An older question would still show around this message.
        CoreWindowManager.CloseAllWindows(inIgnoreWindowLayer: true, inIgnoreOverlayLayer: true);
        Show();
        groupError.SetActive(true);
        groupButton.SetActive(caption is not null);
        _keysFrom = Clock.RealTime + KeyDelay;
        TakeKeys();
        NetworkManager.Logout(false);
        Core.instance.OrNull()?.StopAllRoutines();
        SplashCore.instance.OrNull()?.StopAllRoutines();
        GCR.instance.OrNull()?.StopAllRoutines();
        // A window that was being loaded no longer does this itself, and its blocker would keep all clicks away from the button.
        UI_CanvasRoot.instance.OrNull()?.BlockInput(false);
    }

    [Callable]
    public void BtnClicked_Button()
    {
        if (ShowQuitButton(_resetError))
        {
            GameLoop.Quit();
            return;
        }
        var error = _resetError;
        if (error == SplashError.WRONG_VERSION)
            Browser.Open(CoreSharedUtils.GetAppUpdateURL());
        (_resetError, _resetErrorCode) = (SplashError.NONE, ErrorCode.None);
        // The splash scene brings a new reset screen.
        SceneObject.Destroy();
        if (error is SplashError.CHART_ERROR or SplashError.NO_CHARTS)
            ClearCharts();
        CoreSharedUtils.CoreReset();
        Hide();
        resetPopup = false;
    }

    private static void ClearCharts()
    {
        try
        {
            CoreChartDataManager.ClearCachedCharts();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Dbg.LogException(exception);
        }
    }

    /// <summary>True for errors that only a new start of the program can solve. On a desktop, the button then quits the game.</summary>
    public static bool ShowQuitButton(SplashError inSplashError) => CorePlatformUtils.IsStandalone
        && inSplashError is SplashError.WRONG_VERSION or SplashError.UNENCRYPTED_CHART or SplashError.SUSPENDED
            or SplashError.SUSPENDED_PERMANENT or SplashError.BUNDLE_INCOMPATIBLE or SplashError.UNSUPPORTED_DEVICE;
}
