/// <summary>Packs of items that players get together, as a reward or from a shop.</summary>
public class BundlePackChartData : ChartDataObject<BaseDef, BundlePackChartData>;
