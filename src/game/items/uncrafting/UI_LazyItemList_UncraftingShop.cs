/// <summary>Lists the player's items that the machine can take apart. Items without a price are left out: they would give nothing back.</summary>
public class UI_LazyItemList_UncraftingShop : UI_LazyItemList_Items
{
    private const int Dyes = 1, Furniture = 2, Clothing = 3;

    private static readonly ItemType[] _types = [ItemType.Clothing, ItemType.Dye, ItemType.Furniture];

    [Authored] private UI_LazyListItemDetailPanel_UncraftingShop _detailPanel;

    /// <summary>Raised when the player wants to take something apart. Passes the item and how many.</summary>
    public event Action<Item, int>? OnItemUncraftInitiated;

    protected override UI_LazyListItemDetailPanel<Item> GetDetailPanelReference() => _detailPanel;

    protected override IEnumerable<Item> FindItems(Inventory inventory) => _types.SelectMany(inventory.GetAllOfType)
        .Where(static item => item.GetDefComponent<PurchaseableDefComponent>() is { Cost.Count: > 0 });

    protected override bool ItemMatchesCategory(LazyListItem inItem) => CategoryIndex switch
    {
        Dyes => inItem.data.ItemType == ItemType.Dye,
        Furniture => inItem.data.ItemType == ItemType.Furniture,
        Clothing => inItem.data.ItemType == ItemType.Clothing,
        _ => true,
    };

    [Callable]
    public void BtnClicked_CraftSelectedItem()
    {
        if (CurrentlySelectedData is { } item)
            OnItemUncraftInitiated?.Invoke(item, _detailPanel.ChosenQuantity);
    }
}
