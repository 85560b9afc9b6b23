using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace Tamsel.Server;

/// <summary>
/// Lets strangers in at a limited pace. Thousands of connections at once would otherwise slow down those who play: each costs the server
/// some work before it is known who it is.
/// </summary>
internal sealed class Door(TimeProvider time, double perSecond)
{
    private static readonly TimeSpan _longestWait = TimeSpan.FromSeconds(5);

    private const int LinesAtOnce = 20;

    private readonly Lock _gate = new();
    private readonly Allowance _allowance = new(time, perSecond, perSecond);
    private readonly Allowance _lines = new(time, perSecond: 1, burst: LinesAtOnce);

    /// <summary>Waits for the stranger's turn.</summary>
    /// <returns>False if too many wait already. Otherwise, nobody could get in for long after an attack.</returns>
    public async Task<bool> Enter(CancellationToken cancel)
    {
        TimeSpan pause;
        lock (_gate)
        {
            pause = _allowance.Take();
            if (pause > _longestWait)
            {
                _allowance.Take(-1);
                return false;
            }
        }
        if (pause > TimeSpan.Zero)
            await Task.Delay(pause, time, cancel);
        return true;
    }

    /// <summary>False if the log has had enough lines about strangers: they must not fill the disk.</summary>
    public bool MayLog()
    {
        lock (_gate)
            return _lines.TryTake();
    }

    /// <summary>Puts a door before all that happens on a port.</summary>
    public static void Guard(ListenOptions port, TimeProvider time, double perSecond)
    {
        var door = new Door(time, perSecond);
        port.Use(next => async connection =>
        {
            try
            {
                if (!await door.Enter(connection.ConnectionClosed))
                    return;
            }
            catch (OperationCanceledException)
            {
                return;
            }
            await next(connection);
        });
    }
}
