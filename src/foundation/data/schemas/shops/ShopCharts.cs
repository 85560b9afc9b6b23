public class ShopChartData : ChartDataObject<BaseDef, ShopChartData>;

/// <summary>What shops offer.</summary>
public class ShopContentChartData : ChartDataObject<BaseDef, ShopContentChartData>;

public class LootDef : BaseDef;

/// <summary>What can be found, and how likely.</summary>
public class LootChartData : ChartDataObject<LootDef, LootChartData>;
