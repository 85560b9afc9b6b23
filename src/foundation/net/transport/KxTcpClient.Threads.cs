/*
 * Opens a connection and reads from it, on two background threads. Connect starts Open, which
 * makes the socket, adds TLS if wanted, marks the link as open and starts Read; Read passes on
 * messages until the stream ends and then calls End. The shared _link tells each thread whether
 * its own link is still current, and _disconnectionLocker guards the changes of state that must
 * not overlap with Disconnect.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using Server;
using Tamsel.Protocol;

// The part that runs on the connection's own threads.
public partial class KxTcpClient
{
    private void Open(Link link, string toHost, int toPort)
    {
        try
        {
            var socket = ServerAddress.Current?.SocketOf(toHost, toPort) is { } inside ? OpenInside(link, inside) : OpenNetwork(link, toHost, toPort);
            // A NetworkStream made this way does not own its socket, so Close and Fail dispose the
            // socket themselves.
            link.Stream = _isSecured ? Secure(new NetworkStream(socket), toHost) : new NetworkStream(socket);
            lock (_disconnectionLocker)
            {
                // Disconnect may have cleared _link during the slow steps above. The exception
                // then leads to Fail, which releases the socket and reports nothing.
                if (_link != link)
                    throw new OperationCanceledException("The attempt was cancelled.");
                // From here on Write accepts data, and End reports a loss.
                link.IsOpening = false;
                connected = true;
            }
            new Thread(() => Read(link)) { Name = $"Read from {toHost}", IsBackground = true }.Start();
            HandleSocketConnection();
        }
        catch (Exception exception)
        {
            Fail(link, exception);
        }
    }

    private Socket OpenNetwork(Link link, string toHost, int toPort)
    {
        var addresses = Dns.GetHostAddresses(toHost);
        if (addresses.Length == 0)
            throw new SocketException((int)SocketError.HostNotFound);
        // Only the last address is tried: of three, the third.
        var address = addresses[^1];
        DebugMessage($"{address}");
        // Stored in the link before the blocking Connect, so that Disconnect can close the socket
        // and break off the attempt.
        var socket = link.Socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        socket.Connect(address, toPort);
        socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
        return socket;
    }

    private static Socket OpenInside(Link link, UnixDomainSocketEndPoint address)
    {
        var socket = link.Socket = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        socket.Connect(address);
        return socket;
    }

    private SslStream Secure(NetworkStream plain, string toHost)
    {
        // Sees the result of the stream's own checks. Only chain errors get a second look, and
        // only if extraRoot is set.
        var validation = new SslValidationOverride(toHost, extraRoot);
        var secure = new SslStream(plain, leaveInnerStreamOpen: false,
            (_, certificate, _, errors) => validation.Accepts(certificate, errors));
        secure.AuthenticateAsClient(new SslClientAuthenticationOptions { TargetHost = toHost, AllowTlsResume = false });
        return secure;
    }

    /// <summary>Reports a failed attempt to connect, unless it was cancelled.</summary>
    private void Fail(Link link, Exception exception)
    {
        lock (_disconnectionLocker)
        {
            // Comes before the check because a cancelled attempt may have made its socket after
            // Disconnect had found none to close.
            link.Socket?.Dispose();
            if (_link != link)
                return;
            _link = null;
            connected = false;
        }
        DebugMessage($"{exception}");
        HandleIOError(exception.Message);
    }

    private void Read(Link link)
    {
        byte[] buffer = new byte[READ_BUFFER_SIZE];
        var frames = new FrameBuffer(MaxFrameLength);
        Action<string> handle = frame =>
        {
            // Checked for each frame, since one read can complete several and the link may end
            // between them.
            if (_link == link)
                HandleMessage(frame);
        };
        try
        {
            // A read of 0 bytes means that the server has closed its side.
            while (link.Stream!.Read(buffer) is > 0 and var count)
                frames.Add(buffer.AsSpan(0, count), handle);
            DebugMessage("Disconnect due to lost socket connection");
        }
        catch (Exception exception)
        {
            if (_link == link)
            {
                // Every build logs this, because damaged data would otherwise leave no trace.
                Dbg.ReleaseLog($"Connection to {host}:{port} ends: {exception.Message}");
                DebugMessage($"Disconnect due to: {exception.Message}\n{exception.StackTrace}");
            }
        }
        // Does nothing if Disconnect has already ended the link, so a loss is reported once.
        End(link);
    }

    protected virtual void HandleMessage(string msg) => DispatchEvent(new KxTcpEvent(KxTcpEvent.OnMessage).With("message", msg));

    protected virtual void HandleSocketConnection() => DispatchConnection(true, "");

    protected virtual void HandleSocketDisconnection()
    {
        // End calls this while holding the lock. Clearing connected first lets the owner see the
        // new state in onConnectionLost.
        Initialize(false);
        DispatchEvent(new KxTcpEvent(KxTcpEvent.OnConnectionLost));
    }

    /// <summary>
    /// A failed attempt raises no onConnection here; an override can call DispatchConnectionError
    /// for that.
    /// </summary>
    protected virtual void HandleIOError(string error) => DebugMessage($"Socket IO Error: {error}");

    protected void DispatchConnectionError(string error) => DispatchConnection(false, $"I/O Error: {error}");

    protected void DispatchConnection(bool success, string error) =>
        DispatchEvent(new KxTcpEvent(KxTcpEvent.OnConnection).With("success", success).With("error", error));
}
