// The clothing of a creature, see ActorClothing.
public partial class ActorBase
{
    private readonly ActorClothing _clothing;

    /// <inheritdoc cref="ActorClothing.Items"/>
    public IReadOnlyList<AttachedClothingItem> AttachedClothingItems => _clothing.Items;

    /// <summary>
    /// A group that is null counts as Built, the same as one without routines.
    /// </summary>
    public ActorClothingBuildState ClothingBuildState =>
        _actorClothingQRoutineGroup is { HasRoutines: true } ? ActorClothingBuildState.Building : ActorClothingBuildState.Built;

    /// <summary>
    /// Marks the clothing as dirty first, because a refresh stops at once if nothing is dirty. The
    /// routine ends when loading has been started, not when the models are there.
    /// </summary>
    internal IEnumerator BuildClothing() => _clothing.Build();

    /// <inheritdoc cref="ActorClothing.Refresh"/>
    internal IEnumerator RefreshClothing() => _clothing.Refresh();

    /// <summary>
    /// Pieces that are still loading are skipped, since they look up their joints when the model
    /// arrives.
    /// </summary>
    internal void MoveClothingToNewJoints() => _clothing.FollowNewJoints();

    /// <inheritdoc cref="ActorClothing.RemoveUnfinished"/>
    internal bool RemoveUnfinishedClothing() => _clothing.RemoveUnfinished();

    /// <inheritdoc cref="ActorClothing.Add"/>
    [NotYetUsed("Change ActorInfo instead: the creature follows it.")]
    public AttachedClothingItem? AddAttachedClothingItemWithDefComponent(ActorClothingDefComponent? inDefComponent) => _clothing.Add(inDefComponent);

    /// <summary>
    /// Leaves the look unchanged: if the entry is still in it, the next refresh with dirty clothing
    /// puts the piece on again. A piece also calls this itself when its model can't be loaded.
    /// </summary>
    public void RemoveAttachedClothingItem(AttachedClothingItem inAttachedItem) => _clothing.Remove(inAttachedItem);

    [NotYetUsed("Change ActorInfo instead: the creature follows it.")]
    public void RemoveAttachedClothingItemOnNode(BaseDef inAttachNode)
    {
        if (GetAttachedClothingItemOnNode(inAttachNode) is { } item)
            RemoveAttachedClothingItem(item);
    }

    [NotYetUsed("Change ActorInfo instead: the creature follows it.")]
    public void RemoveAttachedClothingItemOnGroup(BaseDef inAttachNodeGroup) => _clothing.RemoveFromGroup(inAttachNodeGroup);

    /// <summary>
    /// Removes the pieces one by one, with their models and joints.
    /// </summary>
    public void DestroyClothing() => _clothing.Destroy();
    /// <summary>
    /// Only forgets the pieces. Their models are not destroyed, unlike in DestroyClothing.
    /// </summary>
    public void ClearClothing() => _clothing.Clear();

    [NotYetUsed("Ask ActorInfo instead.")]
    public AttachedClothingItem? GetAttachedClothingItemWithItemDefID(string inClothingItemDefID) => _clothing.Find(inClothingItemDefID);

    /// <summary>
    /// True as soon as the piece is on the list, even while its model is still loading.
    /// </summary>
    public bool HasAttachedClothingItemWithDefID(string inClothingItemDefID) => _clothing.Find(inClothingItemDefID) is not null;

    [NotYetUsed("Ask ActorInfo instead.")]
    public AttachedClothingItem? GetAttachedClothingItemOnNode(BaseDef inAttachNode) => _clothing.OnNode(inAttachNode);

    /// <summary>
    /// Asks the nodes in the order of the group and takes the first that has a piece, or null if
    /// all are empty.
    /// </summary>
    [NotYetUsed("Ask ActorInfo instead.")]
    public AttachedClothingItem? GetAttachedClothingItemOnGroup(ActorAttachNodeGroupDefComponent inAttachNodeGroup) =>
        inAttachNodeGroup.AttachNodes.Select(GetAttachedClothingItemOnNode).FirstOrDefault(static item => item is not null);

    /// <summary>
    /// The list is checked first, so the camera test runs only for creatures that wear the item.
    /// </summary>
    public bool HasVisibleClothingItem(string inClothingDefID, Camera? inCamera, float inMaxSqrDist) =>
        HasAttachedClothingItemWithDefID(inClothingDefID) && IsVisibleAndCloseToCamera(inCamera, inMaxSqrDist);

    public static bool DoesAnyVisibleNetworkAvatarHaveClothingItem(string inClothingDefID, Camera? inCamera, float inMaxSqrDist) =>
        RegisteredNetworkAvatars.Any(avatar => avatar.HasVisibleClothingItem(inClothingDefID, inCamera, inMaxSqrDist));
}
