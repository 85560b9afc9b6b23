/// <summary>Windows of time in which things are available.</summary>
public partial class CalendarChartData : ChartDataObject<BaseDef, CalendarChartData>;
