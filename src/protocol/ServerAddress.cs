using System.Net;
using System.Net.Sockets;

namespace Tamsel.Protocol;

/// <summary>The ports of the local server, all on this machine.</summary>
public sealed record ServerAddress
{
    /// <summary>The server that this program uses. Set before the game starts, and null while content is built.</summary>
    public static ServerAddress? Current { get; set; }

    public const string Host = "127.0.0.1";

    /// <summary>Web services, definitions and bundles.</summary>
    public required int Web { get; init; }
    public int Game { get; init; }
    public int Chat { get; init; }
    public int Voice { get; init; }

    /// <summary>The certificate of the chat and voice links (PEM). Clients must trust it, because the server makes it itself.</summary>
    public string Certificate { get; init; } = "";

    /// <summary>Eleven characters that tell the web services that this is a genuine client.</summary>
    public string ClientKey { get; init; } = "";

    /// <summary>The folder into which the server puts its e-mails, because they never leave this machine.</summary>
    public string MailFolder { get; init; } = "";

    /// <summary>
    /// The folder with the server's sockets, if the server uses no network. Each socket is named after its port. Empty for a server with real ports.
    /// </summary>
    public string SocketFolder { get; init; } = "";

    /// <summary>The name of the socket for web requests. Those of the links follow.</summary>
    public const int FirstSocket = 1;

    /// <summary>Ends with a slash.</summary>
    public string WebURL => $"http://{Host}:{Web}/";

    /// <summary>Returns null if the address must be reached through the network.</summary>
    public UnixDomainSocketEndPoint? SocketOf(string host, int port) =>
        SocketFolder.Length > 0 && host == Host ? new UnixDomainSocketEndPoint(Path.Combine(SocketFolder, $"{port}")) : null;

    /// <summary>For all web requests, as <see cref="SocketsHttpHandler.Proxy"/>. No proxy may stand before a server on this machine.</summary>
    public static IWebProxy Proxy { get; } = new OutsideProxy();

    /// <summary>Connects web requests, for <see cref="SocketsHttpHandler.ConnectCallback"/>. The server may have no network.</summary>
    public static ValueTask<Stream> Connect(SocketsHttpConnectionContext request, CancellationToken cancel) => Connect(Current, request, cancel);

    public static async ValueTask<Stream> Connect(ServerAddress? server, SocketsHttpConnectionContext request, CancellationToken cancel)
    {
        EndPoint? inside = server?.SocketOf(request.DnsEndPoint.Host, request.DnsEndPoint.Port);
        var socket = inside is null ? new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true }
            : new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        try
        {
            await socket.ConnectAsync(inside ?? request.DnsEndPoint, cancel);
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
