/// <summary>
/// Reads an item's settings from the columns of its chart row into fields. LoadEntry does this in
/// each class and calls its base first, so inherited columns are filled before the class reads its
/// own. PurchaseableItemDef extends InventoryItemDef with a cost, while PurchasableDef is a
/// separate branch with currency, sale dates and trading rules. Enum columns hold numbers that are
/// cast, so renumbering an enum changes what existing rows mean.
/// </summary>
public enum ERarity { COMMON = 0, UNCOMMON = 1, RARE = 2, EPIC = 3, LEGENDARY = 4 }

public enum CurrencyType { Gems = 0, Sapphires = 1, Tickets = 2 }

public enum SpecificOS { None = 0, iOS = 1, Android = 2 }

/// <summary>An item whose settings stand in columns of the chart.</summary>
[NotYetUsed("For charts with columns for each setting. The charts so far keep settings in components.")]
public class InventoryItemDef : LocalizedNameBundledDef
{
    public string imageDefId = "";
    public ERarity rarity;
    public EIdentity identity;
    public string localizedDescriptionID = "";
    public bool unique;

    public override void LoadEntry()
    {
        base.LoadEntry();
        imageDefId = LoadString("ImageRef");
        rarity = (ERarity)LoadInt("Rarity");
        identity = (EIdentity)LoadInt("Identity");
        localizedDescriptionID = LoadString("LocalizedDescription");
    }
}

[NotYetUsed("For charts with columns for each setting. The charts so far keep settings in components.")]
public class PurchaseableItemDef : InventoryItemDef
{
    public int cost;

    public override void LoadEntry()
    {
        base.LoadEntry();
        cost = LoadInt("Cost");
    }
}

/// <summary>Something that shops sell. Its settings stand in columns of the chart.</summary>
[NotYetUsed("For charts with columns for each setting. The charts so far keep settings in components.")]
public class PurchasableDef : LocalizedNameBundledDef
{
    public bool storePackStatusRequired;
    public int storeXPLevelRequirement;
    public bool isRare;
    public SpecificOS specificOS;
    public string saleCalendarRef = "";
    public bool cantTrade;
    public bool cantRecycle;
    public Vector3 uiRotation;
    public Vector3 uiPosition;
    /// <summary>
    /// The 1 lasts only until LoadEntry replaces it with the UIScale column.
    /// </summary>
    public float uiScale = 1;
    public int rarity;

    public CurrencyType CurrencyType { get; private set; }
    public int RecycleValue { get; private set; }

    /// <summary>When shops begin to sell it, in ticks.</summary>
    public long DateAdd { get; private set; }
    /// <summary>When shops stop selling it, in ticks. The last day is included.</summary>
    public long DateRemove { get; private set; }

    /// <summary>
    /// Follows from the currency alone; with Gems both this and IsTicket are false.
    /// </summary>
    public bool IsPremium => CurrencyType == CurrencyType.Sapphires;
    public bool IsTicket => CurrencyType == CurrencyType.Tickets;
    /// <summary>
    /// The columns name what is forbidden, so the flags are inverted here. Derived classes can
    /// override the rule.
    /// </summary>
    public virtual bool canTrade => !cantTrade;
    public virtual bool canRecycle => !cantRecycle;

    public override void LoadEntry()
    {
        base.LoadEntry();
        storePackStatusRequired = LoadBool("StorePackStatusRequired");
        storeXPLevelRequirement = LoadInt("StoreXPLevelRequirement");
        isRare = LoadBool("IsRare");
        // Numbers below 0 count as None: -1 becomes 0, while 2 stays Android.
        specificOS = (SpecificOS)Math.Max(0, LoadInt("SpecificOS"));
        CurrencyType = (CurrencyType)LoadInt("StoreCurrencyType");
        RecycleValue = LoadInt("StoreRecycleValue");
        DateAdd = LoadDate("DateAdd");
        DateRemove = LoadDate("DateRemove");
        // Moves the end past the last day: midnight at the start of the 5th becomes midnight at
        // the start of the 6th, so the whole 5th counts. Values below 1 are left alone, so that a
        // 0 stays 0.
        if (DateRemove >= 1)
            DateRemove += TimeSpan.TicksPerDay;
        saleCalendarRef = LoadString("SaleCalendarRef");
        cantTrade = LoadBool("CantTrade");
        cantRecycle = LoadBool("CantRecycle");
        uiRotation = LoadVector3("UIRotation");
        uiPosition = LoadVector3("UIPosition");
        uiScale = LoadFloat("UIScale");
        rarity = LoadInt("Rarity");
    }
}
