/// <summary>The player's dyes.</summary>
public class UI_LazyItemList_EditItemDye : UI_LazyItemList_Items
{
    protected override IEnumerable<Item> Gather(Inventory inventory) => inventory.GetAllOfType(ItemType.Dye);

    protected override bool Takes(Item item) => item.ItemType == ItemType.Dye;

    /// <summary>How many are left depends on what was chosen.</summary>
    public void Refresh()
    {
        foreach (var entry in Items)
            entry.uiItem.OrNull()?.Refresh();
    }
}
