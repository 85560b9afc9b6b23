/// <summary>Windows of time in which things are available.</summary>
public partial class CalendarChartData : ChartDataObject<BaseDef, CalendarChartData>
{
    /// <summary>Whether the window of a def is open now.</summary>
    public static bool IsOpen(string defID) => GetDefComponentWithDefID<AvailabilityDefComponent>(defID)?.chartDateAvailability.IsAvailable == true;
}
