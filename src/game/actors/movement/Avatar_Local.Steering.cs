// Moves and turns the creature with the player's keys, mouse or gamepad.
public partial class Avatar_Local
{
    private const float IdleBreakSeconds = 30;

    private PlayerSteering? _steering;
    private float _idleTimer;

    /// <summary>Created late, because it needs the values from the template.</summary>
    private PlayerSteering Steering => _steering ??= new PlayerSteering(this);

    public static bool RunInput => PlayerSteering.Runs;
    public static bool WalkInput => PlayerSteering.Walks;
    public override float MoverCurrentVerticalVelocity => Steering.FallSpeed;

    /// <summary>Throws the creature up, for example from something springy.</summary>
    public void Bounce(float speed) => Steering.Bounce(speed);

    protected override float SteeredSpeed => Steering.Speed;
    protected override (bool Runs, bool Walks) Gait => (PlayerSteering.Runs, PlayerSteering.Walks);

    public override float MoverMaxSpeed
    {
        get
        {
            float factor = LevelSpeedFactor * Ground.SpeedFactor;
            if (GlideState != EGlideState.None)
                factor *= GlidingManager.instance.OrFail()._maxSpeedMultiplier;
            if (RunInput || GlideState == EGlideState.Gliding)
                return _moverMaxSpeedRunning * factor;
            return _moverMaxSpeed * factor * (WalkInput ? 0.5f : 1);
        }
    }

    protected override void MUpdateMoverLocalCharacterController() => Steering.Update();

    /// <summary>Lets the creature jump as soon as it can.</summary>
    public void ManuallyTriggerJump() => Steering.Jump();

    /// <summary>Turns the creature towards a place, for example to somebody who talks to it.</summary>
    public void Face(Vector3 place) => Steering.Face(place);

    /// <inheritdoc cref="PlayerSteering.FaceToTalk"/>
    public void FaceToTalk(Vector3 other) => Steering.FaceToTalk(other);

    /// <summary>Plays a short animation after the creature has stood still for a while.</summary>
    protected override void PlayIdleBreak()
    {
        bool isStanding = Maths.Near(MoverVelocityMagnitude, 0) && PlayerSteering.ControlMode != GameSettingsManager.ControlSetting.FirstPerson;
        bool isBusy = _nextActionType != ActorActionType.None || AnimationInAction || AnimationEntersAction
            || AnimationInFalling || AnimationInJumping || AnimationInSwimming || AnimationInGliding;
        if (!_useIdleBreaks || !isStanding || isBusy)
        {
            _idleTimer = 0;
            return;
        }
        _idleTimer += _deltaTime;
        if (_idleTimer < IdleBreakSeconds)
            return;
        _idleTimer = 0;
        float chance = Rng.Value;
        var choice = chance <= 0.45f ? ActorActionType.IdleBreak01 : chance <= 0.9f ? ActorActionType.IdleBreak02 : ActorActionType.IdleBreak03;
        MoverSetNodeTypeAndDetails(WorldObjectMoverNodeType.Action, choice);
        SetAction(choice);
    }
}
