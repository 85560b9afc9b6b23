/// <summary>Asks the player to keep new graphics settings. Without an answer in time, the old ones come back.</summary>
public class UI_Window_ConfirmGraphicsSettings : UI_Window
{
    private const float DefaultSeconds = 6;

    [Authored] private KxTextLabel _timeText;

    private bool _isSetup;
    private bool _coreReset;
    private float _timeRemaining = DefaultSeconds;
    private int _previousTime;
    private Resolution _previousResolution;
    private bool _previousIsFullscreen;
    private DeviceQualityLevel _previousQuality;

    public static void OpenWindow(Resolution inResolution, bool inIsFullscreen, DeviceQualityLevel inQuality) =>
        CoreWindowManager.OpenWindow<UI_Window_ConfirmGraphicsSettings>(window => window.Setup(inResolution, inIsFullscreen, inQuality));

    public static void QueueWindow(Resolution inResolution, bool inIsFullscreen, DeviceQualityLevel inQuality) =>
        CoreWindowManager.QueueWindow<UI_Window_ConfirmGraphicsSettings>(
            CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inResolution, inIsFullscreen, inQuality));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ConfirmGraphicsSettings>();

    public void Setup(Resolution inResolution, bool inIsFullscreen, DeviceQualityLevel inQuality)
    {
        _previousResolution = inResolution;
        _previousIsFullscreen = inIsFullscreen;
        _previousQuality = inQuality;
        // The display rounds down. A little less than a whole number keeps the first number from flashing by.
        _timeRemaining = GlobalChartData.GetIntWithDefID(GlobalDefDefines.GRAPHICSSETTINGS_TIMEOUT, (int)DefaultSeconds) - 0.01f;
        _coreReset = GlobalChartData.GetBoolWithDefID(GlobalDefDefines.GRAPHICSSETTINGS_CORERESET);
        _isSetup = true;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (!_isSetup)
            return;
        // Game time falls behind if the new settings are too much for the machine.
        _timeRemaining -= Clock.UnscaledDeltaTime;
        int seconds = (int)MathF.Floor(_timeRemaining);
        if (seconds != _previousTime)
        {
            if (seconds < 0)
                BtnClicked_Cancel();
            else
                _timeText.Text = LocalizationChartData.Format(LocalizationDefDefines.SETTINGS_GOESBACKIN, seconds);
        }
        _previousTime = seconds;
    }

    public override void OnBackButton() => BtnClicked_Cancel();

    [Callable]
    public void BtnClicked_Confirm()
    {
        _isSetup = false;
        if (_coreReset)
            CoreSharedUtils.CoreReset();
        Close();
    }

    [Callable]
    public void BtnClicked_Cancel() => Close();

    /// <summary>Without the player's "yes", the old settings come back, also if something else closes the window.</summary>
    public override void OnClose(bool inAnimate)
    {
        GoBack();
        base.OnClose(inAnimate);
    }

    /// <summary>Players who can't read the question may close the program instead.</summary>
    protected override void OnQuit()
    {
        base.OnQuit();
        GoBack();
    }

    private void GoBack()
    {
        if (!_isSetup)
            return;
        _isSetup = false;
        ResolutionChecker.ApplyResolutionSettings(_previousResolution, _previousIsFullscreen, _previousQuality);
    }
}
