using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;

/// <summary>
/// A TCP client for texts that end with a NUL byte. It connects and reads on threads of its own and tells what happens as
/// events: at once, or in queue mode when its owner asks on the main thread.
/// </summary>
/// <remarks>Overrides of <see cref="HandleMessage"/> and the other handlers run on those threads: they may only read and queue.</remarks>
public partial class KxTcpClient(bool debug, bool isSecured) : IDisposable
{
    public const int READ_BUFFER_SIZE = 4096;

    /// <summary>No server sends more at once; whoever does is not one of ours.</summary>
    private const int LongestFrame = 64 << 20;

    public string host = "";
    public int port;
    public int majVersion = 1;
    public int minVersion = 6;
    public int subVersion = 5;

    /// <summary>Events wait for <see cref="ProcessEventQueue"/>.</summary>
    public bool runInQueueMode;
    public bool debugMode = debug;

    /// <summary>Trusted for TLS besides the machine's own roots.</summary>
    public X509Certificate2? extraRoot;

    public Action<bool, string>? onConnection;
    public Action? onConnectionLost;
    public Action<string>? onMessageReceived;
    public Action<string>? onDebugMessage;

    private readonly bool _isSecured = isSecured;
    private readonly Lock _disconnectionLocker = new();
    private volatile bool _connected;
    private volatile Link? _link;

    public KxTcpClient() : this(false, false) { }

    /// <summary>The peer has accepted the connection.</summary>
    public bool connected { get => _connected; protected set => _connected = value; }

    /// <summary>An attempt is under way.</summary>
    public bool connecting => _link is { IsOpening: true };
    public bool isDisposed { get; private set; }

    /// <summary>The active stream; TLS if that is on.</summary>
    public Stream? Stream => _link?.Stream;

    /// <summary>
    /// One connection or attempt, with all that belongs to it alone: threads that find another one in its place know that
    /// they have been left behind.
    /// </summary>
    private sealed class Link
    {
        internal volatile bool IsOpening = true;
        internal volatile Socket? Socket;
        internal volatile Stream? Stream;
    }

    // --- Connecting ---------------------------------------------------------------------------------------------

    public void Connect(string inHost, int inPort)
    {
        DebugMessage($"Trying to connect to {inHost}:{inPort}");
        if (isDisposed)
            throw new ObjectDisposedException(GetType().Name);
        if (_link is { } current)
        {
            DebugMessage(current.IsOpening ? "*** ALREADY CONNECTING ***" : "*** ALREADY CONNECTED ***");
            return;
        }
        Initialize(false);
        (host, port) = (inHost, inPort);
        var link = _link = new Link();
        new Thread(() => Open(link, inHost, inPort)) { Name = $"Connect to {inHost}", IsBackground = true }.Start();
    }

    public void Initialize() => Initialize(false);

    protected virtual void Initialize(bool isLogOut)
    {
        if (!isLogOut)
            connected = false;
    }

    public void __Logout() => Initialize(true);

    /// <summary>Ends the connection, or the attempt to get one; only a connection is told of as lost.</summary>
    public virtual void Disconnect()
    {
        // Also for a link that another thread is just leaving: after this call its events are there.
        lock (_disconnectionLocker)
        {
            if (_link is { } link)
                Leave(link);
        }
    }

    private void Leave(Link link)
    {
        lock (_disconnectionLocker)
        {
            if (_link != link)
                return;
            _link = null;
            bool wasOpen = !link.IsOpening;
            Close(link);
            if (wasOpen)
                HandleSocketDisconnection();
        }
    }

    private void Close(Link link)
    {
        try
        {
            link.Socket?.Shutdown(SocketShutdown.Both);
        }
        catch (Exception problem) when (problem is SocketException or ObjectDisposedException)
        {
            DebugMessage($"Disconnect Exception: {problem.Message}");
        }
        link.Socket?.Dispose();
    }

    public void Dispose()
    {
        Dispose(true);
        GC.SuppressFinalize(this);
    }

    protected virtual void Dispose(bool disposing)
    {
        if (isDisposed)
            return;
        isDisposed = true;
        Disconnect();
    }

    // --- Sending ------------------------------------------------------------------------------------------------

    public virtual void SendString(string msg) => SendString(msg, debugMode);

    public virtual void SendString(string msg, bool log)
    {
        if (log && debugMode)
            DebugMessage($"[Sending - STR] host: {host} msg: {msg}\n{Environment.StackTrace}");
        WriteToSocket(msg);
    }

    protected virtual void WriteToSocket(string msg) => Write(msg, '\0');

    protected void Write(string msg, char end)
    {
        if (_link is not { IsOpening: false, Stream: { } stream })
        {
            DebugMessage("WriteToSocket: Not Connected.");
            return;
        }
        try
        {
            stream.Write(Encoding.UTF8.GetBytes(msg + end));
            stream.Flush();
        }
        catch (Exception problem) when (problem is IOException or SocketException or ObjectDisposedException or InvalidOperationException)
        {
            HandleIOError(problem.Message);
        }
    }
}
