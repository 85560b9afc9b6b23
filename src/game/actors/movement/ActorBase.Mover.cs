// How a creature moves, whatever moves it.
public partial class ActorBase
{
    [Authored] protected ActorMoverNavType _moverNavType = ActorMoverNavType.StandardPathFind;

    /// <summary>Units a second; a level may change them for its players.</summary>
    [Authored] protected float _moverMaxSpeed = 9, _moverMaxSpeedRunning = 20;
    [Authored] protected float _moverGravity = 20, _moverJumpForce = 10;

    /// <summary>Lies on the ground wherever it walks, and tilts with it.</summary>
    [Authored] protected bool _moverStickToGround;

    private CharacterController? _moverCharController;
    private bool _moverCharControllerChecked;
    private Quaternion _moverLastRotation = Quaternion.Identity;

    /// <summary>At the end of the last whole update; none after a teleport.</summary>
    private Vector3? _moverLastPosition;

    /// <summary>Keeps still until it stands where it comes back to life.</summary>
    private bool _isRespawning;

    public ActorMoverNavType MoverNavType
    {
        get => _moverNavType;
        set => _moverNavType = value;
    }

    public ActorMoverState MoverState { get; set; } = ActorMoverState.MoveInWorld;

    /// <summary>It leaves the level, by whatever way.</summary>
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

    // --- Life ---------------------------------------------------------------------------------------------------

    /// <summary>The look is built.</summary>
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

    /// <summary>It stands somewhere else, or is about to be built anew.</summary>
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

    // --- Each frame ---------------------------------------------------------------------------------------------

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

    /// <summary>The creature of another player does what its player did there.</summary>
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

    // --- What the server hears next -----------------------------------------------------------------------------

    public WorldObjectMoverNodeType MoverLastGoodNodeType { get; private set; } = WorldObjectMoverNodeType.Move;
    public ActorActionType MoverLastGoodActionType { get; private set; }

    /// <summary>At the last message; none before the first.</summary>
    protected Quaternion? MoverLastGoodRotation { get; private set; }

    /// <summary>Goes out with the next message about the player's own creature. Those of others have nothing to say.</summary>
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

    // --- For others to call -------------------------------------------------------------------------------------

    /// <summary>From -1 to 1, without the small movements around the middle.</summary>
    /// <param name="doRamp">Small values become smaller still.</param>
    public static float MapClampAndRamp(float value, bool doRamp)
    {
        float size = Maths.Clamp01(Maths.Map(MathF.Abs(value), 0.1f, 0.9f, 0, 1));
        return MathF.Sign(value) * (doRamp ? size * size : size);
    }

    /// <summary>The camera is no longer turned by the mouse.</summary>
    public void MoverFinishMouseOrbit() { }

    public void NavigateToPos(Vector3 position, Quaternion rotation) { }
}
