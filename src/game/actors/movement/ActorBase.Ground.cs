// Finds the ground below a creature, and reacts to landing on it.
public partial class ActorBase
{
    private const float ProbeLength = 25;
    private const float SteepestTilt = 30;

    private static readonly Vector3 _neverChecked = new(1e10f);
    private static int _collisionLayerMask;

    private bool _moverIsGrounded = true;

    /// <summary>The value that the animators have. Null after a build, because new animators have none yet.</summary>
    private bool? _moverLastIsGrounded = true;
    private CastHit _moverGroundHit;
    private ControllerContact? _moverLastControllerHit;
    private Vector3 _lastMoverCheckedGroundedPosition = _neverChecked;
    private Vector3 _lastMoverCheckedAlignPosition = _neverChecked;
    private float _moverCurrentPitch;

    /// <summary>The layers on which creatures walk, and which stop them.</summary>
    public static int COLLISION_LAYER_MASK => _collisionLayerMask != 0
        ? _collisionLayerMask
        : _collisionLayerMask = Layers.Mask("Default", "PlayerCollision", "PlayerAndCameraCollision");

    /// <summary>The same layers with water, on whose surface creatures stand.</summary>
    private static int StandingMask => COLLISION_LAYER_MASK | GetLayer.Water(true);

    /// <summary>Whether the creature is on the ground. Always true for creatures without a character controller.</summary>
    public bool IsGrounded => !MoverCharController.Exists() || MoverCharController.IsGrounded;

    private void MUpdateMoverIsGrounded()
    {
        var position = transform.Position;
        if (_moverIsGrounded && _moverLastIsGrounded == true && position == _lastMoverCheckedGroundedPosition)
            return;
        _moverIsGrounded = MoverCharController.Exists()
            ? MoverCharController.IsGrounded
            : FindGround(position, 0.5f, 0.5f, LayerMask.All, out _moverGroundHit);
        bool changed = _moverIsGrounded != _moverLastIsGrounded;
        if (changed)
        {
            _dropsOffEdge = !_moverIsGrounded && _moverCurrentVerticalVelocity < 0;
            if (_moverIsGrounded)
            {
                ShowOnJumpButton(ImageDefDefines.ICON_JUMP);
                ChangeGlidingState(EGlideState.None);
            }
            SetBool("OnGround", _moverIsGrounded);
            _moverLastIsGrounded = _moverIsGrounded;
            if (_moverIsGrounded)
                ReturnFromHazard();
        }
        else if (_moverIsGrounded && (AnimationInJumping || AnimationInFalling))
            AnimationFinishLoop(true);
        _lastMoverCheckedGroundedPosition = position;
    }

    /// <summary>Called after a landing. Brings the creature back to firm ground if it has landed on something harmful.</summary>
    private void ReturnFromHazard()
    {
        // Each client does this for its own player. Creatures of other players return when the server says so.
        if (!IsLocal || _moverLastControllerHit is not { } contact || !contact.Collider.Exists())
            return;
        if (CoreLevelBase.instance.OrNull() is not CoreLevelBaseWorld level)
            return;
        for (int i = level.collisionRespawn.Count - 1; i >= 0; i--)
        {
            if (!level.collisionRespawn[i].Exists() || !ReferenceEquals(level.collisionRespawn[i], contact.Collider.SceneObject))
                continue;
            _isRespawning = true;
            RequestRespawn();
            return;
        }
    }

    protected override void OnControllerContact(ControllerContact contact)
    {
        if (_moverLastControllerHit is { } last && ReferenceEquals(last.Collider, contact.Collider))
            return;
        _moverLastControllerHit = contact;
        contact.Collider.Get<CollideFX>().OrNull()?.Collide(transform);
    }

    private void MUpdateMoverAlignToGround()
    {
        var position = transform.Position;
        bool isInAir = AnimationInJumping || AnimationInFalling || AnimationInGliding;
        if (!_moverStickToGround || !_moverIsGrounded || isInAir || position == _lastMoverCheckedAlignPosition)
            return;
        _lastMoverCheckedAlignPosition = position;
        var ahead = transform.Forward * 0.6f;
        // Creatures whose feet follow the ground tilt by themselves.
        if (!Grounder.Exists() && GroundBelow(position + ahead, out var front) && GroundBelow(position - ahead, out var rear))
            TiltBody(transform.DirectionToLocal(front - rear));
        if (GroundBelow(position, out var ground))
            transform.Position = ground;
    }

    /// <summary>Finds the highest ground near a point.</summary>
    /// <param name="point">The point.</param>
    /// <param name="above">How far above the point the search starts.</param>
    /// <param name="below">How far below the point it ends.</param>
    /// <param name="layers">The layers that count as ground. Triggers never do.</param>
    /// <param name="hit">The ground.</param>
    internal static bool FindGround(Vector3 point, float above, float below, int layers, out CastHit hit) =>
        Physics.Cast(new Ray(point + Vector3.UnitY * above, -Vector3.UnitY), out hit, above + below, layers, TriggerRule.Ignore);

    /// <summary>Finds the ground for a creature that returns to a point after touching something harmful.</summary>
    private static bool FindFirmGround(Vector3 point, out CastHit ground) => FindGround(point, 2, 1, StandingMask, out ground);

    private static bool GroundBelow(Vector3 point, out Vector3 ground)
    {
        bool found = FindGround(point, 1, ProbeLength - 1, StandingMask, out var hit);
        ground = found ? hit.Point : default;
        return found;
    }

    /// <param name="slope">The vector from the ground behind the creature to the ground in front of it, relative to the creature.</param>
    private void TiltBody(Vector3 slope)
    {
        float angle = Maths.Angle(Vector3.UnitZ, slope);
        float target = angle > 45 ? 0 : MathF.Min(angle, SteepestTilt) * (slope.Y >= 0 ? -1 : 1);
        _moverCurrentPitch = Maths.Lerp(target, _moverCurrentPitch, MathF.Exp(-8 * _deltaTime));
        if (BodyAnimator.Exists())
            BodyAnimator.Transform.LocalAngles = BodyAnimator.Transform.LocalAngles with { X = _moverCurrentPitch };
    }
}
