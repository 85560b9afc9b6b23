/// <summary>Finds the ground below a creature, and reacts to landing on it.</summary>
internal sealed class ActorGround(ActorBase actor)
{
    private const float ProbeLength = 25;
    private const float SteepestTilt = 30;

    /// <summary>A little more than what creatures climb without a jump.</summary>
    private const float HighestStep = 0.45f;

    /// <summary>How far a creature's feet can be above or below the ground that carries them, and half the width of its body.</summary>
    private const float HighestGap = 0.15f, HalfWidth = 0.3f;

    private static readonly Vector3 _neverChecked = new(1e10f);
    private static readonly CastHit[] _floors = new CastHit[16];

    private const string WaterName = "water", MudName = "mud";

    private ControllerContact? _lastContact;
    private Collider? _floor;
    private bool _isOnMud;
    private WorldSurfaceType _surfaceType;
    private WorldSurfaceDefComponent? _surface;
    private Vector3 _checkedPosition = _neverChecked, _alignedPosition = _neverChecked;
    private float _pitch;

    internal bool IsGrounded { get; set; } = true;

    /// <summary>The value that the animators have. Null after a build, because new animators have none yet.</summary>
    internal bool? WasGrounded { get; private set; } = true;

    /// <summary>Whether the creature has walked off an edge. False if it jumped.</summary>
    internal bool DropsOffEdge { get; private set; }

    /// <summary>Water and mud slow creatures down. 1 on firm ground and in the air.</summary>
    internal float SpeedFactor => Surface is { moveSpeedMultiplier: > 0 and var factor } ? factor : 1;

    /// <summary>How fast the legs move for a creature's speed. In water and mud, they take more steps for the same way.</summary>
    internal float PaceFactor => Surface is { moveSpeedMultiplier: > 0 and var speed, animationSpeedMultiplier: > 0 and var pace } ? pace / speed : 1;

    /// <summary>The water or mud in which the creature is. Null on firm ground and in the air.</summary>
    private WorldSurfaceDefComponent? Surface
    {
        get
        {
            var type = !IsGrounded ? WorldSurfaceType.Normal
                : actor.MoverSwimming || actor.MoverWading ? WorldSurfaceType.Water
                : _isOnMud ? WorldSurfaceType.Mud : WorldSurfaceType.Normal;
            if (type == _surfaceType)
                return _surface;
            _surfaceType = type;
            return _surface = type == WorldSurfaceType.Normal
                ? null
                : WorldSurfaceChartData.instance.OrNull()?.GetMatchingSurfaceDef(type == WorldSurfaceType.Water ? WaterName : MudName, type);
        }
    }

    /// <summary>
    /// Whether the creature is only shown in a window or a portrait. There is often no ground below it, but it must not fall.
    /// </summary>
    private bool IsPicture => !actor.IsNetworkAvatar && !actor.IsNPCAvatar;

    /// <summary>The layers on which creatures walk, with water, on whose surface they stand.</summary>
    private static int StandingMask => ActorBase.COLLISION_LAYER_MASK | GetLayer.Water(true);

    /// <summary>Called when the creature has new animators.</summary>
    internal void Reset() => WasGrounded = null;

    internal void Update()
    {
        var position = actor.Transform.Position;
        if (IsGrounded && WasGrounded == true && position == _checkedPosition)
            return;
        IsGrounded = actor.MoverCharController is var controller && controller.Exists()
            ? controller.IsGrounded
            : IsPicture || Find(position, 0.5f, 0.5f, LayerMask.All, out _) || IsCarriedBeside(position);
        if (IsGrounded != WasGrounded)
        {
            DropsOffEdge = !IsGrounded && actor.MoverCurrentVerticalVelocity < 0;
            if (IsGrounded)
            {
                actor.ShowOnJumpButton(ImageDefDefines.ICON_JUMP);
                actor.ChangeGlidingState(ActorBase.EGlideState.None);
            }
            actor.SetBool("OnGround", IsGrounded);
            WasGrounded = IsGrounded;
            if (IsGrounded && HasLandedOnHazard())
                actor.Respawn.Begin();
        }
        else if (IsGrounded && (actor.AnimationInJumping || actor.AnimationInFalling))
            actor.AnimationFinishLoop(true);
        _checkedPosition = position;
    }

    /// <summary>
    /// Whether the player's own creature must return to firm ground. Each client does this for its own player. Creatures of other players
    /// return when the server says so.
    /// </summary>
    private bool HasLandedOnHazard() =>
        actor.IsLocal && _lastContact is { } contact && contact.Collider.Exists() && IsHazard(contact.Collider.SceneObject);

    internal static bool IsHazard(SceneObject ground) =>
        CoreLevelBase.instance.OrNull() is CoreLevelBaseWorld level && level.collisionRespawn.Exists(hazard => ReferenceEquals(hazard, ground));

    internal void OnContact(ControllerContact contact)
    {
        if (contact.Normal.Y > 0.5f && !ReferenceEquals(_floor, contact.Collider))
            (_floor, _isOnMud) = (contact.Collider, SurfaceProbe.NameOf(contact.Collider).Contains(MudName, StringComparison.OrdinalIgnoreCase));
        if (_lastContact is { } last && ReferenceEquals(last.Collider, contact.Collider))
            return;
        _lastContact = contact;
        contact.Collider.Get<CollideFX>().OrNull()?.Collide(actor.Transform);
    }

    /// <summary>Puts creatures that always stay on the ground exactly there, and tilts them along slopes.</summary>
    internal void Align()
    {
        var place = actor.Transform;
        var position = place.Position;
        bool isInAir = actor.AnimationInJumping || actor.AnimationInFalling || actor.AnimationInGliding;
        if (!IsGrounded || isInAir || position == _alignedPosition)
            return;
        _alignedPosition = position;
        var ahead = place.Forward * 0.6f;
        // Creatures whose feet follow the ground tilt by themselves.
        if (!actor.Grounder.Exists() && FindBelow(position + ahead, out var front) && FindBelow(position - ahead, out var rear))
            TiltBody(place.DirectionToLocal(front - rear));
        if (FindBelow(position, out var ground) && !(position.Y - ground.Y > HighestGap && IsCarriedBeside(position)))
            place.Position = ground;
    }

    /// <summary>
    /// Whether something beside the middle of a creature carries it, such as the edge of a bench. The owner's game has measured the height with
    /// the whole width of the creature.
    /// </summary>
    private bool IsCarriedBeside(Vector3 position)
    {
        if (!actor.IsNetworkAvatar)
            return false;
        for (int side = 0; side < 8; side++)
        {
            var (sin, cos) = MathF.SinCos(side * MathF.Tau / 8);
            if (Find(position + new Vector3(sin, 0, cos) * HalfWidth, HighestGap, HighestGap, StandingMask, out _))
                return true;
        }
        return false;
    }

    /// <param name="slope">The vector from the ground behind the creature to the ground in front of it, relative to the creature.</param>
    private void TiltBody(Vector3 slope)
    {
        float angle = Maths.Angle(Vector3.UnitZ, slope);
        float target = angle > 45 ? 0 : MathF.Min(angle, SteepestTilt) * (slope.Y >= 0 ? -1 : 1);
        _pitch = Maths.Lerp(target, _pitch, MathF.Exp(-8 * Clock.DeltaTime));
        if (actor.BodyAnimator is var animator && animator.Exists())
            animator.Transform.LocalAngles = animator.Transform.LocalAngles with { X = _pitch };
    }

    /// <summary>Finds the highest ground near a point.</summary>
    /// <param name="point">The point.</param>
    /// <param name="above">How far above the point the search starts.</param>
    /// <param name="below">How far below the point it ends.</param>
    /// <param name="layers">The layers that count as ground. Triggers never do.</param>
    /// <param name="hit">The ground.</param>
    internal static bool Find(Vector3 point, float above, float below, int layers, out CastHit hit) =>
        Physics.Cast(new Ray(point + Vector3.UnitY * above, -Vector3.UnitY), out hit, above + below, layers, TriggerRule.Ignore);

    /// <summary>Finds the ground for a creature that returns to a point after touching something harmful.</summary>
    internal static bool FindFirm(Vector3 point, out CastHit ground) => Find(point, 2, 1, StandingMask, out ground);

    /// <summary>Finds the highest ground that a creature at a point can stand on. Below a table, that is the floor.</summary>
    internal static bool FindBelow(Vector3 point, out Vector3 ground)
    {
        int count = Physics.CastAll(new Ray(point + Vector3.UnitY, -Vector3.UnitY), _floors, ProbeLength, StandingMask, TriggerRule.Ignore);
        ground = default;
        bool found = false;
        for (int i = 0; i < count; i++)
        {
            var hit = _floors[i];
            // Creatures climb no floor that is higher than a step. The land's own ground counts even then: nobody can be below it.
            bool isInReach = hit.Point.Y - point.Y <= HighestStep || SurfaceProbe.TerrainOf(hit.Collider).Exists();
            if (isInReach && (!found || hit.Point.Y > ground.Y))
                (ground, found) = (hit.Point, true);
        }
        return found;
    }
}
