/// <summary>All furniture and coverings of a home, and what stands on what.</summary>
internal sealed class PlacedFurniture
{
    /// <summary>In the order in which the objects came.</summary>
    internal List<SanctuaryObjectBase> All { get; } = [];

    /// <summary>Those whose models have been loaded.</summary>
    internal List<SanctuaryObjectBase> Loaded { get; } = [];

    /// <summary>Those that stand on others, but aren't linked to them yet.</summary>
    internal List<SanctuaryObjectBase> Unlinked { get; } = [];

    /// <summary>The object that shows an item. Null if the item isn't in the home.</summary>
    internal SanctuaryObjectBase? Find(string itemId) => All.Find(placed => placed.Exists() && placed.inventoryId == itemId);

    /// <summary>The object that shows an item until the server has saved it. The server doesn't know such objects, so they have no id.</summary>
    internal SanctuaryObjectBase? FindTemporary(string itemId) =>
        All.Find(placed => placed.Exists() && placed.Id.Length == 0 && placed.inventoryId == itemId);

    /// <summary>What stands directly on an object.</summary>
    internal List<SanctuaryObjectBase> FindOn(SanctuaryObjectBase below) =>
        All.FindAll(placed => placed.Exists() && ReferenceEquals(placed.sanctuaryObjectParent, below));

    /// <summary>Takes an object off all lists.</summary>
    /// <returns>Whether it was in the home.</returns>
    internal bool Forget(SanctuaryObjectBase it)
    {
        Unlinked.Remove(it);
        Loaded.Remove(it);
        return All.Remove(it);
    }

    /// <summary>Links objects to those on which they stand, as soon as both exist.</summary>
    internal void LinkToParents()
    {
        for (int i = Unlinked.Count - 1; i >= 0; i--)
        {
            if (!Unlinked[i].Exists() || LinkToParent(Unlinked[i]))
                Unlinked.RemoveAt(i);
        }
    }

    private bool LinkToParent(SanctuaryObjectBase child)
    {
        string? parentId = child.Info?.parentItemId;
        if (Loaded.Find(parent => parent.Exists() && parent.inventoryId == parentId).OrNull() is not { } found)
            return false;
        child.SetSanctuaryObjectParent(found);
        // Linking counts as a move, which takes the shadow away.
        child.Settle();
        return true;
    }
}
