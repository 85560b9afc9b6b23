/*
 * Drives one IssClient through handshake, use and teardown, and mirrors its progress in State.
 * Connect opens the socket and then only waits: OnConnection asks for the random key, and
 * OnRandomKey sets Connected, which ends the wait. These callbacks run from the client's event
 * queue, so Init must come first and ProcessEventQueue must keep being called while Connect or
 * DisconnectAsync waits.
 */
using Iss;

/// <summary>The connection to the game server, in the server's own protocol.</summary>
public partial class IssServerConnection : ServerConnection
{
    private const float ConnectSeconds = 5;
    private const float LoginSeconds = 10;
    private const string Zone = "kxLogin";

    private readonly string _xtName = XtFrame.Extension;
    private IssClient _iss = new();
    private string _host = "";
    private int _port;
    private string? _hashKey;

    /// <summary>
    /// The client holds -1 until a login, but the base class promises 0 without a user.
    /// </summary>
    public override int UserId => Math.Max(0, _iss.myUserId);

    public override void Init(TamselServerEnvironment environment)
    {
        State = ConnectionState.None;
        _hashKey = null;
        Environment = environment;
        _iss = new IssClient(environment.isDebug, environment.useSecure) { runInQueueMode = true, extraRoot = environment.ExtraRoot };
        _iss.onConnection += OnConnection;
        _iss.onConnectionLost += OnConnectionLost;
        _iss.onRandomKey += OnRandomKey;
        _iss.onExtensionResponse += OnXtMessage;
        _iss.onLogin += OnLogin;
        _iss.onLogout += OnLogout;
        if (NetworkManager.instance.Exists() && NetworkManager.instance.DebugVerbose)
            _iss.onDebugMessage += OnDebugMessage;
    }

    public override void ProcessEventQueue()
    {
        // Handles what has already arrived before WatchSilence judges how long the server has been
        // silent.
        _iss.ProcessEventQueue();
        WatchSilence();
    }

    /// <summary>
    /// Room -1 makes the client fill in its own activeRoomId.
    /// </summary>
    public override void Send(INetMessageWriter writer) =>
        _iss.SendXtMessage(_xtName, writer.Cmd, writer.Data, -1, writer.Compress, writer.NoReset);

    /// <param name="address">Ignored: the environment names the server's address.</param>
    public override async Task<bool> Connect(string? address)
    {
        var environment = Environment;
        if (State == ConnectionState.Connecting || !environment.Exists())
            return false;
        // Handles the end of the last connection now. Later it would be taken for the end of the new one.
        _iss.Disconnect();
        _iss.ProcessEventQueue();
        // Set only after the old events are handled, because OnConnectionLost would put the state
        // back to None.
        State = ConnectionState.Connecting;
        RemoteAddress = environment.gameServerHost;
        Cipher = _hashKey = null;
        _host = environment.useSecure ? $"lb-{environment.gameServerHost}" : environment.gameServerHost;
        _port = environment.gameServerPort;
        _iss.checkVersion = !environment.IsIngress;
        if (environment.IsIngress)
        {
            // "h:8080" gives host h and port 8080; "h" and "h:" both fall back to the game
            // server's port.
            string[] ingress = environment.ingressHost.Split(':');
            _iss.Connect(ingress[0], ingress.Length > 1 && !string.IsNullOrWhiteSpace(ingress[1]) ? int.Parse(ingress[1]) : _port);
        }
        else
        {
            _iss.Connect(_host, _port);
        }
        await AsyncUtils.WaitFor(() => State != ConnectionState.Connecting, ConnectSeconds);
        if (State == ConnectionState.Connecting)
        {
            // Leaves Connecting before the queue is emptied, so that OnConnection and OnRandomKey
            // ignore late successes of this attempt.
            State = ConnectionState.None;
            CancelAttempt();
        }
        return IsConnected;
    }

    /// <summary>Ends an attempt that took too long: its handshake may no longer succeed, and its end is not reported as a loss.</summary>
    private void CancelAttempt()
    {
        // The handler is off only while the queue is emptied; it must come back, or the loss of
        // the next connection would go unnoticed.
        _iss.onConnectionLost -= OnConnectionLost;
        _iss.Disconnect();
        _iss.ProcessEventQueue();
        _iss.onConnectionLost += OnConnectionLost;
    }

    private void OnConnection(bool success, string error)
    {
        if (State != ConnectionState.Connecting)
            return;
        // The state stays Connecting here, so Connect itself ends the attempt when its time is up.
        if (!success)
        {
            CoreMessageManager.SendMessage(new ServerConnectResponse(false, error));
            return;
        }
        // Connect dialled the ingress, so the game server's host is sent before the key is
        // requested.
        if (Environment!.IsIngress)
            Send(new XtWriter(XtCmd.ThrennServerIP).WriteString(NetworkManager.Environment.OrNull()?.gameServerHost));
        _iss.GetRandomKey();
    }

    private void OnRandomKey(string key)
    {
        if (State != ConnectionState.Connecting)
            return;
        Cipher = _hashKey = key;
        State = ConnectionState.Connected;
        CoreMessageManager.SendMessage(new ServerConnectResponse(true, ""));
    }

    public override async Task DisconnectAsync()
    {
        // Without a connection no loss will be reported, so the state goes straight to None; the
        // loop below would otherwise wait for an event that never comes.
        bool hadConnection = _iss.IsConnected;
        State = hadConnection ? ConnectionState.Disconnecting : ConnectionState.None;
        _iss.Disconnect();
        while (State == ConnectionState.Disconnecting)
            await Pause.Milliseconds(100);
    }

    public override void Logout() => Disconnect();

    public override void Switching() => State = ConnectionState.Switching;

    private void OnLogout() => State = ConnectionState.None;

    /// <summary>
    /// The message goes out before the state is cleared, so a listener that runs at once still sees
    /// Disconnecting or Switching.
    /// </summary>
    private void OnConnectionLost()
    {
        CoreMessageManager.SendMessage(new ServerConnectionLostMessage());
        State = ConnectionState.None;
        _hashKey = null;
    }

    /// <summary>Logs errors only. The first line of a message tells whether it is one.</summary>
    private void OnDebugMessage(string message)
    {
        string first = message.Split('\n', 2)[0];
        if (first.Contains("Error") || first.Contains("Exception"))
            NetworkManager.instance.OrNull()?.LogError($"[ISS] {message}");
    }
}
