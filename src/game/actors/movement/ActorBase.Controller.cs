/*
 * Turns the player's input into one movement per frame. MUpdateMoverLocalCharacterController first
 * lets the method for the control mode set speed and facing, then jumping and gliding change the
 * vertical velocity, and AddWalk and AddFall sum their parts in _moverMovementVector for a single
 * Move of the character controller. AddWalk must run before AddFall, because it picks the gravity
 * that AddFall applies. Facing has layers: the creature itself turns at once, OffsetTransform
 * eases after it, and BodyTransform carries the roll while gliding.
 */
using ControlSetting = GameSettingsManager.ControlSetting;
using Kx.Waiters;

// Moves the player's own creature by the player's input.
public partial class ActorBase
{
    /// <summary>
    /// Serves as gravity and as speed limit, because AddFall uses _moverGravity for both. A fall
    /// from rest reaches 20 after one second and then stays there.
    /// </summary>
    private const float MaxFallSpeed = 20;
    private const float FacingTime = 0.1f;
    private const float MobileRunThreshold = 0.95f, MobileRunDelay = 1.5f;
    private const float RollSpeed = 90;

    [Authored] protected float _moverGroundAcceleration = 30, _moverGroundDeceleration = 20;

    /// <summary>Whether the creature runs without the run key. The next creature keeps the setting.</summary>
    private static bool _runByDefault;

    private float _moverDesiredSpeed, _moverCurrentSpeed;
    private float _moverCurrentVerticalVelocity;
    private Vector3 _moverMovementVector;
    private Quaternion _moverTargetRotation = Quaternion.Identity;
    private float _moverCurrentOffsetRotationSmoothDampVelocity;
    /// <summary>
    /// The roll that BodyTransform already has. RollIntoTurn adds only the difference to it, so it
    /// must be reset together with the local pose.
    /// </summary>
    private float _moverRoll;
    /// <summary>
    /// Stays set until a jump really starts, so a request made in the air is carried out after
    /// landing.
    /// </summary>
    private bool _manuallyTriggerJump;
    private Transform? _rotateTransform;
    /// <summary>
    /// Kept after the wait has ended, so that ??= starts no second one. Only easing off the stick
    /// clears it.
    /// </summary>
    private Waiter? _mobileRunWaiter;

    public float MoverCurrentVerticalVelocity => _moverCurrentVerticalVelocity;

    protected Vector2 MoverInputVector => Respawn.IsActive ? Vector2.Zero : TamselInputManager.instance.OrNull()?.GetMoveVector() ?? Vector2.Zero;
    protected bool MoverHasInputVector => MoverInputVector.LengthSquared() > 1e-6f;
    protected bool MoverInputJump => _manuallyTriggerJump || IsHeld(InputMapConsts.Jump);
    internal static bool MoverInputJumpDown => TamselInputManager.InputPlayer.WasPressed(InputMapConsts.Jump);
    /// <summary>
    /// The key inverts the setting: while running is the default, holding it gives the normal
    /// speed.
    /// </summary>
    public static bool RunInput => IsHeld(InputMapConsts.Run) != _runByDefault;
    public static bool WalkInput => IsHeld(InputMapConsts.Walk);
    protected static ControlSetting ControlMode => GameSettingsManager.instance.OrNull()?.ControlMode ?? ControlSetting.Standard;

    private static bool IsHeld(int action) => ActionInput.IsReady && TamselInputManager.InputPlayer.IsHeld(action);

    /// <summary>Lets the creature jump as soon as it can.</summary>
    public void ManuallyTriggerJump() => _manuallyTriggerJump = true;

    /// <summary>
    /// The level's factor applies to all creatures, but input and gliding only to the local one.
    /// Running wins over walking, and Gliding uses the running speed whatever keys are held.
    /// Walking halves the normal speed.
    /// </summary>
    public float MoverMaxSpeed
    {
        get
        {
            float factor = CoreLevelBase.instance.OrNull() is CoreLevelBaseWorld level ? level.localMoverMaxSpeedMultiplier : 1;
            if (!IsLocal)
                return _moverMaxSpeed * factor;
            if (GlideState != EGlideState.None && GlidingManager.instance.OrNull() is { } gliding)
                factor *= gliding._maxSpeedMultiplier;
            if (RunInput || GlideState == EGlideState.Gliding)
                return _moverMaxSpeedRunning * factor;
            return _moverMaxSpeed * factor * (WalkInput ? 0.5f : 1);
        }
    }

    public float MoverVelocityMaxSpeedPercent => Maths.Clamp01(MoverVelocityMagnitude / MoverMaxSpeed);

    /// <summary>Points in the direction in which the creature moves. The visible body turns there a little later.</summary>
    public Transform RotateTransform => _rotateTransform.Exists()
        ? _rotateTransform
        : _rotateTransform = new SceneObject("PlayerRotateTransform", SceneObject).Transform;

    protected void MUpdateMoverLocalCharacterController()
    {
        if (!TamselInputManager.instance.Exists())
            return;
        _moverMovementVector = Vector3.Zero;
        if (ActionInput.IsReady && TamselInputManager.InputPlayer.WasDoublePressed(InputMapConsts.Run))
            _runByDefault = !_runByDefault;
        if (CorePlatformManager.IsMobilePlatform())
            RunWhileStickIsPushed();
        // In any other mode, speed and facing keep their values, while jumping and falling go on.
        switch (ControlMode)
        {
            case ControlSetting.Standard or ControlSetting.FirstPerson:
                MUpdateMoverLocalCharacterController_StandardMode();
                break;
            case ControlSetting.Simplified:
                MUpdateMoverLocalCharacterController_SimplifiedMode();
                break;
        }
        JumpIfWanted();
        if (GlidingManager.instance.OrNull() is { IsGlidingEnabled: true })
            UpdateGlideState();
        else
            ChangeGlidingState(EGlideState.None);
        AddWalk();
        AddFall();
        // The movement of this frame is dropped here, but speed and vertical velocity have already
        // been updated.
        if (SanctuaryController.instance.OrNull() is { hasInitialized: false } || Respawn.IsActive)
            return;
        if (MoverCharController.Exists())
            MoverCharController.Move(_moverMovementVector);
        Respawn.KeepPoint(IsGrounded && Ground.IsGrounded);
    }

    /// <summary>On touch screens, the creature runs after the stick has been pushed all the way for a moment.</summary>
    private void RunWhileStickIsPushed()
    {
        // Dropping to 0.95 or below even briefly cancels the wait, so the full delay starts over.
        // It also ends running that a double press has switched on.
        if (MoverInputVector.Length() <= MobileRunThreshold)
        {
            _mobileRunWaiter?.Cancel();
            _mobileRunWaiter = null;
            _runByDefault = false;
        }
        else if (!_runByDefault)
            _mobileRunWaiter ??= WaitController.DoAfterWait(MobileRunDelay, static () => _runByDefault = true);
    }

    private void JumpIfWanted()
    {
        // The check for upward velocity prevents a second jump while the ground is still reported
        // just after takeoff.
        if (!Ground.IsGrounded || _moverCurrentVerticalVelocity > 0 || !MoverInputJump || Respawn.IsActive
            || UI_Window_Chat.isChatting || UI_Window_Dialog.IsInstantiatedAndOpen)
            return;
        _manuallyTriggerJump = false;
        // Replaces the velocity instead of adding to it, since falling builds up on the ground too
        // and would weaken the jump.
        _moverCurrentVerticalVelocity = _moverJumpForce;
        AnimationStartJump(true);
    }

    /// <summary>Adds the movement along the ground, or through the air, to this frame's movement.</summary>
    private void AddWalk()
    {
        var ahead = RotateTransform.Forward * _moverCurrentSpeed * _deltaTime;
        if (Ground.IsGrounded)
        {
            _moverMovementVector += ahead;
            return;
        }
        // Each frame in the air starts with full gravity, so the gentler values below last only as
        // long as their conditions.
        _moverGravity = MaxFallSpeed;
        if (GlidingManager.instance.OrNull() is not { IsGlidingEnabled: true } gliding || GlideState != EGlideState.Gliding)
        {
            _moverMovementVector += ahead;
            return;
        }
        // In an updraft, zero gravity and velocity keep the height. Otherwise a rising creature
        // keeps full gravity until its peak. With a gliding gravity of 2, a fall at 15 is cut to 2
        // at once, because AddFall limits it.
        if (gliding.IsInUpdraft && gliding.passedServerValidation)
            _moverGravity = _moverCurrentVerticalVelocity = 0;
        else if (_moverCurrentVerticalVelocity <= 0)
            _moverGravity = gliding._glidingGravityAmount;
        // Gliding follows the input directly, not the facing, which turns slowly. Without input
        // there is no horizontal movement, even if speed is left.
        var input = MoverInputVector;
        _moverMovementVector += Vector3.Transform(new Vector3(input.X, 0, input.Y), CameraYaw) * _moverCurrentSpeed * _deltaTime;
    }

    /// <summary>Adds falling to this frame's movement. Also on the ground, since this keeps the creature down on stairs and slopes.</summary>
    private void AddFall()
    {
        // Moves first and updates the velocity afterwards, so the first frame of a jump has its
        // full force.
        _moverMovementVector += Vector3.UnitY * _moverCurrentVerticalVelocity * _deltaTime;
        _moverCurrentVerticalVelocity = MathF.Max(-_moverGravity, _moverCurrentVerticalVelocity - _moverGravity * _deltaTime);
    }

    /// <summary>The horizontal direction of the camera.</summary>
    private static Quaternion CameraYaw => PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is { } camera
        ? Rotations.FromAngles(0, camera.Transform.Angles.Y - TamselCamera.OwnTurn, 0)
        : Quaternion.Identity;

    protected virtual void MUpdateMoverLocalCharacterController_SimplifiedMode() => MUpdateMoverLocalCharacterController_StandardMode();

    protected void MUpdateMoverLocalCharacterController_StandardMode()
    {
        bool simplified = ControlMode == ControlSetting.Simplified && !TamselCamera.MouseOrbitingActive;
        var input = MoverInputVector;
        // Only shortens: a diagonal of (1, 1) would be 1.41 times too fast, while a half push
        // stays half.
        if (input.LengthSquared() > 1)
            input = input.Normalized();
        // Purely sideways input stops the creature at once, without the usual deceleration.
        if (simplified && input.Y == 0)
            _moverDesiredSpeed = _moverCurrentSpeed = 0;
        // From a standstill, only the forward or backward part counts: (0.9, 0.1) gives a push of
        // 0.1. Once moving, the whole length does.
        float push = simplified && _moverCurrentSpeed <= 0.01f ? MathF.Abs(input.Y) : input.Length();
        _moverDesiredSpeed = push * MoverMaxSpeed;
        _moverCurrentSpeed = Maths.MoveTowards(_moverCurrentSpeed, _moverDesiredSpeed,
            (MoverHasInputVector ? _moverGroundAcceleration : _moverGroundDeceleration) * _deltaTime);

        var way = new Vector3(simplified && input.Y == 0 ? 0 : input.X, 0, input.Y);
        if (way != Vector3.Zero)
        {
            var target = Rotations.Look(Vector3.Transform(way, CameraYaw));
            _moverTargetRotation = GlideState == EGlideState.None || GlidingManager.instance.OrNull() is not { } gliding
                ? target
                : Rotations.Slerp(_moverTargetRotation, target, gliding._glideTurnSpeed);
        }
        if (MoverHasInputVector)
            FaceTargetRotation();
        // Runs without input too, so that the body finishes its turn after the stick is released.
        var body = OffsetTransform.Transform;
        body.Angles = body.Angles with
        {
            Y = Maths.SmoothDampAngle(body.Angles.Y, transform.Angles.Y, ref _moverCurrentOffsetRotationSmoothDampVelocity, FacingTime, _deltaTime),
        };
    }

    /// <summary>Turns the creature at once. Its visible body keeps its direction and follows smoothly.</summary>
    private void FaceTargetRotation()
    {
        var body = OffsetTransform.Transform;
        if (GlideState != EGlideState.None)
            RollIntoTurn(body);
        else
        {
            _moverRoll = 0;
            BodyTransform.Transform.LocalPosition = Vector3.Zero;
            BodyTransform.Transform.LocalRotation = Quaternion.Identity;
        }
        // Read before the turn and written back after it, because turning the creature would
        // otherwise take the visible body along.
        var seen = body.Rotation;
        transform.Rotation = _moverTargetRotation;
        body.Rotation = seen;
    }

    /// <summary>
    /// Must run before the creature turns, since the roll comes from the angle still missing. A
    /// turn of 30 degrees with an amount of 0.5 and a maximum of 10 gives -15, limited to -10,
    /// approached at 90 degrees per second.
    /// </summary>
    private void RollIntoTurn(Transform body)
    {
        if (GlidingManager.instance.OrNull() is not { } gliding)
            return;
        float most = gliding._glidingMaxRollAngle;
        float turn = Maths.DeltaAngle(transform.Angles.Y, Rotations.ToAngles(_moverTargetRotation).Y);
        float target = Math.Clamp(-turn * gliding._glidingRollAmount, -most, most);
        float roll = Maths.MoveTowards(_moverRoll, target, RollSpeed * _deltaTime);
        var around = CameraLookBody.OrNull() ?? BodyTransform.Transform;
        // Turning around a point also shifts the body's position, which is why FaceTargetRotation
        // resets both position and rotation after gliding.
        BodyTransform.Transform.TurnAround(around.Position, body.Forward, roll - _moverRoll);
        _moverRoll = roll;
    }
}
