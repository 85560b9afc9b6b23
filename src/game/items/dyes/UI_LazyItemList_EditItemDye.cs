/// <summary>Lists the player's dyes.</summary>
public class UI_LazyItemList_EditItemDye : UI_LazyItemList_Items
{
    protected override IEnumerable<Item> FindItems(Inventory inventory) => inventory.GetAllOfType(ItemType.Dye);

    protected override bool Accepts(Item item) => item.ItemType == ItemType.Dye;

    /// <summary>Updates all rows, because their numbers depend on the choices for all areas.</summary>
    public void Refresh()
    {
        foreach (var entry in Items)
            entry.uiItem.OrNull()?.Refresh();
    }
}
