/// <summary>Plans the reminders that the operating system shows while the game is in the background. The definitions say which there are.</summary>
public class CoreNotificationManager : CoreManagerBase<CoreNotificationManager>
{
    private const string Title = "Tamsel";
    private const int DefaultOffset = 15;

    /// <summary>Reminders come only between these hours of the day.</summary>
    public int START_HOUR, END_HOUR;

    private static (byte Red, byte Green, byte Blue, byte Alpha) notificationColor;

    /// <summary>A reminder and when it is shown, in the player's local time.</summary>
    public record VkNotification(string DefId, NotificationDefComponent Def, DateTime FireDate);

    public override void Init()
    {
        base.Init();
        START_HOUR = GlobalChartData.GetIntWithDefID(GlobalDefDefines.NOTIFICATIONSTARTHOUR);
        END_HOUR = GlobalChartData.GetIntWithDefID(GlobalDefDefines.NOTIFICATIONENDHOUR);
        ReadColor(GlobalChartData.GetStringWithDefID(GlobalDefDefines.NOTIFICATIONBACKGROUNDCOLORANDROID));
        CancelAllNotifications();
    }

    private static void ReadColor(string text)
    {
        string[] parts = text.Split(',');
        if (parts.Length >= 4 && byte.TryParse(parts[0], out byte red) && byte.TryParse(parts[1], out byte green)
            && byte.TryParse(parts[2], out byte blue) && byte.TryParse(parts[3], out byte alpha))
            notificationColor = (red, green, blue, alpha);
    }

    public override void MUpdate() => LocalNotifications.Update();

    protected override void OnPauseChanged(bool paused)
    {
        if (paused)
            ClearAndScheduleAllLocalNotifications();
    }

    protected override void OnFocusChanged(bool focused)
    {
        if (!focused)
            ClearAndScheduleAllLocalNotifications();
    }

    /// <summary>Cancels all planned notifications and plans them again.</summary>
    public virtual void ClearAndScheduleAllLocalNotifications()
    {
        ClearAllLocalNotifications();
        var found = new List<VkNotification>();
        foreach (string defId in NotificationChartData.GetDefIDs())
        {
            var def = NotificationChartData.GetDefComponentWithDefID<NotificationDefComponent>(defId);
            if (def is { importance: > 0 } && GetFireDate(def, CoreDateUtils.Now, CoreDateUtils.CurrentTimeTicks) is { } date)
                found.Add(new VkNotification(defId, def, date));
        }
        ScheduleAllLocalNotifications(found);
    }

    /// <summary>The next time at which the clock shows the reminder's hour. Not at night.</summary>
    public virtual DateTime? GetFireDate(NotificationDefComponent inDef, DateTime inNow, long inTicks)
    {
        var now = inNow.ToLocalTime();
        var date = now.Date.AddHours(inDef.hourOfDay);
        if (date <= now)
            date = date.AddDays(1);
        return date.Hour < START_HOUR || date.Hour >= END_HOUR ? DelayNotification(date) : date;
    }

    /// <summary>Moves a time at night to the next morning.</summary>
    public DateTime DelayNotification(DateTime inFireDate) =>
        (inFireDate.Hour >= END_HOUR ? inFireDate.Date.AddDays(1) : inFireDate.Date).AddHours(START_HOUR);

    /// <summary>Plans one notification for each day: the most important, or the last of them.</summary>
    public void ScheduleAllLocalNotifications(List<VkNotification> inNotifications)
    {
        var days = new Dictionary<int, VkNotification>();
        foreach (var next in inNotifications)
        {
            if (!days.TryGetValue(next.FireDate.DayOfYear, out var kept) || next.Def.importance >= kept.Def.importance)
                days[next.FireDate.DayOfYear] = next;
        }
        int offset = GlobalChartData.GetIntWithDefID(GlobalDefDefines.NOTIFICATIONOFFSET, DefaultOffset);
        foreach (var (defId, def, date) in days.Values)
        {
            string message = LocalizationChartData.GetString(def.localizedMessageRefID);
            SendNotification(int.Parse(defId), date.AddMinutes(Rng.Range(0, offset)), Title, message, inSound: true, inVibrate: true, inLights: true,
                "", NotificationExecuteMode.Inexact);
        }
    }

    public static void SendNotification(int inId, DateTime inFireDate, string inTitle, string inMessage, bool inSound, bool inVibrate, bool inLights,
        string inBigIcon, NotificationExecuteMode inExecuteMode) =>
        LocalNotifications.Set(new(inId, DelayTo(inFireDate), inTitle, inMessage, 0, inSound, inVibrate, inLights, inBigIcon, Color, inExecuteMode));

    /// <param name="inTimeout">Seconds until it is shown again.</param>
    [NotYetUsed("For reminders outside the game that come again.")]
    public static void SendRepeatingNotification(int inId, DateTime inFireDate, long inTimeout, string inTitle, string inMessage, bool inSound,
        bool inVibrate, bool inLights, string inBigIcon) =>
        LocalNotifications.Set(new(inId, DelayTo(inFireDate), inTitle, inMessage, inTimeout * 1000, inSound, inVibrate, inLights, inBigIcon, Color));

    /// <summary>The milliseconds from now until a date. UTC is used, because summer time may begin or end in between.</summary>
    private static long DelayTo(DateTime fireDate) => (long)(fireDate.ToUniversalTime() - CoreDateUtils.Now).TotalSeconds * 1000;

    private static int Color => notificationColor.Red << 16 | notificationColor.Green << 8 | notificationColor.Blue;

    [NotYetUsed("For reminders outside the game that lose their reason.")]
    public static void CancelNotification(int inIdentifier) => LocalNotifications.Cancel(inIdentifier);

    public static void CancelAllNotifications() => LocalNotifications.CancelAll();

    public static void ClearAllLocalNotifications() => CancelAllNotifications();
}
