using ControlSetting = GameSettingsManager.ControlSetting;

// Tells the animators how the creature moves, and lets the player's creature play something when it stands around.
public partial class ActorBase
{
    private const string SpeedParameter = "Speed", DirectionParameter = "DirectionX";
    private const float IdleBreakSeconds = 30;

    [Authored] protected bool _useIdleBreaks = true;
    [Authored] protected float _moverMaxTurnAngle = 2.5f;

    /// <summary>
    /// Whether to calculate the speed from the distance that the creature covers, if nothing else sets the speed.
    /// </summary>
    [Authored] protected bool _moverEnableTransformVelocityAnimation = true;

    private float _moverAnimationSpeedPercent;
    private float _moverTurnBlend, _moverLastTurnAngle;
    private float _moverIdleTimer;

    /// <summary>The speed in units per second.</summary>
    public float MoverVelocityMagnitude { get; set; }

    public bool UseIdleBreaks
    {
        get => _useIdleBreaks;
        set => _useIdleBreaks = value;
    }

    private void MUpdateMoverAnimation()
    {
        var way = transform.Position - (_moverLastPosition ?? transform.Position);
        MoverVelocityMagnitude = _moverEnableTransformVelocityAnimation && _moverCurrentSpeed == 0 && _deltaTime > 0
            ? way.Length() / _deltaTime
            : MathF.Abs(_moverCurrentSpeed);
        if (IsLocal)
            PlayIdleBreak();
        float yaw = transform.Angles.Y;
        SetTurnAnimation(Maths.DeltaAngle(yaw, Rotations.ToAngles(_moverLastRotation).Y));
        SetWalkAnimation(way);
        Stride.Update(Ground, NavVelocity);
    }

    /// <summary>Plays a short animation after the creature has stood still for a while.</summary>
    private void PlayIdleBreak()
    {
        bool isStanding = Maths.Near(MoverVelocityMagnitude, 0) && ControlMode != ControlSetting.FirstPerson;
        bool isBusy = _nextActionType != ActorActionType.None || AnimationInAction || AnimationInFalling || AnimationInJumping
            || AnimationInSwimming || AnimationInGliding;
        if (!_useIdleBreaks || !isStanding || isBusy)
        {
            _moverIdleTimer = 0;
            return;
        }
        _moverIdleTimer += _deltaTime;
        if (_moverIdleTimer < IdleBreakSeconds)
            return;
        _moverIdleTimer = 0;
        float chance = Rng.Value;
        var choice = chance <= 0.45f ? ActorActionType.IdleBreak01 : chance <= 0.9f ? ActorActionType.IdleBreak02 : ActorActionType.IdleBreak03;
        MoverSetNodeTypeAndDetails(WorldObjectMoverNodeType.Action, choice);
        SetAction(choice);
    }

    /// <param name="angle">The angle from the current direction back to the one in the last frame.</param>
    private void SetTurnAnimation(float angle)
    {
        float target = _moverAnimationSpeedPercent >= 0 ? Math.Clamp(angle / _moverMaxTurnAngle, -1, 1) : 0;
        _moverTurnBlend = Maths.MoveTowards(_moverTurnBlend, target, _moverMaxTurnAngle * _deltaTime);
        if (angle < 0 != _moverLastTurnAngle < 0)
        {
            foreach (var animator in Animators)
                animator.SetTrigger("ResetTurnAdditive");
        }
        _moverLastTurnAngle = angle;
    }

    private void SetWalkAnimation(Vector3 way)
    {
        float target = MoverVelocityMagnitude / MoverMaxSpeed * (Vector3.Dot(way, transform.Forward) < 0 ? -1 : 1);
        // Only the player's own creature runs when the run key is pressed.
        bool runs = IsLocal && RunInput;
        _moverAnimationSpeedPercent = Maths.MoveTowards(_moverAnimationSpeedPercent, runs ? target * 2 : target, 5 * _deltaTime);
        if (IsLocal && WalkInput && !runs)
            _moverAnimationSpeedPercent *= 0.75f;
        if (MathF.Abs(_moverAnimationSpeedPercent) < 0.01f)
            _moverAnimationSpeedPercent = 0;
        foreach (var animator in Animators)
        {
            if (FastHasParameter(SpeedParameter))
                animator.SetFloat(SpeedParameter, _moverAnimationSpeedPercent);
            if (FastHasParameter(DirectionParameter))
                animator.SetFloat(DirectionParameter, -_moverTurnBlend);
        }
    }
}
