public partial class ShopChartData : ChartDataObject<BaseDef, ShopChartData>;

/// <summary>What shops offer.</summary>
public partial class ShopContentChartData : ChartDataObject<BaseDef, ShopContentChartData>;

public partial class LootDef : BaseDef;

/// <summary>What can be found, and how likely.</summary>
public partial class LootChartData : ChartDataObject<LootDef, LootChartData>;
