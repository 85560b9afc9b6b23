/// <summary>Lists items that the player can only look at. The list grows with the number of its rows, up to a maximum.</summary>
public class UI_LazyItemList_ReadonlyItemList : UI_LazyItemList<Item>
{
    private const float OneRow = 160;
    private const float TwoRows = 320;

    [Authored] private UI_LazyListItem_ReadonlyItemList _itemTemplateReference;
    [Authored] private float _maxListHeight = 320;

    /// <summary>Whether the items stay in the order in which they are given. Otherwise, they are sorted by name.</summary>
    [Authored] private bool _keepsOrder;

    private readonly List<Item> _dataItems = [];

    /// <param name="inItems">The items.</param>
    /// <param name="inCountToUseForSize">The number of items for which the list has space. If negative, the real number is used.</param>
    public void Setup(List<Item> inItems, int inCountToUseForSize = -1)
    {
        ClearAllData();
        _dataItems.Clear();
        _dataItems.AddRange(inItems);
        int count = inCountToUseForSize < 0 ? inItems.Count : inCountToUseForSize;
        Rect.Height = count <= _itemsPerRow ? OneRow : count <= 2 * _itemsPerRow ? TwoRows : _maxListHeight;
        Setup();
    }

    protected override List<Item> GetDataItems() => _dataItems;
    protected override UI_LazyListItem<Item> GetListItemPrefab() => _itemTemplateReference;
    protected override string GetDataItemName(Item inData) => inData.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? "";

    protected override void SortData()
    {
        if (!_keepsOrder)
            base.SortData();
    }
}

/// <summary>A row of the list. Clicks do nothing.</summary>
public class UI_LazyListItem_ReadonlyItemList : UI_LazyListItem_Item
{
    public override void MarkAsSelected(bool inIsSelected) { }
}
