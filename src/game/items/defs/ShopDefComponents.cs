/// <summary>A shop: what kind of goods it sells, and what stands behind them.</summary>
[ChartComponent("ShopContent")]
public class ShopContentDefComponent : DefComponent
{
    /// <summary>Whether the shop is only for developers.</summary>
    [ChartBool] public bool isDebug;

    /// <summary>Decides which window shows the shop.</summary>
    [ChartEnum] public EIdentity identity;
    [ChartDef("ShopContent", Label = "Shop Content")] public string shopContentDefID = "";

    /// <summary>The riddles whose solutions the shop can make.</summary>
    [ChartDef("List", Label = "Enigma Unlock List")] public string enigmaUnlockListDefID = "";

    /// <summary>The level that is loaded as the background of the window.</summary>
    [ChartDef("Level", Label = "Background Environment")] public string backgroundEnvironmentLevelDefId = "";
}

/// <summary>Things of which the shop offers one each day, in turn.</summary>
[ChartComponent("DailyOffer")]
public class DailyOfferDefComponent : DefComponent
{
    [ChartList, ChartDef("CraftableItem")] public ChartDefList list = new();
}

/// <summary>Puts something into a category of the star shop.</summary>
[ChartComponent("AstralShop")]
public class AstralShopDefComponent : DefComponent
{
    [ChartDef("CraftableItem", Label = "Astral Shop Category")] public string categoryDefID = "";
}

[ChartComponent("AstralShopCategory")]
public class AstralShopCategoryDefComponent : DefComponent
{
    [ChartDef("Image", Label = "Image for Category")] public string categoryImageDefId = "";
    [ChartDef("Localization", Label = "Category name")] public string categoryNameDefID = "";
}

/// <summary>The categories of the star shop in which something is offered.</summary>
[ChartComponent("AstralShopCategoryRef")]
public class AstralShopCategoryRefDefComponent : DefComponent
{
    [ChartList, ChartDef("CraftableItem", "AstralShopCategoryTemplate")] public ChartDefList astralShopCategory = new();
}

/// <summary>The time in which the star shop also lists a pack among its special offers.</summary>
[ChartComponent("FeaturedAstralShopCategoryAvailability")]
public class FeaturedAstralShopCategoryAvailabilityComponent : DefComponent
{
    [ChartDate] public ChartDate chartDateAvailability = new();
}
