/// <summary>Pictures. Other defs refer to them by id.</summary>
public class ImageChartData : ChartDataObject<BaseDef, ImageChartData>;
