/// <summary>Asks the player what to play with, after a gamepad was connected or disconnected.</summary>
public class UI_Window_ControllerChangedPrompt : UI_Window
{
    private const int NoController = -1;

    [Authored] private KxButton _keepKeyboardBtn;
    [Authored] private KxTextLabel _headerText, _messageText;

    /// <summary>True if the gamepad was connected, false if it was disconnected.</summary>
    private bool _controllerConnected;
    private int _controllerId = NoController;

    /// <summary>Whether the window is still loading. It waits for the end of a journey, too.</summary>
    [CoreResetTarget] private static bool _isComing;

    /// <summary>What the coming window is about. Null if the gamepad has come back meanwhile, or has gone again.</summary>
    [CoreResetTarget] private static (bool Connected, int Id)? _news;

    private static UI_Window_ControllerChangedPrompt? Current =>
        CoreWindowManager.GetWindow<UI_Window_ControllerChangedPrompt>().OrNull() is { IsOpenOrOpening: true } window ? window : null;

    public static void OnControllerConnected(ControllerConnectedMessage message)
    {
        if (message.controllerType != ControllerKind.Joystick)
            return;
        if (Current.OrNull() is { } open)
            open.ControllerConnectedWhileOpen();
        else
            Tell(true, message.controllerId);
    }

    public static void OnControllerPreDisconnected(ControllerPreDisconnectedMessage message)
    {
        if (message.controllerType != ControllerKind.Joystick || TamselInputManager.instance.OrNull() is not { IsUsingJoystick: true })
            return;
        if (Current.OrNull() is { } open)
            open.ControllerDisconnectedWhileOpen();
        else
            Tell(false, message.controllerId);
    }

    /// <summary>Asks about a gamepad that has come or gone. If that changes back before the window has loaded, there is nothing to ask.</summary>
    private static void Tell(bool connected, int id)
    {
        if (Core.IsResetting)
            return;
        _news = _news is not { } former ? (connected, id) : former.Connected == connected ? former : null;
        if (_isComing)
            return;
        _isComing = true;
        CoreWindowManager.OpenWindow<UI_Window_ControllerChangedPrompt>(static window =>
        {
            if (_news is { } news)
                window.Setup(news.Connected, news.Id);
            else
                window.CloseInstant(true);
            (_isComing, _news) = (false, null);
        }, failed: static () => (_isComing, _news) = (false, null));
    }

    /// <summary>Closes the window if a disconnected gamepad is back before the player has answered.</summary>
    public void ControllerConnectedWhileOpen()
    {
        if (!_controllerConnected)
            Close();
    }

    public void ControllerDisconnectedWhileOpen()
    {
        if (_controllerConnected)
            Close();
    }

    public static void OpenWindow() =>
        CoreWindowManager.OpenWindow<UI_Window_ControllerChangedPrompt>(static window => window.Setup(true, NoController));

    public static void QueueWindow() =>
        CoreWindowManager.QueueWindow<UI_Window_ControllerChangedPrompt>(CoreWindowManager.QueuePriority.High,
            static window => window.Setup(true, NoController));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ControllerChangedPrompt>();

    public void Setup(bool inConnected, int inControllerId)
    {
        _controllerId = inControllerId;
        _controllerConnected = inConnected;
        string title = inConnected ? LocalizationDefDefines.CONTROLLER_CONNECTED : LocalizationDefDefines.CONTROLLER_DISCONNECTED;
        string text = inConnected ? LocalizationDefDefines.CONTROLLER_CONNECTEDMESSAGE : LocalizationDefDefines.CONTROLLER_DISCONNECTEDMESSAGE;
        _headerText.Text = LocalizationChartData.GetString(title);
        _messageText.Text = LocalizationChartData.GetString(text);
        _keepKeyboardBtn.SceneObject.SetActive(inConnected);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        CoreMessageManager.SendMessage(new SetControlsEnabledCommand(false));
    }

    public override void OnClose(bool inAnimate)
    {
        CoreMessageManager.SendMessage(new SetControlsEnabledCommand(true));
        base.OnClose(inAnimate);
    }

    [Callable]
    public void BtnClicked_UseKeyboard()
    {
        // The gamepad is still connected, but the game must ignore it from now on.
        Gamepads.Remove(_controllerId);
        Close();
    }

    [Callable]
    public void BtnClicked_Restart()
    {
        if (UI_Reset.instance.Exists())
            CoreSharedUtils.CoreReset(SplashError.NONE, TamselErrorCode.ControllerChangedRestart);
        else
            Close();
    }
}
