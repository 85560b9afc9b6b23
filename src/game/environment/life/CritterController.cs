/// <summary>
/// Lets a group of small animals stroll around their homes, and animates them. An animal that players can use stays near enough to its
/// home that the server accepts it.
/// </summary>
public partial class CritterController : ManagedBehaviour
{
    /// <summary>A clip for animals that are at least this fast.</summary>
    [Authored]
    public class AnimationInfo
    {
        public AnimationClip clip;
        /// <summary>
        /// For an animal with an agent this is a share of the agent's full speed, such as 0.5. For
        /// one without, it is the distance moved in one frame. See Animate.
        /// </summary>
        public float minSpeedToUse;
        public float fadeLength = 0.1f;
    }

    private const float UsedFade = 0.1f;

    [Authored] private AnimationInfo[] _animationInfos = [];
    [Authored] private float _moveSpeed = 3;
    [Authored] private float _turnSpeed = 5000;
    [Authored] private float _acceleration = 5000;
    /// <summary>
    /// An upper limit for the group: MStartAfterLocal may lower it, and RadiusOf may lower it
    /// further for one animal.
    /// </summary>
    [Authored] private float _moveRadius = 5;
    /// <summary>
    /// Used only for animals without an agent.
    /// </summary>
    [Authored] private float _stoppingDistance = 1;
    [Authored] private float _idleTimerMin = 3;
    [Authored] private float _idleTimerMax = 7;

    /// <summary>Animals start to stroll only while the player is nearer than this.</summary>
    [Authored] private float _distanceFromPlayerToMove = 50;
    public List<CritterInfo> critterInfos = [];

    /// <summary>What animals do while a player is busy with them. Without it, they just stand there.</summary>
    [Authored] private AnimationClip? _usedClip;
    /// <summary>
    /// The length of the current frame, set by MUpdate before the methods that use it run.
    /// </summary>
    private float _timeDelta;

    public float moveRadius => _moveRadius;

    protected override void MStartAfterLocal()
    {
        base.MStartAfterLocal();
        // A player may stand interactRange from an animal that is itself _moveRadius from home,
        // and the sum must not exceed what the server allows. If it allows 7 and interactRange is
        // 3, a radius of 5 becomes 4. The first animal's definition decides for the whole group.
        if (critterInfos.Count > 0 && critterInfos[0].interactableDefComponent is { } def
            && def.serverAllowedInteractRange < def.interactRange + _moveRadius)
            _moveRadius = def.serverAllowedInteractRange - def.interactRange;
        foreach (var critter in critterInfos)
            PutOnGround(critter.gameObject.Transform);
    }

    /// <summary>The animals of a group are at the same height in content, while the ground isn't level.</summary>
    private static void PutOnGround(Transform animal)
    {
        // Starts 1 above the animal and reaches 2 down, so it finds ground up to 1 above or below.
        // Without a hit the animal keeps its height.
        var above = new Ray(animal.Position + Vector3.UnitY, -Vector3.UnitY);
        if (Physics.Cast(above, out var hit, 2, Walkways.Ground, TriggerRule.Ignore))
            animal.Position = hit.Point;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        _timeDelta = Clock.DeltaTime;
        for (int i = critterInfos.Count - 1; i >= 0; i--)
        {
            if (critterInfos[i] is not { } critter || !critter.gameObject.Exists() || !critter.gameObject.Active)
                continue;
            // Read once, so that the lock, the movement and the clip agree within the frame.
            bool isUsed = critter.IsUsed;
            // While one interaction runs, no other can be started with this animal.
            critter.Use.OrNull()?.SetAllowInteraction(!isUsed);
            if (isUsed)
                critter.agent.OrNull()?.Stop();
            else
                Move(critter, critter.gameObject.Transform);
            if (isUsed && _usedClip.Exists())
                Play(critter, _usedClip, UsedFade);
            else
                Animate(critter, critter.gameObject.Transform);
        }
    }

    private Vector3 HomeOf(CritterInfo critter) => Transform.Position + critter.spawnOffset;
    /// <summary>
    /// With server validation and a definition, the limit is interactRange - 1, so a range of 3
    /// leaves 2 even if the group may go 5.
    /// </summary>
    private float RadiusOf(CritterInfo critter) => MathF.Min(_moveRadius, critter.allowedInteractRange);

    private void Move(CritterInfo critter, Transform place)
    {
        float radius = RadiusOf(critter);
        bool isInRange = Vector3.DistanceSquared(place.Position, HomeOf(critter)) < radius * radius;
        // An animal that strayed too far is called home without waiting for its idle timer.
        if (!isInRange && critter.requireServerValidation)
            Send(critter, HomeOf(critter));
        critter.idle = critter.agent.OrNull() is { } agent ? StandsStill(agent) : !Walk(critter, place, isInRange);
        // Time spent walking does not count as idle time.
        if (!critter.idle || critter.idleTimer <= 0)
            return;
        critter.idleTimer -= _timeDelta;
        if (critter.idleTimer > 0)
            return;
        if (CoreSharedUtils.WithinDistance(Avatar_Local.instance.OrNull()?.Transform, Transform, _distanceFromPlayerToMove))
            Send(critter, StrollTarget(critter));
        // Drawn again even if the player was too far away for a stroll. At 0 the timer would stay
        // stopped, and the animal would not stroll again.
        critter.idleTimer = Rng.Range(_idleTimerMin, _idleTimerMax);
    }

    private static void Send(CritterInfo critter, Vector3 target)
    {
        // An animal that is on its way to this place already would search the same way again each frame.
        if (critter.moveTo == target && critter.agent.OrNull() is { } walker && (walker.HasPath || walker.IsWaiting))
            return;
        // Walk heads for this value if there is no agent. With an agent, it lets the check above
        // recognise a repeated target.
        critter.moveTo = target;
        if (critter.agent.OrNull() is { IsOnGround: true } agent)
            agent.Destination = target;
    }

    private bool StandsStill(WalkAgent agent)
    {
        (agent.TurnSpeed, agent.Acceleration) = (_turnSpeed, _acceleration);
        // The settings are passed on in each frame of movement, so changed values take effect at
        // once.
        return agent.Velocity == Vector3.Zero;
    }

    /// <summary>Moves an animal that has no agent.</summary>
    /// <returns>False if it stays where it is.</returns>
    private bool Walk(CritterInfo critter, Transform place, bool isInRange)
    {
        if (critter.moveTo is not { } target)
            return false;
        var way = target - place.Position;
        critter.moveToDir = way;
        // A zero vector has no direction to look or walk in, so it is caught even if the stopping
        // distance is 0.
        if (!isInRange || way.LengthSquared() < _stoppingDistance * _stoppingDistance || way == Vector3.Zero)
            return false;
        place.Rotation = Quaternion.Lerp(place.Rotation, Rotations.Look(way), Maths.Clamp01(_turnSpeed * _timeDelta));
        // A step is at most 1 long, however long the frame: speed 3 for 0.02 s gives 0.06.
        place.Position += way.Normalized() * Maths.Clamp01(_moveSpeed * _timeDelta);
        return true;
    }

    private Vector3 StrollTarget(CritterInfo critter)
    {
        // Only half the allowed radius is used, which leaves a margin before Move calls the animal
        // home. A radius of 5 gives targets up to 2.5 away.
        float radius = RadiusOf(critter) / 2;
        var way = Rng.InUnitSphere() with { Y = 0 } * radius;
        return HomeOf(critter) + (way.Length() > radius ? Vector3.Zero : way);
    }

    private void Animate(CritterInfo critter, Transform place)
    {
        if (!critter.animation.Exists())
            return;
        // A share of full speed: velocity 1 at speed 4 gives 0.25. An agent with speed 0 would
        // otherwise cause a division by zero.
        if (critter.agent.OrNull() is { } agent)
            critter.speed = agent.Speed > 0 ? agent.Velocity.Length() / agent.Speed : 0;
        else
        {
            critter.speed = Vector3.Distance(place.Position, critter.priorLocation);
            critter.priorLocation = place.Position;
        }
        // Picks the highest minimum that the speed reaches, whatever the order of the array. With
        // minimums 0, 0.1 and 0.6, a speed of 0.3 picks 0.1. If none fits, the current clip goes
        // on.
        AnimationInfo? chosen = null;
        foreach (var info in _animationInfos)
        {
            if (info.minSpeedToUse <= critter.speed && (chosen is null || info.minSpeedToUse >= chosen.minSpeedToUse))
                chosen = info;
        }
        if (chosen is not null)
            Play(critter, chosen.clip, chosen.fadeLength);
    }

    private static void Play(CritterInfo critter, AnimationClip clip, float fade)
    {
        // Called each frame, so it starts a fade only if the clip is not playing yet. Otherwise
        // the fade would begin anew all the time.
        if (critter.animation.OrNull() is { } animation && !animation.Plays(clip.Name))
            animation.CrossFade(clip.Name, fade);
    }
}
