// The movement of a creature, whether a player, the server or a path controls it.
public partial class ActorBase
{
    [Authored] protected ActorMoverNavType _moverNavType = ActorMoverNavType.StandardPathFind;

    /// <summary>In units per second. Levels can change the speed of players.</summary>
    [Authored] protected float _moverMaxSpeed = 9, _moverMaxSpeedRunning = 20;
    [Authored] protected float _moverGravity = 20, _moverJumpForce = 10;

    /// <summary>Whether the creature always stays on the ground and tilts along slopes.</summary>
    [Authored] protected bool _moverStickToGround;

    private CharacterController? _moverCharController;
    private bool _moverCharControllerChecked;
    private Quaternion _moverLastRotation = Quaternion.Identity;

    /// <summary>The position after the last complete update. Null after a teleport.</summary>
    private Vector3? _moverLastPosition;

    /// <summary>True while the creature returns to firm ground. It doesn't move until it has arrived.</summary>
    private bool _isRespawning;

    public ActorMoverNavType MoverNavType
    {
        get => _moverNavType;
        set => _moverNavType = value;
    }

    public ActorMoverState MoverState { get; set; } = ActorMoverState.MoveInWorld;

    /// <summary>Marks that the creature is leaving the level, for example through a gate.</summary>
    public void ExitLevelWithPos(Vector3 position) => MoverState = ActorMoverState.WorldExitTransition;

    public bool SetStickToGround { set => _moverStickToGround = value; }
    public float MoverGravity => _moverGravity;
    public float MoverJumpForce => _moverJumpForce;
    public Vector3 MoverMoveInputVector { get; set; }
    public bool MoverDontAllowMovement => _isRespawning;

    public CharacterController? MoverCharController
    {
        get
        {
            if (!_moverCharControllerChecked)
                (_moverCharControllerChecked, _moverCharController) = (true, Get<CharacterController>());
            return _moverCharController.OrNull();
        }
    }

    /// <summary>Resets the movement after the creature has been built.</summary>
    public void BuildMover()
    {
        _moverWaterSwimming = _moverWaterLastSwimming = false;
        _moverLastPosition = null;
        _moverLastIsGrounded = null;
        _glideState = EGlideState.None;
        SetGlideWingTraceEnabled(false);
        _moverWaterLineNode = null;
        _moverWaterLineNodeChecked = false;
        var swimLine = transform.FindChildByName("Swim_Line");
        _moverSwimLineHeight = swimLine.Exists() ? swimLine.Position.Y - transform.Position.Y : -1;
    }

    /// <summary>Resets the movement after a teleport, and before a new build.</summary>
    public void MoverReset()
    {
        _moverLastPosition = transform.Position;
        _moverLastRotation = transform.Rotation;
        MoverMoveInputVector = Vector3.Zero;
        OffsetTransformYOffset = 0;
        SetGlideWingTraceEnabled(false);
        ResetStride();
    }

    public override void Teleport(Vector3 inPosition, Quaternion inRotation)
    {
        base.Teleport(inPosition, inRotation);
        MoverReset();
    }

    public void MUpdateMover()
    {
        _moverLastRotation = transform.Rotation;
        if (_moverNavType is ActorMoverNavType.StandardPathFind or ActorMoverNavType.NetworkQueue)
            MUpdateMoverNodeQueue();
        else if (_moverNavType == ActorMoverNavType.LocalCharacterController && IsLocal)
            MUpdateMoverLocalCharacterController();
        if (!IsLocal && !IsVisibleToAnyCamera)
        {
            ForgetStride();
            return;
        }
        MUpdateMoverIsGrounded();
        MUpdateMoverAlignToGround();
        MUpdateMoverWater();
        MUpdateMoverAnimation();
        MUpdateMoverAudio();
        _moverLastPosition = transform.Position;
    }

    /// <summary>Repeats an action of another player with that player's creature.</summary>
    protected override void HandleNodeType(WorldObjectMoverNode node)
    {
        if (IsLocal || node.nodeType != WorldObjectMoverNodeType.Action)
            return;
        switch (node.actionType)
        {
            case ActorActionType.None:
                BreakLoop();
                break;
            case ActorActionType.Jump_Loop:
                AnimationStartJump(false);
                break;
            case ActorActionType.Fall_Loop:
                AnimationStartFall(false);
                break;
            case ActorActionType.Glide_Loop:
                AnimationStartGlide(false);
                break;
            case ActorActionType.Swim:
                AnimationBoolSwim(true, false);
                break;
            default:
                SetAction(node.actionType);
                break;
        }
    }

    public WorldObjectMoverNodeType MoverLastGoodNodeType { get; private set; } = WorldObjectMoverNodeType.Move;
    public ActorActionType MoverLastGoodActionType { get; private set; }

    /// <summary>The rotation in the last message to the server. Null before the first message.</summary>
    protected Quaternion? MoverLastGoodRotation { get; private set; }

    /// <summary>Sets what the next message to the server says. Does nothing for creatures of others.</summary>
    public void MoverSetNodeTypeAndDetails(WorldObjectMoverNodeType nodeType, ActorActionType actionType)
    {
        if (IsLocal && ReferenceEquals(Avatar_Local.instance, this))
            (MoverLastGoodNodeType, MoverLastGoodActionType) = (nodeType, actionType);
    }

    protected void MoverResetNodeAndPositionData()
    {
        MoverLastGoodRotation = transform.Rotation;
        (MoverLastGoodNodeType, MoverLastGoodActionType) = _glideState == EGlideState.Gliding && !_isRespawning
            ? (WorldObjectMoverNodeType.Action, ActorActionType.Glide_Loop)
            : (WorldObjectMoverNodeType.Move, ActorActionType.None);
    }

    /// <summary>Maps the value of a gamepad axis to -1 to 1, with a dead zone in the middle. Nothing uses it yet.</summary>
    /// <param name="value">The value of the axis.</param>
    /// <param name="doRamp">Makes small values even smaller.</param>
    public static float MapClampAndRamp(float value, bool doRamp)
    {
        float size = Maths.Clamp01(Maths.Map(MathF.Abs(value), 0.1f, 0.9f, 0, 1));
        return MathF.Sign(value) * (doRamp ? size * size : size);
    }

    /// <summary>Called when the mouse stops turning the camera. Creatures don't react to that.</summary>
    public void MoverFinishMouseOrbit() { }

    /// <summary>Does nothing: no creature finds its own way yet.</summary>
    public void NavigateToPos(Vector3 position, Quaternion rotation) { }
}
