/// <summary>
/// What a shop offers. The first category holds its usual things, the second what the player's solved riddles have brought.
/// </summary>
public class UI_LazyItemList_CraftableItemShop : UI_LazyItemList<BaseDef>
{
    /// <summary>
    /// These values are compared with CurrentSortMethod in SortData, while Usual and FromRiddles
    /// are compared with CategoryIndex. The two groups share the numbers 0 and 1 but are never
    /// mixed.
    /// </summary>
    public const int NewToOld = 0, AToZ = 1;
    private const int RareToCommon = 2;
    private const int Usual = 0;
    public const int FromRiddles = 1;

    [Authored] private UI_LazyListItemDetailPanel_CraftableItem_Shop _detailPanel;
    [Authored] private UI_LazyListItem_CraftableItem_Shop _itemTemplate;

    /// <summary>
    /// GetDataItems hands out this very list, and Setup refills it in place.
    /// </summary>
    private readonly List<BaseDef> _itemDefs = [];
    /// <summary>
    /// The offers that an activated riddle names, rebuilt by each Setup. An offer is in the second
    /// category if it is in here, otherwise in the first.
    /// </summary>
    private readonly HashSet<BaseDef> _enigmaInventoryItemDefs = [];

    /// <summary>The active filters that ask what the player owns.</summary>
    private readonly HashSet<string> _shopFilters = [];

    /// <summary>Raised when the player wants to buy something. Passes the thing and how many.</summary>
    public event Action<BaseDef, int>? OnItemCraftInitiated;

    /// <summary>
    /// Filters are known by their localized text, so their category is taken from such a text too.
    /// It is worked out on the first read and then kept.
    /// </summary>
    public string ShopFilterCategory => field ??= CategoryOf(LocalizationChartData.GetString(LocalizationDefDefines.FILTER_NOTOWNED));

    protected override void OnStart()
    {
        base.OnStart();
        this.Listen<InventoryListResponse>(_ => Refilter());
        this.Listen<InventoryListRemovedResponse>(_ => Refilter());
    }

    /// <summary>Shows new offers. Ids without a definition are left out. What was chosen stays chosen while it is on offer.</summary>
    public void Setup(string[] inItemDefIds)
    {
        // The list must be filled before Setup() runs, since that picks the riddle offers out of
        // it.
        _itemDefs.Clear();
        _itemDefs.AddRange(inItemDefIds.Select(id => BaseDef.GetDef(id)).OfType<BaseDef>());
        Setup();
    }

    public override void Setup()
    {
        // Only activated riddles count, and without a user the set is empty. If an activated
        // riddle names the item "X", the offer whose own defID is "X" moves to the second
        // category. The Good of an offer plays no part here.
        var solved = UserManager.Me?.Inventory.GetAllOfType(ItemType.Enigma).Select(static item => item.GetComponent<EnigmaItemComponent>())
            .Where(static enigma => enigma is { activated: true }).Select(static enigma => enigma!.EnigmaDefComponent?.itemDefID).ToHashSet() ?? [];
        _enigmaInventoryItemDefs.Clear();
        _enigmaInventoryItemDefs.UnionWith(_itemDefs.Where(def => solved.Contains(def.defID)));
        base.Setup();
    }

    public void ShowCategory(int category)
    {
        CategoryIndex = category;
        // The label is also searched for among inactive objects, because the group may be hidden
        // while the list has items.
        _noItemsGroup!.SceneObject.GetInChildren<KxTextLabel>(inactive: true)!.Text = LocalizationChartData.GetString(category == FromRiddles
            ? LocalizationDefDefines.SHOP_NOTHINGFROMRIDDLES : LocalizationDefDefines.SHOP_NOTHINGTODAY);
    }

    [Callable]
    public void BtnClicked_CraftSelectedItem()
    {
        if (CurrentlySelectedData is { } wanted)
            OnItemCraftInitiated?.Invoke(wanted, _detailPanel.ChosenQuantity);
    }

    /// <summary>Filters the list again after the player's items have changed.</summary>
    private void Refilter()
    {
        // Without one of these filters, a change in the inventory can't alter which offers match,
        // so the list is left alone.
        if (_shopFilters.Count > 0)
            FilterList(inInstant: true);
    }

    public override void AddFilter(string inFilter)
    {
        // Noted before the base method runs, so that IsActive already knows the filter if the base
        // filters at once.
        if (CategoryOf(inFilter) == ShopFilterCategory)
            _shopFilters.Add(inFilter);
        base.AddFilter(inFilter);
    }

    public override void RemoveFilter(string inFilter)
    {
        // No check of the category is needed, as removing a text that isn't in the set does
        // nothing.
        _shopFilters.Remove(inFilter);
        base.RemoveFilter(inFilter);
    }

    protected override List<BaseDef> GetDataItems() => _itemDefs;
    protected override UI_LazyListItem<BaseDef> GetListItemPrefab() => _itemTemplate;
    protected override UI_LazyListItemDetailPanel<BaseDef> GetDetailPanelReference() => _detailPanel;
    protected override string GetDataItemId(BaseDef inData) => inData.defID;
    protected override string GetDataItemName(BaseDef inData) => inData.GetComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? "null";
    protected override List<string> GetDataItemFilters(BaseDef inData) => inData.GetComponent<FilterDefComponent>()?.Filters ?? [];
    protected override List<string> GetDataItemTags(BaseDef inData) => inData.GetComponent<TagDefComponent>()?.Tags ?? [];
    protected override int GetDataItemRarity(BaseDef inData) => (int)(inData.GetComponent<RarityDefComponent>()?.rarity ?? 0);

    /// <summary>How long the thing has been on offer. Things without a date are the oldest.</summary>
    protected override long GetDataItemAge(BaseDef inData) => CoreDateUtils.Now.Ticks - StartOf(inData);

    /// <summary>Whether some things have come later than others.</summary>
    public bool HasDates => _itemDefs.Select(StartOf).Distinct().Count() > 1;

    /// <summary>
    /// A thing without a start counts as tick 0, which puts it last in the order from new to old.
    /// </summary>
    private static long StartOf(BaseDef thing) =>
        thing.GetComponent<AvailabilityDefComponent>()?.Dates.LatestTurn.Start?.Ticks ?? 0;

    protected override void SortData()
    {
        switch (CurrentSortMethod)
        {
            case NewToOld: SortNewToOld(); break;
            case AToZ: SortAToZ(); break;
            case RareToCommon: SortRareToCommon(); break;
        }
    }

    protected override void SortNewToOld()
    {
        // Each start is read once, so every comparison of this sort works with the same values.
        var starts = Items.ToDictionary(static item => item, static item => StartOf(item.data));
        // Comparing b with a gives the descending order: starts of 0, 300 and 100 become 300, 100,
        // 0. Equal starts are ordered by name.
        Sort((a, b) => starts[b].CompareTo(starts[a]) is not 0 and var difference ? difference : ByName(a, b));
    }

    protected override bool ItemMatchesCategory(LazyListItem inItem) => CategoryIndex switch
    {
        Usual => !_enigmaInventoryItemDefs.Contains(inItem.data),
        FromRiddles => _enigmaInventoryItemDefs.Contains(inItem.data),
        _ => true,
    };

    protected override bool ItemMatchesFilter(LazyListItem inItem, string inFilterCategory)
    {
        // Both shop filters depend on the player's inventory, so they are answered here. If both
        // are active, an offer must pass both: one that the player can pay for but already owns is
        // hidden.
        if (inFilterCategory != ShopFilterCategory)
            return base.ItemMatchesFilter(inItem, inFilterCategory);
        var price = inItem.data.GetComponent<PurchaseableDefComponent>();
        // Ownership is checked for the good that the purchase brings, or for the offer itself if
        // it names none.
        string good = (price?.Good ?? inItem.data).defID;
        // An offer without a price fails the second filter, since null is not true.
        return !(IsActive(LocalizationDefDefines.FILTER_NOTOWNED) && UserManager.Me?.Inventory.GetItemByDefId(good) is not null)
            && !(IsActive(LocalizationDefDefines.FILTER_CANMAKE) && price?.UserHasCraftingRequirements() != true);
    }

    /// <summary>
    /// The set holds localized texts, so the id is translated before the lookup.
    /// </summary>
    private bool IsActive(string filter) => _shopFilters.Contains(LocalizationChartData.GetString(filter));
}
