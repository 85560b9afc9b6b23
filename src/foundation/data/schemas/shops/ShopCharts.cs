public class ShopChartData : ChartDataObject<BaseDef, ShopChartData>;

/// <summary>The goods of each shop.</summary>
public class ShopContentChartData : ChartDataObject<BaseDef, ShopContentChartData>;

public class LootDef : BaseDef;

/// <summary>Tables of loot: what players can find, and how likely it is.</summary>
public class LootChartData : ChartDataObject<LootDef, LootChartData>;
