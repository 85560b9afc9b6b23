/// <summary>
/// The player's clothes. A click puts a piece on the creature on the stage, or takes it off. Designers get the clothes that characters of
/// the creature's class can wear.
/// </summary>
public class UI_LazyItemList_ClothingInfo : UI_LazyItemList<ColorableItemComponent>
{
    private const int ByRarity = 1, ByAge = 2;

    /// <summary>Searching for this word finds the clothes that the creature wears.</summary>
    private const string EquippedSearch = "equipped";

    [Authored] private UI_AvatarPositioner _avatarPositioner;
    [Authored] private UI_LazyListItemDetailPanel_ClothingInfo _detailPanel;
    [Authored] private UI_LazyListItem_ClothingInfo _itemTemplate;

    /// <summary>Takes all clothes off. Disabled while the creature wears none.</summary>
    [Authored] private TamselButton? _clearButton;

    /// <summary>The part of the body whose clothes are listed. Empty for all clothes.</summary>
    [Authored, ChartDef("ActorAttachNodeGroup")] private string _actorAttachNodeGroupDefId = "";

    private readonly List<ColorableItemComponent> _dataItems = [];

    /// <summary>The time of the last sorting. Ages must not change while the list compares them.</summary>
    private DateTime _now;

    private static ActorInfo? Look => UI_Stage_Avatar.EditedLook;

    /// <summary>The player's own item behind a row. Null for the clothes of designers, which nobody owns.</summary>
    internal static Item? OwnedItem(ColorableItemComponent? row) => row is null ? null : UserManager.Me?.Inventory.GetById(row.item.Id);

    /// <summary>Whether the body of the creature on the stage has a place for a piece. Some tails or ears may have none.</summary>
    internal static bool HasPlaceFor(ColorableItemComponent row) =>
        row.item.GetDefComponent<ActorClothingDefComponent>()?.AttachNodeDefComponent is not { } node
        || UI_Stage_Avatar.instance.OrNull()?.CurrentLook?.actor.OrNull() is not { BuildState: ActorBuildState.Built } creature
        || creature.GetSkeletonJointTransform(node.jointName).Exists();

    internal static bool IsWorn(ColorableItemComponent row) => Look?.ClothingItemIsEquipped(row.item) == true;

    protected override void OnCreate()
    {
        this.Listen<InventoryItemAddedEvent>(added => OnAdded(added.Item));
        this.Listen<InventoryItemRemovedEvent>(removed => OnRemoved(removed.Item));
        this.Listen<InventoryItemChangedEvent>(OnChanged);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        _avatarPositioner.ViewGeneral();
        _avatarPositioner.SetPanEnabled(false);
        _avatarPositioner.SetSpinEnabled(true);
        _avatarPositioner.SetZoomEnabled(true);
    }

    protected override void OnUpdate() => _clearButton.OrNull()?.Interactable = Look is { clothingItems.Count: > 0 };

    protected override void OnDisable() => ClearAllData();

    public override void Setup()
    {
        ClearAllData();
        _dataItems.Clear();
        // Without a creature on the stage, the list would say that the player has no clothes. It is set up again when the creature is there.
        if (Look is not { } look)
            return;
        _dataItems.AddRange(UI_CustomizationControl.DesignMode ? FindForDesigner(look) : FindOwned(look));
        base.Setup();
    }

    /// <summary>
    /// The rows get copies of the player's items. Players can try any colour on these. The items keep their own colours until they are dyed.
    /// </summary>
    private IEnumerable<ColorableItemComponent> FindOwned(ActorInfo look)
    {
        foreach (var owned in UserManager.Me?.Inventory.GetAllOfType(ItemType.Clothing) ?? [])
        {
            if (!IsListed(owned.Def))
                continue;
            var row = ColorableItemComponent.CopyOf(owned);
            if (look.clothingItems.Find(worn => worn.itemInvID == owned.Id) is { } tried)
                CopyColors(tried, row);
            yield return row;
        }
    }

    /// <summary>The clothes that the character wears, then all others that it could wear.</summary>
    private IEnumerable<ColorableItemComponent> FindForDesigner(ActorInfo look)
    {
        var others = new List<BaseDef>(look.ClassDefComponent?.NPCClothingItems ?? []);
        foreach (var worn in look.clothingItems)
        {
            if (worn.ClothingDefComponent?.def is not { } def || !IsListed(def))
                continue;
            var row = ColorableItemComponent.CreateFromDef(def);
            worn.itemInvID = row.item.Id;
            CopyColors(worn, row);
            if (others.Find(other => other.defID == def.defID) is { } known)
                others.Remove(known);
            yield return row;
        }
        foreach (var def in others.Where(IsListed))
            yield return ColorableItemComponent.CreateFromDef(def);
    }

    /// <summary>Clothes that the content no longer has are left out: they have neither a name nor a picture, and nobody can wear them.</summary>
    private bool IsListed(BaseDef? def) => def is not null && (_actorAttachNodeGroupDefId.Length == 0
        || def.GetComponent<ActorClothingDefComponent>()?.attachNodeGroupDefID == _actorAttachNodeGroupDefId);

    private static void CopyColors(ActorInfoClothingItem from, ColorableItemComponent to) => (to.color1HSV, to.color2HSV, to.color3HSV, to.color4HSV)
        = (from.ClothingColor1HSV, from.ClothingColor2HSV, from.ClothingColor3HSV, from.ClothingColor4HSV);

    private void OnAdded(Item item)
    {
        if (IsOpenFor(item) && FindRow(item) is null && IsListed(item.Def))
            AddItem(ColorableItemComponent.CopyOf(item));
    }

    private void OnRemoved(Item item)
    {
        if (IsOpenFor(item) && UserManager.Me?.Inventory.Contains(item.Id) == false && FindRow(item) is { } gone)
            RemoveItem(gone);
    }

    /// <summary>Once an item has been dyed, colours that were only tried on it are dropped.</summary>
    private void OnChanged(InventoryItemChangedEvent changed)
    {
        if (!changed.HasNewColors || !IsOpenFor(changed.Item) || FindRow(changed.Item) is not { } row)
            return;
        var owned = ColorableItemComponent.CopyOf(changed.Item);
        for (int i = 0; i < ColorChannels.Count; i++)
            row.SetColor(owned.GetColor(i), i);
        ShowAgain(row);
    }

    /// <summary>Whether the list shows the player's clothes, and the item is one of them.</summary>
    private bool IsOpenFor(Item item) => IsOn && item.ItemType == ItemType.Clothing && !UI_CustomizationControl.DesignMode && Look is not null;

    private ColorableItemComponent? FindRow(Item owned) => _dataItems.Find(row => row.item.Id == owned.Id);

    protected override List<ColorableItemComponent> GetDataItems() => _dataItems;
    protected override UI_LazyListItem<ColorableItemComponent> GetListItemPrefab() => _itemTemplate;
    protected override UI_LazyListItemDetailPanel<ColorableItemComponent> GetDetailPanelReference() => _detailPanel;

    protected override string GetDataItemName(ColorableItemComponent inData) =>
        inData.item?.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? "Unknown";
    protected override List<string> GetDataItemFilters(ColorableItemComponent inData) =>
        inData.item.GetDefComponent<FilterDefComponent>()?.Filters ?? [];
    protected override List<string> GetDataItemTags(ColorableItemComponent inData) => inData.item.GetDefComponent<TagDefComponent>()?.Tags ?? [];
    protected override int GetDataItemRarity(ColorableItemComponent inData) => (int)(inData.item.GetDefComponent<RarityDefComponent>()?.rarity ?? 0);

    /// <summary>The time since the player got the piece, in ticks. Pieces without a date count as the oldest.</summary>
    protected override long GetDataItemAge(ColorableItemComponent inData) =>
        _now.Ticks - (inData.item.GetComponent<TimestampItemComponent>()?.Timestamp.Ticks ?? 0);

    protected override void SortData()
    {
        _now = CoreDateUtils.Now;
        switch (CurrentSortMethod)
        {
            case ByRarity: SortRareToCommon(); break;
            case ByAge: SortNewToOld(); break;
            default: SortAToZ(); break;
        }
    }

    protected override void SortNewToOld() =>
        Sort((a, b) => GetDataItemAge(a.data).CompareTo(GetDataItemAge(b.data)) is not 0 and var age ? age : ByName(a, b));

    /// <summary>The group of the filter for worn clothes.</summary>
    public string EquippedCategory => field ??= CategoryOf(LocalizationChartData.GetString(LocalizationDefDefines.FILTER_EQUIPPED));

    protected override bool ItemMatchesFilter(LazyListItem inItem, string inFilterCategory) =>
        inFilterCategory == EquippedCategory ? IsWorn(inItem.data) : base.ItemMatchesFilter(inItem, inFilterCategory);

    protected override bool ItemMatchesSearch(LazyListItem inItem) =>
        CurrentSearchString.Equals(EquippedSearch, StringComparison.InvariantCultureIgnoreCase)
            ? IsWorn(inItem.data)
            : base.ItemMatchesSearch(inItem);

    [Callable] public void SetSearch(string inText) => CurrentSearchString = inText;
    [Callable] public void SetOrder(int inMethod) => CurrentSortMethod = inMethod;

    [Callable] public void BtnClicked_ClearAll() => Look?.RemoveAllClothingItems();

    /// <summary>Opens the clothing shop. The customization is hidden until the shop closes.</summary>
    [Callable]
    public void BtnClicked_GoToShop()
    {
        if (CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_Shop_Clothing)))
            return;
        CoreWindowManager.OpenWindow<UI_Window_Shop_Clothing>(static shop =>
        {
            shop.Setup(null);
            UI_Window_CreatureCustomization.Current.OrNull()?.MakeRoomFor(shop);
        });
    }
}
