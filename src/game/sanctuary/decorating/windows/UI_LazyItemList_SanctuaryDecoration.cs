/// <summary>Lists the player's furniture, and tells which of it is in the home.</summary>
public class UI_LazyItemList_SanctuaryDecoration : UI_LazyItemList_Items
{
    private const int WallsAndFloors = 1;
    private const int FirstCategory = 2, LastCategory = 5;

    protected override void OnCreate()
    {
        base.OnCreate();
        SanctuaryController.OnSanctuaryObjectAdded += OnObjectChanged;
        SanctuaryController.OnSanctuaryObjectRemoved += OnObjectChanged;
        this.Listen<SanctuaryAddMessage>(_ => RefreshAll());
        this.Listen<SanctuaryRemoveMessage>(_ => RefreshAll());
        this.Listen<SanctuaryIndoorRoomMessage>(_ => RefreshAll());
        this.Listen<SanctuaryInteriorExteriorChange>(_ => RefreshRows());
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        SanctuaryController.OnSanctuaryObjectAdded -= OnObjectChanged;
        SanctuaryController.OnSanctuaryObjectRemoved -= OnObjectChanged;
    }

    protected override IEnumerable<Item> FindItems(Inventory inventory) => inventory.GetAllOfType(ItemType.Furniture);

    protected override bool Accepts(Item item) => item.ItemType == ItemType.Furniture;

    protected override void SortData()
    {
        if (CurrentSortMethod == (int)UI_LazyItemList.SortMethod.ZToA)
            SortRareToCommon();
        else
            SortAToZ();
        Sort(static (a, b) => CameWithRoom(a.data).CompareTo(CameWithRoom(b.data)));
    }

    /// <summary>
    /// Whether an item is one of the coverings with which a room begins. They come last. A large house has many of them, most of them equal, so
    /// those in other rooms aren't listed. The player can also have bought such a covering. Only that one can be traded.
    /// </summary>
    private static bool CameWithRoom(Item item) => !item.HasComponent<TradableItemComponent>()
        && SanctuaryController.instance.OrNull()?.IsFirstCovering(item) == true;

    private static bool CoversOtherRoom(Item item) => CameWithRoom(item)
        && SanctuaryController.instance.OrNull() is { } home && home.ItemIsEquipped(item) && !home.GetIsInCurrentRoom(item);

    /// <summary>
    /// Whether the list already has an equal wallpaper or floor. Players own one for each room of each home, and would see all that they don't
    /// use here.
    /// </summary>
    private bool IsRepeated(Item item) => IsFreeCovering(item) && Items.Find(other => other.data.defID == item.defID
        && ColorsOf(other.data) == ColorsOf(item) && IsFreeCovering(other.data)) is { } first && first.data != item;

    private static bool IsFreeCovering(Item item) => !item.HasComponent<TradableItemComponent>()
        && SanctuaryController.IsRoomMaterial(item.GetDefComponent<SanctuaryItemCategoryDefComponent>()?.category)
        && SanctuaryController.instance.OrNull()?.ItemIsEquipped(item) == false;

    private static (HSVColor, HSVColor, HSVColor, HSVColor)? ColorsOf(Item item) =>
        item.GetComponent<ColorableItemComponent>() is { } it ? (it.color1HSV, it.color2HSV, it.color3HSV, it.color4HSV) : null;

    protected override bool ItemMatchesCategory(LazyListItem inItem)
    {
        if (CoversOtherRoom(inItem.data) || IsRepeated(inItem.data))
            return false;
        var category = inItem.data.GetDefComponent<SanctuaryItemCategoryDefComponent>()?.category;
        return CategoryIndex switch
        {
            WallsAndFloors => category is SanctuaryItemCategory.Wallpaper or SanctuaryItemCategory.Flooring,
            >= FirstCategory and <= LastCategory => (int?)category == CategoryIndex,
            _ => CategoryIndex == 0 || category is not null,
        };
    }

    /// <summary>The name of the filter for things that are in the home. The names of all other filters come from the definitions.</summary>
    private string PlacedFilter => field ??= LocalizationChartData.GetString(LocalizationDefDefines.FILTER_PLACED);

    protected override bool ItemMatchesFilter(LazyListItem inItem, string inFilterCategory) => inFilterCategory == CategoryOf(PlacedFilter)
        ? SanctuaryController.instance.OrNull()?.ItemIsEquipped(inItem.data) == true
        : base.ItemMatchesFilter(inItem, inFilterCategory);

    private void OnObjectChanged(SanctuaryObjectBase inObject)
    {
        if (!IsOn)
            return;
        if (UserManager.Me?.Inventory.GetById(inObject.inventoryId) is { } item)
            RowOf(item).OrNull()?.Refresh();
        FilterList(inInstant: true);
    }

    private void RefreshAll()
    {
        if (!IsOn)
            return;
        RefreshRows();
        FilterList(inInstant: true);
    }

    private void RefreshRows()
    {
        foreach (var item in Items)
            item.uiItem.OrNull()?.Refresh();
    }
}
