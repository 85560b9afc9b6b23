/*
 * A ticker lets the residents of all rooms live on in steps of 0.2 seconds, and Moves tells each
 * resulting move to the players in that room.
 */
using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>Keeps the residents of all rooms going.</summary>
[ServerPart]
internal sealed class ResidentClock(Turns turns, Rooms rooms, Moves moves, TimeProvider time, ILogger<ResidentClock> log) : IDisposable
{
    /// <summary>
    /// In seconds, both the ticker's period and the time that residents count per tick, so their
    /// walking speed doesn't depend on it.
    /// </summary>
    private const float Step = 0.2f;

    private readonly Ticker _ticker = new(turns, time, log, TimeSpan.FromSeconds(Step), () =>
    {
        foreach (var room in rooms.All)
        {
            foreach (var resident in room.Residents)
            {
                // Null during a pause, such as the 0.8 seconds after stopping; nothing is sent
                // then.
                if (resident.Live(Step, room.Players) is { } move)
                    moves.Tell(room, resident, move);
            }
        }
    });

    public void Dispose() => _ticker.Dispose();
}
