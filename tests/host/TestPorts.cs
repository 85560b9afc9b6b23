using System.Net;
using System.Net.Sockets;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.Tests;

/// <summary>
/// Ports for the servers of tests. A server that starts again needs its old ports. The system gives outgoing connections higher ones, so none
/// of them can have taken these meanwhile.
/// </summary>
internal static class TestPorts
{
    private const int First = 10_000, End = 30_000, PerProgram = 200;

    /// <summary>Keeps the first port of this program's range busy, so that no other program of tests uses the same range.</summary>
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
