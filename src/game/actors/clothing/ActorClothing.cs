using Worn = ActorBase.AttachedClothingItem;

/// <summary>Dresses a creature. Each entry of the look gets a model.</summary>
internal sealed class ActorClothing(ActorBase actor)
{
    private readonly List<Worn> _items = [];
    private readonly Dictionary<string, Worn> _byNode = [];

    /// <summary>The clothing in the order in which it was put on.</summary>
    internal List<Worn> Items => _items;

    internal IEnumerator Build()
    {
        actor.Info?.SetDirty(ActorInfoDirtyType.ClothingItems, true);
        yield return Refresh();
        actor.Info?.SetDirty(ActorInfoDirtyType.ClothingItems, false);
    }

    /// <summary>
    /// Removes clothing that is no longer in the look or has lost its body part, and starts to load new pieces. Doesn't wait for these: what
    /// they replace stays visible until then.
    /// </summary>
    internal IEnumerator Refresh()
    {
        if (!actor.IsDirty(ActorInfoDirtyType.ClothingItems) || actor.Info is not { } look)
            yield break;
        look.RemoveHiddenClothing();
        var worn = look.clothingItems;
        foreach (var item in _items.FindAll(static item => item.IsDamaged))
            Remove(item);
        foreach (var entry in worn.ToArray())
        {
            if (_items.Exists(item => ReferenceEquals(item.clothingItemInfo, entry)))
                continue;
            // A look that was saved has new entries for the same clothes. Their models stay, or they would be invisible for a moment.
            var same = _items.Find(item => item.clothingItemInfo is { } old && old.clothingItemDefID == entry.clothingItemDefID
                && !worn.Contains(old));
            if (same is null)
                Add(entry.ClothingDefComponent)?.clothingItemInfo = entry;
            else
            {
                same.clothingItemInfo = entry;
                same.ApplyMaterialColors();
            }
        }
        foreach (var item in _items.FindAll(item => !IsWorn(item)))
            Remove(item);

        bool IsWorn(Worn item) => worn.Exists(entry => entry.clothingItemDefID == item.clothingItemInfo?.clothingItemDefID);
    }

    /// <summary>Puts a piece of clothing on. Removes others from the same part of the body.</summary>
    /// <returns>Null if the definition has no valid place on the body.</returns>
    internal Worn? Add(ActorClothingDefComponent? def)
    {
        if (def is null)
        {
            // A saved look may still contain an item that the player has given away.
            Dbg.LogWarning("Attempted to attach null item", actor);
            return null;
        }
        if (def.AttachNodeDefComponent is not { } node)
        {
            Dbg.LogError($"Attempted to attach item with null Attach Node {def.defName}", actor);
            return null;
        }
        if (def.AttachNodeGroupDef is not { } group)
            return null;
        if (!group.Contains(node.def))
        {
            Dbg.LogError($"Attempted to attach item {def.defName} to AttachNode {node.defName} that isn't in group {group.defName}", actor);
            return null;
        }
        var item = new Worn(actor, def, node);
        if (_items.Find(IsIn(group.defID)) is { } former)
        {
            Forget(former);
            item.Replace(former);
        }
        _items.Add(item);
        _byNode[node.defID] = item;
        item.Instantiate();
        return item;
    }

    /// <inheritdoc cref="Worn.FollowNewJoints"/>
    internal void FollowNewJoints() => _items.ForEach(static item => item.FollowNewJoints());

    internal void Remove(Worn item)
    {
        item.Remove();
        Forget(item);
        actor.ClearCachedChildRenderers();
    }

    private void Forget(Worn item)
    {
        _items.Remove(item);
        if (_byNode.TryGetValue(item.attachNode.defID, out var onNode) && onNode == item)
            _byNode.Remove(item.attachNode.defID);
    }

    [NotYetUsed("Belongs to ActorBase.RemoveAttachedClothingItemOnGroup.")]
    internal void RemoveFromGroup(BaseDef group) => _items.FindAll(IsIn(group.defID)).ForEach(Remove);

    private static Predicate<Worn> IsIn(string groupDefId) => item => item.clothingDefComponent.AttachNodeGroupDef?.defID == groupDefId;

    /// <summary>Removes pieces whose model has not been loaded yet.</summary>
    /// <returns>Whether there were any.</returns>
    internal bool RemoveUnfinished()
    {
        var unfinished = _items.FindAll(static item => !item.instanceObject.Exists());
        unfinished.ForEach(Remove);
        return unfinished.Count > 0;
    }

    internal void Destroy()
    {
        while (_items.Count > 0)
            Remove(_items[0]);
        Clear();
    }

    internal void Clear()
    {
        _items.Clear();
        _byNode.Clear();
    }

    internal Worn? Find(string defId) => _items.Find(item => item.clothingDefComponent.defID == defId);

    [NotYetUsed("Belongs to ActorBase.GetAttachedClothingItemOnNode.")]
    internal Worn? OnNode(BaseDef node) => _byNode.GetValueOrDefault(node.defID);
}
