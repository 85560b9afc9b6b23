/// <summary>The addresses of services and pages.</summary>
public partial class URLChartData : ChartDataObject<BaseDef, URLChartData>;
