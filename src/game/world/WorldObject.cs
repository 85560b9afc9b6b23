/// <summary>Something in a room that the game server knows by an id.</summary>
[ManagedBehaviourManager("WorldObjectManager")]
public abstract partial class WorldObject : ManagedBehaviour
{
    /// <summary>The room in which it was made; none outside any.</summary>
    protected int? _initialRoomIDAtInstantiation;
    private bool _deleted;

    /// <summary>The server's id, or a text of our own for objects that only this client knows.</summary>
    [Runtime] public new string Id = "";

    /// <summary>Its owner, once known.</summary>
    public UserInfo? User { get; set; }

    public bool HasBeenActive { get; private set; }

    public bool InInitialRoomID => _initialRoomIDAtInstantiation is not { } room || room == NetworkManager.RoomID;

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
    }

    // --- Messages of the server ---------------------------------------------------------------------------------

    public virtual void OnObjectInfo(WorldObjectInfoMessage inInfoMessage) => Id = inInfoMessage.Id;

    public virtual void Unsubscribe() { }

    // --- Places -------------------------------------------------------------------------------------------------

    public virtual void Teleport(Vector3 inPosition, Quaternion inRotation) => transform.Pose = new Pose(inPosition, inRotation);

    public virtual void Teleport(Vector3 inPosition, Quaternion inRotation, string? inUniqueMapId, string? userToGoToId) => Teleport(inPosition, inRotation);

    protected virtual void OnMoveMessage(WorldObjectMoveMessage inMessage) => Teleport(inMessage.Node.position, inMessage.Node.rotation);
    protected virtual void OnActionMessage(WorldObjectActionMessage inMessage) { }
    protected virtual void OnDeleteMessage(WorldObjectDeleteMessage inMessage) => Delete();
    protected virtual void OnBroadcastMessage(WorldObjectBroadcastMessage inMessage) { }
}
