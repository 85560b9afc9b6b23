using Server;

namespace Tamsel.Server;

/// <summary>Shows the gestures of players to the others in their room.</summary>
[ServerPart]
internal sealed class Gestures(WorldFacts facts, Items items, Moves moves)
{
    [Command(XtCmd.AvatarAction)]
    public void Act(Player player, AvatarActionRequest request)
    {
        string defId = request.ActionDefId;
        bool isOwned = facts.Gestures.TryGetValue(defId, out int action) && items.FindByDef(player.Uuid, ItemType.AvatarAction, defId) is not null;
        if (isOwned && player is { IsReady: true, Room: { } room })
            moves.Tell(room, player, new Move(WorldObjectMoverNodeType.Action, player.Place, Action: (ActorActionType)action));
        player.Send(XtCmd.AvatarAction, new AvatarActionResponse(isOwned ? defId : ""));
    }
}
