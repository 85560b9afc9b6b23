namespace Ardmoth;

/// <summary>
/// A figure for trying out cameras: it turns, jumps, crouches, and walks as fast as its animation steps. Its animator needs a state
/// "Grounded", and the parameters that are set below.
/// </summary>
public class Character : BehaviourBase
{
    private const float ProbeStart = 0.1f, ProbeAfterJump = 0.1f, ProbeWhileRising = 0.01f;
    private const float ParameterDamping = 0.1f;
    private const string GroundedState = "Grounded";

    /// <summary>In degrees per second, at full speed.</summary>
    [Authored] private float _movingTurnSpeed = 360;
    [Authored] private float _stationaryTurnSpeed = 180;

    /// <summary>The upward speed that a jump begins with.</summary>
    [Authored] private float _jumpPower = 12;

    /// <summary>Multiplies gravity while the figure is in the air.</summary>
    [Authored] private float _gravityMultiplier = 2;

    /// <summary>Where in the cycle of its steps the figure changes the leg that it jumps with.</summary>
    [Authored] private float _runCycleLegOffset = 0.2f;
    [Authored] private float _moveSpeedMultiplier = 1;
    [Authored] private float _animSpeedMultiplier = 1;
    [Authored] private float _groundCheckDistance = 0.1f;

    /// <summary>The joint that the clips move forward by the length of their steps. Nothing is attached to it.</summary>
    [Authored] private string _strideJoint = "stride";

    private Transform _stride = null!;
    private RigidBody _rigidbody = null!;
    private Animator _animator = null!;
    private CapsuleCollider _capsule = null!;
    private float _origGroundCheckDistance, _capsuleHeight, _turnAmount, _forwardAmount;
    private Vector3 _groundNormal = Vector3.UnitY, _capsuleCenter, _lastStride;
    private bool _isGrounded, _crouching;

    public bool IsGrounded => _isGrounded;
    public bool IsCrouching => _crouching;

    protected override void OnStart()
    {
        (_animator, _rigidbody, _capsule) = (Get<Animator>()!, Get<RigidBody>()!, Get<CapsuleCollider>()!);
        _stride = SceneObject.FindBelow(_strideJoint)!.Transform;
        (_capsuleHeight, _capsuleCenter) = (_capsule.Height, _capsule.Center);
        _rigidbody.Frozen |= Frozen.Rotation;
        _origGroundCheckDistance = _groundCheckDistance;
    }

    /// <summary>Walks in a direction of the world, and turns there. Call it in each physics step.</summary>
    public void MoveThirdPerson(Vector3 move, bool crouch, bool jump)
    {
        CheckGroundStatus();
        var own = Vector3.Transform(Shorten(move), Quaternion.Conjugate(Transform.Rotation));
        own = OnGround(own);
        _turnAmount = MathF.Atan2(own.X, own.Z);
        _forwardAmount = own.Z;
        float turnSpeed = Maths.Lerp(_stationaryTurnSpeed, _movingTurnSpeed, _forwardAmount);
        _rigidbody.TurnTo(_rigidbody.Pose.Rotation * Rotations.FromAngles(0, _turnAmount * turnSpeed * Clock.FixedDeltaTime, 0));
        Finish(own, crouch, jump);
    }

    /// <summary>Walks without turning, because the camera turns the figure. Call it in each physics step.</summary>
    public void MoveFirstPerson(Vector3 move, bool crouch, bool jump)
    {
        CheckGroundStatus();
        move = OnGround(Shorten(move));
        _turnAmount = 0;
        _forwardAmount = move.Z;
        Finish(move, crouch, jump);
    }

    private static Vector3 Shorten(Vector3 move) => move.LengthSquared() > 1 ? Vector3.Normalize(move) : move;

    private Vector3 OnGround(Vector3 move) => move - _groundNormal * Vector3.Dot(move, _groundNormal);

    private void Finish(Vector3 move, bool crouch, bool jump)
    {
        if (_isGrounded)
            Jump(crouch, jump);
        else
        {
            _rigidbody.Push(Physics.Gravity * (_gravityMultiplier - 1));
            _groundCheckDistance = _rigidbody.Velocity.Y < 0 ? _origGroundCheckDistance : ProbeWhileRising;
        }
        Crouch(crouch);
        UpdateAnimator(move);
    }

    private void Jump(bool crouch, bool jump)
    {
        if (!jump || crouch || _animator.CurrentState().Name != GroundedState)
            return;
        _rigidbody.Velocity = _rigidbody.Velocity with { Y = _jumpPower };
        _isGrounded = false;
        _groundCheckDistance = ProbeAfterJump;
    }

    /// <summary>The figure stays crouched under a low ceiling.</summary>
    private void Crouch(bool wanted)
    {
        bool crouches = _isGrounded && wanted || HasCeiling();
        if (crouches == _crouching)
            return;
        _crouching = crouches;
        float share = crouches ? 0.5f : 1;
        (_capsule.Height, _capsule.Center) = (_capsuleHeight * share, _capsuleCenter * share);
    }

    private bool HasCeiling()
    {
        float half = _capsule.Radius / 2;
        return Physics.Cast(Probe.Sphere(_rigidbody.Pose.Position + Vector3.UnitY * half, half), Vector3.UnitY, out _, _capsuleHeight - half,
            triggers: TriggerRule.Ignore);
    }

    private void CheckGroundStatus()
    {
        var ray = new Ray(_rigidbody.Pose.Position + Vector3.UnitY * ProbeStart, -Vector3.UnitY);
        _isGrounded = Physics.Cast(ray, out var hit, ProbeStart + _groundCheckDistance, triggers: TriggerRule.Ignore);
        _groundNormal = _isGrounded ? hit.Normal : Vector3.UnitY;
    }

    private void UpdateAnimator(Vector3 move)
    {
        _animator.SetFloat("Forward", _forwardAmount, ParameterDamping, Clock.FixedDeltaTime);
        _animator.SetFloat("Turn", _turnAmount, ParameterDamping, Clock.FixedDeltaTime);
        _animator.SetBool("Crouch", _crouching);
        _animator.SetBool("OnGround", _isGrounded);
        if (_isGrounded)
        {
            float cycle = _animator.CurrentState().NormalizedTime + _runCycleLegOffset;
            _animator.SetFloat("JumpLeg", (cycle - MathF.Floor(cycle) < 0.5f ? 1 : -1) * _forwardAmount);
        }
        else
            _animator.SetFloat("Jump", _rigidbody.Velocity.Y);
        _animator.Speed = _isGrounded && move != Vector3.Zero ? _animSpeedMultiplier : 1;
    }

    /// <summary>After the animator has posed the figure: its body follows its steps.</summary>
    protected override void OnLateUpdate()
    {
        var step = _stride.LocalPosition - _lastStride;
        _lastStride = _stride.LocalPosition;
        // When a clip begins again, the joint jumps back. The body then keeps its speed for a frame.
        if (!_isGrounded || Clock.DeltaTime <= 0 || step.Z < 0)
            return;
        var velocity = Vector3.Transform(step, Transform.Rotation) * (_moveSpeedMultiplier / Clock.DeltaTime);
        _rigidbody.Velocity = velocity with { Y = _rigidbody.Velocity.Y };
    }
}
