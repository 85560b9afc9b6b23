/// <summary>
/// A permanent connection to a service that speaks JSON. After a loss it reconnects by itself, and waits one second longer
/// after each failed attempt. Answers can only be told apart by their event id.
/// </summary>
public abstract class PersistentServiceConnection
{
    private PersistentServiceClient? _client;
    private Func<(string Host, int Port)>? _address;
    private Routine? _reconnectRoutine;
    private int _retrySeconds = 1;

    public bool IsConnected { get; private set; }
    public string Name { get; private set; } = "";

    protected abstract void SendConnectMessage(bool success, string error);
    protected abstract void SendConnectionLostMessage();

    /// <param name="address">Asked at each attempt, because the local server can move to other ports.</param>
    protected void Init(string name, TamselServerEnvironment environment, Func<(string Host, int Port)> address)
    {
        (Name, _address, IsConnected) = (name, address, false);
        _client = new PersistentServiceClient(environment.isDebug, isSecured: true) { extraRoot = environment.ExtraRoot };
        _client.onConnection += OnConnection;
        _client.onConnectionLost += OnConnectionLost;
        _client.onMessageReceived += OnMessageReceived;
        if (NetworkManager.instance.Exists() && NetworkManager.instance.DebugVerbose)
            _client.onDebugMessage += OnDebugMessage;
    }

    public void Connect()
    {
        if (NetworkManager.IsFakeServer)
            IsConnected = true;
        else if (!IsConnected && _address?.Invoke() is var (host, port))
            _client?.Connect(host, port);
    }

    /// <summary>Ends the connection and all attempts to restore it.</summary>
    public void Disconnect()
    {
        _reconnectRoutine?.Stop();
        _reconnectRoutine = null;
        IsConnected = false;
        if (_client is not { } client)
            return;
        client.onConnection = null;
        client.onConnectionLost = null;
        client.onMessageReceived = null;
        client.onDebugMessage = null;
        client.Disconnect();
    }

    /// <summary>Ends a connection that may be dead. A new one follows, as after any other loss.</summary>
    internal void Renew()
    {
        if (IsConnected)
            _client?.Disconnect();
    }

    public void Send(PersistentServiceRequest req)
    {
        if (NetworkManager.IsFakeServer)
            NetworkManager.ServerConnection!.Send(req);
        else
            _client?.SendString(FieldJson.Write(req));
    }

    public void ProcessEventQueue() => _client?.ProcessEventQueue();

    protected virtual void OnConnection(bool success, string error)
    {
        IsConnected = success;
        SendConnectMessage(success, error);
        if (!success)
            StartReconnectRoutine();
    }

    private void OnConnectionLost()
    {
        SendConnectionLostMessage();
        IsConnected = false;
        StartReconnectRoutine();
    }

    private static void OnMessageReceived(string message) => MessageRouter.OnWebServiceMessage(message);

    private void OnDebugMessage(string message)
    {
        string first = message.Split('\n', 2)[0];
        if (!first.Contains("Error") && !first.Contains("Exception"))
            return;
        NetworkManager.instance.OrNull()?.LogError($"[{Name} service] {message}");
        StartReconnectRoutine();
    }

    private void StartReconnectRoutine()
    {
        if (IsConnected)
            return;
        _reconnectRoutine?.Stop();
        _reconnectRoutine = GCR.instance.OrNull()?.StartRoutine(RetryConnect());
    }

    private IEnumerator RetryConnect()
    {
        while (!IsConnected)
        {
            yield return Wait.Seconds(_retrySeconds);
            _retrySeconds++;
            Connect();
        }
        _retrySeconds = 1;
    }
}
