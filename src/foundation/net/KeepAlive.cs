/// <summary>
/// Tells the game server now and then that the player is active, and warns players who have done nothing for a long time.
/// </summary>
[ManagedBehaviourManager("NetworkManager")]
public class KeepAlive : SingletonManagedBehaviour<KeepAlive>
{
    /// <summary>Input within this time after a message belongs to that message and does not cause another one.</summary>
    private const float IgnoredSeconds = 1;

    /// <summary>The parts of the time that the server allows, after which players are warned, and after which it hears of active ones.</summary>
    private const double WarningShare = 0.4, SendShare = 0.3;

    public int WARNING_INTERVAL_SEC = 240;
    public int SEND_INTERVAL_SEC = 180;

    private float _elapsedTime;
    private bool _warningSent;
    private bool _sendKeepAliveMessageNextSendInterval;

    public bool IsUserIdleForLongTime => _elapsedTime >= WARNING_INTERVAL_SEC;

    protected override void MStart()
    {
        WARNING_INTERVAL_SEC = GlobalChartData.GetIntWithDefID(GlobalDefDefines.KEEPALIVEWARNINGINTERVALSEC, WARNING_INTERVAL_SEC);
        SEND_INTERVAL_SEC = GlobalChartData.GetIntWithDefID(GlobalDefDefines.KEEPALIVESENDINTERVALSEC, SEND_INTERVAL_SEC);
    }

    /// <summary>The server's owner decides how long players may do nothing. They are warned in time.</summary>
    /// <param name="idleSeconds">0 if the server hasn't told.</param>
    public void FitTo(int idleSeconds)
    {
        if (idleSeconds <= 0)
            return;
        WARNING_INTERVAL_SEC = (int)(idleSeconds * WarningShare);
        SEND_INTERVAL_SEC = Math.Min(SEND_INTERVAL_SEC, (int)(idleSeconds * SendShare));
    }

    protected override void MUpdate()
    {
        if (!NetworkManager.IsLoggedIn || string.IsNullOrEmpty(LocalPlayer.Current.Level))
            return;
        _elapsedTime += Clock.UnscaledDeltaTime;
        if (Devices.Events.Length > 0 || Devices.AnyHeld)
            OnTouchReceived();
        if (_elapsedTime >= WARNING_INTERVAL_SEC && !_warningSent)
        {
            WarnUserAboutLoomingKickage();
        }
        else if (_elapsedTime >= SEND_INTERVAL_SEC && _sendKeepAliveMessageNextSendInterval)
        {
            SendKeepAlive();
            RestartKeepAlive();
        }
    }

    /// <summary>Notes that the player is active. The next regular message tells the server.</summary>
    public void OnTouchReceived() =>
        _sendKeepAliveMessageNextSendInterval |= NetworkManager.IsLoggedIn && _elapsedTime >= IgnoredSeconds;

    /// <summary>For actions that show that the player is active, but send nothing else to the server.</summary>
    public void RequestKeepAlive()
    {
        SendKeepAlive();
        RestartKeepAlive();
    }

    private static void SendKeepAlive()
    {
        if (NetworkManager.IsLoggedIn)
            NetworkManager.SendServerMessage(XtCmd.KeepAlive);
    }

    private void RestartKeepAlive()
    {
        if (!NetworkManager.IsLoggedIn)
            return;
        _elapsedTime = 0;
        _warningSent = _sendKeepAliveMessageNextSendInterval = false;
    }

    private void WarnUserAboutLoomingKickage()
    {
        CoreMessageManager.SendMessage(new PlayerAwayMessage());
        // Listeners may have saved something, which starts the time anew and resets this.
        _warningSent = true;
        string title = LocalizationChartData.GetString(LocalizationDefDefines.KEEPALIVE_TITLE);
        UI_Window_OkPopup.QueueWindow(title, LocalizationChartData.GetString(LocalizationDefDefines.KEEPALIVE_MESSAGE));
    }
}
