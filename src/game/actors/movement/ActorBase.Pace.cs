// Tells the animators how the creature moves.
public partial class ActorBase
{
    internal const string SpeedParameter = "Speed";
    private const string DirectionParameter = "DirectionX";

    [Authored] protected bool _useIdleBreaks = true;
    [Authored] protected float _moverMaxTurnAngle = 2.5f;

    /// <summary>
    /// Whether to calculate the speed from the distance that the creature covers, if nothing else sets the speed.
    /// </summary>
    [Authored] protected bool _moverEnableTransformVelocityAnimation = true;

    private float _moverAnimationSpeedPercent;
    private float _moverTurnBlend, _moverLastTurnAngle;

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
        MoverVelocityMagnitude = _moverEnableTransformVelocityAnimation && SteeredSpeed == 0 && _deltaTime > 0
            ? way.Length() / _deltaTime
            : MathF.Abs(SteeredSpeed);
        PlayIdleBreak();
        float yaw = transform.Angles.Y;
        SetTurnAnimation(Maths.DeltaAngle(yaw, Rotations.ToAngles(_moverLastRotation).Y));
        SetWalkAnimation(way);
        Stride.Update(Ground, NavVelocity, NavStop);
    }

    /// <summary>The speed that the player has chosen. Zero for creatures that nobody steers.</summary>
    protected virtual float SteeredSpeed => 0;

    /// <summary>Whether the player lets the creature run, or walk slowly.</summary>
    protected virtual (bool Runs, bool Walks) Gait => default;

    /// <summary>Lets the player's own creature do something when it stands around.</summary>
    protected virtual void PlayIdleBreak() { }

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
        var (runs, walks) = Gait;
        _moverAnimationSpeedPercent = Maths.MoveTowards(_moverAnimationSpeedPercent, runs ? target * 2 : target, 5 * _deltaTime);
        if (walks && !runs)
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
