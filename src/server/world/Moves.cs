using System.Numerics;
using Server;

namespace Tamsel.Server;

/// <summary>One step of a figure.</summary>
internal readonly record struct Move(WorldObjectMoverNodeType Kind, Spot To, Vector3 Direction = default, float Speed = 0, ActorActionType Action = ActorActionType.None)
{
    /// <param name="time">0 for a figure that only stands there.</param>
    public WorldObjectMoveNodeData At(long time) => new()
    {
        nodeType = Kind, serverTime = time, position = To.Position, rotation = To.Rotation, direction = Direction, speed = Speed, actionType = Action,
    };
}

/// <summary>Players on their ways through a room.</summary>
[ServerPart]
internal sealed class Moves(TimeProvider time)
{
    private long Now => time.GetUtcNow().ToUnixTimeMilliseconds();

    [Command(XtCmd.WorldObjectUpdate)]
    public void Update(Player player, WorldObjectMoveRequest move)
    {
        // Moves that were under way when the player left a room are dropped.
        if (player.Room is not { } room || !player.IsReady)
            return;
        if (move.IsJump)
        {
            player.Place = Rooms.ArrivalOf(room, move.UniqueMapId, move.UserToGoTo);
            Tell(room, player, new Move(move.NodeType, player.Place));
            return;
        }
        if (!move.HasPlace)
            return;
        var to = new Spot(move.Position, move.Rotation);
        if (!to.IsFinite || !float.IsFinite(move.Direction.Length()) || !float.IsFinite(move.Speed))
            throw new FormatException("A move to nowhere.");
        player.Place = to;
        Tell(room, player, new Move(move.NodeType, to, move.Direction, move.Speed, move.ActionType));
    }

    public void Tell(Room room, IInhabitant who, Move move) =>
        room.Tell(XtCmd.WorldObjectUpdate, new WorldObjectMoveMessage(who.ObjectId, move.At(Now)), except: who as Player);

    [Command(XtCmd.WorldObjectRespawnSet)]
    public void SetRespawn(Player player, RespawnSetRequest request)
    {
        var place = new Spot(request.Position, request.Rotation);
        if (place.IsFinite)
            player.Respawn = place;
    }

    [Command(XtCmd.WorldObjectRespawnRequest)]
    public void Respawn(Player player, ServerMessage request)
    {
        player.Place = player.Respawn;
        player.Room?.Tell(XtCmd.WorldObjectRespawnRequest, new WorldObjectRecievedRespawnMessage(player.Uuid, player.Place.Position, player.Place.Rotation));
    }
}
