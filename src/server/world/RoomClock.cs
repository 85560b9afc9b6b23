using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>Keeps the life of all rooms going: residents walk, and what was used up comes back.</summary>
[ServerPart]
internal sealed class RoomClock(Turns turns, Rooms rooms, Moves moves, TimeProvider time, ILogger<RoomClock> log) : IDisposable
{
    private const float Step = MovePace.Interval;

    private readonly Ticker _ticker = new(turns, time, log, TimeSpan.FromSeconds(Step), () =>
    {
        foreach (var room in rooms.All)
        {
            foreach (var player in room.Players)
                player.SecondsHere += Step;
            foreach (var resident in room.Residents)
            {
                if (resident.Live(Step, room.Players) is { } move)
                    moves.Tell(room, resident, move);
            }
            foreach (var thing in room.Things)
            {
                if (thing.Recover(Step))
                    room.Tell(XtCmd.WorldObjectInfo, thing.Describe());
            }
        }
    });

    public void Dispose() => _ticker.Dispose();
}
