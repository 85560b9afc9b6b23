/// <summary>The game's clock. Every rule that depends on the date or time reads it here. All times are UTC.</summary>
public static class CoreDateUtils
{
    private const string Reason = "The game uses the methods of DateTime itself.";

    public const int MS_IN_SEC = 1000;

    private static readonly DateTime _unixTimestampEpoch = DateTime.UnixEpoch;
    private static DateTime? _betaDateTime;

    /// <summary>The game server's time after the login; before that the time of this machine.</summary>
    public static DateTime Now => NetworkManager.ServerTimeAtLogin > NetworkManager.ServerEpoch
        ? NetworkManager.ServerTime.UtcDateTime
        : TimeProvider.System.GetUtcNow().UtcDateTime;

    public static long CurrentTimeTicks => Now.Ticks;

    [NotYetUsed(Reason)]
    public static bool IsNowInRange(long startTicks, long endTicks) => IsDateInRange(CurrentTimeTicks, startTicks, endTicks);

    /// <summary>The start belongs to the range, the end does not.</summary>
    [NotYetUsed(Reason)]
    public static bool IsDateInRange(long ticks, long startTicks, long endTicks) => ticks >= startTicks && ticks < endTicks;

    public static int GetDaysUntilDayOfWeek(DateTime date, DayOfWeek day) => (day - date.DayOfWeek + 7) % 7;

    /// <summary>The next date with this weekday, which may be the given date itself. The time of day stays the same.</summary>
    [NotYetUsed(Reason)]
    public static DateTime GetNextDayOfWeek(DateTime date, DayOfWeek day) => date.AddDays(GetDaysUntilDayOfWeek(date, day));

    [NotYetUsed(Reason)]
    public static int GetDayOfMonth(long ticks) => GetSpecificDay(ticks).Day;
    [NotYetUsed(Reason)]
    public static int GetDayOfYear(long ticks) => GetSpecificDay(ticks).DayOfYear;
    public static DateTime GetSpecificDay(long ticks) => new(ticks, DateTimeKind.Utc);

    /// <summary>Debug builds could set another date here. None does.</summary>
    [NotYetUsed("For builds that could set another date. None does.")]
    public static DateTime? GetDebugDateTime() => null;

    /// <summary>Today's date as one number, e.g. 20240307.</summary>
    [NotYetUsed(Reason)]
    public static int DateToInt()
    {
        var now = Now;
        return now.Year * 10000 + now.Month * 100 + now.Day;
    }

    [NotYetUsed(Reason)]
    public static DateTime FromUnixTimestampUtc(long milliseconds) => _unixTimestampEpoch.AddMilliseconds(milliseconds);

    public static long ToUnixTimestamp(DateTime date) => (long)Math.Round((date - _unixTimestampEpoch).TotalMilliseconds);

    /// <summary>
    /// When the beta began. Null if its calendar entry has no start date; the smallest date if there is no such entry.
    /// </summary>
    public static DateTime? BetaDateTime
    {
        get
        {
            if (_betaDateTime is null)
            {
                var availability = CalendarChartData.GetDefComponentWithDefID<AvailabilityDefComponent>(CalendarDefDefines.CLOSEDBETABADGEDATE, true);
                _betaDateTime = availability is null ? GetSpecificDay(0) : availability.chartDateAvailability.DateStartAsDateTime;
            }
            return _betaDateTime;
        }
    }
}
