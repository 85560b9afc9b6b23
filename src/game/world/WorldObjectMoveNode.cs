public enum WorldObjectMoverNodeType { InitPosition = 0, Destroy = 1, Move = 2, Rotate = 3, Action = 4, Teleporter = 5, Slide = 6 }

/// <summary>One move as the game server tells it.</summary>
public partial struct WorldObjectMoveNodeData
{
    public WorldObjectMoverNodeType nodeType;

    /// <summary>The server's own; with 0, direction and speed are not sent.</summary>
    public long serverTime;
    public Vector3 position;
    public Vector3 direction;
    public Quaternion rotation;
    public float speed;
    public ActorActionType actionType;
}

/// <summary>One move that waits in the queue of a <see cref="WorldObjectMover{T}"/>.</summary>
public partial class WorldObjectMoverNode
{
    public WorldObjectMoverNodeType nodeType;
    public Vector3 pos;

    /// <summary>Yaw in whole degrees, 0 to 359.</summary>
    public int rot;
    public ActorActionType actionType;

    /// <summary>Length of the way; measured when its turn comes.</summary>
    public float? calcDist;
    public WorldObjectMoveNodeData data;
}
