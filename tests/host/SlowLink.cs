using System.Net;
using System.Net.Sockets;
using Tamsel.Protocol;

namespace Tamsel.Tests;

/// <summary>Stands between the game and the server, and delays all messages like a slow network. Their order stays.</summary>
public sealed class SlowLink : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly CancellationTokenSource _end = new();
    private readonly TimeSpan _delay;
    private readonly TimeProvider _time;
    private readonly int _server;

    /// <summary>Ends when the line goes on. Null while it isn't held.</summary>
    private volatile TaskCompletionSource? _hold;

    /// <param name="server">The port of the server.</param>
    /// <param name="delay">How long a message and its answer are on their way together.</param>
    /// <param name="time">The clock of the delay: the one that the test moves.</param>
    public SlowLink(int server, TimeSpan delay, TimeProvider time)
    {
        (_server, _delay, _time) = (server, delay / 2, time);
        _listener.Start();
        Port = ((IPEndPoint)_listener.LocalEndpoint).Port;
        _ = Task.Run(Accept);
    }

    public int Port { get; }

    /// <summary>True if nothing gets through any more, although the connections stay open.</summary>
    public bool IsSilent { get; set; }

    /// <summary>While this is true, everything waits, as if the server's machine or the line stood still. Nothing gets lost.</summary>
    public bool IsHeld
    {
        get => _hold is not null;
        set
        {
            var before = _hold;
            _hold = value ? before ?? new(TaskCreationOptions.RunContinuationsAsynchronously) : null;
            if (!value)
                before?.SetResult();
        }
    }

    private async Task Accept()
    {
        while (!_end.IsCancellationRequested)
        {
            var near = await _listener.AcceptTcpClientAsync(_end.Token);
            var far = new TcpClient { NoDelay = true };
            await far.ConnectAsync(ServerAddress.Host, _server, _end.Token);
            near.NoDelay = true;
            _ = Pass(near, far);
            _ = Pass(far, near);
        }
    }

    private async Task Pass(TcpClient from, TcpClient to)
    {
        var last = Task.CompletedTask;
        try
        {
            byte[] buffer = new byte[65536];
            while (await from.GetStream().ReadAsync(buffer, _end.Token) is > 0 and var count)
            {
                byte[] part = buffer[..count];
                var (before, pause) = (last, Task.Delay(_delay, _time, _end.Token));
                last = Task.Run(async () =>
                {
                    await pause;
                    await before;
                    while (_hold is { } hold)
                        await hold.Task.WaitAsync(_end.Token);
                    if (IsSilent)
                        return;
                    await to.GetStream().WriteAsync(part, _end.Token);
                });
            }
            await last;
        }
        catch (Exception end) when (end is IOException or OperationCanceledException or ObjectDisposedException or InvalidOperationException)
        {
            // The game or the server has closed its connection.
        }
        from.Dispose();
        to.Dispose();
    }

    public void Dispose()
    {
        _end.Cancel();
        _listener.Stop();
    }
}
