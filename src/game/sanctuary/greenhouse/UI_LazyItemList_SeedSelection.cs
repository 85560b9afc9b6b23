/// <summary>
/// The seeds that the player can plant: some of each common kind, and the player's own. The harvest of a plant brings its seed back.
/// </summary>
public class UI_LazyItemList_SeedSelection : UI_LazyItemList<Item>
{
    private const int FirstSeeds = 3;

    /// <summary>The common kinds. Players always have some of each.</summary>
    private static readonly string[] _defaultSeeds =
    [
        CraftableItemDefDefines.SEED_MOONBERRY, CraftableItemDefDefines.SEED_FERN, CraftableItemDefDefines.SEED_BELL,
        CraftableItemDefDefines.SEED_LAMP,
    ];

    [Authored] private UI_LazyListItem_SeedSelection _itemTemplateReference;
    [Authored] private UI_LazyListItemDetailPanel_SeedSelection _detailPanel;

    private readonly Dictionary<string, int> _countOffsets = [];
    private List<Item>? _dataItems;
    private List<string> _pendingPlantedSeeds = [];

    /// <summary>The server sends the player's own seeds only when the window opens. The player can choose a plot before they arrive.</summary>
    protected override void OnCreate() => this.Listen<InventoryListResponse>(_ =>
    {
        if (_dataItems is not null)
            Setup(_pendingPlantedSeeds);
    });

    /// <param name="inPendingPlantedSeeds">The seeds that are in the ground. They stay in the inventory, but don't count.</param>
    public void Setup(List<string> inPendingPlantedSeeds)
    {
        _pendingPlantedSeeds = inPendingPlantedSeeds;
        if (UserManager.Me?.Inventory is not { } inventory)
            return;
        // The player's own seeds of a kind stand in one row with the common ones.
        foreach (string defId in _defaultSeeds)
        {
            if (!inventory.GetAllOfType(ItemType.Seed).Any(seed => seed.defID == defId))
                inventory.AddClientOnlyItem(ItemType.Seed, BaseDef.GetDef(defId));
        }
        var seeds = inventory.GetAllOfType(ItemType.Seed).Where(static seed => seed.Def is not null).GroupBy(static seed => seed.defID)
            .Select(static kind => kind.MaxBy(CountOf)!);
        _countOffsets.Clear();
        foreach (string planted in inPendingPlantedSeeds)
            _countOffsets[planted] = _countOffsets.GetValueOrDefault(planted) - 1;
        _dataItems = [.. seeds.Where(seed => GetAdjustedItemCount(seed) >= 1)];
        Setup();
        // Switches the button off until the player chooses a seed.
        if (CurrentlySelectedData is null)
            DeselectCurrentItem();
    }

    public void ClearList()
    {
        if (_dataItems is null)
            return;
        DeselectCurrentItem();
        ClearAllData();
        _dataItems = null;
    }

    public int GetAdjustedItemCount(Item inItem) =>
        CountOf(inItem) + (_defaultSeeds.Contains(inItem.defID) ? FirstSeeds : 0) + _countOffsets.GetValueOrDefault(inItem.defID ?? "");

    private static int CountOf(Item seed) => seed.GetComponent<QuantityItemComponent>()?.value ?? 0;

    protected override List<Item> GetDataItems() => _dataItems ?? [];
    protected override UI_LazyListItem<Item> GetListItemPrefab() => _itemTemplateReference;
    protected override UI_LazyListItemDetailPanel<Item>? GetDetailPanelReference() => _detailPanel;
    protected override string GetDataItemName(Item inData) => inData.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? "";
}

/// <summary>A seed in the list, with the number that the player has left.</summary>
public class UI_LazyListItem_SeedSelection : UI_LazyListItem_Item
{
    protected override int? OwnedCount => Data is { } seed && ItemList is UI_LazyItemList_SeedSelection list ? list.GetAdjustedItemCount(seed) : null;
}

/// <summary>Tells how long the selected seed grows, and plants it.</summary>
public class UI_LazyListItemDetailPanel_SeedSelection : UI_LazyListItemDetailPanel<Item>
{
    /// <summary>The row with the time and its label.</summary>
    [Authored] private SceneObject _growTime;
    [Authored] private KxTextLabel _growTimeText;
    [Authored] private TamselButton _plantButton;

    /// <summary>Points at the selected seed.</summary>
    [Authored] private Transform _arrow;

    public override void Setup(Item? inData)
    {
        base.Setup(inData);
        _plantButton.Interactable = Data is not null;
        _growTime.SetActive(Data is not null);
        _growTimeText.Text = Data is not null ? TimeText(Data.GetDefComponent<SeedItemDefComponent>()?.growTime ?? 0) : "";
        Data?.MarkAsRead();
        Row.OrNull()?.Refresh();
    }

    private static string TimeText(long seconds) =>
        TimeSpan.FromSeconds(seconds).ToString("c", System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>The row moves while the list arranges itself, so the arrow follows it.</summary>
    protected override void OnLateUpdate()
    {
        if (Row.OrNull() is { } row)
            _arrow.Position = _arrow.Position with { X = row.Transform.Position.X };
    }

    [Callable]
    public void BtnClicked_Plant()
    {
        var plot = CoreWindowManager.GetWindow<UI_Window_SanctuaryGreenhouse>().OrNull()?.SelectedPlot.OrNull()?.Plot;
        if (plot.Exists() && Data?.defID is { } seed)
            CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_Plant(plot.type, plot.boxIndex, plot.plotIndex, seed));
    }
}
