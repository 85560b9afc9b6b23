using System.ComponentModel;
using System.Diagnostics;

/// <summary>How exactly a phone keeps to the time of a notification. Exact times cost more of the battery.</summary>
public enum NotificationExecuteMode { Inexact = 0, Exact = 1, ExactAndAllowWhileIdle = 2 }

/// <summary>A notification of the operating system, to be shown later.</summary>
/// <param name="Delay">Milliseconds until it is shown.</param>
/// <param name="Interval">Milliseconds until it is shown again. 0 for only once.</param>
/// <param name="Color">Red, green and blue as one number.</param>
public sealed record LocalNotification(int Id, long Delay, string Title, string Message, long Interval = 0, bool Sound = true, bool Vibrate = true,
    bool Lights = true, string BigIcon = "", int Color = 0, NotificationExecuteMode Mode = NotificationExecuteMode.Inexact);

/// <summary>
/// Shows planned notifications through the desktop's notification service, as long as the game runs. If there is no service, the log gets
/// a line. Goes by the date, because the game's own time stands still while the machine sleeps.
/// </summary>
public static class LocalNotifications
{
    private const string Service = "notify-send";

    /// <summary>If the machine sleeps, notifications come late. Those that are later than this aren't shown, because they are out of date.</summary>
    private static readonly TimeSpan _longestDelay = TimeSpan.FromHours(1);

    private static readonly List<(LocalNotification What, DateTime Time)> _planned = [];

    public static IEnumerable<LocalNotification> Planned => _planned.Select(static planned => planned.What);

    public static void Set(LocalNotification notification)
    {
        Cancel(notification.Id);
        _planned.Add((notification, CoreDateUtils.Now.AddMilliseconds(notification.Delay)));
    }

    public static void Cancel(int id) => _planned.RemoveAll(planned => planned.What.Id == id);

    public static void CancelAll() => _planned.Clear();

    /// <summary>Shows the notifications whose time has come. Nobody needs them while the game is in front.</summary>
    internal static void Update()
    {
        var now = CoreDateUtils.Now;
        for (int i = _planned.Count - 1; i >= 0; i--)
        {
            var (what, time) = _planned[i];
            if (now < time)
                continue;
            if (what.Interval > 0)
                _planned[i] = (what, now.AddMilliseconds(what.Interval));
            else
                _planned.RemoveAt(i);
            if (!Attention.IsFocused && now - time < _longestDelay)
                Show(what);
        }
    }

    private static void Show(LocalNotification what)
    {
        Dbg.Log($"Notification: {what.Title}: {what.Message}");
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            using var program = Process.Start(new ProcessStartInfo(Service, ["--app-name", what.Title, "--", what.Title, what.Message]));
        }
        catch (Exception problem) when (problem is Win32Exception or IOException)
        {
            Dbg.Log($"The desktop has no {Service}, so only the log shows this notification.");
        }
    }
}
