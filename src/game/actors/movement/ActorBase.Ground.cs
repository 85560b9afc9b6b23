// What a creature stands on.
public partial class ActorBase
{
    private const float ProbeLength = 25;
    private const float SteepestTilt = 30;

    private static readonly Vector3 _nowhere = new(1e10f);
    private static int _collisionLayerMask;

    private bool _moverIsGrounded = true;

    /// <summary>What the animators were told last. Null after a build, because new animators know nothing yet.</summary>
    private bool? _moverLastIsGrounded = true;
    private CastHit _moverGroundHit;
    private ControllerContact? _moverLastControllerHit;
    private Vector3 _lastMoverCheckedGroundedPosition = _nowhere;
    private Vector3 _lastMoverCheckedAlignPosition = _nowhere;
    private float _moverCurrentPitch;

    /// <summary>The layers that creatures walk on and run into.</summary>
    public static int COLLISION_LAYER_MASK => _collisionLayerMask != 0
        ? _collisionLayerMask
        : _collisionLayerMask = Layers.Mask("Default", "PlayerCollision", "PlayerAndCameraCollision");

    /// <summary>With the water, on which they stand too.</summary>
    private static int StandingMask => COLLISION_LAYER_MASK | GetLayer.Water(true);

    /// <summary>Creatures without a controller always stand on something.</summary>
    public bool IsGrounded => !MoverCharController.Exists() || MoverCharController.IsGrounded;

    // --- Standing or in the air ---------------------------------------------------------------------------------

    private void MUpdateMoverIsGrounded()
    {
        var position = transform.Position;
        if (_moverIsGrounded && _moverLastIsGrounded == true && position == _lastMoverCheckedGroundedPosition)
            return;
        _moverIsGrounded = MoverCharController.Exists()
            ? MoverCharController.IsGrounded
            : Physics.Cast(new Ray(position + Vector3.UnitY * 0.5f, -Vector3.UnitY), out _moverGroundHit, 1, triggers: TriggerRule.Ignore);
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

    /// <summary>It has landed: on something that it must not touch, it is brought back.</summary>
    private void ReturnFromHazard()
    {
        // The way back is the player's own: other creatures come back when their players do.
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

    // --- Along slopes -------------------------------------------------------------------------------------------

    private void MUpdateMoverAlignToGround()
    {
        var position = transform.Position;
        if (!_moverStickToGround || !_moverIsGrounded || AnimationInJumping || AnimationInFalling || AnimationInGliding || position == _lastMoverCheckedAlignPosition)
            return;
        _lastMoverCheckedAlignPosition = position;
        var ahead = transform.Forward * 0.6f;
        // A skeleton that plants its feet tilts by itself.
        if (!Grounder.Exists() && GroundBelow(position + ahead, out var front) && GroundBelow(position - ahead, out var rear))
            TiltBody(transform.DirectionToLocal(front - rear));
        if (GroundBelow(position, out var ground))
            transform.Position = ground;
    }

    private static bool GroundBelow(Vector3 point, out Vector3 ground)
    {
        bool found = Physics.Cast(new Ray(point + Vector3.UnitY, -Vector3.UnitY), out var hit, ProbeLength, StandingMask, TriggerRule.Ignore);
        ground = found ? hit.Point : default;
        return found;
    }

    /// <param name="slope">From the ground behind it to the ground ahead, in its own axes.</param>
    private void TiltBody(Vector3 slope)
    {
        float angle = Maths.Angle(Vector3.UnitZ, slope);
        float target = angle > 45 ? 0 : MathF.Min(angle, SteepestTilt) * (slope.Y >= 0 ? -1 : 1);
        _moverCurrentPitch = Maths.Lerp(target, _moverCurrentPitch, MathF.Exp(-8 * _deltaTime));
        if (BodyAnimator.Exists())
            BodyAnimator.Transform.LocalAngles = BodyAnimator.Transform.LocalAngles with { X = _moverCurrentPitch };
    }
}
