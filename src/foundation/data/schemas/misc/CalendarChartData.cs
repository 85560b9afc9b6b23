/// <summary>Windows of time in which things are available.</summary>
public class CalendarChartData : ChartDataObject<BaseDef, CalendarChartData>
{
    /// <summary>Whether the window of a def is open now.</summary>
    public static bool IsOpen(string defID) => GetDefComponentWithDefID<AvailabilityDefComponent>(defID)?.chartDateAvailability.IsAvailable == true;

    /// <summary>Whether one of several is open; so it is if there are none. They are looked up once.</summary>
    internal static bool IsAnyOpen(List<string>? defIDs, ref List<AvailabilityDefComponent>? found)
    {
        found ??= [.. GetDefComponentsWithDefIDs<AvailabilityDefComponent>(defIDs, true).OfType<AvailabilityDefComponent>()];
        return found.Count == 0 || found.Exists(calendar => calendar.chartDateAvailability.IsAvailable);
    }
}
