/// <summary>A picture, perhaps another one at certain times, in each language or quality.</summary>
[ChartComponent("Image")]
public class ImageDefComponent : DefComponent
{
    [ChartBool] public bool localize;
    [ChartBool] public bool highQualityAndLowQuality;

    /// <summary>One for each of the windows of time.</summary>
    [ChartList, ChartString] public List<string> bundleIDArray = [];
    [ChartList, ChartDef("Calendar")] public ChartDefList calendarRefArray = new();

    /// <summary>It has no windows of time, or one of them is open.</summary>
    public bool isAvailable => calendarRefArray.DefIDs.Count == 0 || calendarRefArray.DefIDs.Exists(CalendarChartData.IsOpen);
}
