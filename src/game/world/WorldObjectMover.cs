/// <summary>
/// A world object that walks along the moves that the server sends. Moves wait in a queue. The object is about one move late:
/// it walks to the last known place while the next one is on its way.
/// </summary>
public abstract class WorldObjectMover<T> : WorldObject<T> where T : WorldObjectInfo
{
    private const float _navRotateSmoothTime = 0.25f;

    /// <summary>Seconds for the way to the next place, however long it is. The server sends moves at the same pace.</summary>
    private const float WaySeconds = MovePace.Interval;

    /// <summary>For each move that waits behind the next one, the object walks faster by this share.</summary>
    private const float HurryForEachMove = 0.2f;

    /// <summary>With more moves in the queue, hurrying takes too long: the object skips the oldest ones.</summary>
    private const int MostWaitingMoves = 10;

    private const float ShortestTurningWay = 0.05f, TurnTolerance = 0.5f;

    protected readonly List<WorldObjectMoverNode> _moverNodeQueue = [];
    private WorldObjectMoverNode? _handledNode;
    private float _navCurrentTraveledDist, _navCurrentSegmentTraveledDist, _navRotateSmoothVelocity;
    private int _lastWalkFrame;

    /// <summary>While this is above 0, the object does not walk.</summary>
    public float NavStartTimer;

    /// <summary>Units a second on the current way; zero while the object stands.</summary>
    protected Vector3 NavVelocity { get; private set; }

    /// <summary>The end of the way, if the object has stopped there. Null if it went on, or if the server doesn't say how fast it was.</summary>
    protected Vector3? NavStop => _moverNodeQueue is [.., { data: { serverTime: > 0, speed: < 0.05f } } last] ? last.pos : null;

    protected override void OnMoveMessage(WorldObjectMoveMessage inMessage) => _moverNodeQueue.Add(new WorldObjectMoverNode(inMessage.Node));

    /// <summary>Takes a move that was made here as if the server had sent it.</summary>
    public void DummyMoveMessage(WorldObjectMoveMessage inMessage) => OnMoveMessage(inMessage);

    /// <summary>Called before each step. Does nothing: walks begin at once.</summary>
    public void UpdateNavStartTimer() { }

    /// <summary>Called when the last move was made. Does nothing, like <see cref="UpdateNavStartTimer"/>.</summary>
    public void ResetNavStartTimer() { }

    /// <summary>Called once for each move that the object has reached.</summary>
    protected virtual void HandleNodeType(WorldObjectMoverNode node) { }

    /// <summary>Walks along the queue for the time of one frame. Classes that move this way call it in each frame.</summary>
    protected virtual void MUpdateMoverNodeQueue()
    {
        NavVelocity = Vector3.Zero;
        bool wasWalking = _lastWalkFrame >= Clock.FrameCount - 1;
        _lastWalkFrame = Clock.FrameCount;
        if (_moverNodeQueue.Count == 0)
            return;
        UpdateNavStartTimer();
        if (NavStartTimer > 0)
            return;
        // Moves also pile up while the object is being built. Nobody has seen it on these ways.
        if (!wasWalking || _moverNodeQueue.Count > MostWaitingMoves)
            SkipToLatest();
        WalkFor(Clock.DeltaTime);
        if (_moverNodeQueue.Count == 0)
            ResetNavStartTimer();
    }

    /// <summary>
    /// Time that is left when a place is reached counts for the next way. Otherwise the object would fall behind with every
    /// move, and the more the longer the frames are.
    /// </summary>
    private void WalkFor(float seconds)
    {
        bool hasActed = false;
        while (_moverNodeQueue.Count > 0)
        {
            var node = _moverNodeQueue[0];
            // The animator takes one action in a frame; a second one would replace the first unseen.
            if (hasActed && node.nodeType == WorldObjectMoverNodeType.Action)
                return;
            switch (node.nodeType)
            {
                case WorldObjectMoverNodeType.Destroy:
                    SceneObject.Destroy();
                    return;
                case WorldObjectMoverNodeType.InitPosition or WorldObjectMoverNodeType.Teleporter:
                    Teleport(node.pos, Rotations.FromAngles(transform.Angles with { Y = node.rot }));
                    break;
                default:
                    if (!Walk(node, ref seconds))
                        return;
                    break;
            }
            hasActed |= node.nodeType == WorldObjectMoverNodeType.Action;
            if (!Reach(node))
                return;
        }
    }

    /// <param name="seconds">The time for walking; what is left of it after the arrival.</param>
    /// <returns>True if the object has arrived.</returns>
    private bool Walk(WorldObjectMoverNode node, ref float seconds)
    {
        var way = node.pos - transform.Position;
        float distance = way.Length();
        float length = node.calcDist ??= distance;
        float left = MathF.Min(distance, length - _navCurrentSegmentTraveledDist);
        if (left <= 0)
            return true;
        float speed = length / WaySeconds * (1 + HurryForEachMove * (_moverNodeQueue.Count - 1));
        float step = MathF.Min(left, speed * seconds);
        NavVelocity = way / distance * speed;
        transform.Position += way / distance * step;
        _navCurrentTraveledDist += step;
        _navCurrentSegmentTraveledDist += step;
        if (length >= ShortestTurningWay)
            TurnTowards(node.rot, step / speed);
        seconds -= step / speed;
        return step >= left;
    }

    /// <summary>The last move stays in the queue until the object faces its direction. On the way to others it turns as it walks.</summary>
    /// <returns>True if the object goes on to the next move at once.</returns>
    private bool Reach(WorldObjectMoverNode node)
    {
        // Only once, however long the object turns: an action must not begin again in each frame.
        if (!ReferenceEquals(_handledNode, node))
            HandleNodeType(_handledNode = node);
        bool stays = node.nodeType == WorldObjectMoverNodeType.Rotate
            || (node.nodeType != WorldObjectMoverNodeType.Slide && _moverNodeQueue.Count == 1);
        if (stays && Rotations.Angle(transform.Rotation, Rotations.FromAngles(0, node.rot, 0)) > TurnTolerance)
        {
            TurnTowards(node.rot, Clock.DeltaTime);
            return false;
        }
        _moverNodeQueue.RemoveAt(0);
        _navCurrentSegmentTraveledDist = 0;
        return true;
    }

    /// <summary>Puts the object where it would have been by now without the delay. Of the skipped actions only the last one still matters.</summary>
    private void SkipToLatest()
    {
        int skipped = _moverNodeQueue.FindIndex(static node => node.nodeType == WorldObjectMoverNodeType.Destroy);
        if (skipped < 0)
            skipped = _moverNodeQueue.Count - 1;
        if (skipped == 0)
            return;
        var last = _moverNodeQueue[skipped - 1];
        transform.Pose = new Pose(last.pos, Rotations.FromAngles(transform.Angles with { Y = last.rot }));
        int action = _moverNodeQueue.FindLastIndex(skipped - 1, static node => node.nodeType == WorldObjectMoverNodeType.Action);
        if (action >= 0 && !ReferenceEquals(_handledNode, _moverNodeQueue[action]))
            HandleNodeType(_handledNode = _moverNodeQueue[action]);
        _moverNodeQueue.RemoveRange(0, skipped);
        _navCurrentSegmentTraveledDist = 0;
    }

    private void TurnTowards(float yaw, float seconds)
    {
        var angles = transform.Angles;
        transform.Angles = angles with { Y = Maths.SmoothDampAngle(angles.Y, yaw, ref _navRotateSmoothVelocity, _navRotateSmoothTime, seconds) };
    }
}
