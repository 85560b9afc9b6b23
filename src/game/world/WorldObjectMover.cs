/// <summary>A world object that walks along the moves that the server sends.</summary>
public abstract class WorldObjectMover<T> : WorldObject<T> where T : WorldObjectInfo
{
    private const float _navRotateSmoothTime = 0.25f;

    /// <summary>Each way takes a fifth of a second, as long as the server waits between two moves.</summary>
    private const float WaysPerSecond = 5;

    private const float LongestStep = 0.1f, ShortestTurningWay = 0.05f, TurnTolerance = 0.5f;

    protected readonly List<WorldObjectMoverNode> _moverNodeQueue = [];
    private WorldObjectMoverNode? _handledNode;
    private float _navCurrentTraveledDist, _navCurrentSegmentTraveledDist, _navRotateSmoothVelocity;

    /// <summary>While above 0 it stays where it is.</summary>
    public float NavStartTimer;

    protected override void OnMoveMessage(WorldObjectMoveMessage inMessage) => _moverNodeQueue.Add(new WorldObjectMoverNode(inMessage.Node));

    /// <summary>Takes a move that was made here as if the server had sent it.</summary>
    public void DummyMoveMessage(WorldObjectMoveMessage inMessage) => OnMoveMessage(inMessage);

    public void UpdateNavStartTimer() { }
    public void ResetNavStartTimer() { }

    /// <summary>A move has been reached.</summary>
    protected virtual void HandleNodeType(WorldObjectMoverNode node) { }

    /// <summary>One step along the queue; whoever moves by it calls this each frame.</summary>
    protected virtual void MUpdateMoverNodeQueue()
    {
        if (_moverNodeQueue.Count == 0)
            return;
        UpdateNavStartTimer();
        if (NavStartTimer > 0)
            return;
        var node = _moverNodeQueue[0];
        var step = Vector3.Zero;
        switch (node.nodeType)
        {
            case WorldObjectMoverNodeType.InitPosition or WorldObjectMoverNodeType.Teleporter:
                transform.Pose = new Pose(node.pos, Rotations.FromAngles(transform.Angles with { Y = node.rot }));
                Reach(node);
                break;
            case WorldObjectMoverNodeType.Destroy:
                SceneObject.Destroy();
                break;
            default:
                if (Walk(node, out step))
                    Reach(node);
                break;
        }
        if (_moverNodeQueue.Count > 0)
            return;
        if (Vector3.Dot(step, node.pos - transform.Position) < 0)
            transform.Pose = new Pose(node.pos, Rotations.FromAngles(0, node.rot, 0));
        ResetNavStartTimer();
    }

    /// <returns>Whether it has arrived.</returns>
    private bool Walk(WorldObjectMoverNode node, out Vector3 step)
    {
        step = Vector3.Zero;
        var way = node.pos - transform.Position;
        float left = way.Length();
        float length = node.calcDist ??= left;
        if (_navCurrentSegmentTraveledDist >= length)
            return true;
        float stepLength = MathF.Min(LongestStep, Clock.DeltaTime) * length * WaysPerSecond;
        step = way.Normalized() * stepLength;
        transform.Position += step;
        _navCurrentTraveledDist += stepLength;
        _navCurrentSegmentTraveledDist += stepLength;
        if (length >= ShortestTurningWay)
            TurnTowards(node.rot);
        return stepLength >= left || _navCurrentSegmentTraveledDist >= length || Vector3.Dot(step, node.pos - transform.Position) <= 0;
    }

    /// <summary>The last move is kept until it faces where it should; on the way to others it turns as it goes.</summary>
    private void Reach(WorldObjectMoverNode node)
    {
        // Once, however long it turns: an action must not begin again in each frame.
        if (!ReferenceEquals(_handledNode, node))
            HandleNodeType(_handledNode = node);
        bool stays = node.nodeType == WorldObjectMoverNodeType.Rotate || (node.nodeType != WorldObjectMoverNodeType.Slide && _moverNodeQueue.Count == 1);
        if (stays && Rotations.Angle(transform.Rotation, Rotations.FromAngles(0, node.rot, 0)) > TurnTolerance)
        {
            TurnTowards(node.rot);
            return;
        }
        _moverNodeQueue.RemoveAt(0);
        _navCurrentSegmentTraveledDist = 0;
    }

    private void TurnTowards(float yaw)
    {
        var angles = transform.Angles;
        transform.Angles = angles with { Y = Maths.SmoothDampAngle(angles.Y, yaw, ref _navRotateSmoothVelocity, _navRotateSmoothTime, Clock.DeltaTime) };
    }
}
