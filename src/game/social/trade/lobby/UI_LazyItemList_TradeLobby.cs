/// <summary>Base of the lists with one side's offer.</summary>
public abstract class UI_LazyItemList_TradeLobby : UI_LazyItemList<Item>
{
    [Authored] private UI_LazyListItem_TradeLobby _itemTemplate;

    /// <summary>
    /// GetDataItems hands out this very list, so it is the one record of which items have a row,
    /// and the checks by Id below rely on it.
    /// </summary>
    protected readonly List<Item> _dataItems = [];

    protected abstract bool IsMine { get; }

    protected override void OnCreate()
    {
        this.Listen<ItemAddedToTradeMessage>(message =>
        {
            // Messages for both sides reach both lists, so each keeps only those of its own owner.
            // Items are matched by Id, and one that is already listed gets no second row.
            if (message.ItemOwnerIsMe == IsMine && !_dataItems.Exists(item => item.Id == message.Item.Id))
                AddItem(message.Item);
        });
        this.Listen<ItemRemovedFromTradeMessage>(message =>
        {
            // RemoveItem gets the object found in this list, not the one from the message, so it
            // works even if the two are different objects with the same Id. An Id that is not
            // listed is ignored.
            if (message.ItemOwnerIsMe == IsMine && _dataItems.Find(item => item.Id == message.Item.Id) is { } gone)
                RemoveItem(gone);
        });
    }

    public override void Setup()
    {
        // Takes over what was offered before this list began to listen. Only an empty list is
        // filled: if two items are already shown, another Setup adds none of them again.
        if (TradeManager.instance.OrNull()?.CurrentTrade is { } trade && _dataItems.Count == 0)
            _dataItems.AddRange(IsMine ? trade.itemsToGive : trade.itemsToReceive);
        base.Setup();
    }

    protected override List<Item> GetDataItems() => _dataItems;
    protected override UI_LazyListItem<Item> GetListItemPrefab() => _itemTemplate;
    protected override string GetDataItemName(Item inData) => inData.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? "";

    /// <summary>The things stay in the order in which they were offered.</summary>
    protected override void SortData() { }
}

/// <summary>What the player offers. A button at the front adds more.</summary>
public class UI_LazyItemList_TradeLobbyMine : UI_LazyItemList_TradeLobby
{
    [Authored] private TamselButton _addItemBtn;

    private LazyLayoutElement? _addElement;

    protected override bool IsMine => true;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The add button depends on the player's own readiness, which can change without any
        // change to the list.
        this.Listen<UserReadyStateChangedMessage>(_ => RefreshAddButton());
    }

    public override void Setup()
    {
        // Only the first Setup looks for the button's layout element, and adds one if the layout
        // has none. Later calls reuse it, so the button is never added twice.
        _addElement ??= Layout.GetChild(_addItemBtn.Transform) ?? Layout.AddChild(_addItemBtn.Rect);
        _addElement.allowAnimation = false;
        // The add button takes index 0, so the first item belongs at index 1.
        _firstItemSiblingIndexOffset = 1;
        base.Setup();
    }

    protected override void PostListFilter(int inShownItemsCount, int inNextIndex)
    {
        // Puts the button in front again after the rows have been arranged.
        if (_addElement is not null)
            Layout.SetSiblingIndex(_addElement, 0);
        RefreshAddButton();
    }

    private void RefreshAddButton()
    {
        // The button disappears once the offer has reached the limit, and returns when an item is
        // taken back.
        _addElement?.SetActive(_dataItems.Count < TradeRules.MostOffers);
        // False without a trade as well as when the player is ready, so a ready player must take
        // that back before adding more.
        _addItemBtn.Interactable = TradeManager.instance.OrNull()?.CurrentTrade is { readyStatusMe: false };
    }

    [Callable]
    public void BtnClicked_AddItem() => UI_Window_TradeLobbyInventory.OpenWindow();
}

/// <summary>What the other player offers.</summary>
public class UI_LazyItemList_TradeLobbyTheirs : UI_LazyItemList_TradeLobby
{
    protected override bool IsMine => false;
}
