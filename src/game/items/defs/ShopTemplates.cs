// The kinds of definitions for shops, packs and loot. Each field names a component that such a definition has.

[ChartTemplate("Shop", "Shop/", "CraftableItem", "Shop")]
public class ShopTemplate : ChartTemplateBase
{
    /// <summary>
    /// Its shopContentDefID leads to a separate ShopContent definition, which has its own list and
    /// its own availability.
    /// </summary>
    public ShopContentDefComponent? shopContentDefComponent;
    public AvailabilityDefComponent? calendarDefComponent;
}

[ChartTemplate("Shop Content", "ShopContent/", "CraftableItem", "ShopContent")]
public class ShopContentTemplate : ChartTemplateBase
{
    public ListDefComponent? listDefComponent;
    public AvailabilityDefComponent? calendarDefComponent;
}

[ChartTemplate("Astral Shop", "AstralShop/", "CraftableItem")]
public class AstralShopTemplate : ChartTemplateBase
{
    public ListDefComponent? listDefComponent;
}

/// <summary>
/// AstralShopCategoryRefDefComponent names this class in a string, so a rename has to change that
/// string too.
/// </summary>
[ChartTemplate("Astral Shop Category", "AstralShop/Category", "CraftableItem")]
public class AstralShopCategoryTemplate : ChartTemplateBase
{
    public AstralShopCategoryDefComponent? categoryComponent;
}

[ChartTemplate("Astral Shop Category Ref", "", "CraftableItem")]
public class AstralShopCategoryRefTemplate : ChartTemplateBase
{
    public AstralShopCategoryDefComponent? categoryComponent;
}

[ChartTemplate("Loot", "Loot/", "Loot")]
public class LootTemplate : ChartTemplateBase
{
    /// <summary>
    /// Code that needs a fixed reward calls GetOnlyLootChoice, which accepts just one choice with
    /// equal, positive amounts: 3 to 3 gives 3, while 1 to 3 logs an error and gives null with 0.
    /// </summary>
    public LootDefComponent? lootDefComponent;
}

[ChartTemplate("BundlePack", "", "BundlePack")]
public class BundlePackTemplate : ChartTemplateBase
{
    public BundlePackDefComponent? bundlePackDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public LocalizedDetailedDescriptionDefComponent? localizedDetailedDescriptionDefComponent;
    public Icon2DDefComponent? icon2DDefComponent;
    /// <summary>
    /// Holds a list, so one pack can appear in several categories, whereas AstralShopDefComponent
    /// holds a single category id.
    /// </summary>
    public AstralShopCategoryRefDefComponent? astralShopCategory;
}
