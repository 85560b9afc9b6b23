/// <summary>
/// Base of lists with the player's items. The list changes when the player gets or loses items. What the content no longer has is left out,
/// because it has neither a name nor a picture.
/// </summary>
public abstract class UI_LazyItemList_Items : UI_LazyItemList<Item>
{
    private const int ByRarity = 1;
    private const int ByAge = 2;

    [Authored] private UI_LazyListItemDetailPanel_ItemInventory? _detailPanelTemplate;
    [Authored] private UI_LazyListItem_Item _itemTemplate;

    /// <summary>Says below the items where there are more of them.</summary>
    [Authored] private Rect? _categoryDescription;

    /// <summary>Separates the description from the items.</summary>
    [Authored] private SceneObject? _categorySpacer;

    private readonly List<Item> _inventoryItems = [];

    protected override void OnCreate()
    {
        OnItemSelected += MarkAsRead;
        this.Listen<InventoryListResponse>(OnInventoryList);
        this.Listen<InventoryListRemovedResponse>(OnInventoryListRemoved);
    }

    /// <summary>Clears the list. It is filled again when it is next shown.</summary>
    protected override void OnDisable()
    {
        ClearAllData();
        _inventoryItems.Clear();
        if (_categoryDescription.Exists())
            Layout.RemoveChild(_categoryDescription);
        _extraBottomElements.Clear();
    }

    public override void Setup()
    {
        if (_inventoryItems.Count == 0 && UserManager.Me?.Inventory is { } inventory)
            _inventoryItems.AddRange(FindItems(inventory).Where(static item => item.Def is not null));
        if (_categoryDescription.Exists() && _extraBottomElements.Count == 0)
            _extraBottomElements.Add(Layout.GetChild(_categoryDescription) ?? Layout.AddChild(_categoryDescription));
        base.Setup();
    }

    protected override void PostListFilter(int inShownItemsCount, int inNextIndex)
    {
        _categorySpacer.OrNull()?.SetActive(inShownItemsCount > 0);
        if (_categoryDescription.Exists())
            Layout.SetSiblingIndex(_categoryDescription, inNextIndex);
    }

    /// <summary>Finds the items for the list when it opens.</summary>
    protected abstract IEnumerable<Item> FindItems(Inventory inventory);

    /// <summary>Whether to add a new item while the list is open.</summary>
    protected virtual bool Accepts(Item item) => false;

    private void MarkAsRead(Item? selected)
    {
        if (selected is null || !InventoryHelperManager.instance.OrFail().ItemIsUnread(selected))
            return;
        selected.MarkAsRead();
        RowOf(selected).OrNull()?.Refresh();
    }

    private void OnInventoryList(InventoryListResponse response)
    {
        if (!IsOn)
            return;
        foreach (var sent in response.Items)
        {
            if (_inventoryItems.Find(item => item.Id == sent.Id) is { } known)
                RowOf(known).OrNull()?.Refresh();
            else if (Accepts(sent))
                AddItem(sent);
        }
    }

    private void OnInventoryListRemoved(InventoryListRemovedResponse response)
    {
        if (!IsOn)
            return;
        foreach (string id in response.RemovedItemIds)
        {
            if (_inventoryItems.Find(item => item.Id == id) is { } gone)
                RemoveItem(gone);
        }
    }

    protected override List<Item> GetDataItems() => _inventoryItems;
    protected override UI_LazyListItem<Item> GetListItemPrefab() => _itemTemplate;
    protected override UI_LazyListItemDetailPanel<Item>? GetDetailPanelReference() => _detailPanelTemplate;
    protected override string GetDataItemName(Item inData) => inData.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? "";
    protected override List<string> GetDataItemFilters(Item inData) => inData.GetDefComponent<FilterDefComponent>()?.Filters ?? [];
    protected override List<string> GetDataItemTags(Item inData) => inData.GetDefComponent<TagDefComponent>()?.Tags ?? [];
    protected override int GetDataItemRarity(Item inData) => (int)(inData.GetDefComponent<RarityDefComponent>()?.rarity ?? 0);

    /// <summary>The time when the item was created. Items without one count as the oldest.</summary>
    protected override long GetDataItemAge(Item inData) => inData.GetComponent<TimestampItemComponent>()?.Timestamp.Ticks ?? 0;

    protected override void SortData()
    {
        switch (CurrentSortMethod)
        {
            case ByRarity: SortRareToCommon(); break;
            case ByAge: SortNewToOld(); break;
            default: SortAToZ(); break;
        }
    }
}

/// <summary>Lists items of one type, or of all types that belong into the player's chest.</summary>
public class UI_LazyItemList_ItemInventory : UI_LazyItemList_Items
{
    private static readonly ItemType[] _chest = [ItemType.Ingredient, ItemType.Clothing, ItemType.Dye, ItemType.Furniture, ItemType.Enigma];

    /// <summary>The type of the items. <see cref="ItemType.None"/> means all.</summary>
    [Authored] private ItemType _itemType;

    /// <summary>Whether the list of all types also has what <see cref="UI_LazyItemList_MiscItemInventory"/> lists.</summary>
    [Authored] private bool _includesTools;

    protected override IEnumerable<Item> FindItems(Inventory inventory)
    {
        if (_itemType != ItemType.None)
            return inventory.GetAllOfType(_itemType);
        var chest = _chest.SelectMany(inventory.GetAllOfType);
        return _includesTools ? chest.Concat(UI_LazyItemList_MiscItemInventory.FindTools(inventory)) : chest;
    }

    /// <summary>Whether a new item has the list's type. The list of all types doesn't change while it is open.</summary>
    protected override bool Accepts(Item item) => item.ItemType == _itemType;

    protected override bool ItemMatchesCategory(LazyListItem inItem) => CategoryIndex switch
    {
        0 => inItem.data.ItemType == ItemType.Ingredient,
        1 => inItem.data.ItemType == ItemType.Clothing,
        2 => inItem.data.ItemType == ItemType.Dye,
        3 => inItem.data.ItemType == ItemType.Furniture,
        _ => true,
    };

    public string EquippedCategory => field ??= CategoryOf(LocalizationChartData.GetString(LocalizationDefDefines.FILTER_EQUIPPED));

    /// <summary>
    /// Handles the filter for worn clothing. It finds what the player's creature wears. Clothes that were put on since the window opened
    /// don't count yet.
    /// </summary>
    protected override bool ItemMatchesFilter(LazyListItem inItem, string inFilterCategory) => inFilterCategory == EquippedCategory
        ? UserManager.Me?.ActiveAvatarAppearance?.ClothingItemIsEquipped(inItem.data) == true
        : base.ItemMatchesFilter(inItem, inFilterCategory);

    /// <summary>What the player hasn't looked at yet comes before all others.</summary>
    protected override void SortNewToOld()
    {
        Sort((a, b) => (IsUnread(b) - IsUnread(a), GetDataItemAge(b.data).CompareTo(GetDataItemAge(a.data))) switch
        {
            (not 0 and var unread, _) => unread,
            (_, not 0 and var age) => age,
            _ => ByName(a, b),
        });

        static int IsUnread(LazyListItem item) => InventoryHelperManager.instance.OrNull()?.ItemIsUnread(item.data) == true ? 1 : 0;
    }
}

/// <summary>Lists items that are in no other list, such as lockpicks.</summary>
public class UI_LazyItemList_MiscItemInventory : UI_LazyItemList_Items
{
    private static readonly string[] _defIds =
    [
        CraftableItemDefDefines.CURRENCY_LOCKPICK, CraftableItemDefDefines.MISC_FIRST, CraftableItemDefDefines.MISC_SECOND,
        CraftableItemDefDefines.MISC_THIRD,
    ];

    internal static IEnumerable<Item> FindTools(Inventory inventory) => _defIds.Select(inventory.GetItemByDefId).OfType<Item>();

    protected override IEnumerable<Item> FindItems(Inventory inventory) => FindTools(inventory);
}
