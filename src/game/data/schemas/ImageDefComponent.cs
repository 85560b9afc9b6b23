/// <summary>A picture, perhaps another one at certain times, in each language or quality.</summary>
public partial class ImageDefComponent : DefComponent
{
    public bool localize;
    public bool highQualityAndLowQuality;

    /// <summary>One for each of the windows of time.</summary>
    public List<string> bundleIDArray = [];
    public ChartDefList calendarRefArray = new();

    /// <summary>It has no windows of time, or one of them is open.</summary>
    public bool isAvailable => calendarRefArray.DefIDs.Count == 0 || calendarRefArray.DefIDs.Exists(CalendarChartData.IsOpen);
}
