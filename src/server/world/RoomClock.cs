/*
 * Drives the open rooms from one ticker: a tick first looks for a new day, then runs Live for the
 * rooms in Rooms.All. Live counts down the recovery of things, and Return announces what is back.
 * Closed rooms get no ticks; Rooms.Open subtracts the missed time through Thing.Rest, and the next
 * tick brings back what is due.
 */
using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>Keeps all rooms alive: residents walk, things that were used up come back, and players get what is in their gifts.</summary>
[ServerPart]
internal sealed class RoomClock(Turns turns, Rooms rooms, Moves moves, QuestScripts scripts, Landmarks landmarks, ExclusiveAreas areas,
    StoredGifts gifts, TimeProvider time, ILogger<RoomClock> log) : IDisposable
{
    /// <summary>
    /// Both the ticker's interval and the seconds that Live counts per tick, so recovery times hold
    /// only while the two agree.
    /// </summary>
    private const float Step = MovePace.Interval;

    private readonly Ticker _ticker = new(turns, time, log, TimeSpan.FromSeconds(Step), () =>
    {
        turns.Attempt(rooms.LookForNewDay, static () => "The beginning of a new day");
        turns.ForEach(rooms.All, room => Live(room, moves, landmarks, areas, gifts, scripts), static room => $"The life in level {room.LevelDefId}");
    });

    private static void Live(Room room, Moves moves, Landmarks landmarks, ExclusiveAreas areas, StoredGifts gifts, QuestScripts scripts)
    {
        foreach (var player in room.Players)
        {
            player.SecondsInRoom += Step;
            moves.TellDelayed(room, player);
            landmarks.Look(room, player);
            gifts.EmptyNew(player);
        }
        foreach (var resident in room.Residents)
        {
            if (resident.Live(Step, room.Players) is { } move)
                moves.Tell(room, resident, move);
        }
        foreach (var thing in room.Things)
        {
            foreach (string owner in thing.Recover(Step))
                Return(room, thing, owner, scripts);
        }
        areas.Guard(room);
        scripts.Live(room, Step);
    }

    /// <param name="owner">The player for whom the thing is back. Empty for everybody.</param>
    private static void Return(Room room, Thing used, string owner, QuestScripts scripts)
    {
        var thing = room.Replace(used);
        foreach (var player in room.Players)
        {
            // Players who aren't ready get the things later, from Rooms.Enter. A shared thing's
            // owner is no account, so IsShared lets everybody through.
            if (player.IsReady && (thing.IsShared || player.Uuid == owner))
                player.Send(XtCmd.WorldObjectInfo, thing.Describe(player.Uuid));
        }
        // Takes the id of the used thing, while players hear of the one that Replace returned.
        scripts.Restore(room, used.Id);
    }

    public void Dispose() => _ticker.Dispose();
}
