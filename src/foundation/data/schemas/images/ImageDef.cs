/// <summary>A picture whose settings are columns of its own.</summary>
public class ImageDef : BundledDef
{
    public bool localize;
    public bool highQualityAndLowQuality;
    public List<string> bundleIDArray = [];
    public List<string> calendarRefArray = [];

    /// <summary>Without an open window of time it still shows the picture of its own bundle.</summary>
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
