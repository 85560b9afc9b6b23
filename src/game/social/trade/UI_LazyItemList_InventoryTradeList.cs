/// <summary>The things that the player would trade. Others see this list before they ask for a trade.</summary>
public class UI_LazyItemList_InventoryTradeList : UI_LazyItemList_Items
{
    protected override void OnCreate()
    {
        base.OnCreate();
        this.Listen<ItemAddedOrRemovedFromTradeList>(OnChanged);
    }

    protected override IEnumerable<Item> FindItems(Inventory inventory) => inventory.GetAllWithComponentAs<TradableItemComponent>()
        .Where(static tradable => tradable is { isInTradeList: true, CanBeOffered: true }).Select(static tradable => tradable.item);

    private void OnChanged(ItemAddedOrRemovedFromTradeList message)
    {
        if (!IsOn)
            return;
        var item = message.TradeableItemComponent.item;
        bool isListed = DataItems.Contains(item);
        if (message.TradeableItemComponent.isInTradeList && !isListed)
            AddItem(item);
        else if (!message.TradeableItemComponent.isInTradeList && isListed)
            RemoveItem(item);
    }
}

/// <summary>A thing that the player would trade. The button takes it off the list.</summary>
public class UI_LazyListItem_InventoryTradeList : UI_LazyListItem_ItemInventory
{
    [Callable]
    public void BtnClicked_RemoveFromTradeList()
    {
        if (Data is { } item)
            TradeXtHandler.TradeListUpdateRequest(item.Id, false);
    }
}
