/// <summary>The things that the player can trade. A click offers one, or takes it back.</summary>
public class UI_Window_TradeLobbyInventory : OfferingWindow
{
    [Authored] private UI_LazyItemList_TradeLobbyInventory _itemList;
    [Authored] private UI_TabGroup _tabGroup;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_TradeLobbyInventory>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_TradeLobbyInventory>(CoreWindowManager.QueuePriority.Lowest);

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_TradeLobbyInventory>();

    public override void OnOpen()
    {
        base.OnOpen();
        // The tab's index is stored as CategoryIndex, which ItemMatchesCategory compares with
        // fixed numbers. The tabs must therefore keep the order of its cases, or a tab would show
        // the items of another.
        _tabGroup.Setup(0, index => _itemList.CategoryIndex = index);
    }

    [Callable]
    public void SetSearch(string text) => _itemList.CurrentSearchString = text;

    [Callable]
    public void SetOrder(int method) => _itemList.CurrentSortMethod = method;
}

/// <summary>The player's things that can be traded, by category.</summary>
public class UI_LazyItemList_TradeLobbyInventory : UI_LazyItemList_Items
{
    /// <summary>
    /// Drops items that have no TradableItemComponent, or whose CanBeOffered is false, before a
    /// category is applied. Thus the tab for everything is limited to them too.
    /// </summary>
    protected override IEnumerable<Item> FindItems(Inventory inventory) =>
        inventory.All.Where(static item => item.GetComponent<TradableItemComponent>() is { CanBeOffered: true });

    /// <summary>
    /// Index 0 and numbers without a case accept every item. A dye, for example, appears under 0
    /// and 3, but not under 1.
    /// </summary>
    protected override bool ItemMatchesCategory(LazyListItem inItem) => CategoryIndex switch
    {
        1 => inItem.data.ItemType == ItemType.Clothing,
        2 => inItem.data.ItemType == ItemType.Furniture,
        3 => inItem.data.ItemType == ItemType.Dye,
        4 => inItem.data.ItemType == ItemType.Ingredient,
        5 => inItem.data.GetComponent<TradableItemComponent>() is { isInTradeList: true },
        6 => inItem.data.defID == CraftableItemDefDefines.CURRENCY_LOCKPICK,
        _ => true,
    };
}

/// <summary>A thing that can be offered.</summary>
public class UI_LazyListItem_TradeLobbyInventory : UI_LazyListItem_Item
{
    protected override void OnStart()
    {
        base.OnStart();
        this.FollowOffer();
    }

    public override void Setup(Action<UI_LazyListItem<Item>> inOnClicked, Item inData, UI_LazyItemList<Item> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        this.ShowIsOffered();
    }

    /// <summary>
    /// The argument is ignored: the look of the entry depends on the offer, not on the list's
    /// selection.
    /// </summary>
    public override void MarkAsSelected(bool inIsSelected) => this.ShowIsOffered();

    protected override void OnClicked()
    {
        if (Data is not { } item)
            return;
        var manager = TradeManager.instance.OrFail();
        // This is checked before the quantity, so a click on an offered stack takes it back
        // without asking for a number.
        if (manager.IsOffered(item))
            manager.RemoveItemFromTrade(item);
        else if (item.GetComponent<QuantityItemComponent>() is { value: > 1 })
        {
            // The callback holds on to this item, whatever Data is by the time the player answers.
            // From a stack of 5, an answer of 3 offers 3, and 0 offers nothing.
            UI_Window_TradeItemQuantity.OpenWindow(item, quantity =>
            {
                if (quantity > 0)
                    manager.AddItemToTrade(item, quantity);
            });
        }
        else
            manager.AddItemToTrade(item, 1);
    }
}
