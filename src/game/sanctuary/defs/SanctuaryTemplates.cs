// The kinds of definitions for the player's home. Each field names a component that such a definition has.

[ChartTemplate("Item Sanctuary Furniture", "Sanctuary/Furniture/", "CraftableItem")]
public class SanctuaryFurnitureTemplate : ChartTemplateBase
{
    /// <summary>
    /// Each component field may be null, as a definition can lack it. Readers such as UI_HouseOffer
    /// ask GetComponent for a component type and handle null.
    /// </summary>
    public ItemDefComponent? itemDefComponent;
    public SanctuaryItemCategoryDefComponent? categoryDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
    public RecyclableDefComponent? recyclableDefComponent;
    public BundleIDDefComponent? bundleIDDefComponent;
    public SanctuaryItemDefComponent? sanctuaryItemDefComponent;
    public SanctuaryItemGetModelDefComponent? sanctuaryItemGetModelDefComponent;
    public RarityDefComponent? rarityDefComponent;
    public ColorableDefComponent? colorableDefComponent;
    public Icon3DDefComponent? icon3DDefComponent;
    /// <summary>
    /// Named calendar, but its type is AvailabilityDefComponent. The other templates here that have
    /// this component use the same field name, so search for the type to find them.
    /// </summary>
    public AvailabilityDefComponent? calendarDefComponent;
    public TradableDefComponent? tradableDefComponent;
    public PurchaseRareChanceDefComponent? purchaseRareChanceDefComponent;
    public FilterDefComponent? filterDefComponent;
    public TagDefComponent? tagDefComponent;
}

/// <summary>
/// Inherits the seventeen components of furniture and adds four, so a component added to or removed
/// from SanctuaryFurnitureTemplate changes greenhouses as well. The path is also the start of the
/// seeds' path, Sanctuary/Greenhouse/Seed/, so a search by path prefix finds both kinds.
/// </summary>
[ChartTemplate("Sanctuary Greenhouse", "Sanctuary/Greenhouse/", "CraftableItem")]
public class SanctuaryGreenhouseTemplate : SanctuaryFurnitureTemplate
{
    public SanctuaryGreenhouseDefComponent? sanctuaryGreenhouseDefComponent;
    public SanctuaryGreenhouseExteriorGetModelDefComponent? sanctuaryGreenhouseExteriorGetModelDefComponent;
    public SanctuaryGreenhouseInteriorGetModelDefComponent? sanctuaryGreenhouseInteriorGetModelDefComponent;
    public SanctuaryGreenhouseExteriorDoorGetModelDefComponent? sanctuaryGreenhouseExteriorDoorGetModelDefComponent;
}

/// <summary>
/// The four coverings, wallpaper, flooring, trim and ceiling, build on MaterialTemplate and not on
/// furniture. They repeat the components that they share, so a change meant for all coverings must
/// be made in each of the four classes.
/// </summary>
[ChartTemplate("Sanctuary Wallpaper", "Sanctuary/Wallpaper/", "CraftableItem")]
public class SanctuaryWallpaperTemplate : MaterialTemplate
{
    public ItemDefComponent? itemDefComponent;
    public ColorableDefComponent? colorableDefComponent;
    public RarityDefComponent? rarityDefComponent;
    public TradableDefComponent? tradableDefComponent;
    /// <summary>
    /// A covering whose defID is one of the layout's defaults does not count as furniture:
    /// SanctuaryController.IsFirstCovering leaves it out when a room is searched for things that
    /// would go back into the chest.
    /// </summary>
    public SanctuaryItemDefComponent? sanctuaryItemDefComponent;
    public SanctuaryItemCategoryDefComponent? categoryDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
    public RecyclableDefComponent? recyclableDefComponent;
    public SanctuaryMaterialGetModelDefComponent? getModelDefComponent;
    public Icon3DDefComponent? icon3DDefComponent;
    public AvailabilityDefComponent? calendarDefComponent;
    public FilterDefComponent? filterDefComponent;
}

/// <summary>
/// The same fourteen components as for wallpaper; the two kinds differ in template name and path.
/// </summary>
[ChartTemplate("Sanctuary Flooring", "Sanctuary/Flooring/", "CraftableItem")]
public class SanctuaryFlooringTemplate : MaterialTemplate
{
    public ItemDefComponent? itemDefComponent;
    public ColorableDefComponent? colorableDefComponent;
    public RarityDefComponent? rarityDefComponent;
    public TradableDefComponent? tradableDefComponent;
    public SanctuaryItemDefComponent? sanctuaryItemDefComponent;
    public SanctuaryItemCategoryDefComponent? categoryDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
    public RecyclableDefComponent? recyclableDefComponent;
    public SanctuaryMaterialGetModelDefComponent? getModelDefComponent;
    public Icon3DDefComponent? icon3DDefComponent;
    public AvailabilityDefComponent? calendarDefComponent;
    public FilterDefComponent? filterDefComponent;
}

/// <summary>
/// Compared with wallpaper and flooring, trim declares no recyclable, model or 3D icon component,
/// so code that handles all coverings must expect these to be missing.
/// </summary>
[ChartTemplate("Sanctuary Trim", "Sanctuary/Trim/", "CraftableItem")]
public class SanctuaryTrimTemplate : MaterialTemplate
{
    public ItemDefComponent? itemDefComponent;
    public ColorableDefComponent? colorableDefComponent;
    public RarityDefComponent? rarityDefComponent;
    public TradableDefComponent? tradableDefComponent;
    public SanctuaryItemDefComponent? sanctuaryItemDefComponent;
    public SanctuaryItemCategoryDefComponent? categoryDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
    public AvailabilityDefComponent? calendarDefComponent;
    public FilterDefComponent? filterDefComponent;
}

/// <summary>
/// Ceilings have a 2D icon where wallpaper and flooring have a 3D one, and declare neither a
/// recyclable nor a filter component. Code that shows icons of coverings must handle both kinds.
/// </summary>
[ChartTemplate("Sanctuary Ceiling", "Sanctuary/Ceiling/", "CraftableItem")]
public class SanctuaryCeilingTemplate : MaterialTemplate
{
    public ItemDefComponent? itemDefComponent;
    public ColorableDefComponent? colorableDefComponent;
    public RarityDefComponent? rarityDefComponent;
    public TradableDefComponent? tradableDefComponent;
    public SanctuaryItemDefComponent? sanctuaryItemDefComponent;
    public SanctuaryItemCategoryDefComponent? categoryDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
    public SanctuaryMaterialGetModelDefComponent? getModelDefComponent;
    public Icon2DDefComponent? icon2DDefComponent;
    public AvailabilityDefComponent? calendarDefComponent;
}

/// <summary>
/// Lights declare no SanctuaryItemDefComponent, category, colour or rarity, so code that finds home
/// objects by those components passes over them.
/// </summary>
[ChartTemplate("Sanctuary Light", "Sanctuary/Light/", "CraftableItem")]
public class SanctuaryLightTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    public SanctuaryLightDefComponent? lightDefComponent;
    public Icon2DDefComponent? icon2DDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
    public AvailabilityDefComponent? calendarDefComponent;
}

/// <summary>
/// UI_HouseOffer sells a home through its house: the houseDefID of a SanctuaryClassDefComponent
/// names the house, and the player has the home if that house is in the inventory.
/// </summary>
[ChartTemplate("Sanctuary House", "Sanctuary/House/", "CraftableItem")]
public class SanctuaryHouseTemplate : ChartTemplateBase
{
    public SanctuaryHouseDefComponent? houseDefComponent;
    public SanctuaryHouseGetModelDefComponent? getModelDefComponent;
    public ItemDefComponent? itemDefComponent;
    public Icon3DDefComponent? icon3DDefComponent;
    public AvailabilityDefComponent? calendarDefComponent;
    /// <summary>
    /// The price of the home. UI_HouseOffer skips a house without this component or with an empty
    /// Cost, and shows just the first entry, Cost[0].
    /// </summary>
    public PurchaseableDefComponent? purchaseableDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    /// <summary>
    /// The offer shows this text, but takes the name from the home's own definition, a
    /// SanctuaryPurchaseTemplate.
    /// </summary>
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
}

/// <summary>
/// Unlike houses, islands declare no name or description, so code that lists them with houses must
/// not expect either.
/// </summary>
[ChartTemplate("Sanctuary Island", "Sanctuary/Island/", "CraftableItem")]
public class SanctuaryIslandTemplate : ChartTemplateBase
{
    public BundleIDDefComponent? bundleIDDefComponent;
    public ItemDefComponent? itemDefComponent;
    public SanctuaryIslandDefComponent? islandDefComponent;
    public SanctuaryIslandGetModelDefComponent? getModelDefComponent;
    public Icon3DDefComponent? icon3DDefComponent;
    public AvailabilityDefComponent? calendarDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
}

[ChartTemplate("Sanctuary Expansion", "Sanctuary/Expansion/", "CraftableItem")]
public class SanctuaryExpansionTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
}

/// <summary>
/// The same four components as in SanctuaryExpansionTemplate. Components alone can't tell an
/// expansion from an upgrade; the template or the path can.
/// </summary>
[ChartTemplate("Sanctuary Upgrade", "Sanctuary/Upgrade/", "CraftableItem")]
public class SanctuaryUpgradeTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
}

/// <summary>
/// Declares its list component and nothing else, so code that expects an item, a name or an icon
/// finds none here.
/// </summary>
[ChartTemplate("Sanctuary Model List", "Sanctuary/ModelList/", "CraftableItem")]
public class SanctuaryModelListTemplate : ChartTemplateBase
{
    public SanctuaryModelListDefComponent? modelListDefComponent;
}

[ChartTemplate("Sanctuary Model", "Sanctuary/Model/", "CraftableItem")]
public class SanctuaryModelTemplate : ModelTemplate
{
    public ItemDefComponent? itemDefComponent;
    public SanctuaryHouseItemGetModelDefComponent? getModelDefComponent;
    public ColorableDefComponent? colorableDefComponent;
    public Icon3DDefComponent? icon3DDefComponent;
}

[ChartTemplate("Sanctuary Purchase Item", "Sanctuary/Purchase Item/", "CraftableItem")]
public class SanctuaryPurchaseTemplate : ChartTemplateBase
{
    /// <summary>
    /// UI_HouseOffer finds the homes by this component. Its serializedSanctuaryInfo.houseDefID
    /// leads to the house, whose price counts, as this template declares no
    /// PurchaseableDefComponent. The purchase request sends the defID taken from this component,
    /// not the house's.
    /// </summary>
    public SanctuaryClassDefComponent? sanctuaryClassDefComponent;
    public SanctuaryClassGetModelDefComponent? getModelDefComponent;
    public ItemDefComponent? itemDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public Icon3DDefComponent? icon3DDefComponent;
    public UniqueDefComponent? uniqueDefComponent;
}

[ChartTemplate("Sanctuary Look", "Sanctuary/Look/", "CraftableItem")]
public class SanctuaryLookTemplate : ChartTemplateBase
{
    public SanctuaryLookDefComponent? sanctuaryLookDefComponent;
    public ItemDefComponent? itemDefComponent;
    /// <summary>
    /// A NameDefComponent, not the LocalizedNameDefComponent that the other named kinds have, so
    /// code that shows names must treat looks apart.
    /// </summary>
    public NameDefComponent? nameDefComponent;
}

[ChartTemplate("Sanctuary Greenhouse Seed", "Sanctuary/Greenhouse/Seed/", "CraftableItem")]
public class SeedTemplate : ChartTemplateBase
{
    /// <summary>
    /// Seeds declare this component in place of an ItemDefComponent.
    /// </summary>
    public SeedItemDefComponent? seedItemDefComponent;
    public SeedBundleComponent? seedBundleComponent;
    /// <summary>
    /// Saplings and matured plants have a bundle and a model each. The two model fields stand in
    /// the reverse order of the two bundle fields, so match them by name.
    /// </summary>
    public SeedSaplingBundleComponent? seedSaplingBundleComponent;
    public SeedMaturedBundleComponent? seedMaturedBundleComponent;
    public SeedMaturedGetModelDefComponent? seedMaturedGetModelDefComponent;
    public SeedSaplingGetModelDefComponent? seedSaplingGetModelDefComponent;
    public RarityDefComponent? rarityDefComponent;
    public TradableDefComponent? tradableDefComponent;
    public SanctuaryItemCategoryDefComponent? categoryDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
    public RecyclableDefComponent? recyclableDefComponent;
    public Icon2DDefComponent? icon2DDefComponent;
    public AvailabilityDefComponent? calendarDefComponent;
}
