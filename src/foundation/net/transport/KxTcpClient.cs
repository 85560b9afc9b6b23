using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;

/// <summary>
/// A TCP client for texts that end with a zero byte. It connects and reads on threads of its own, and reports what happens
/// as events: at once or, in queue mode, when its owner calls <see cref="ProcessEventQueue"/> on the main thread.
/// </summary>
/// <remarks>Overrides of <see cref="HandleMessage"/> and the other handlers run on those threads: they may only read data and queue events.</remarks>
public partial class KxTcpClient(bool debug, bool isSecured) : IDisposable
{
    public const int READ_BUFFER_SIZE = 4096;

    /// <summary>A longer message ends the connection: none of our servers sends one.</summary>
    private const int MaxFrameLength = 64 << 20;

    public string host = "";
    public int port;
    public int majVersion = 1;
    public int minVersion = 6;
    public int subVersion = 5;

    /// <summary>If true, events wait for <see cref="ProcessEventQueue"/>.</summary>
    public bool runInQueueMode;
    public bool debugMode = debug;

    /// <summary>A root certificate that secure connections trust beside those of the system.</summary>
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

    /// <summary>True once the server has accepted the connection.</summary>
    public bool connected { get => _connected; protected set => _connected = value; }

    /// <summary>True during an attempt to connect.</summary>
    public bool connecting => _link is { IsOpening: true };
    public bool isDisposed { get; private set; }

    /// <summary>The open stream. It is encrypted if the connection is secured.</summary>
    public Stream? Stream => _link?.Stream;

    /// <summary>
    /// One connection or attempt to connect, with its own socket. A thread stops when its link is no longer the client's
    /// current one.
    /// </summary>
    private sealed class Link
    {
        internal volatile bool IsOpening = true;
        internal volatile Socket? Socket;
        internal volatile Stream? Stream;
    }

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

    [NotYetUsed("The client prepares each connection by itself.")]
    public void Initialize() => Initialize(false);

    protected virtual void Initialize(bool isLogOut)
    {
        if (!isLogOut)
            connected = false;
    }

    public void __Logout() => Initialize(true);

    /// <summary>Ends the connection or the attempt to connect. Only the end of a connection is reported as a loss.</summary>
    public virtual void Disconnect()
    {
        // The lock also waits for another thread that is just ending the link: after this call, its events are queued.
        lock (_disconnectionLocker)
        {
            if (_link is { } link)
                End(link);
        }
    }

    private void End(Link link)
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
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
        {
            DebugMessage($"Disconnect Exception: {exception.Message}");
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
        catch (Exception exception) when (exception is IOException or SocketException or ObjectDisposedException or InvalidOperationException)
        {
            HandleIOError(exception.Message);
        }
    }
}
