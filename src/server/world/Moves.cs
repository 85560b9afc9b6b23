using System.Globalization;
using System.Numerics;
using Server;

namespace Tamsel.Server;

/// <summary>A step of a figure, as clients read it from the server; they send it in another order.</summary>
internal readonly record struct Move(int NodeType, Spot To, Vector3 Direction, float Speed, int Action)
{
    public const int InitPosition = 0;
    public const int Walk = 2;
    public const int Turn = 3;
    public const int WithAction = 4;
    public const int Teleporter = 5;
    public const int LastNodeType = 6;

    public void WriteTo(INetMessageWriter command, long time)
    {
        // Names are expected here, and numbers understood.
        command.WriteString(NodeType.ToString(CultureInfo.InvariantCulture)).WriteLong(time).WriteVector3(To.Position).WriteQuaternion(To.Rotation);
        if (time >= 1)
            command.WriteVector3(Direction).WriteFloat(Speed);
        command.WriteString(Action.ToString(CultureInfo.InvariantCulture));
    }
}

/// <summary>Players on their ways through a room.</summary>
[ServerPart]
internal sealed class Moves(TimeProvider time)
{
    private const int FieldsOfTeleport = 3;

    private long Now => time.GetUtcNow().ToUnixTimeMilliseconds();

    [Command(XtCmd.WorldObjectUpdate)]
    public void Update(Player player, XtReader fields)
    {
        // What was on its way when the player left a room concerns nobody any more.
        if (player.Room is not { } room || !player.IsReady)
            return;
        int nodeType = fields.ReadInt();
        if (nodeType is < 0 or > Move.LastNodeType)
            throw new FormatException($"There is no move of the kind {nodeType}.");
        int left = fields.Data.Length - fields.cursor + 1;
        if (left == 1)
            return;
        if (nodeType == Move.Teleporter && left == FieldsOfTeleport)
        {
            player.Place = Rooms.ArrivalOf(room, fields.ReadString(), fields.ReadString());
            Tell(room, player, new Move(nodeType, player.Place, Vector3.Zero, 0, 0));
            return;
        }
        var position = fields.ReadVector3();
        var direction = fields.ReadVector3();
        var to = new Spot(position, fields.ReadQuaternion());
        float speed = fields.ReadFloat();
        int action = nodeType == Move.WithAction ? fields.ReadInt() : 0;
        if (!to.IsFinite || !float.IsFinite(direction.Length()) || !float.IsFinite(speed))
            throw new FormatException("A move to nowhere.");
        player.Place = to;
        Tell(room, player, new Move(nodeType, to, direction, speed, action));
    }

    public void Tell(Room room, IInhabitant who, Move move)
    {
        var command = new XtWriter(XtCmd.WorldObjectUpdate).WriteString(who.ObjectId);
        move.WriteTo(command, Now);
        room.Tell(command, except: who as Player);
    }

    // --- Falling out of the world -------------------------------------------------------------------------------

    [Command(XtCmd.WorldObjectRespawnSet)]
    public void SetRespawn(Player player, XtReader fields)
    {
        var place = new Spot(fields.ReadVector3(), fields.ReadQuaternion());
        if (place.IsFinite)
            player.Respawn = place;
    }

    [Command(XtCmd.WorldObjectRespawnRequest)]
    public void Respawn(Player player, XtReader fields)
    {
        player.Place = player.Respawn;
        player.Room?.Tell(new XtWriter(XtCmd.WorldObjectRespawnRequest).WriteString(player.Uuid)
            .WriteVector3(player.Place.Position).WriteQuaternion(player.Place.Rotation));
    }
}
