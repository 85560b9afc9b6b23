/// <summary>The pictures that other defs name.</summary>
public partial class ImageChartData : ChartDataObject<BaseDef, ImageChartData>;
