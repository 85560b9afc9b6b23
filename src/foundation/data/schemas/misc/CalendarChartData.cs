/// <summary>The calendar: periods such as seasons and festivals. Other defs refer to them.</summary>
public class CalendarChartData : ChartDataObject<BaseDef, CalendarChartData>
{
    /// <summary>Whether a period is on now.</summary>
    public static bool IsOpen(string defID) => GetDefComponentWithDefID<AvailabilityDefComponent>(defID)?.chartDateAvailability.IsAvailable == true;

    /// <summary>Whether one of several periods is on now. Also true if there are none.</summary>
    /// <param name="defIDs">The ids of the periods.</param>
    /// <param name="found">The caller's cache: filled by the first call.</param>
    internal static bool IsAnyOpen(List<string>? defIDs, ref List<AvailabilityDefComponent>? found)
    {
        found ??= [.. GetDefComponentsWithDefIDs<AvailabilityDefComponent>(defIDs, true).OfType<AvailabilityDefComponent>()];
        return found.Count == 0 || found.Exists(calendar => calendar.chartDateAvailability.IsAvailable);
    }
}
