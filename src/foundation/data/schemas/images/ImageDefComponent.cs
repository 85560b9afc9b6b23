/// <summary>A picture. It can differ by date, language and quality.</summary>
[ChartComponent("Image")]
public class ImageDefComponent : DefComponent
{
    [ChartBool] public bool localize;
    [ChartBool] public bool highQualityAndLowQuality;

    /// <summary>The bundles shown during the calendar's events, one for each entry of <see cref="calendarRefArray"/>.</summary>
    [ChartList, ChartString] public List<string> bundleIDArray = [];
    [ChartList, ChartDef("Calendar")] public ChartDefList calendarRefArray = new();

    /// <summary>Whether one of the calendar's events is on now, or the picture doesn't depend on any.</summary>
    public bool isAvailable => calendarRefArray.DefIDs.Count == 0 || calendarRefArray.DefIDs.Exists(CalendarChartData.IsOpen);
}
