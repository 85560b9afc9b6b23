/// <summary>When something is available.</summary>
public partial class AvailabilityDefComponent : DefComponent
{
    public ChartDate chartDateAvailability = new();
}
