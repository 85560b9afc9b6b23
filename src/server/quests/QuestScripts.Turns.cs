using System.Numerics;
using Server;

namespace Tamsel.Server;

// Things that only one player at a time can use. They are free again when that player leaves.
internal sealed partial class QuestScripts
{
    private static List<NetworkObjectCmd> TakeTurn(Room room, RoomScript script, string id, Player player)
    {
        if (script.Holders.TryGetValue(id, out var holder) && holder != player)
        {
            player.Send(XtCmd.WorldObjectActionCancel, new WorldObjectActionCancelMessage(id));
            return [];
        }
        script.Holders[id] = player;
        return SetState(room, script, id, 1);
    }

    private void FreeLeft(Room room, RoomScript script)
    {
        if (script.Holders.Count == 0)
            return;
        foreach (var (id, holder) in script.Holders.ToArray())
        {
            if (holder.Room != room || Vector3.Distance(holder.Place.Position, script.Objects[id].position) > ReportRange + TriggerSlack)
                Free(room, id);
        }
    }

    private void Free(Room room, string id) => Run(room, new RoomScript.Work(null, SetState(room, room.Script!, id, 0)));
}
