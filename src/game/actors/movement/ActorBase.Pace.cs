using ControlSetting = GameSettingsManager.ControlSetting;

// What the animators hear of the movement, and what the player's own creature does when it has nothing to do.
public partial class ActorBase
{
    private const string Speed = "Speed", DirectionX = "DirectionX";
    private const float IdleBreakSeconds = 30;

    [Authored] protected bool _useIdleBreaks = true;
    [Authored] protected float _moverMaxTurnAngle = 2.5f;

    /// <summary>Whoever is moved by something other than its controller is measured by the way that it makes.</summary>
    [Authored] protected bool _moverEnableTransformVelocityAnimation = true;

    private float _moverAnimationSpeedPercent;
    private float _moverTurnBlend, _moverLastTurnAngle;
    private float _moverIdleTimer;

    /// <summary>Units a second.</summary>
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
            BreakIdle();
        float yaw = transform.Angles.Y;
        Turn(Maths.DeltaAngle(yaw, Rotations.ToAngles(_moverLastRotation).Y));
        Walk(way);
        MUpdateMoverStride();
    }

    private void BreakIdle()
    {
        if (!_useIdleBreaks || !Maths.Near(MoverVelocityMagnitude, 0) || ControlMode == ControlSetting.FirstPerson || _nextActionType != ActorActionType.None
            || AnimationInAction || AnimationInFalling || AnimationInJumping || AnimationInSwimming || AnimationInGliding)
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

    /// <param name="angle">From where it faces to where it faced before.</param>
    private void Turn(float angle)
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

    private void Walk(Vector3 way)
    {
        float target = MoverVelocityMagnitude / MoverMaxSpeed * (Vector3.Dot(way, transform.Forward) < 0 ? -1 : 1);
        // The keys are the player's: they say nothing about how other creatures go.
        bool runs = IsLocal && RunInput;
        _moverAnimationSpeedPercent = Maths.MoveTowards(_moverAnimationSpeedPercent, runs ? target * 2 : target, 5 * _deltaTime);
        if (IsLocal && WalkInput && !runs)
            _moverAnimationSpeedPercent *= 0.75f;
        if (MathF.Abs(_moverAnimationSpeedPercent) < 0.01f)
            _moverAnimationSpeedPercent = 0;
        foreach (var animator in Animators)
        {
            if (FastHasParameter(Speed))
                animator.SetFloat(Speed, _moverAnimationSpeedPercent);
            if (FastHasParameter(DirectionX))
                animator.SetFloat(DirectionX, -_moverTurnBlend);
        }
    }
}
