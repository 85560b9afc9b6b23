namespace Server.Fake;

/// <summary>
/// Stands in for the connection to the game server while there is no server. It never counts as connected, so features that tell the server
/// something stay silent. The few requests that the game can't do without are answered by this program.
/// </summary>
public sealed class FakeServerConnection : ServerConnection
{
    private const string Email = "offline@tamsel.example";

    private readonly Queue<INetMessageWriter> _requests = [];
    private readonly Queue<PersistentServiceRequest> _serviceRequests = [];
    private FakeServer? _fakeServer;

    public FakeServerConnection(TamselServerEnvironment environment) => Init(environment);

    public override bool IsFake => true;

    public override void Init(TamselServerEnvironment environment)
    {
        Environment = environment;
        _fakeServer ??= new FakeServer();
    }

    public override Task<bool> Connect(string? address)
    {
        RemoteAddress = address;
        Kx.Waiters.WaitController.DoAfterFrames(1, static () => CoreMessageManager.SendMessage(new ServerConnectResponse(true, "")));
        return Task.FromResult(true);
    }

    /// <summary>Creates the player, who owns something of everything.</summary>
    public override async Task<ServerLoginResponse> Login(string? uuid, string? authToken, int sessionId)
    {
        var data = new LoginData
        {
            avatarInvId = 1, userId = 1, sessionId = 1, pendingFlags = (int)AccountPendingFlag.CustomizationCompleted,
            orlenneTime = (long)(TimeProvider.System.GetUtcNow() - NetworkManager.ServerEpoch).TotalSeconds,
        };
        var me = new MyUserInfo(uuid ?? "", Email, Device.UserName);
        UserManager.Me = me;
        me.ParseLoginData(data);
        _fakeServer!.OnLogin();
        var response = new ServerLoginResponse(LoginStatus.Success, data);
        await Pause.Milliseconds(1);
        CoreMessageManager.SendMessage(response);
        return response;
    }

    public override async Task DisconnectAsync()
    {
        await Pause.Milliseconds(1);
        CoreMessageManager.SendMessage(new ServerConnectionLostMessage());
    }

    public override void Logout() => Disconnect();

    public override void Switching() { }

    public override void Send(INetMessageWriter writer) => _requests.Enqueue(writer);

    public override void Send(PersistentServiceRequest request) => _serviceRequests.Enqueue(request);

    /// <summary>Answers in the next frame, as a server would: who asks begins to listen only after that.</summary>
    public override void ProcessEventQueue()
    {
        for (int left = _requests.Count; left > 0; left--)
        {
            var request = _requests.Dequeue();
            MessageRouter.OnFakeServerMessage(new XtReader([request.Cmd, "0", .. request.Data], XtReader.FirstField));
        }
        for (int left = _serviceRequests.Count; left > 0; left--)
        {
            if (FakeChatService.Answer(_serviceRequests.Dequeue()) is { } answer)
                MessageRouter.OnWebServiceMessage(answer.ToJsonString());
        }
    }
}
