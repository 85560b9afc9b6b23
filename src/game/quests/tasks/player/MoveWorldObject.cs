/// <summary>Lets a character of the level walk to a place in short steps over the ground. Only this player sees it.</summary>
public sealed class MoveWorldObject : ActionTask<ActorNPCSpawner>
{
    /// <summary>Whether the walk begins or ends here, or is part of a longer one over several places.</summary>
    public enum EMoveType { StartToEnd = 0, StartToWaynpoint = 1, WaypointToWaynpoint = 2, WaypointToEnd = 3 }

    /// <summary>
    /// StepReached is a squared distance: 0.02 means about 0.14 metres. The two Ground values
    /// belong to the ray in FindGround, and the patience and fade times are in seconds.
    /// </summary>
    private const float ActorPatience = 2, GroundAbove = 0.95f, GroundBelow = 10, StepReached = 0.02f, FadeSeconds = 0.2f;
    private const string SpeedParameter = ActorBase.SpeedParameter;

    public Transform destination;

    /// <summary>How many metres the character walks in a fifth of a second. With 1, it already runs.</summary>
    public float speed = 1;

    /// <summary>The squared distance at which the character has arrived.</summary>
    public float stopDistance = 10;
    /// <summary>
    /// A walk over several places needs StartToWaynpoint first and WaypointToEnd last. Only these
    /// ends call Begin and Finish, so between them the spawner stays attached to the character and
    /// its collider stays off.
    /// </summary>
    public EMoveType moveType;

    /// <summary>
    /// Kept after the walk, so a later run of this step finds the character at once and skips the
    /// wait.
    /// </summary>
    private ActorBase? _actorBase;
    private Vector3 _lastPosition;
    /// <summary>
    /// Number of the current run. Starting and stopping both raise it, so a walk left over from
    /// before carries an old number and can't end the step.
    /// </summary>
    private int _run;

    public override string Info => Agent.Exists() && destination.Exists()
        ? $"Move {Agent.Name} to {destination.Name}({moveType})" : "Moves a ActorBase to a Transform";

    private bool IsStart => moveType is EMoveType.StartToEnd or EMoveType.StartToWaynpoint;
    private bool IsEnd => moveType is EMoveType.StartToEnd or EMoveType.WaypointToEnd;

    protected override void OnExecute() => StartRoutine(Walk(++_run));

    protected override void OnStop() => _run++;

    private IEnumerator Walk(int run)
    {
        var spawner = Agent.OrNull();
        // The character may not have been spawned yet, so this asks once a frame for up to two
        // seconds.
        for (float left = ActorPatience; spawner.Exists() && !_actorBase.Exists() && left > 0; left -= Clock.DeltaTime)
        {
            _actorBase = spawner.ActorBase;
            if (!_actorBase.Exists())
                yield return null;
        }
        // A missing spawner, character or destination counts as success, so the graph isn't held
        // up by a character that never appeared.
        if (!spawner.Exists() || _actorBase.OrNull() is not { } actor || !destination.Exists())
        {
            End(run, true);
            yield break;
        }
        if (IsStart)
            Begin(spawner, actor);
        bool hasGround = true;
        while (hasGround && spawner.Exists() && actor.Exists() && destination.Exists())
        {
            // The spawner's position stands for the character's, because Begin has made it a child
            // of the character.
            var way = destination.Position - spawner.Transform.Position;
            // Height counts too, as the whole vector is measured. The default of 10 stops the walk
            // about 3.16 metres away.
            if (way.LengthSquared() <= stopDistance)
                break;
            // With speed 1 and a way of (3, 0, 4), the point lies at (0.6, 0, 0.8) from here and
            // is then moved vertically onto the ground.
            hasGround = FindGround(spawner.Transform.Position + way.Normalized() * speed, out var step);
            if (!hasGround)
                break;
            Send(actor, way, step);
            // Each step lasts at least a frame, however near its end is.
            do
            {
                // The position before the frame is compared with the one after it. A character
                // that didn't move, perhaps because something blocks it, ends the step too, or
                // else the loop could wait forever.
                _lastPosition = spawner.Transform.Position;
                yield return null;
            }
            while (spawner.Exists() && spawner.Transform.Position != _lastPosition
                && Vector3.DistanceSquared(spawner.Transform.Position, step) > StepReached);
        }
        if (!hasGround)
            Dbg.LogError("WorldMoveObject not in good spot - bailing", spawner);
        if (IsEnd && spawner.Exists() && actor.Exists())
        {
            yield return FadeWalk(actor);
            if (spawner.Exists() && actor.Exists())
                Finish(spawner, actor);
        }
        // Only missing ground makes this fail. If an object vanished on the way, the result is
        // still success.
        End(run, hasGround);
    }

    private void End(int run, bool success)
    {
        if (run == _run)
            EndAction(success);
    }

    private static bool FindGround(Vector3 at, out Vector3 ground)
    {
        // The ray starts 0.95 metres above the point and is 10 long, so it finds ground up to 0.95
        // higher or 9.05 lower than the point.
        var down = new Ray(at + Vector3.UnitY * GroundAbove, -Vector3.UnitY);
        bool isHit = Physics.Cast(down, out var hit, GroundBelow, LayerMask.All, TriggerRule.Ignore);
        ground = hit.Point;
        return isHit;
    }

    /// <summary>
    /// The rotation leaves out the height of the way, so the character stays upright on slopes,
    /// while the direction keeps it.
    /// </summary>
    private void Send(ActorBase actor, Vector3 way, Vector3 step) => actor.DummyMoveMessage(new WorldObjectMoveMessage("", new WorldObjectMoveNodeData
    {
        nodeType = WorldObjectMoverNodeType.Move, position = step, direction = way, rotation = Rotations.Look(way with { Y = 0 }), speed = speed,
    }));

    /// <summary>The spawner moves along with its character, so that everything on it stays near.</summary>
    private static void Begin(ActorNPCSpawner spawner, ActorBase actor)
    {
        FaceOf(spawner).OrNull()?.Target = null;
        // The character has to leave the spawner before the spawner is hung below it, or each
        // would be the parent of the other.
        actor.SceneObject.SetParent(spawner.SceneObject.Parent);
        spawner.SceneObject.SetParent(actor.SceneObject);
        spawner.Get<Collider>().OrNull()?.Enabled = false;
        spawner.SetMoving(true);
        // Characters stand still by themselves and ignore moves.
        actor.MoverNavType = ActorMoverNavType.NetworkQueue;
    }

    private static IEnumerator FadeWalk(ActorBase actor)
    {
        var animators = actor.GetAllInChildren<Animator>();
        // The first animator's speed is the starting value for all of them. From a pace of 1, half
        // the fade time gives 0.5.
        float pace = animators.Count > 0 ? animators[0].GetFloat(SpeedParameter) : 0;
        for (float left = FadeSeconds; left > 0; left -= Clock.DeltaTime)
        {
            foreach (var animator in animators)
                animator.OrNull()?.SetFloat(SpeedParameter, pace * left / FadeSeconds);
            yield return null;
        }
    }

    private static void Finish(ActorNPCSpawner spawner, ActorBase actor)
    {
        // Undoes the swap of Begin in the same careful order: the spawner is freed first, then
        // takes the character back as its child.
        spawner.SceneObject.SetParent(actor.SceneObject.Parent);
        actor.SceneObject.SetParent(spawner.SceneObject);
        spawner.Get<Collider>().OrNull()?.Enabled = true;
        spawner.SetMoving(false);
        actor.MoverNavType = ActorMoverNavType.NotActive;
        // The face turns to the player again, whatever its target was before the walk.
        FaceOf(spawner).OrNull()?.Target = Avatar_Local.instance.OrNull()?.Transform;
    }

    private static FaceLocalPlayer? FaceOf(ActorNPCSpawner spawner) =>
        spawner.GetInChildren<FaceLocalPlayer>() ?? spawner.GetInParents<FaceLocalPlayer>();
}
