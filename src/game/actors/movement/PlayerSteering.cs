using ControlSetting = GameSettingsManager.ControlSetting;
using Kx.Waiters;

/// <summary>Moves the player's own creature by the player's input.</summary>
internal sealed class PlayerSteering(Avatar_Local avatar)
{
    /// <summary>How fast the creature gains and loses speed, in metres per second squared.</summary>
    private const float Acceleration = 30, Deceleration = 20;

    private const float MaxFallSpeed = 20;

    /// <summary>Lands are made for the jumps of machines with frames of this length.</summary>
    private const float UsualFrame = 1 / 60f;

    private const float FacingTime = 0.1f;
    private const float MobileRunThreshold = 0.95f, MobileRunDelay = 1.5f;
    private const float RollSpeed = 90;

    /// <summary>How near creatures stand to each other while they talk. Nearer, one would stand inside the other.</summary>
    private const float TalkDistance = 1.4f;

    private const float StepSpeed = 2.5f, LongestStep = 0.6f;

    /// <summary>Creatures that step back can't cross what is higher than this, such as the edge of a terrace.</summary>
    private const float StepHeight = 0.25f;

    /// <summary>Where a creature that steps back looks for room, in degrees from the way straight back.</summary>
    private static readonly float[] _stepSides = [0, 50, -50, 100, -100];

    /// <summary>If true, the creature runs unless the run key is held. Static, so that the player's next creature keeps the setting.</summary>
    [CoreResetTarget] private static bool _runByDefault;

    private readonly GlideKeys _glideKeys = new(avatar);
    private float _gravity = avatar.MoverGravity;
    private float _facingVelocity, _roll;
    private Vector3 _movement;
    private Quaternion _targetRotation = Quaternion.Identity;
    private bool _jumpsByItself;

    /// <summary>Players who hold the jump key jump again and again, unless that press has closed a window or ended a talk before.</summary>
    private bool _holdsJump;

    private Vector3 _stepsFrom, _stepWay;
    private float _stepLeft;
    private Transform? _rotateTransform;
    private Waiter? _mobileRunWaiter;

    /// <summary>True while the creature has nothing to stand on, because the place is still being built. The place sets it.</summary>
    [field: CoreResetTarget] internal static bool WaitsForGround { get; set; }

    /// <summary>The horizontal speed of the creature.</summary>
    internal float Speed { get; private set; }

    /// <summary>The vertical speed. It is negative while the creature falls.</summary>
    internal float FallSpeed { get; private set; }

    /// <summary>Throws the creature up.</summary>
    internal void Bounce(float speed) => FallSpeed = speed;

    private Vector2 Input => avatar.Respawn.IsActive ? Vector2.Zero : TamselInputManager.instance.OrFail().GetMoveVector();
    private bool HasInput => Input.LengthSquared() > 1e-6f;

    internal static bool Runs => IsHeld(InputMapConsts.ToggleRunByDefault) != _runByDefault;
    internal static bool Walks => IsHeld(InputMapConsts.Walk);
    internal static ControlSetting ControlMode => GameSettingsManager.instance.OrNull()?.ControlMode ?? ControlSetting.Standard;

    private static bool IsHeld(int action) => ActionInput.IsReady && TamselInputManager.InputPlayer.IsHeld(action);

    /// <summary>Makes the creature jump without the jump key, as soon as it stands on the ground.</summary>
    internal void Jump() => _jumpsByItself = true;

    /// <summary>Points in the direction in which the creature moves. The visible body turns there a little later.</summary>
    private Transform RotateTransform => _rotateTransform.Exists()
        ? _rotateTransform
        : _rotateTransform = new SceneObject("PlayerRotateTransform", avatar.SceneObject).Transform;

    internal void Update()
    {
        _movement = Vector3.Zero;
        if (ActionInput.IsReady && TamselInputManager.InputPlayer.WasDoublePressed(InputMapConsts.ToggleRunByDefault))
            _runByDefault = !_runByDefault;
        // On slow frames, the jump key can be pressed and let go before the game looks at it.
        _holdsJump = ActionInput.IsReady && TamselInputManager.InputPlayer.WasPressed(InputMapConsts.Jump)
            || _holdsJump && IsHeld(InputMapConsts.Jump);
        if (CorePlatformManager.IsMobilePlatform())
            RunWhileStickIsPushed();
        Steer();
        JumpIfWanted();
        if (GlidingManager.instance.OrFail().IsGlidingEnabled)
            _glideKeys.Update();
        else
            avatar.ChangeGlidingState(ActorBase.EGlideState.None);
        AddWalk();
        AddStepBack();
        AddFall();
        if (WaitsForGround || avatar.Respawn.IsActive)
            return;
        if (avatar.MoverCharController.Exists())
            avatar.MoverCharController.Move(_movement);
        avatar.Respawn.KeepPoint(avatar.IsGrounded && avatar.Ground.IsGrounded);
    }

    /// <summary>On touch screens, the creature runs after the stick has been pushed all the way for a moment.</summary>
    private void RunWhileStickIsPushed()
    {
        if (Input.Length() <= MobileRunThreshold)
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
        if (!avatar.Ground.IsGrounded || FallSpeed > 0 || !(_jumpsByItself || _holdsJump) || avatar.Respawn.IsActive
            || UI_Window_Chat.isChatting || UI_Window_Dialog.IsInstantiatedAndOpen)
            return;
        _jumpsByItself = false;
        FallSpeed = avatar.MoverJumpForce;
        avatar.AnimationStartJump(true);
    }

    /// <summary>Adds the movement along the ground, or through the air, to this frame's movement.</summary>
    private void AddWalk()
    {
        var ahead = RotateTransform.Forward * Speed * Clock.DeltaTime;
        if (avatar.Ground.IsGrounded)
        {
            _movement += ahead;
            return;
        }
        _gravity = MaxFallSpeed;
        var gliding = GlidingManager.instance.OrFail();
        if (!gliding.IsGlidingEnabled || avatar.GlideState != ActorBase.EGlideState.Gliding)
        {
            _movement += ahead;
            return;
        }
        if (gliding.IsInUpdraft && gliding.passedServerValidation)
            _gravity = FallSpeed = 0;
        else if (FallSpeed <= 0)
            _gravity = gliding._glidingGravityAmount;
        var input = Input;
        _movement += Vector3.Transform(new Vector3(input.X, 0, input.Y), CameraYaw) * Speed * Clock.DeltaTime;
    }

    private void AddStepBack()
    {
        if (_stepLeft <= 0)
            return;
        _stepLeft -= Clock.DeltaTime;
        float missing = TalkDistance - ((avatar.Transform.Position - _stepsFrom) with { Y = 0 }).Length();
        if (missing <= 0 || avatar.AnimationInAction)
        {
            _stepLeft = 0;
            return;
        }
        _movement += _stepWay * MathF.Min(missing, StepSpeed * Clock.DeltaTime);
        Face(_stepsFrom);
    }

    /// <summary>Adds gravity to this frame's movement, even on the ground. Otherwise the creature would lift off on stairs and slopes.</summary>
    private void AddFall()
    {
        float before = FallSpeed, seconds = Clock.DeltaTime;
        FallSpeed = MathF.Max(-_gravity, FallSpeed - _gravity * seconds);
        // The mean of both speeds makes all jumps equally high, and the rest makes them as high as with the usual frames.
        float way = (before + FallSpeed) / 2 * seconds, rest = (before - FallSpeed) / 2 * UsualFrame;
        _movement += Vector3.UnitY * (way + rest);
    }

    /// <summary>
    /// Converts the player's input into a direction in the world: "forward" is where the camera looks. Ignores the turns that the camera
    /// makes by itself, see <see cref="TamselCamera.OwnTurn"/>.
    /// </summary>
    internal static Quaternion CameraYaw => PlayerCamera.instance.OrFail().CachedCamera.OrNull() is { } camera
        ? Rotations.FromAngles(0, camera.Transform.Angles.Y - TamselCamera.OwnTurn, 0)
        : Quaternion.Identity;

    /// <summary>Turns and accelerates the creature as the player steers.</summary>
    private void Steer()
    {
        bool simplified = ControlMode == ControlSetting.Simplified && !TamselCamera.MouseOrbitingActive;
        var input = simplified ? TamselCamera.Simplify(Input) : Input;
        if (input.LengthSquared() > 1)
            input = input.Normalized();
        if (simplified && input.Y == 0)
            Speed = 0;
        float push = simplified && Speed <= 0.01f ? MathF.Abs(input.Y) : input.Length();
        Speed = Maths.MoveTowards(Speed, push * avatar.MoverMaxSpeed, (HasInput ? Acceleration : Deceleration) * Clock.DeltaTime);

        // With simplified controls, the keys for left and right alone turn the creature with the camera.
        var way = simplified && input.Y == 0 ? Vector3.UnitZ : new Vector3(input.X, 0, input.Y);
        if (HasInput)
        {
            var target = Rotations.Look(Vector3.Transform(way, CameraYaw));
            _targetRotation = avatar.GlideState == ActorBase.EGlideState.None ? target : Rotations.Slerp(
                _targetRotation, target, 1 - MathF.Pow(1 - GlidingManager.instance.OrFail()._glideTurnSpeed, Clock.DeltaTime * 60));
            FaceTargetRotation();
        }
        // Creatures that have just landed may still be tilted from their last curve in the air.
        else if (_roll != 0 && avatar.GlideState == ActorBase.EGlideState.None)
            StandUpright();
        var body = avatar.OffsetTransform.Transform;
        body.Angles = body.Angles with
        {
            Y = Maths.SmoothDampAngle(body.Angles.Y, avatar.Transform.Angles.Y, ref _facingVelocity, FacingTime, Clock.DeltaTime),
        };
    }

    /// <summary>Turns the creature towards a place.</summary>
    internal void Face(Vector3 place)
    {
        var way = (place - avatar.Transform.Position) with { Y = 0 };
        if (way.LengthSquared() < 0.01f)
            return;
        _targetRotation = Rotations.Look(way);
        FaceTargetRotation();
    }

    /// <summary>Turns the creature towards somebody it talks to. If it stands too near, it steps back, as far as there is room.</summary>
    internal void FaceToTalk(Vector3 other)
    {
        Face(other);
        (_stepsFrom, _stepWay, _stepLeft) = (other, FindStepWay(other), LongestStep);
    }

    private Vector3 FindStepWay(Vector3 other)
    {
        var place = avatar.Transform.Position;
        var way = (place - other) with { Y = 0 };
        var back = way.LengthSquared() < 0.01f ? -avatar.Transform.Forward : way.Normalized();
        foreach (float side in _stepSides)
        {
            var turned = Vector3.Transform(back, Rotations.FromAngles(0, side, 0));
            if (!Physics.Cast(new Ray(place + StepHeight * Vector3.UnitY, turned), out _, TalkDistance, ActorBase.COLLISION_LAYER_MASK,
                TriggerRule.Ignore))
                return turned;
        }
        return back;
    }

    /// <summary>Turns the creature at once. Its visible body keeps its direction and follows smoothly.</summary>
    private void FaceTargetRotation()
    {
        var body = avatar.OffsetTransform.Transform;
        if (avatar.GlideState != ActorBase.EGlideState.None)
            RollIntoTurn(body);
        else
            StandUpright();
        var seen = body.Rotation;
        avatar.Transform.Rotation = _targetRotation;
        body.Rotation = seen;
    }

    /// <summary>Takes back the tilt of a curve in the air.</summary>
    private void StandUpright()
    {
        _roll = 0;
        avatar.BodyTransform.Transform.LocalPosition = Vector3.Zero;
        avatar.BodyTransform.Transform.LocalRotation = Quaternion.Identity;
    }

    private void RollIntoTurn(Transform body)
    {
        var gliding = GlidingManager.instance.OrFail();
        float most = gliding._glidingMaxRollAngle;
        float turn = Maths.DeltaAngle(avatar.Transform.Angles.Y, Rotations.ToAngles(_targetRotation).Y);
        float target = Math.Clamp(-turn * gliding._glidingRollAmount, -most, most);
        float roll = Maths.MoveTowards(_roll, target, RollSpeed * Clock.DeltaTime);
        var around = avatar.CameraLookBody.OrNull() ?? avatar.BodyTransform.Transform;
        avatar.BodyTransform.Transform.TurnAround(around.Position, body.Forward, roll - _roll);
        _roll = roll;
    }
}
