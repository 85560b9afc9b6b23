/// <summary>The price of something that can be bought or crafted, and what the player gets for it.</summary>
[ChartComponent("Purchaseable")]
public class PurchaseableDefComponent : DefComponent
{
    [Authored, ShortForm(nameof(itemDefID), nameof(count))]
    public class CostEntry
    {
        [ChartDef("CraftableItem", Label = "", Needs = typeof(ItemDefComponent))] public string itemDefID = "";
        [ChartInt(Label = "")] public int count = 1;

        /// <summary>How many of this item the player gets back for taking apart one piece of what was bought.</summary>
        public int RecycleCount => ShopLimits.RecycleCount(count);

        /// <summary>Whether the player has enough of the item to pay for one piece.</summary>
        public bool UserHasEnough => UserManager.Me is { } me && AmountOf(itemDefID, me) >= count;
    }

    [Authored, ShortForm(nameof(itemDefID), nameof(count))]
    public class YieldEntry
    {
        [ChartDef("CraftableItem", Label = "", Needs = typeof(ItemDefComponent))] public string itemDefID = "";
        [ChartInt(Label = "")] public int count = 1;
    }

    [Authored, ChartList(true)] private List<CostEntry> _cost = [];

    /// <summary>If true, the player gets one piece of the thing itself.</summary>
    [Authored, ChartBool] private bool _defaultYield = true;
    [Authored, ChartList(true, VisibleBoolName = nameof(_defaultYield), VisibleWhenBoolEquals = false)] private List<YieldEntry> _yields = [];
    private List<YieldEntry>? _defaultYields;

    public List<CostEntry> Cost => _cost;
    public List<YieldEntry> Yields => _defaultYield ? _defaultYields ??= [new YieldEntry { itemDefID = defID }] : _yields;

    /// <summary>The likes that the player gets if this is an order: a shop's request for goods. 0 for everything else.</summary>
    public int PaidLikes => Yields.Find(static yield => yield.itemDefID == CraftableItemDefDefines.CURRENCY_LIKE)?.count ?? 0;

    /// <summary>
    /// What the player gets: the definition itself, or another thing for which this one is only an offer. Null for packs and orders.
    /// </summary>
    public BaseDef? Good => _defaultYield ? def : PaidLikes == 0 && _yields is [var only] ? BaseDef.GetDef(only.itemDefID) : null;

    /// <summary>Whether each player can have this only once, so that nobody buys two.</summary>
    public bool IsUnique => Yields.Exists(static item => BaseDef.GetDef(item.itemDefID)?.HasComponent<UniqueDefComponent>() == true);

    /// <summary>Whether players pay with money alone, so that they buy the thing instead of making it.</summary>
    public bool CostsOnlyMoney =>
        _cost.TrueForAll(static cost => BaseDef.GetDef(cost.itemDefID)?.GetComponent<ItemDefComponent>() is { itemType: ItemType.Currency });

    /// <summary>Whether the player has enough of everything that one piece costs.</summary>
    public bool UserHasCraftingRequirements() => UserManager.Me is not null && _cost.TrueForAll(static cost => cost.UserHasEnough);

    private static int AmountOf(string itemDefID, MyUserInfo me) => itemDefID == CraftableItemDefDefines.CURRENCY_LIKE
        ? me.Likes
        : me.Inventory.GetItemByDefId(itemDefID)?.GetComponent<QuantityItemComponent>()?.value ?? 0;
}
