/// <summary>The packs of one tab of the star shop, in the order of the tab.</summary>
public class UI_LazyItemList_AstralShop_v2 : UI_LazyItemList<BaseDef>
{
    private const float WideCell = 1115;

    [Authored] private UI_LazyListItem_AstralShop_v2 _itemTemplate;

    /// <summary>The packs of this category fill a whole row each.</summary>
    [Authored, ChartDef("CraftableItem")] private string _seasonPassCategoryDefId = "-1";

    private readonly List<BaseDef> _dataItems = [];

    /// <summary>Shows other packs. Ids without a definition are left out.</summary>
    public void Setup(string[] inShopContent)
    {
        ClearAllData();
        _dataItems.Clear();
        _dataItems.AddRange(inShopContent.Select(id => BaseDef.GetDef(id)).OfType<BaseDef>());
        Setup();
    }

    protected override LazyLayoutInfo CreateLayoutInfo(BaseDef inItem)
    {
        var layout = base.CreateLayoutInfo(inItem);
        if (IsWide(inItem))
            layout.preferredWidth = WideCell;
        return layout;
    }

    internal bool IsWide(BaseDef pack) =>
        pack.GetComponent<AstralShopCategoryRefDefComponent>()?.astralShopCategory.DefIDs.Contains(_seasonPassCategoryDefId) == true;

    protected override List<BaseDef> GetDataItems() => _dataItems;
    protected override UI_LazyListItem<BaseDef> GetListItemPrefab() => _itemTemplate;
    protected override string GetDataItemId(BaseDef inData) => inData.defID;
    protected override void SortData() { }
}

/// <summary>A pack in the star shop. A click opens its details.</summary>
public class UI_LazyListItem_AstralShop_v2 : UI_LazyListItem<BaseDef>
{
    [Authored] private UI_BundlePackDisplay _display;

    /// <summary>Takes the place of the usual one if the pack fills a whole row.</summary>
    [Authored] private UI_BundlePackDisplay? _wideDisplay;
    [Authored] private UI_TimeRemainingBadge _timeRemainingBadge;

    private ContentVisitRecord? _itemVisitRecord;

    protected override void OnStart()
    {
        base.OnStart();
        this.Listen<ContentVisitedMessage>(_ => RefreshBadge());
    }

    public override void Setup(Action<UI_LazyListItem<BaseDef>> inOnClicked, BaseDef inData, UI_LazyItemList<BaseDef> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        var display = inItemList is UI_LazyItemList_AstralShop_v2 list && list.IsWide(inData) ? _wideDisplay.OrNull() ?? _display : _display;
        _display.SceneObject.SetActive(display == _display);
        _wideDisplay.OrNull()?.SceneObject.SetActive(display == _wideDisplay);
        display.Setup(inData);
        _itemVisitRecord = UI_Window_AstralShopItemDetails.VisitRecordOf(inData);
        RefreshBadge();
        _timeRemainingBadge.Setup(inData);
    }

    /// <summary>Shows the badge until the player has looked at the pack, and again if it has come back since.</summary>
    private void RefreshBadge()
    {
        if (Data is null)
            return;
        var start = Data.GetComponent<AvailabilityDefComponent>()?.Dates.LatestTurn.Start;
        bool isSeen = _itemVisitRecord?.LastVisitTime is { } visit && (start is null || visit >= start);
        _timeRemainingBadge.SceneObject.SetActive(!isSeen);
    }

    protected override void OnClicked()
    {
        base.OnClicked();
        if (Data is { } pack)
            UI_Window_AstralShopItemDetails.OpenWindow(pack, null, true);
    }
}
