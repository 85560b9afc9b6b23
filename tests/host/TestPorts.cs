using System.Net;
using System.Net.Sockets;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.Tests;

/// <summary>
/// Ports for the servers of tests. They lie below those that the system gives to outgoing connections: one of these could otherwise take
/// the port of a server that ends and starts again.
/// </summary>
internal static class TestPorts
{
    private const int First = 10_000, End = 30_000, PerProgram = 200;

    /// <summary>Listens on the first port of this program's range until the program ends, so that no other program of tests takes it.</summary>
    private static readonly TcpListener? _claim = LocalServer.HasNetwork() ? Claim() : null;

    private static int _last;

    /// <summary>Returns null if the server must choose for itself, because there is no network or no free range.</summary>
    public static ServerAddress? Choose() => _claim is null ? null : new ServerAddress { Web = Next(), Game = Next(), Chat = Next(), Voice = Next() };

    private static TcpListener? Claim()
    {
        for (int port = First; port < End; port += PerProgram)
        {
            if (Listen(port) is { } listener)
                return listener;
        }
        return null;
    }

    /// <summary>Takes each port in turn, so that clients left over from one test don't reach the server of the next.</summary>
    private static int Next()
    {
        while (true)
        {
            _last = _last % (PerProgram - 1) + 1;
            int port = ((IPEndPoint)_claim!.LocalEndpoint).Port + _last;
            if (Listen(port) is not { } listener)
                continue;
            listener.Dispose();
            return port;
        }
    }

    /// <summary>Returns null if another program uses the port.</summary>
    private static TcpListener? Listen(int port)
    {
        var listener = new TcpListener(IPAddress.Loopback, port);
        try
        {
            listener.Start();
            return listener;
        }
        catch (SocketException)
        {
            listener.Dispose();
            return null;
        }
    }
}
