/// <summary>The pictures that other defs name.</summary>
public class ImageChartData : ChartDataObject<BaseDef, ImageChartData>;
