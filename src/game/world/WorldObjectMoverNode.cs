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

    /// <summary>The distance to walk. Measured when the object starts to walk there.</summary>
    public float? calcDist;
    public readonly WorldObjectMoveNodeData data;
}
