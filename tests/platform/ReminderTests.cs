/*
 * Checks which reminders are planned, at which hour they come and when they are dropped.
 * CoreNotificationManager decides, and the first two tests read the result from
 * LocalNotifications.Planned after StartGame. The last test asks a manager of its own for a single
 * date and starts no game.
 */
namespace Tamsel.Platform.Tests;

public class ReminderTests : GameTest
{
    private static CoreNotificationManager Manager => CoreNotificationManager.coreInstance!;

    [Fact]
    public void Players_who_leave_the_window_get_a_reminder_for_each_day()
    {
        StartGame();
        Assert.Empty(LocalNotifications.Planned);
        Manager.ClearAndScheduleAllLocalNotifications();
        var planned = LocalNotifications.Planned.ToList();
        Assert.NotEmpty(planned);
        // Delays are in milliseconds, so the upper limit is 25 hours and 15 minutes, or
        // 90,900,000.
        Assert.All(planned, static reminder =>
        {
            // The day on which summer time ends has 25 hours.
            Assert.InRange(reminder.Delay, 0, 25 * 3_600_000 + 15 * 60_000);
            Assert.True(reminder.Message.Length > 20);
            Assert.Equal(0x2B3160, reminder.Color);
        });

        var day = DateTime.Today.AddDays(3);
        // All three are for the same day. The second wins by its importance of 5, though the first
        // comes earlier and the third later, so neither time nor order decides.
        Manager.ScheduleAllLocalNotifications([Plan("1", 3, day.AddHours(9)), Plan("2", 5, day.AddHours(12)), Plan("3", 3, day.AddHours(14))]);
        Assert.Contains(LocalNotifications.Planned, static reminder => reminder.Id == 2);
        Assert.DoesNotContain(LocalNotifications.Planned, static reminder => reminder.Id is 1 or 3);

        static CoreNotificationManager.VkNotification Plan(string id, int importance, DateTime time) =>
            new(id, new NotificationDefComponent { importance = importance, localizedMessageRefID = "65853" }, time);
    }

    [Fact]
    public void Old_reminders_are_gone_after_the_machine_has_slept()
    {
        StartGame();
        Manager.ClearAndScheduleAllLocalNotifications();
        Frames();
        Assert.NotEmpty(LocalNotifications.Planned);
        // The date has moved on, and the game's own time hasn't.
        NetworkManager.instance!.SetLoginTime((DateTimeOffset.UtcNow.AddDays(2) - NetworkManager.ServerEpoch).TotalSeconds);
        // The login time now puts the date two days ahead, and the next frames have to notice it
        // without any other call.
        Frames();
        Assert.Empty(LocalNotifications.Planned);
    }

    /// <summary>
    /// Days go from 9 to 21 here. Hour 10 is still to come at 08:00, but at 10:00 sharp it moves to
    /// the next day. Hour 23 is too late and becomes 9 on the next morning, and hour 5 is too early
    /// and becomes 9 on the same day.
    /// </summary>
    [Theory]
    [InlineData(10, "2030-05-04 08:00", "2030-05-04 10:00")]
    [InlineData(10, "2030-05-04 10:00", "2030-05-05 10:00")]
    [InlineData(23, "2030-05-04 08:00", "2030-05-05 09:00")]
    [InlineData(5, "2030-05-04 02:00", "2030-05-04 09:00")]
    public void Reminders_come_at_their_hour_but_not_at_night(int hour, string now, string expected)
    {
        var manager = new SceneObject("Reminders").Add<CoreNotificationManager>(static it => (it.START_HOUR, it.END_HOUR) = (9, 21));
        // The text is taken as local time and handed over as UTC together with the local ticks.
        // The expected date is local, too, so the test doesn't depend on the time zone.
        var time = DateTime.Parse(now, System.Globalization.CultureInfo.InvariantCulture, System.Globalization.DateTimeStyles.AssumeLocal);
        var found = manager.GetFireDate(new NotificationDefComponent { hourOfDay = hour }, time.ToUniversalTime(), time.Ticks);
        Assert.Equal(expected, found!.Value.ToString("yyyy-MM-dd HH:mm", System.Globalization.CultureInfo.InvariantCulture));
    }
}
