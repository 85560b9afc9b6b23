/// <summary>A simple list of things to offer: a click offers one piece, or takes it back.</summary>
[NotYetUsed("The trade's window opens UI_Window_TradeLobbyInventory, which has categories and asks how many. This list is for smaller windows.")]
public class UI_LazyItemList_TradeLobbyItem : UI_LazyItemList<Item>
{
    [Authored] private UI_LazyListItem_TradeLobbyItem _itemTemplate;
    [Authored] private UI_LazyListItemDetailPanel_TradeLobbyItem? _detailPanel;

    private List<Item> _dataItems = [];

    public override void Setup()
    {
        // Has to come before the assignment below, while GetDataItems still returns the old list
        // whose rows are to go.
        if (_dataItems.Count > 0)
            ClearAllData();
        // Builds a new list at each Setup, so changes in the inventory show only after the next
        // one. Without a user the list is empty. Whether an item appears depends on its definition
        // alone.
        _dataItems = [.. (UserManager.Me?.Inventory.All ?? []).Where(static item => item.HasDefComponent<TradableDefComponent>())];
        base.Setup();
    }

    protected override List<Item> GetDataItems() => _dataItems;
    protected override UI_LazyListItem<Item> GetListItemPrefab() => _itemTemplate;
    protected override UI_LazyListItemDetailPanel<Item>? GetDetailPanelReference() => _detailPanel;
    /// <summary>
    /// Falls back from the localized name to the definition's name and then to an empty text, so
    /// the result is never null.
    /// </summary>
    protected override string GetDataItemName(Item inData) =>
        inData.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? inData.Def?.defName ?? "";
    /// <summary>
    /// An item whose definition has no filter component gets the filters of the base class. The
    /// tags below work in the same way.
    /// </summary>
    protected override List<string> GetDataItemFilters(Item inData) =>
        inData.GetDefComponent<FilterDefComponent>()?.Filters ?? base.GetDataItemFilters(inData);
    protected override List<string> GetDataItemTags(Item inData) => inData.GetDefComponent<TagDefComponent>()?.Tags ?? base.GetDataItemTags(inData);
}

[NotYetUsed("Belongs to UI_LazyItemList_TradeLobbyItem.")]
public class UI_LazyListItemDetailPanel_TradeLobbyItem : UI_LazyListItemDetailPanel<Item>;

/// <summary>A thing that can be offered, with its picture only.</summary>
[NotYetUsed("Belongs to UI_LazyItemList_TradeLobbyItem.")]
public class UI_LazyListItem_TradeLobbyItem : UI_LazyListItem<Item>
{
    [Authored] private UI_ItemImage _itemImage;

    protected override void OnStart()
    {
        base.OnStart();
        // The handlers read the row's Data when a message arrives, so a row that is set up again
        // with another item follows that one without listening anew.
        this.FollowOffer();
    }

    public override void Setup(Action<UI_LazyListItem<Item>> inOnClicked, Item inData, UI_LazyItemList<Item> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        _itemImage.Setup(inData.Def);
        // Reads Data and asks the TradeManager, so it comes after base.Setup, and a new row for an
        // item already on offer starts out marked.
        this.ShowIsOffered();
    }

    /// <summary>
    /// Ignores the argument on purpose: the mark tells whether the item is offered, so selecting
    /// another row must not remove it.
    /// </summary>
    public override void MarkAsSelected(bool inIsSelected) => this.ShowIsOffered();

    protected override void OnClicked()
    {
        base.OnClicked();
        if (Data is not { } item)
            return;
        var manager = TradeManager.instance.OrFail();
        // The manager's state decides the direction of the click, not the look of the button. The
        // mark is not set here, but follows through the messages that FollowOffer listens to.
        if (manager.IsOffered(item))
            manager.RemoveItemFromTrade(item);
        else
            manager.AddItemToTrade(item, 1);
    }
}
