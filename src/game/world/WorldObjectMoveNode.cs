public enum WorldObjectMoverNodeType { InitPosition = 0, Destroy = 1, Move = 2, Rotate = 3, Action = 4, Teleporter = 5, Slide = 6 }

/// <summary>One move as the game server tells it.</summary>
public struct WorldObjectMoveNodeData
{
    public WorldObjectMoverNodeType nodeType;

    /// <summary>The server's own; with 0, direction and speed are not sent.</summary>
    public long serverTime;
    public Vector3 position;
    public Vector3 direction;
    public Quaternion rotation;
    public float speed;
    public ActorActionType actionType;

    /// <summary>The server writes moves in another order than clients do, and kinds by name.</summary>
    internal static WorldObjectMoveNodeData Read(INetMessageReader data)
    {
        var node = new WorldObjectMoveNodeData
        {
            nodeType = ReadName<WorldObjectMoverNodeType>(data), serverTime = data.ReadLong(), position = data.ReadVector3(), rotation = data.ReadQuaternion(),
        };
        if (node.serverTime >= 1)
            (node.direction, node.speed) = (data.ReadVector3(), data.ReadFloat());
        node.actionType = ReadName<ActorActionType>(data);
        return node;
    }

    private static T ReadName<T>(INetMessageReader data) where T : struct, Enum => Enum.Parse<T>(data.ReadString());
}

/// <summary>One move that waits in the queue of a <see cref="WorldObjectMover{T}"/>.</summary>
public class WorldObjectMoverNode
{
    internal WorldObjectMoverNode(in WorldObjectMoveNodeData data)
    {
        (nodeType, pos, actionType, this.data) = (data.nodeType, data.position, data.actionType, data);
        rot = (int)Rotations.ToAngles(data.rotation).Y;
    }

    public readonly WorldObjectMoverNodeType nodeType;
    public readonly Vector3 pos;

    /// <summary>Yaw in whole degrees, 0 to 359.</summary>
    public readonly int rot;
    public readonly ActorActionType actionType;

    /// <summary>Length of the way; measured when its turn comes.</summary>
    public float? calcDist;
    public readonly WorldObjectMoveNodeData data;
}
