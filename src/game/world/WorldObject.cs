using OverheadBubble = WorldObjectBroadcastSubCmd.OverheadBubble;

/// <summary>An object in a room that the game server knows by an id, such as a creature or a chest.</summary>
[ManagedBehaviourManager("WorldObjectManager")]
public abstract class WorldObject : ManagedBehaviour
{
    /// <summary>The room in which the object was created. Null if it was created outside of any room.</summary>
    protected int? _initialRoomIDAtInstantiation;
    private bool _subscribed, _deleted;

    /// <summary>The server's id. Objects that only this client knows have a random one.</summary>
    [Runtime] public new string Id = "";

    /// <summary>The player who owns the object. Null until their data has been loaded.</summary>
    public UserInfo? User { get; set; }

    public bool HasBeenActive { get; private set; }

    public bool InInitialRoomID => _initialRoomIDAtInstantiation is not { } room || room == NetworkManager.RoomID;

    /// <summary>The player has changed the room without leaving the level.</summary>
    internal void StayInNewRoom()
    {
        if (_initialRoomIDAtInstantiation is not null)
            _initialRoomIDAtInstantiation = NetworkManager.RoomID;
    }

    /// <summary>Keeps the object when the player leaves the room. Creatures in pictures of the interface need this.</summary>
    internal void StayInEveryRoom() => _initialRoomIDAtInstantiation = null;

    protected override void MStart()
    {
        base.MStart();
        HasBeenActive = true;
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        Unsubscribe();
        if (!_deleted)
            Delete();
    }

    public override void UpdateInternal()
    {
        if (!DestroyIfNotInInitialRoomID())
            base.UpdateInternal();
    }

    /// <summary>Destroys the object if the player has left the room in which it was created.</summary>
    /// <returns>True if the object was destroyed.</returns>
    public bool DestroyIfNotInInitialRoomID()
    {
        if (InInitialRoomID || IsDead)
            return false;
        SceneObject.Destroy();
        return true;
    }

    /// <summary>Called when the object is no longer in the room.</summary>
    protected internal virtual void Vanish() => Delete();

    public void Delete()
    {
        _deleted = true;
        if (!IsDead)
            SceneObject.Destroy();
        // Keep the entry if a newer object has the same id by now.
        if (WorldObjectManager.GetByObjectId(Id).OrNull() is not { } known || ReferenceEquals(known, this))
            WorldObjectManager.RemoveByObjectId(Id);
    }

    /// <summary>Called with the server's data about the object. Objects with an owner then also listen for further messages.</summary>
    public virtual void OnObjectInfo(WorldObjectInfoMessage inInfoMessage)
    {
        Id = inInfoMessage.Id;
        if (inInfoMessage.OwnerId.Length == 0)
            return;
        LearnOwner(inInfoMessage.OwnerId).FireAndForget();
        if (_subscribed)
            return;
        _subscribed = true;
        CoreMessageManager.AddListener<WorldObjectMoveMessage>(OnMoveMessage, Id);
        CoreMessageManager.AddListener<WorldObjectActionMessage>(OnActionMessage, Id);
        CoreMessageManager.AddListener<WorldObjectDeleteMessage>(OnDeleteMessage, Id);
        CoreMessageManager.AddListener<WorldObjectBroadcastMessage>(OnBroadcastMessage, Id);
    }

    private async Task LearnOwner(string uuid) => User = await UserManager.GetUserInfoAsync(uuid);

    /// <summary>Stops listening for messages. The object never listens again.</summary>
    public virtual void Unsubscribe()
    {
        if (!_subscribed || Id.Length == 0)
            return;
        CoreMessageManager.RemoveListener<WorldObjectMoveMessage>(OnMoveMessage, Id);
        CoreMessageManager.RemoveListener<WorldObjectActionMessage>(OnActionMessage, Id);
        CoreMessageManager.RemoveListener<WorldObjectDeleteMessage>(OnDeleteMessage, Id);
        CoreMessageManager.RemoveListener<WorldObjectBroadcastMessage>(OnBroadcastMessage, Id);
    }

    protected virtual void OnMoveMessage(WorldObjectMoveMessage inMessage) => Teleport(inMessage.Node.position, inMessage.Node.rotation);
    protected virtual void OnActionMessage(WorldObjectActionMessage inMessage) { }
    protected virtual void OnDeleteMessage(WorldObjectDeleteMessage inMessage) => Vanish();

    protected virtual void OnBroadcastMessage(WorldObjectBroadcastMessage inMessage)
    {
        if (inMessage.SubCmd is OverheadBubble.GroupTeamJoin or OverheadBubble.GroupTeamJoinCancel && User is { } user)
            CoreMessageManager.SendTaggedMessage(new OverheadBubbleMessage(inMessage.SubCmd, user.UUID, inMessage.QuestDefId));
    }

    public virtual void Teleport(Vector3 inPosition, Quaternion inRotation) => transform.Pose = new Pose(inPosition, inRotation);

    /// <param name="inUniqueMapId">The place on the map. Subclasses that report their position to the server need it.</param>
    public virtual void Teleport(Vector3 inPosition, Quaternion inRotation, string? inUniqueMapId, string? userToGoToId)
    {
        WorldObjectManager.ResetInitializerIfNeeded();
        Teleport(inPosition, inRotation);
    }

    /// <summary>Moves the object in a straight line from one place to another, facing forward.</summary>
    [NotYetUsed("For things that glide to another place.")]
    public void Teleport(Vector3 inPosition, Vector3 inDestination, float inSpeed)
    {
        transform.Pose = new Pose(inPosition, Rotations.Look((inDestination - inPosition) with { Y = 0 }));
        transform.TweenPosition(inDestination, Vector3.Distance(inPosition, inDestination) / inSpeed);
    }
}
