using System.Numerics;
using Server;

namespace Tamsel.Server;

/// <summary>Keeps players out of the areas that a level closes to them. An area is open while its object is in another state than 0.</summary>
[ServerPart]
internal sealed class ExclusiveAreas(Moves moves, WorldFacts facts, TimeProvider time)
{
    private const string Everybody = "1", WithoutWings = "2";

    /// <summary>The client needs this time to bring the creature back. Until then, it still reports the old place.</summary>
    private static readonly TimeSpan _wayOut = TimeSpan.FromSeconds(3);

    public void Guard(Room room)
    {
        if (room.Script is not { Areas.Count: > 0 } script)
            return;
        foreach (var player in room.Players)
        {
            if (!player.IsReady || player.BroughtOut != 0 && time.GetElapsedTime(player.BroughtOut) < _wayOut)
                continue;
            if (IsShutOut(player, script))
                BringOut(player, room);
            // Players are later brought back to this place. In the air, they would fall, perhaps into the area again.
            else if (player.Pastime.Action != ActorActionType.Glide_Loop && !script.Areas.Exists(area => IsIn(area, player.Place)))
                player.Outside = (room, player.Place);
        }
    }

    /// <summary>Whether a player is in an area that is closed to them. A changed client can stay there, but then nothing can be used.</summary>
    public bool IsShutOut(Player player, RoomScript script) => script.Areas.Exists(area =>
        script.StateOf(area.Uuid) == 0 && IsIn(area, player.Place) && KeepsOut(area, player));

    private static bool IsIn(ExclusiveArea area, Spot place) => Vector3.Distance(area.Position, place.Position) <= area.Radius;

    private bool KeepsOut(ExclusiveArea area, Player player) => area.KeptOut switch
    {
        Everybody => true,
        WithoutWings => !facts.HasWings(player.Look),
        _ => false,
    };

    private void BringOut(Player player, Room room)
    {
        // Players who have arrived inside the area were never outside of it. They go where players go who have fallen off the land.
        var place = player.Outside is { } last && last.Room == room ? last.Place : player.RespawnPlace;
        // Whoever has joined a friend inside would return to the friend again and again.
        if (room.Script!.Areas.Exists(area => IsIn(area, place)))
            place = Rooms.ArrivalOf(room, player, "", "");
        player.BroughtOut = time.GetTimestamp();
        moves.PlaceAt(player, place);
        room.Tell(XtCmd.WorldObjectRespawnRequest, new WorldObjectRecievedRespawnMessage(player.Uuid, place.Position, place.Rotation));
    }
}
