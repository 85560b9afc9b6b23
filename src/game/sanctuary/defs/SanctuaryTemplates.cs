// The kinds of definitions for the player's home. Each field names a component that such a definition has.

[ChartTemplate("Item Sanctuary Furniture", "Sanctuary/Furniture/", "CraftableItem")]
public class SanctuaryFurnitureTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    public SanctuaryItemCategoryDefComponent? categoryDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public PurchaseableDefComponent? purchaseableDefComponent;
    public RecyclableDefComponent? recyclableDefComponent;
    public BundleIDDefComponent? bundleIDDefComponent;
    public SanctuaryItemGetModelDefComponent? sanctuaryItemGetModelDefComponent;
    public RarityDefComponent? rarityDefComponent;
    public ColorableDefComponent? colorableDefComponent;
    public Icon3DDefComponent? icon3DDefComponent;
    public AvailabilityDefComponent? calendarDefComponent;
    public TradableDefComponent? tradableDefComponent;
    public PurchaseRareChanceDefComponent? purchaseRareChanceDefComponent;
    public FilterDefComponent? filterDefComponent;
    public TagDefComponent? tagDefComponent;
}
