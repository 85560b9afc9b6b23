using System.Numerics;
using Server;

namespace Tamsel.Server;

/// <summary>Shows the gestures of players to the others in their room.</summary>
[ServerPart]
internal sealed class Gestures(WorldFacts facts, Items items, Moves moves, Rooms rooms, Season season)
{
    private const string Wave = CraftableItemDefDefines.GESTURE_WAVE;

    /// <summary>How near somebody must be to notice that a player waves at them.</summary>
    private const float NoticeRange = 8;

    [Command(XtCmd.AvatarAction)]
    public void Act(Player player, AvatarActionRequest request)
    {
        string defId = request.ActionDefId;
        bool isOwned = facts.Gestures.TryGetValue(defId, out int action) && items.FindByDef(player.Uuid, ItemType.AvatarAction, defId) is not null;
        if (isOwned && player is { IsReady: true, Room: { } room })
        {
            moves.Tell(room, player, new Move(WorldObjectMoverNodeType.Action, player.Place, Action: (ActorActionType)action));
            // Waves count for each creature that notices them, and other gestures for each land.
            string[] keys = defId == Wave ? FindNeighbours(player, room) : rooms.IsLand(room) ? [room.LevelDefId] : [];
            foreach (string key in keys)
                season.Count(player, AchievementActionType.PerformAction, thing: defId, key: key);
        }
        player.Send(XtCmd.AvatarAction, new AvatarActionResponse(isOwned ? defId : ""));
    }

    /// <summary>The ids of the other creatures that are near.</summary>
    private static string[] FindNeighbours(Player player, Room room) => [.. room.Residents.Select(static other => (other.Uuid, other.Place))
        .Concat(room.Players.Where(other => other != player && other.IsReady).Select(static other => (other.Uuid, other.Place)))
        .Where(other => Vector3.Distance(other.Place.Position, player.Place.Position) <= NoticeRange).Select(static other => other.Uuid)];
}
