// The clothing of a creature. Each entry of the look gets a model.
public partial class ActorBase
{
    private readonly List<AttachedClothingItem> _attachedClothingItems = [];
    private readonly Dictionary<string, AttachedClothingItem> _attachNodeToClothingItemDict = [];

    /// <summary>The clothing in the order in which it was put on.</summary>
    public IReadOnlyList<AttachedClothingItem> AttachedClothingItems => _attachedClothingItems;

    public ActorClothingBuildState ClothingBuildState =>
        _actorClothingQRoutineGroup is { HasRoutines: true } ? ActorClothingBuildState.Building : ActorClothingBuildState.Built;

    internal IEnumerator BuildClothing()
    {
        Info?.SetDirty(ActorInfoDirtyType.ClothingItems, true);
        yield return RefreshClothing();
        Info?.SetDirty(ActorInfoDirtyType.ClothingItems, false);
    }

    /// <summary>Removes clothing that is no longer in the look, and starts to load new pieces. Doesn't wait for these.</summary>
    internal IEnumerator RefreshClothing()
    {
        if (!IsDirty(ActorInfoDirtyType.ClothingItems) || Info is not { } look)
            yield break;
        var worn = look.clothingItems;
        foreach (var item in _attachedClothingItems.FindAll(item => !IsWorn(item)))
            RemoveAttachedClothingItem(item);
        foreach (var entry in worn.ToArray())
        {
            if (!_attachedClothingItems.Exists(item => ReferenceEquals(item.clothingItemInfo, entry)))
                AddAttachedClothingItemWithDefComponent(entry.ClothingDefComponent)?.clothingItemInfo = entry;
        }

        bool IsWorn(AttachedClothingItem item) => worn.Exists(entry => entry.clothingItemDefID == item.clothingItemInfo?.clothingItemDefID);
    }

    /// <summary>Puts a piece of clothing on. Removes others from the same part of the body.</summary>
    /// <returns>Null if the definition has no valid place on the body.</returns>
    public AttachedClothingItem? AddAttachedClothingItemWithDefComponent(ActorClothingDefComponent? inDefComponent)
    {
        if (inDefComponent is null)
        {
            // For example, the player gave the item away, but a look still contains it.
            Dbg.LogWarning("Attempted to attach null item", this);
            return null;
        }
        if (inDefComponent.AttachNodeDefComponent is not { } attachNode)
        {
            Dbg.LogError($"Attempted to attach item with null Attach Node {inDefComponent.defName}", this);
            return null;
        }
        if (inDefComponent.AttachNodeGroupDef is not { } group)
            return null;
        if (!group.Contains(attachNode.def))
        {
            Dbg.LogError($"Attempted to attach item {inDefComponent.defName} to AttachNode {attachNode.defName} "
                + $"that isn't in group {group.defName}", this);
            return null;
        }
        RemoveAttachedClothingItemOnGroup(group.def);
        var item = new AttachedClothingItem(this, inDefComponent, attachNode);
        _attachedClothingItems.Add(item);
        _attachNodeToClothingItemDict[attachNode.defID] = item;
        item.Instantiate();
        return item;
    }

    public void RemoveAttachedClothingItem(AttachedClothingItem inAttachedItem)
    {
        inAttachedItem.Remove();
        _attachedClothingItems.Remove(inAttachedItem);
        if (_attachNodeToClothingItemDict.TryGetValue(inAttachedItem.attachNode.defID, out var onNode) && onNode == inAttachedItem)
            _attachNodeToClothingItemDict.Remove(inAttachedItem.attachNode.defID);
        ClearCachedChildRenderers();
    }

    public void RemoveAttachedClothingItemOnNode(BaseDef inAttachNode)
    {
        if (GetAttachedClothingItemOnNode(inAttachNode) is { } item)
            RemoveAttachedClothingItem(item);
    }

    public void RemoveAttachedClothingItemOnGroup(BaseDef inAttachNodeGroup)
    {
        foreach (var item in _attachedClothingItems.FindAll(item => item.clothingDefComponent.AttachNodeGroupDef?.defID == inAttachNodeGroup.defID))
            RemoveAttachedClothingItem(item);
    }

    public void DestroyClothing()
    {
        while (_attachedClothingItems.Count > 0)
            RemoveAttachedClothingItem(_attachedClothingItems[0]);
        ClearClothing();
    }

    public void ClearClothing()
    {
        _attachedClothingItems.Clear();
        _attachNodeToClothingItemDict.Clear();
    }

    public AttachedClothingItem? GetAttachedClothingItemWithItemDefID(string inClothingItemDefID) =>
        _attachedClothingItems.Find(item => item.clothingDefComponent.defID == inClothingItemDefID);

    public bool HasAttachedClothingItemWithDefID(string inClothingItemDefID) => GetAttachedClothingItemWithItemDefID(inClothingItemDefID) is not null;

    public AttachedClothingItem? GetAttachedClothingItemOnNode(BaseDef inAttachNode) =>
        _attachNodeToClothingItemDict.GetValueOrDefault(inAttachNode.defID);

    public AttachedClothingItem? GetAttachedClothingItemOnGroup(ActorAttachNodeGroupDefComponent inAttachNodeGroup) =>
        inAttachNodeGroup.AttachNodes.Select(GetAttachedClothingItemOnNode).FirstOrDefault(static item => item is not null);

    public bool HasVisibleClothingItem(string inClothingDefID, Camera? inCamera, float inMaxSqrDist) =>
        HasAttachedClothingItemWithDefID(inClothingDefID) && IsVisibleAndCloseToCamera(inCamera, inMaxSqrDist);

    public static bool DoesAnyVisibleNetworkAvatarHaveClothingItem(string inClothingDefID, Camera? inCamera, float inMaxSqrDist) =>
        RegisteredNetworkAvatars.Any(avatar => avatar.HasVisibleClothingItem(inClothingDefID, inCamera, inMaxSqrDist));
}
