using System.Numerics;

public enum WorldObjectMoverNodeType { InitPosition = 0, Destroy = 1, Move = 2, Rotate = 3, Action = 4, Teleporter = 5, Slide = 6 }

/// <summary>How often clients tell their moves, and figures move in the server's rooms.</summary>
public static class MovePace
{
    /// <summary>Seconds between two moves.</summary>
    public const float Interval = 0.2f;

    /// <summary>A sitting creature that moves farther than this has got up. Shorter ways happen while it sits down. In metres.</summary>
    public const float ShortestStep = 0.15f;
}

/// <summary>One move of an object, as the game server sends it to clients.</summary>
public struct WorldObjectMoveNodeData
{
    public WorldObjectMoverNodeType nodeType;

    /// <summary>The time on the server, in milliseconds. With 0, direction and speed are not sent.</summary>
    public long serverTime;
    public Vector3 position;
    public Vector3 direction;
    public Quaternion rotation;
    public float speed;
    public ActorActionType actionType;

    public static WorldObjectMoveNodeData Read(INetMessageReader data)
    {
        var node = new WorldObjectMoveNodeData
        {
            nodeType = ReadName<WorldObjectMoverNodeType>(data), serverTime = data.ReadLong(), position = data.ReadVector3(),
            rotation = data.ReadQuaternion(),
        };
        if (node.serverTime >= 1)
            (node.direction, node.speed) = (data.ReadVector3(), data.ReadFloat());
        node.actionType = ReadName<ActorActionType>(data);
        // One infinite number would spoil everything that is computed from it, such as the places of all name tags.
        if (!float.IsFinite(node.position.Length() + node.rotation.Length() + node.direction.Length() + node.speed))
            throw new FormatException("A move with an infinite or undefined number.");
        return node;
    }

    public readonly void Write(INetMessageWriter fields)
    {
        fields.WriteInt((int)nodeType).WriteLong(serverTime).WriteVector3(position).WriteQuaternion(rotation);
        if (serverTime >= 1)
            fields.WriteVector3(direction).WriteFloat(speed);
        fields.WriteInt((int)actionType);
    }

    /// <summary>Kinds may be sent by name or by number.</summary>
    private static T ReadName<T>(INetMessageReader data) where T : struct, Enum => Enum.Parse<T>(data.ReadString());
}

/// <summary>A message about one object. Only that object receives it. Subclasses read on in their constructors, after the id.</summary>
public abstract class WorldObjectMessage : ServerMessage, ITaggedMessage
{
    protected WorldObjectMessage(string objectId) => ObjectId = objectId;

    protected WorldObjectMessage(INetMessageReader data) : base(data) => ObjectId = data.ReadString();

    public string ObjectId { get; }

    public string GetTag() => ObjectId;

    public override void Write(INetMessageWriter fields) => fields.WriteString(ObjectId);
}

public class WorldObjectMoveMessage : WorldObjectMessage
{
    public WorldObjectMoveMessage(string objectId, WorldObjectMoveNodeData node) : base(objectId) => Node = node;

    public WorldObjectMoveMessage(INetMessageReader data) : base(data) => Node = WorldObjectMoveNodeData.Read(data);

    public WorldObjectMoveNodeData Node { get; }

    public override void Write(INetMessageWriter fields)
    {
        base.Write(fields);
        Node.Write(fields);
    }
}

/// <summary>A move of the player's own creature, as the client sends it. The order of the fields differs from that of the server.</summary>
public class WorldObjectMoveRequest : ServerMessage
{
    private const int FieldsOfJump = 3;

    /// <summary>Only says that something happened, such as the end of a slide.</summary>
    public WorldObjectMoveRequest(WorldObjectMoverNodeType nodeType) => NodeType = nodeType;

    public WorldObjectMoveRequest(WorldObjectMoverNodeType nodeType, Vector3 position, Vector3 direction, Quaternion rotation, float speed,
        ActorActionType actionType) : this(nodeType) =>
        (HasPlace, Position, Direction, Rotation, Speed, ActionType) = (true, position, direction, rotation, speed, actionType);

    /// <summary>The player goes to a place of the map, or to another player.</summary>
    public WorldObjectMoveRequest(WorldObjectMoverNodeType nodeType, string? uniqueMapId, string? userToGoTo) : this(nodeType) =>
        (IsJump, UniqueMapId, UserToGoTo) = (true, uniqueMapId ?? "", userToGoTo ?? "");

    public WorldObjectMoveRequest(INetMessageReader data) : base(data)
    {
        int left = data.Data.Length - data.cursor;
        NodeType = data.ReadEnum<WorldObjectMoverNodeType>();
        if (!Enum.IsDefined(NodeType))
            throw new FormatException($"There is no move of the kind {NodeType}.");
        IsJump = NodeType == WorldObjectMoverNodeType.Teleporter && left == FieldsOfJump;
        if (IsJump)
            (UniqueMapId, UserToGoTo) = (data.ReadString(), data.ReadString());
        HasPlace = !IsJump && left > 1;
        if (!HasPlace)
            return;
        (Position, Direction, Rotation, Speed) = (data.ReadVector3(), data.ReadVector3(), data.ReadQuaternion(), data.ReadFloat());
        if (NodeType == WorldObjectMoverNodeType.Action)
            ActionType = data.ReadEnum<ActorActionType>();
    }

    public WorldObjectMoverNodeType NodeType { get; }

    /// <summary>The move has a position and all that belongs to it.</summary>
    public bool HasPlace { get; }
    public Vector3 Position { get; }
    public Vector3 Direction { get; }
    public Quaternion Rotation { get; }
    public float Speed { get; }
    public ActorActionType ActionType { get; }

    /// <summary>The player goes to a place of the map or to another player, instead of walking.</summary>
    public bool IsJump { get; }
    public string UniqueMapId { get; } = "";
    public string UserToGoTo { get; } = "";

    /// <summary>Idle animations don't reset the away timer.</summary>
    public override bool NoReset => ActionType is ActorActionType.IdleBreak01 or ActorActionType.IdleBreak02 or ActorActionType.IdleBreak03;

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteInt((int)NodeType);
        if (IsJump)
            fields.WriteString(UniqueMapId).WriteString(UserToGoTo);
        if (!HasPlace)
            return;
        fields.WriteVector3(Position).WriteVector3(Direction).WriteQuaternion(Rotation).WriteFloat(Speed);
        if (NodeType == WorldObjectMoverNodeType.Action)
            fields.WriteInt((int)ActionType);
    }
}
