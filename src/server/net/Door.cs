using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace Tamsel.Server;

/// <summary>
/// Lets strangers in at a limited pace. A stranger is a client that has not logged in yet. Each costs the server some work, so thousands
/// at once would slow down those who play.
/// </summary>
internal sealed class Door(TimeProvider time, double perSecond)
{
    private static readonly TimeSpan _longestWait = TimeSpan.FromSeconds(5);

    private const int LinesAtOnce = 20;

    private readonly Lock _gate = new();
    private readonly Allowance _allowance = new(time, perSecond, perSecond);
    private readonly Allowance _lines = new(time, perSecond: 1, burst: LinesAtOnce);

    /// <summary>Waits until the stranger may come in.</summary>
    /// <returns>False if too many wait already. With a longer queue, nobody could get in for a long time after an attack.</returns>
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

    /// <summary>Whether a line about a stranger may be logged now. Strangers must not be able to fill the disk.</summary>
    public bool MayLog()
    {
        lock (_gate)
            return _lines.TryTake();
    }

    /// <summary>Lets all new connections of a port pass through a door first.</summary>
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
