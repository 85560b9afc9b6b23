/// <summary>Something in a room that the game server knows by an id.</summary>
[ManagedBehaviourManager("WorldObjectManager")]
public abstract class WorldObject : ManagedBehaviour
{
    /// <summary>The room in which it was made; none outside any.</summary>
    protected int? _initialRoomIDAtInstantiation;
    private bool _subscribed, _deleted;

    /// <summary>The server's id, or a text of our own for objects that only this client knows.</summary>
    [Runtime] public new string Id = "";

    /// <summary>Its owner, once known.</summary>
    public UserInfo? User { get; set; }

    public bool HasBeenActive { get; private set; }

    public bool InInitialRoomID => _initialRoomIDAtInstantiation is not { } room || room == NetworkManager.RoomID;

    /// <summary>The player has changed the room without leaving the level.</summary>
    internal void StayInNewRoom()
    {
        if (_initialRoomIDAtInstantiation is not null)
            _initialRoomIDAtInstantiation = NetworkManager.RoomID;
    }

    // --- Life ---------------------------------------------------------------------------------------------------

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

    /// <returns>True if the room has changed under it, which ends it.</returns>
    public bool DestroyIfNotInInitialRoomID()
    {
        if (InInitialRoomID || IsDead)
            return false;
        SceneObject.Destroy();
        return true;
    }

    public void Delete()
    {
        _deleted = true;
        if (!IsDead)
            SceneObject.Destroy();
        // Its id may belong to a successor by now.
        if (WorldObjectManager.GetByObjectId(Id).OrNull() is not { } known || ReferenceEquals(known, this))
            WorldObjectManager.RemoveByObjectId(Id);
    }

    // --- Messages of the server ---------------------------------------------------------------------------------

    /// <summary>The server tells of it for the first time, or anew. Only what belongs to somebody hears more.</summary>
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

    /// <summary>For good: it never subscribes again.</summary>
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
    protected virtual void OnDeleteMessage(WorldObjectDeleteMessage inMessage) => Delete();

    protected virtual void OnBroadcastMessage(WorldObjectBroadcastMessage inMessage)
    {
        if (inMessage.SubCmd is "obgtj" or "obgtjc" && User is { } user)
            CoreMessageManager.SendTaggedMessage(new OverheadBubbleMessage(inMessage.SubCmd, user.UUID, inMessage.QuestDefId));
    }

    // --- Places -------------------------------------------------------------------------------------------------

    public virtual void Teleport(Vector3 inPosition, Quaternion inRotation) => transform.Pose = new Pose(inPosition, inRotation);

    /// <param name="inUniqueMapId">For classes that tell the server where they have gone.</param>
    public virtual void Teleport(Vector3 inPosition, Quaternion inRotation, string? inUniqueMapId, string? userToGoToId)
    {
        WorldObjectManager.ResetInitializerIfNeeded();
        Teleport(inPosition, inRotation);
    }

    /// <summary>Goes from one place straight to another, and faces that way.</summary>
    public void Teleport(Vector3 inPosition, Vector3 inDestination, float inSpeed)
    {
        transform.Pose = new Pose(inPosition, Rotations.Look((inDestination - inPosition) with { Y = 0 }));
        transform.TweenPosition(inDestination, Vector3.Distance(inPosition, inDestination) / inSpeed);
    }
}
