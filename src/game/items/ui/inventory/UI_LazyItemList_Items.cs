/// <summary>A list of things that the player owns. It follows what the server gives and takes while it is shown.</summary>
public abstract class UI_LazyItemList_Items : UI_LazyItemList<Item>
{
    /// <summary>
    /// Values of CurrentSortMethod, which UI_Window_Inventory.SetOrder passes in. Any other number,
    /// 0 included, sorts by name.
    /// </summary>
    private const int ByRarity = 1;
    private const int ByAge = 2;

    [Authored] private UI_LazyListItemDetailPanel_ItemInventory? _detailPanelTemplate;
    [Authored] private UI_LazyListItem_Item _itemTemplate;

    /// <summary>
    /// GetDataItems hands out this very list, not a copy. Empty means not gathered yet, or nothing
    /// found.
    /// </summary>
    private readonly List<Item> _inventoryItems = [];

    protected override void OnCreate()
    {
        OnItemSelected += MarkAsRead;
        // The listeners stay from creation to destruction, so messages also arrive while the list
        // is off. The handlers then return at once, and Setup gathers afresh because OnDisable has
        // emptied the list.
        CoreMessageManager.AddListener<InventoryListResponse>(OnInventoryList);
        CoreMessageManager.AddListener<InventoryListRemovedResponse>(OnInventoryListRemoved);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        CoreMessageManager.RemoveListener<InventoryListResponse>(OnInventoryList);
        CoreMessageManager.RemoveListener<InventoryListRemovedResponse>(OnInventoryListRemoved);
    }

    /// <summary>The next time it is shown it begins anew.</summary>
    protected override void OnDisable()
    {
        ClearAllData();
        _inventoryItems.Clear();
    }

    public override void Setup()
    {
        // Gathers only into an empty list, so a second Setup while it is shown adds no duplicates.
        // Without a user it stays empty, and the next Setup tries again.
        if (_inventoryItems.Count == 0 && UserManager.Me?.Inventory is { } inventory)
            _inventoryItems.AddRange(Gather(inventory));
        base.Setup();
    }

    protected abstract IEnumerable<Item> Gather(Inventory inventory);

    /// <summary>Something new belongs into this list.</summary>
    protected virtual bool Takes(Item item) => false;

    private void MarkAsRead(Item? selected)
    {
        // Comparing with != true also covers a missing manager, where the result is null: then
        // nothing is marked.
        if (selected is null || InventoryHelperManager.instance.OrNull()?.ItemIsUnread(selected) != true)
            return;
        selected.MarkAsRead();
        RowOf(selected).OrNull()?.Refresh();
    }

    // --- While it is shown --------------------------------------------------------------------------------------

    private void OnInventoryList(InventoryListResponse response)
    {
        if (!IsOn)
            return;
        foreach (var sent in response.Items)
        {
            // Matched by id, not by object. A known item only has its row redrawn; an unknown one
            // is added if Takes agrees, so a new dye doesn't land in a list of clothing.
            if (_inventoryItems.Find(item => item.Id == sent.Id) is { } known)
                RowOf(known).OrNull()?.Refresh();
            else if (Takes(sent))
                AddItem(sent);
        }
    }

    private void OnInventoryListRemoved(InventoryListRemovedResponse response)
    {
        if (!IsOn)
            return;
        foreach (string id in response.RemovedItemIds)
        {
            // Ids that this list doesn't hold are passed over, such as those of items shown in
            // another tab.
            if (_inventoryItems.Find(item => item.Id == id) is { } gone)
                RemoveItem(gone);
        }
    }

    // --- Entries ------------------------------------------------------------------------------------------------

    protected override List<Item> GetDataItems() => _inventoryItems;
    protected override UI_LazyListItem<Item> GetListItemPrefab() => _itemTemplate;
    protected override UI_LazyListItemDetailPanel<Item>? GetDetailPanelReference() => _detailPanelTemplate;
    protected override string GetDataItemName(Item inData) => inData.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? "";
    protected override List<string> GetDataItemFilters(Item inData) => inData.GetDefComponent<FilterDefComponent>()?.Filters ?? [];
    protected override List<string> GetDataItemTags(Item inData) => inData.GetDefComponent<TagDefComponent>()?.Tags ?? [];
    protected override int GetDataItemRarity(Item inData) => (int)(inData.GetDefComponent<RarityDefComponent>()?.rarity ?? 0);

    /// <summary>When it came; an item without a date counts as the oldest.</summary>
    protected override long GetDataItemAge(Item inData) => inData.GetComponent<TimestampItemComponent>()?.Timestamp.Ticks ?? 0;

    protected override void SortData()
    {
        switch (CurrentSortMethod)
        {
            case ByRarity: SortRareToCommon(); break;
            case ByAge: SortUnreadToOld(); break;
            default: SortAToZ(); break;
        }
    }

    /// <summary>
    /// Unread items come first, then newer ones, then by name. With a unread and b read the first
    /// part is 0 - 1 = -1, so a goes first. If both are read and dated 100 and 200 ticks,
    /// 200.CompareTo(100) is positive and b goes first.
    /// </summary>
    private void SortUnreadToOld()
    {
        Sort((a, b) => (IsUnread(b) - IsUnread(a), GetDataItemAge(b.data).CompareTo(GetDataItemAge(a.data))) switch
        {
            (not 0 and var unread, _) => unread,
            (_, not 0 and var age) => age,
            _ => ByName(a, b),
        });

        // A number and not a bool, so that two of them can be subtracted. Without the manager an
        // item counts as read.
        static int IsUnread(LazyListItem item) => InventoryHelperManager.instance.OrNull()?.ItemIsUnread(item.data) == true ? 1 : 0;
    }
}

/// <summary>Items of one kind, or of all kinds that lie in the player's chest.</summary>
public class UI_LazyItemList_ItemInventory : UI_LazyItemList_Items
{
    /// <summary>Such as "Outfit/Wearing it".</summary>

    private static readonly ItemType[] _chest = [ItemType.Ingredient, ItemType.Clothing, ItemType.Dye, ItemType.Furniture, ItemType.Enigma];

    /// <summary>None for all.</summary>
    [Authored] private ItemType _itemType;

    /// <summary>
    /// With None, the items are gathered kind by kind in the order of _chest; a kind missing there
    /// doesn't show up in the combined list.
    /// </summary>
    protected override IEnumerable<Item> Gather(Inventory inventory) =>
        _itemType == ItemType.None ? _chest.SelectMany(inventory.GetAllOfType) : inventory.GetAllOfType(_itemType);

    /// <summary>The list of all kinds stays as it was opened.</summary>
    protected override bool Takes(Item item) => item.ItemType == _itemType;

    /// <summary>
    /// Index 1 keeps only clothing. An index outside 0 to 3 lets everything through, and only there
    /// do items of ItemType.Enigma appear.
    /// </summary>
    protected override bool ItemMatchesCategory(LazyListItem inItem) => CategoryIndex switch
    {
        0 => inItem.data.ItemType == ItemType.Ingredient,
        1 => inItem.data.ItemType == ItemType.Clothing,
        2 => inItem.data.ItemType == ItemType.Dye,
        3 => inItem.data.ItemType == ItemType.Furniture,
        _ => true,
    };

    /// <summary>
    /// Worked out at the first read and then kept. ItemMatchesFilter compares with it to tell this
    /// filter from those that the base handles.
    /// </summary>
    public string EquippedCategory => field ??= CategoryOf(LocalizationChartData.GetString(LocalizationDefDefines.FILTER_EQUIPPED));

    /// <summary>What the player's creature wears; what was just put on in this window does not count yet.</summary>
    protected override bool ItemMatchesFilter(LazyListItem inItem, string inFilterCategory) => inFilterCategory == EquippedCategory
        ? UserManager.Me?.ActiveAvatarAppearance?.ClothingItemIsEquipped(inItem.data) == true
        : base.ItemMatchesFilter(inItem, inFilterCategory);
}

/// <summary>What belongs nowhere else: lockpicks and the like.</summary>
public class UI_LazyItemList_MiscItemInventory : UI_LazyItemList_Items
{
    private static readonly string[] _defIds = [CraftableItemDefDefines.CURRENCY_LOCKPICK, CraftableItemDefDefines.MISC_FIRST, CraftableItemDefDefines.MISC_SECOND, CraftableItemDefDefines.MISC_THIRD];

    /// <summary>
    /// OfType drops the null of a definition for which no item is found. Takes isn't overridden, so
    /// an item that arrives while the list is shown is not added.
    /// </summary>
    protected override IEnumerable<Item> Gather(Inventory inventory) => _defIds.Select(inventory.GetItemByDefId).OfType<Item>();
}
