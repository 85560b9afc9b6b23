// The movement of a creature, whether a player, the server or a path controls it. Objects of their own do the single jobs.
public partial class ActorBase
{
    [Authored] protected ActorMoverNavType _moverNavType = ActorMoverNavType.StandardPathFind;

    /// <summary>The highest speeds for walking and running, in metres per second. Levels can change the speed of players.</summary>
    [Authored] protected float _moverMaxSpeed = 9, _moverMaxSpeedRunning = 20;

    /// <summary>Templates can set other values: players jump with the force that <c>Avatar_Local.xml</c> says.</summary>
    [Authored] protected float _moverGravity = 20, _moverJumpForce = 10;

    /// <summary>Whether the creature always stays on the ground and tilts along slopes.</summary>
    [Authored] protected bool _moverStickToGround;

    [Authored] protected float _moverMaxSwimDepth = 100;

    private readonly ActorWater _water;
    private readonly ActorSounds _moveSounds;
    private CharacterController? _moverCharController;
    private bool _moverCharControllerChecked;
    private Quaternion _moverLastRotation = Quaternion.Identity;

    /// <summary>The position after the last complete update. Null after a teleport.</summary>
    private Vector3? _moverLastPosition;

    public ActorBase()
    {
        (Ground, Stride, Respawn) = (new ActorGround(this), new ActorStride(this), new ActorRespawn(this));
        (_skeleton, _refresh) = (new ActorSkeleton(this), new ActorRefresh(this));
        (Species, _bodyParts) = (new ActorSpecies(this), new ActorBodyParts(this));
        (_materials, _clothing) = (new ActorMaterials(this), new ActorClothing(this));
        (_water, _glide, _moveSounds) = (new ActorWater(this), new ActorGlide(this), new ActorSounds(this));
    }

    internal ActorGround Ground { get; }
    internal ActorStride Stride { get; }
    internal ActorRespawn Respawn { get; }

    public ActorMoverNavType MoverNavType
    {
        get => _moverNavType;
        set => _moverNavType = value;
    }

    public ActorMoverState MoverState { get; set; } = ActorMoverState.MoveInWorld;

    /// <summary>Marks that the creature is leaving the level, for example through a gate.</summary>
    public void ExitLevelWithPos(Vector3 position) => MoverState = ActorMoverState.WorldExitTransition;

    public bool SetStickToGround { set => _moverStickToGround = value; }

    /// <summary>The highest walking speed in this level, in metres per second.</summary>
    public virtual float MoverMaxSpeed => _moverMaxSpeed * LevelSpeedFactor;

    protected static float LevelSpeedFactor => CoreLevelBase.instance.OrNull() is CoreLevelBaseWorld level ? level.localMoverMaxSpeedMultiplier : 1;

    public float MoverVelocityMaxSpeedPercent => Maths.Clamp01(MoverVelocityMagnitude / MoverMaxSpeed);

    /// <summary>The vertical speed. Negative while the creature falls. Zero for creatures that nobody steers.</summary>
    public virtual float MoverCurrentVerticalVelocity => 0;

    /// <summary>Moves the player's own creature by the player's input. Other creatures don't read any.</summary>
    protected virtual void MUpdateMoverLocalCharacterController() { }

    public float MoverGravity => _moverGravity;
    public float MoverJumpForce => _moverJumpForce;
    public Vector3 MoverMoveInputVector { get; set; }
    public bool MoverDontAllowMovement => Respawn.IsActive;

    public CharacterController? MoverCharController
    {
        get
        {
            if (!_moverCharControllerChecked)
                (_moverCharControllerChecked, _moverCharController) = (true, Get<CharacterController>());
            return _moverCharController.OrNull();
        }
    }

    /// <summary>The layers on which creatures walk, and which stop them.</summary>
    public static int COLLISION_LAYER_MASK => _collisionLayerMask != 0
        ? _collisionLayerMask
        : _collisionLayerMask = Layers.Mask("Default", "PlayerCollision", "PlayerAndCameraCollision");

    private static int _collisionLayerMask;

    /// <summary>Whether the creature is on the ground. Always true for creatures without a character controller.</summary>
    public bool IsGrounded => !MoverCharController.Exists() || MoverCharController.IsGrounded;

    public bool MoverSwimming => _water.IsSwimming;

    /// <summary>True in shallow water, where the feet reach the ground.</summary>
    public bool MoverWading => _water.IsWading;

    /// <summary>The line of the body that is at the surface while the creature swims.</summary>
    public Transform? MoverWaterLineNode => _water.LineNode;

    protected override void OnControllerContact(ControllerContact contact) => Ground.OnContact(contact);

    /// <summary>Resets the movement after the creature has been built.</summary>
    public void BuildMover()
    {
        _moverLastPosition = null;
        Ground.Reset();
        _glide.Reset();
        _water.Reset();
    }

    /// <summary>Resets the movement after a teleport, and before a new build.</summary>
    public void MoverReset()
    {
        _moverLastPosition = null;
        _moverLastRotation = transform.Rotation;
        MoverMoveInputVector = Vector3.Zero;
        OffsetTransformYOffset = 0;
        SetGlideWingTraceEnabled(false);
        Stride.Reset();
    }

    public override void Teleport(Vector3 inPosition, Quaternion inRotation)
    {
        base.Teleport(inPosition, inRotation);
        MoverReset();
        Teleports++;
    }

    /// <summary>How often the creature was teleported. Tells whether a journey has taken it away since an accident.</summary>
    internal int Teleports { get; private set; }

    /// <summary>True while the creature sits on something that moves it, such as a sled. Its feet then ignore the ground.</summary>
    public bool IsCarried { get; set; }

    public void MUpdateMover()
    {
        if (IsCarried)
        {
            Stride.Stop();
            Grounder.OrNull()?.IsStanding = false;
            return;
        }
        _moverLastRotation = transform.Rotation;
        if (_moverNavType is ActorMoverNavType.StandardPathFind or ActorMoverNavType.NetworkQueue)
            MUpdateMoverNodeQueue();
        else if (_moverNavType == ActorMoverNavType.LocalCharacterController)
            MUpdateMoverLocalCharacterController();
        if (!IsLocal && !IsVisibleToAnyCamera)
        {
            Stride.Forget();
            // Its sounds are only updated while somebody sees it. Without this, it would be heard swimming after it has stopped.
            if (NavVelocity == Vector3.Zero)
                _moveSounds.Rest();
            _moverLastPosition = null;
            return;
        }
        Ground.Update();
        if (_moverStickToGround)
            Ground.Align();
        if (_water.Update(Ground.IsGrounded, _moverLastPosition != transform.Position, _moverMaxSwimDepth) is { } height)
            Stride.FloatTowards(height);
        MUpdateMoverAnimation();
        _moveSounds.Update();
        _moverLastPosition = transform.Position;
    }

    public bool IsTransitionDeparting => Respawn.IsDeparting;
    public bool IsTransitionArriving => Respawn.IsArriving;

    /// <summary>
    /// Asks the server to put the creature where it last stood on firm ground. If there is no such place, uses the nearest spawn point.
    /// </summary>
    [NotYetUsed("Creatures that touch something harmful do this by themselves.")]
    public void RequestRespawn() => Respawn.Request();

    /// <summary>Called when the server sends where a player's creature appears again.</summary>
    protected void OnRespawnReceived(WorldObjectRecievedRespawnMessage message) =>
        StartRoutine(ReceivedRespawn(message.position, message.rotation, message.UserUUID == UserManager.Me?.UUID));

    public IEnumerator ReceivedRespawn(Vector3 position, Quaternion rotation, bool isMe) => Respawn.Receive(position, rotation, isMe);
    public IEnumerator RespawnToWorldLocation(string worldMapId) => Respawn.GoToWorldLocation(worldMapId, "respawn");
    public IEnumerator TeleportToWorldLocation(string worldMapId) => Respawn.GoToWorldLocation(worldMapId, "teleport");

    /// <inheritdoc cref="ActorRespawn.Depart"/>
    public IEnumerator TransitionDeparture(bool isMe, bool useFadeOut, string transitionType) => Respawn.Depart(isMe, useFadeOut, transitionType);

    /// <inheritdoc cref="ActorRespawn.Arrive"/>
    public IEnumerator TransitionArrival(bool isMe, bool useFadeIn, string transitionType) => Respawn.Arrive(isMe, useFadeIn, transitionType);

    /// <summary>Repeats an action of another player with that player's creature.</summary>
    protected override void HandleNodeType(WorldObjectMoverNode node)
    {
        // A sitting creature would stand up to sit down again.
        bool goesOn = node.actionType != ActorActionType.None && node.actionType == LoopedAction && !_nextActionBreakLoop;
        if (IsLocal || node.nodeType != WorldObjectMoverNodeType.Action || goesOn)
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

    /// <param name="isSent">Whether the server has heard of the place. Otherwise it must hear of it later.</param>
    protected void MoverResetNodeAndPositionData(bool isSent)
    {
        MoverLastGoodRotation = isSent ? transform.Rotation : null;
        (MoverLastGoodNodeType, MoverLastGoodActionType) = GlideState == EGlideState.Gliding && !Respawn.IsActive
            ? (WorldObjectMoverNodeType.Action, ActorActionType.Glide_Loop)
            : (WorldObjectMoverNodeType.Move, ActorActionType.None);
    }

    /// <summary>Maps the value of a gamepad axis to -1 to 1, with a dead zone in the middle.</summary>
    /// <param name="value">The value of the axis.</param>
    /// <param name="doRamp">Makes small values even smaller.</param>
    [NotYetUsed("Gamepads have a dead zone of their own.")]
    public static float MapClampAndRamp(float value, bool doRamp)
    {
        float size = Maths.Clamp01(Maths.Map(MathF.Abs(value), 0.1f, 0.9f, 0, 1));
        return MathF.Sign(value) * (doRamp ? size * size : size);
    }

    /// <summary>Called when the mouse stops turning the camera. Creatures don't react to that.</summary>
    public void MoverFinishMouseOrbit() { }

    /// <summary>Does nothing: players steer their creatures, and characters follow the steps of their graphs.</summary>
    [NotYetUsed("It does nothing. Use Avatar_AutoMovement for players, and graphs for characters.")]
    public void NavigateToPos(Vector3 position, Quaternion rotation) { }
}
