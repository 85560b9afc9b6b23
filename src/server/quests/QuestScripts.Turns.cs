using System.Numerics;
using Server;

namespace Tamsel.Server;

// Things that only one player at a time can use. They are free again when that player leaves.
internal sealed partial class QuestScripts
{
    private List<NetworkObjectCmd> TakeTurn(Room room, RoomScript script, string id, Player player)
    {
        if (script.Holders.TryGetValue(id, out var holder) && holder != player)
        {
            player.Send(XtCmd.WorldObjectActionCancel, new WorldObjectActionCancelMessage(id));
            return [];
        }
        var next = SetState(room, script, id, 1);
        script.Holders[id] = player;
        return next;
    }

    private void FreeLeft(Room room, RoomScript script)
    {
        if (script.Holders.Count == 0)
            return;
        foreach (var (id, holder) in script.Holders.ToArray())
        {
            // Players who have lost the connection go on where they were.
            if (holder.Room is null && _moves.MayReturn(holder))
                continue;
            if (holder.Room != room || Vector3.Distance(holder.Place.Position, script.Objects[id].position) > ReportRange + TriggerSlack)
                Free(room, id);
        }
    }

    /// <summary>A player who is back after a lost connection goes on with what they were using.</summary>
    private static void KeepTurns(RoomScript script, Player player)
    {
        foreach (var (id, holder) in script.Holders.ToArray())
        {
            if (holder.Uuid == player.Uuid)
                script.Holders[id] = player;
        }
    }

    private void Free(Room room, string id) => Run(room, new RoomScript.Work(null, SetState(room, room.Script!, id, 0)));
}
