/// <summary>The period in which something is available.</summary>
[ChartComponent("Availability")]
public class AvailabilityDefComponent : DefComponent
{
    [ChartDef("Calendar", "AvailabilityTemplate")] public ChartDef dateOverrideRef = new();
    [ChartDate] public ChartDate chartDateAvailability = new();

    [ChartSearch("Available Now")]
    public static bool AvailabileNowSearch(DefComponent component, string search) =>
        ((AvailabilityDefComponent)component).chartDateAvailability.IsAvailable;

    [ChartSearch("Available Date")]
    public static bool AvailabilitySearch(DefComponent component, string search) =>
        ((AvailabilityDefComponent)component).chartDateAvailability.IsDateTimeAvailable(search);
}
