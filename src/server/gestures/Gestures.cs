using Server;

namespace Tamsel.Server;

/// <summary>What players have their creatures do for others to see.</summary>
[ServerPart]
internal sealed class Gestures(WorldFacts facts, Items items, Moves moves)
{
    [Command(XtCmd.AvatarAction)]
    public void Act(Player player, AvatarActionRequest request)
    {
        string defId = request.ActionDefId;
        bool possible = facts.Gestures.TryGetValue(defId, out int action) && items.FindByDef(player.Uuid, ItemType.AvatarAction, defId) is not null;
        if (possible && player is { IsReady: true, Room: { } room })
            moves.Tell(room, player, new Move(WorldObjectMoverNodeType.Action, player.Place, Action: (ActorActionType)action));
        player.Send(XtCmd.AvatarAction, new AvatarActionResponse(possible ? defId : ""));
    }
}
