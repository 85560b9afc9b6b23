using System.Diagnostics;

// Ends connections, and reacts when they are lost.
public partial class NetworkManager
{
    private const float LostSeconds = 0.5f;

    /// <summary>The longest time that a closing program waits for the server, in seconds.</summary>
    private const double LongestFarewell = 2;

    /// <summary>True while a loss is being handled. More reports of the same loss are ignored.</summary>
    private bool _handlingLoss;

    /// <param name="clearToken">Has no effect: tokens are kept in memory only.</param>
    public static void Logout(bool clearToken = false)
    {
        if (!IsLoggedIn)
            return;
        DisconnectReason = DisconnectReason.Manual;
        ServerConnection!.Logout();
    }

    /// <summary>Lets a closing program wait for an answer. The server may end with the program.</summary>
    public static void AwaitBeforeEnd(Func<bool> isAnswered)
    {
        for (var wait = Stopwatch.StartNew(); !isAnswered() && wait.Elapsed.TotalSeconds < LongestFarewell;)
        {
#pragma warning disable TAMSEL002 // No frame comes after this one, so the engine's clock stands still.
            Thread.Sleep(5);
#pragma warning restore TAMSEL002
            ServerConnection?.ProcessEventQueue();
        }
    }

    public static void Disconnect(DisconnectReason reason) => DisconnectAsync(reason).FireAndForget();

    public static async Task DisconnectAsync(DisconnectReason reason)
    {
        DisconnectReason = reason;
        ChatServiceConnection?.Disconnect();
        VoiceChatServiceConnection?.Disconnect();
        if (ServerConnection is { } connection)
            await connection.DisconnectAsync();
    }

    private void OnServerConnectionLost(ServerConnectionLostMessage message)
    {
        // The login form, and a room that reconnects, handle a loss themselves.
        if (_handlingLoss || LocalPlayer.Current.HandlesLoss || Core.IsResetting)
            return;
        StartOver();
    }

    /// <summary>Tells the player that the connection is lost, and starts the game again.</summary>
    public void StartOver()
    {
        if (_handlingLoss)
            return;
        _handlingLoss = true;
        GCR.instance.OrNull()?.StartRoutine(LoseServerConnection());
    }

    private IEnumerator LoseServerConnection()
    {
        if (KeepAlive.instance.Exists() && KeepAlive.instance.IsUserIdleForLongTime)
            DisconnectReason = DisconnectReason.Idle;
        if (_serverConnection?.State == ServerConnection.ConnectionState.Switching)
        {
            _handlingLoss = false;
            yield break;
        }
        yield return Wait.Seconds(LostSeconds);
        _handlingLoss = false;
        _chatServiceConnection?.Disconnect();
        _voiceChatServiceConnection?.Disconnect();
        LogError($"Server connection lost: {DisconnectReason}");
        if (DisconnectReason == DisconnectReason.Idle)
            CoreSharedUtils.CoreReset(SplashError.TIMEOUT, ErrorCode.IdleUserTimeout);
        else
        {
            // The player needn't type the password again.
            if (DisconnectReason is DisconnectReason.Unknown or DisconnectReason.Lost or DisconnectReason.Focus)
                AutoLogin = AutoLoginState.DoAutoLogin;
            CoreSharedUtils.CoreReset(SplashError.LOST_SERVER_CONNECTION, ErrorCode.LostServerConnection.WithSubCode($"{(int)DisconnectReason}"));
        }
    }

    public static bool InternetIsReachable =>
        Device.IsNetworkUp && GlobalSettingsManager.instance.Exists() && !GlobalSettingsManager.instance.airplaneMode;

    protected override void OnPauseChanged(bool paused)
    {
        if (paused)
            DisconnectReason = DisconnectReason.Focus;
        else
            CheckDeviceConnection(connected =>
            {
                if (!connected)
                    Disconnect(DisconnectReason.Focus);
            });
    }

    /// <summary>Starts a core reset if the device has no network, unless the game plays without a server.</summary>
    /// <param name="callback">Called with false if there is no network, otherwise not at all.</param>
    public static bool CheckDeviceConnection(Action<bool> callback)
    {
        if (IsFakeServer || InternetIsReachable)
            return true;
        Dbg.LogError("NetworkReachability.NotReachable");
        callback(false);
        CoreSharedUtils.CoreReset(SplashError.NO_INTERNET, ErrorCode.NoInternet);
        return false;
    }
}
