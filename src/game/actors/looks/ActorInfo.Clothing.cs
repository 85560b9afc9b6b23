// Puts clothing on and takes it off. Each part of the body wears one piece at most.
public partial class ActorInfo
{
    /// <summary>Called when clothing is put on (true) or taken off (false).</summary>
    public event Action<ActorInfoClothingItem, bool>? OnClothingEquip;

    /// <summary>Help that waits for new clothes asks in every frame, so this doesn't allocate.</summary>
    public bool ClothingItemIsEquipped(Item inItem)
    {
        foreach (var worn in clothingItems)
        {
            if (worn.itemInvID == inItem.Id)
                return true;
        }
        return false;
    }

    /// <summary>Whether the creature can put this piece of clothing on without taking anything off.</summary>
    public bool IsFree(Item clothing) => clothing.GetDefComponent<ActorClothingDefComponent>() is { AttachNodeGroupDef: { } group } added
        && !clothingItems.Exists(worn => worn.ClothingDefComponent is { AttachNodeGroupDef: { } place } other
            && (place.defID == group.defID || Clears(added, place) || Clears(other, group)));

    /// <summary>Puts clothing on. Takes off everything that is in the way.</summary>
    /// <returns>The new entry and the ones that were taken off. Both are null if the item can't be worn.</returns>
    public (ActorInfoClothingItem? Added, List<ActorInfoClothingItem>? Removed) AddClothingItem(Item inItem)
    {
        if (inItem.GetComponent<ColorableItemComponent>() is not { } colors
            || inItem.GetDefComponent<ActorClothingDefComponent>() is not { } clothing)
        {
            return (null, null);
        }
        if (clothing.AttachNodeGroupDef is not { } group)
        {
            Dbg.LogError($"{clothing.defName} failed to attach because it has no AttachNodeGroup");
            return (null, null);
        }
        if (clothing.AttachNodeDefComponent is { } node && !group.Contains(node.def))
        {
            Dbg.LogError($"Attempted to attach item {clothing.defName} to AttachNode {node.defName} that isn't in group {group.defName}");
            return (null, null);
        }

        var removed = RemoveClothingItemsOnGroup(group);
        foreach (var cleared in GroupsClearedBy(clothing))
            removed.AddRange(RemoveClothingItemsOnGroup(cleared));
        foreach (var worn in clothingItems.ToArray())
        {
            if (clothingItems.Contains(worn) && worn.ClothingDefComponent is { AttachNodeGroupDef: { } own } other && Clears(other, group))
                removed.AddRange(RemoveClothingItemsOnGroup(own));
        }
        var added = new ActorInfoClothingItem(colors);
        AddClothingItem(added);
        return (added, removed);
    }

    private static bool Clears(ActorClothingDefComponent clothing, ActorAttachNodeGroupDefComponent group) =>
        GroupsClearedBy(clothing).Any(cleared => cleared.defID == group.defID);

    private static IEnumerable<ActorAttachNodeGroupDefComponent> GroupsClearedBy(ActorClothingDefComponent clothing) =>
        clothing.clearAttachNodeGroups.DefComponents<ActorAttachNodeGroupDefComponent>().OfType<ActorAttachNodeGroupDefComponent>();

    public void AddClothingItem(ActorInfoClothingItem? inItem)
    {
        if (inItem is null)
        {
            Dbg.LogError("inItem is null for ActorInfo.AddClothingItem");
            return;
        }
        clothingItems.Add(inItem);
        SetDirty(ActorInfoDirtyType.ClothingItems, true);
        OnClothingEquip?.Invoke(inItem, true);
    }

    public List<ActorInfoClothingItem> RemoveClothingItemsOnGroup(ActorAttachNodeGroupDefComponent inAttachNodeGroup)
    {
        var removed = clothingItems.FindAll(worn => worn.ClothingDefComponent?.AttachNodeGroupDef?.defID == inAttachNodeGroup.defID);
        removed.ForEach(RemoveClothingItem);
        return removed;
    }

    public void RemoveClothingItem(Item inItem)
    {
        if (clothingItems.Find(worn => worn.itemInvID == inItem.Id) is { } entry)
            RemoveClothingItem(entry);
    }

    public void RemoveClothingItem(ActorInfoClothingItem inItem)
    {
        clothingItems.Remove(inItem);
        SetDirty(ActorInfoDirtyType.ClothingItems, true);
        OnClothingEquip?.Invoke(inItem, false);
    }

    public void RemoveAllClothingItems()
    {
        while (clothingItems.Count > 0)
            RemoveClothingItem(clothingItems[0]);
    }

    /// <summary>
    /// Keeps only the last piece on each part of the body. Saved looks can have more there, because the content can move clothing to another part.
    /// </summary>
    internal void RemoveHiddenClothing()
    {
        var covered = new HashSet<string>();
        for (int i = clothingItems.Count - 1; i >= 0; i--)
        {
            if (clothingItems[i].ClothingDefComponent?.AttachNodeGroupDef is { } part && !covered.Add(part.defID))
                clothingItems.RemoveAt(i);
        }
    }

    /// <summary>
    /// Copies the current colours of the player's items. Entries become empty if the player no longer owns the item. Creatures are not
    /// updated.
    /// </summary>
    public void SyncInventoryItems(Inventory inv)
    {
        foreach (var worn in clothingItems)
        {
            if (worn.itemInvID.Length == 0)
                continue;
            var item = inv.GetById(worn.itemInvID);
            if (item is null)
                (worn.itemInvID, worn.clothingItemDefID) = ("", "-1");
            else if (item.GetComponent<ColorableItemComponent>() is { } colors)
                worn.CopyColors(colors);
        }
    }
}
