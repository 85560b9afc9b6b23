/// <summary>
/// Owns the connections to all servers. Received messages are delivered from its update, on the main thread.
/// </summary>
public partial class NetworkManager : SingletonManagerBase<NetworkManager>
{
    private const int DefaultWakeUpInterval = 5;

    private ServerConnection? _serverConnection;
    private ChatServiceConnection? _chatServiceConnection;
    private VoiceChatServiceConnection? _voiceChatServiceConnection;
    private MessageRouter? _router;

    public override void Init()
    {
        StartRoutine(WakeUp());
        var settings = GlobalSettingsManager.instance.OrNull();
        SetEnvironment(settings.OrNull()?.currentServerEnvironment as TamselServerEnvironment);
        (_serverTimeAtLogin, _clientTmeAtLogin) = (ServerEpoch, Clock.RealTime);
        CoreMessageManager.AddListener<ServerConnectionLostMessage>(OnServerConnectionLost);
        _router = new MessageRouter();
    }

    public override void MUpdate()
    {
        FollowLocalServer();
        FollowServerTime();
        _router?.DequeueMessages();
        _serverConnection?.ProcessEventQueue();
        _chatServiceConnection?.ProcessEventQueue();
        _voiceChatServiceConnection?.ProcessEventQueue();
    }

    /// <summary>Ends the connections even without a login: none of their threads may outlive the manager.</summary>
    public override void MOnDestroy()
    {
        CoreMessageManager.RemoveListener<ServerConnectionLostMessage>(OnServerConnectionLost);
        DisconnectReason = DisconnectReason.Manual;
        _chatServiceConnection?.Disconnect();
        _voiceChatServiceConnection?.Disconnect();
        _serverConnection?.Disconnect();
    }

    /// <summary>Tests the connection regularly. This keeps mobile connections awake, and the log tells of a lost one.</summary>
    private static IEnumerator WakeUp()
    {
        // While the game starts over, there is nothing to test the connection with.
        while (!Core.IsResetting)
        {
            bool connected = true;
            yield return GCR.instance.OrNull()?.StartRoutine(CoreSharedUtils.InternetConnected(result => connected = result));
            if (!connected && !Core.IsResetting)
                Dbg.Report("Internet Connection Lost");
            yield return Wait.Seconds(GlobalChartData.GetIntWithDefID(GlobalDefDefines.NETWORKJIGGLETIMER, DefaultWakeUpInterval));
        }
    }

    public static ServerConnection? ServerConnection
    {
        get => instance.OrNull()?._serverConnection;
        set
        {
            if (instance.Exists())
                instance._serverConnection = value;
        }
    }

    public static ChatServiceConnection? ChatServiceConnection => instance.OrNull()?._chatServiceConnection;
    public static VoiceChatServiceConnection? VoiceChatServiceConnection => instance.OrNull()?._voiceChatServiceConnection;
    public static MessageRouter? Router => instance.OrNull()?._router;

    public static bool IsConnected => ServerConnection?.IsConnected ?? false;
    public static bool IsLoggedIn => ServerConnection?.IsLoggedIn ?? false;

    /// <summary>True if the game plays without a server. No player is logged in then, so features that need the server stay silent.</summary>
    public static bool IsFakeServer => ServerConnection is { IsFake: true };

    /// <summary>The user's number on the game server; 0 without a connection.</summary>
    public static int UserID => ServerConnection?.UserId ?? 0;

    /// <summary>The number of the player's room on the game server; -1 outside any room.</summary>
    public static int RoomID
    {
        get => ServerConnection?.RoomId ?? -1;
        set => ServerConnection?.RoomId = value;
    }

    public static string? RoomDefID
    {
        get => ServerConnection?.RoomDefId;
        set => ServerConnection?.RoomDefId = value;
    }

    /// <summary>Creates the connections that don't exist yet. Does not connect them.</summary>
    public static void InitializeConnections()
    {
        var environment = Environment;
        if (!instance.Exists() || !environment.Exists())
        {
            Dbg.LogError("There is no server environment to connect to: set currentServerEnvironment of the global settings.");
            return;
        }
        if (instance._serverConnection is null)
        {
            instance._serverConnection = new IssServerConnection();
            instance._serverConnection.Init(environment);
        }
        if (instance._chatServiceConnection is null)
        {
            instance._chatServiceConnection = new ChatServiceConnection();
            instance._chatServiceConnection.Init(environment);
        }
        if (instance._voiceChatServiceConnection is null)
        {
            instance._voiceChatServiceConnection = new VoiceChatServiceConnection();
            instance._voiceChatServiceConnection.Init(environment);
        }
    }

    /// <summary>Connects chat and voice. Call this after the login.</summary>
    public static void ConnectConnections()
    {
        ChatServiceConnection?.Connect();
        VoiceChatServiceConnection?.Connect();
    }

    // Answers to all these messages arrive as messages of their own.
    public static INetMessageWriter CreateOutgoingMessage(XtCmd cmd) => new XtWriter(cmd);

    public static void SendServerMessage(XtCmd cmd) => SendServerMessage(CreateOutgoingMessage(cmd));

    public static void SendServerMessage(XtCmd cmd, ServerMessage message) => SendServerMessage(XtFrame.Write(cmd, message));

    public static void SendServerMessage(INetMessageWriter message)
    {
        // Players go on while a lost connection is being restored. The server would end the new one, too, if anything came before the login.
        if (DelayedRequests.Keep(message) || !IsLoggedIn && !IsFakeServer)
            return;
        if (TimedRequests.TimeOf(message) is { } time)
            ServerConnection?.Send(XtFrame.Write(XtCmd.ClientTime, time));
        ServerConnection?.Send(message);
    }

    public static void SendChatServiceRequest(PersistentServiceRequest req) => Router?.SendServiceRequest(ChatServiceConnection, req);

    public static void SendVoiceChatServiceRequest(PersistentServiceRequest req) =>
        Router?.SendServiceRequest(VoiceChatServiceConnection, req);
}
