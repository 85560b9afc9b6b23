// The kinds of definitions for items. Each field names a component that such a definition has.

[ChartTemplate("Item", "")]
public class ItemTemplate : ChartTemplateBase
{
    /// <summary>
    /// Also makes the definition usable in packs: BundlePackDefComponent.GenerateItemList skips
    /// entries whose definition lacks this component. Items created only on the client get their
    /// timestamp through it.
    /// </summary>
    public ItemDefComponent? itemDefComponent;
}

[ChartTemplate("Currency", "Currency/", "CraftableItem")]
public class CurrencyTemplate : ChartTemplateBase
{
    /// <summary>
    /// No OnCreated here presets the item type, unlike for ingredients and dyes.
    /// PurchaseableDefComponent.CostsOnlyMoney treats a cost as money only if this type is
    /// Currency.
    /// </summary>
    public ItemDefComponent? itemDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    /// <summary>
    /// Gives items created only on the client their QuantityItemComponent. PurchaseableDefComponent
    /// reads the player's amount from that item component and counts 0 if it is missing, except for
    /// likes, which it takes from the user.
    /// </summary>
    public QuantityItemDefComponent? quantityItemDefComponent;
    public Icon2DDefComponent? icon2DDefComponent;
}

[ChartTemplate("Item Ingredient", "Ingredient/", "CraftableItem")]
public class IngredientTemplate : ChartTemplateBase
{
    /// <summary>
    /// The only field here with an initial value. OnCreated below sets the same type on the entry's
    /// own component, so keep both in step.
    /// </summary>
    public ItemDefComponent itemDefComponent = new() { itemType = ItemType.Ingredient };
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public WorthDefComponent? worthDefComponent;
    /// <summary>
    /// An empty cost list matters beyond shops: TradableItemComponent.CanBeOffered passes to
    /// TradeRules whether there is at least one cost entry.
    /// </summary>
    public PurchaseableDefComponent? purchaseableDefComponent;
    public RecyclableDefComponent? recyclableDefComponent;
    public QuantityItemDefComponent? quantityItemDefComponent;
    /// <summary>
    /// GenerateItemList sorts a pack's items by this value in descending order. Items without the
    /// component come last.
    /// </summary>
    public RarityDefComponent? rarityDefComponent;
    public Icon2DDefComponent? icon2DDefComponent;
    public AvailabilityDefComponent? calendarDefComponent;
    public TradableDefComponent? tradableDefComponent;
    public PurchaseRareChanceDefComponent? purchaseRareChanceDefComponent;
    /// <summary>
    /// From the components named here, the item type adds FILTER_INGREDIENTS and the rarity adds
    /// its own text. Other filters have to be listed by hand in localizedFilterDefIds.
    /// </summary>
    public FilterDefComponent? filterDefComponent;
    public TagDefComponent? tagDefComponent;

    public override void OnCreated(PropertyEditor.DefEntry entry) => entry.GetComponent<ItemDefComponent>()?.itemType = ItemType.Ingredient;
}

/// <summary>
/// EnigmaDefComponent.recipe refers to this class by the string "InspirationTemplate". The compiler
/// doesn't check that string, so a rename has to change both.
/// </summary>
[ChartTemplate("Item Inspiration", "Inspiration/", "CraftableItem")]
public class InspirationTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    public InspirationDefComponent? inspirationDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public RarityDefComponent? rarityDefComponent;
    public Icon2DDefComponent? icon2DDefComponent;
    public UniqueDefComponent? uniqueDefComponent;
    public FilterDefComponent? filterDefComponent;
    public TagDefComponent? tagDefComponent;
}

[ChartTemplate("Unlock", "", "CraftableItem")]
public class UnlockTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    /// <summary>
    /// Holds a single entry, so one definition unlocks one item id, with a count of 1 unless the
    /// author changes it.
    /// </summary>
    public UnlockDefComponent? unlockDefComponent;
    public UniqueDefComponent? uniqueDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public Icon2DDefComponent? icon2DDefComponent;
}

[ChartTemplate("RetryItem", "", "CraftableItem")]
public class RetryItemTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public Icon2DDefComponent? icon2DDefComponent;
    public QuantityItemDefComponent? quantityDefComponent;
    public GameReferenceDefComponent? gameReferenceDefComponent;
}

[ChartTemplate("Item Dye", "Dye/", "CraftableItem")]
public class DyeTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
    public RecyclableDefComponent? recyclableDefComponent;
    public QuantityItemDefComponent? quantityItemDefComponent;
    public RarityDefComponent? rarityDefComponent;
    public Icon2DDefComponent? icon2DDefComponent;
    public ColorDefComponent? colorDefComponent;
    public AvailabilityDefComponent? availabilityDefComponent;
    public TradableDefComponent? tradableDefComponent;

    /// <summary>
    /// Sets the type on the new entry's component, since the field above has no initial value. If
    /// the entry has no ItemDefComponent, nothing is assigned. FilterDefComponent maps this type to
    /// FILTER_DYES.
    /// </summary>
    public override void OnCreated(PropertyEditor.DefEntry entry) => entry.GetComponent<ItemDefComponent>()?.itemType = ItemType.Dye;
}

[ChartTemplate("Item Enigma", "Enigma/", "CraftableItem")]
public class EnigmaTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    /// <summary>
    /// Links the riddle to two other kinds of definition: the sketches in its recipe and the item
    /// in itemDefID that it unlocks. The enigma is therefore an item separate from its reward.
    /// </summary>
    public EnigmaDefComponent? enigmaDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public RarityDefComponent? rarityDefComponent;
    public Icon2DDefComponent? icon2DDefComponent;
    public AvailabilityDefComponent? availabilityDefComponent;
    public UniqueDefComponent? uniqueDefComponent;
    public FilterDefComponent? filterDefComponent;
    public TagDefComponent? tagDefComponent;
}

[ChartTemplate("Availability", "", "Calendar")]
public class AvailabilityTemplate : ChartTemplateBase
{
    public AvailabilityDefComponent? calendarDefComponent;
}
