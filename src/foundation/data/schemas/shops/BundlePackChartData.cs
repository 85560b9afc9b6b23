/// <summary>Items that come together: rewards, packs of a shop.</summary>
public class BundlePackChartData : ChartDataObject<BaseDef, BundlePackChartData>;
