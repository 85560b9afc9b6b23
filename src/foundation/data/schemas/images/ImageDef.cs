/// <summary>
/// A picture whose settings stand in columns of the chart. <see cref="ImageDefComponent"/> has the same as a component.
/// </summary>
[NotYetUsed("For charts with columns for each setting. The charts so far keep settings in components.")]
public class ImageDef : BundledDef
{
    public bool localize;
    public bool highQualityAndLowQuality;
    public List<string> bundleIDArray = [];
    public List<string> calendarRefArray = [];

    /// <summary>Whether there is a picture to show now: one for the current date, or the usual one.</summary>
    public bool isAvailable => calendarRefArray.Count == 0 || calendarRefArray.Exists(CalendarChartData.IsOpen) || bundleID.Length > 0;

    public override void LoadEntry()
    {
        base.LoadEntry();
        localize = LoadBool("Localize");
        highQualityAndLowQuality = LoadBool("HighQualityAndLowQuality");
        bundleIDArray = LoadStringList("BundleIDArray", '|') ?? [];
        calendarRefArray = LoadStringList("CalendarRefArray") ?? [];
    }
}
