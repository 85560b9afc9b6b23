/// <summary>A reminder that the device shows while the game is in the background.</summary>
[ChartComponent("Notification")]
public class NotificationDefComponent : DefComponent
{
    [ChartDef("Localization", "LocalizationTemplate")] public string localizedMessageRefID = "";
    public string localizedButtonRefID = "";
    public int importance;

    /// <summary>The days on which it is shown.</summary>
    public string calendarRefID = "";
    public int hourOfDay;
    public string soundName = "";
}
