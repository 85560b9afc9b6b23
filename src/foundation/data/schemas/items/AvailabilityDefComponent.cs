/// <summary>The period in which something is available.</summary>
[ChartComponent("Availability")]
public class AvailabilityDefComponent : DefComponent
{
    [ChartDef("Calendar", "AvailabilityTemplate")] public ChartDef dateOverrideRef = new();
    [ChartDate] public ChartDate chartDateAvailability = new();

    /// <summary>The dates that count: those of the calendar's entry, if the def names one.</summary>
    public ChartDate Dates =>
        (CalendarChartData.GetDefComponentWithDefID<AvailabilityDefComponent>(dateOverrideRef.DefID) ?? this).chartDateAvailability;

    [ChartSearch("Available Now")]
    public static bool AvailabileNowSearch(DefComponent component, string search) =>
        ((AvailabilityDefComponent)component).Dates.IsAvailable;

    [ChartSearch("Available Date")]
    public static bool AvailabilitySearch(DefComponent component, string search) =>
        ((AvailabilityDefComponent)component).Dates.IsDateTimeAvailable(search);
}
