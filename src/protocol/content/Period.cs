public enum ChartDateRepeatMode
{
    OnlyStartDay = 0,
    EveryDayInRange = 1,
    EveryStartDayInRange = 2,
    EveryWeekDayInRange = 3,
    EveryWeekendDayInRange = 4,
}

/// <summary>The days on which something is available.</summary>
/// <param name="Start">Null if it has always been available.</param>
/// <param name="End">The last day, which is included. Null if there is none.</param>
/// <param name="IsYearly">The period comes again every year.</param>
/// <param name="RepeatMode">On which of these days it is available.</param>
public sealed record Period(DateTime? Start, DateTime? End, bool IsYearly, ChartDateRepeatMode RepeatMode)
{
    /// <summary>In days. A period that goes on for longer counts as a new one then.</summary>
    private const int Longest = 31;

    public bool Contains(DateTime time)
    {
        var moved = IsYearly && (Start ?? End) is { } first ? MoveBeside(first, time) : time;
        // Only the real date tells the day of the week: in the period's own year, the same date falls on another one.
        return !(moved < Start) && !(moved >= End?.AddDays(1)) && IsOnItsDays(RepeatMode == ChartDateRepeatMode.OnlyStartDay ? moved : time);
    }

    /// <summary>Whether the period has gone on without a pause since a moment, so that it is still the same weekend, for example.</summary>
    public bool HasLasted(DateTime since, DateTime now)
    {
        var day = since.Date;
        // Dates far ahead are from a time when a clock was wrong.
        if (day < now.Date.AddDays(-Longest) || day > now.Date.AddDays(Longest))
            return false;
        while (day <= now.Date && Contains(day))
            day = day.AddDays(1);
        return day > now.Date;
    }

    /// <summary>
    /// The time around a moment in which the period goes on without a pause, such as this year's winter or this weekend. While the period
    /// isn't on, the last such time.
    /// </summary>
    /// <returns>The start and the end, after the last day. Null if there is none.</returns>
    public (DateTime? Start, DateTime? End) LatestTurn(DateTime time)
    {
        int years = IsYearly && End is { } last ? time.Year - MoveBeside(Start ?? last, time).Year : 0;
        (DateTime? Start, DateTime? End) range = (Start?.AddYears(years), End?.AddDays(1).AddYears(years));
        if (RepeatMode == ChartDateRepeatMode.EveryDayInRange || !Contains(time))
            return range;
        var (start, end) = (time.Date, time.Date.AddDays(1));
        while (end - start < TimeSpan.FromDays(7) && Contains(start.AddDays(-1)))
            start = start.AddDays(-1);
        while (end - start < TimeSpan.FromDays(7) && Contains(end))
            end = end.AddDays(1);
        return (start, end);
    }

    /// <summary>Moves a date into the period's own year, or into the next one if it would lie before the start.</summary>
    private DateTime MoveBeside(DateTime first, DateTime time)
    {
        time = time.AddYears(first.Year - time.Year);
        return time < Start ? time.AddYears(1) : time;
    }

    public bool IsOnItsDays(DateTime time) => RepeatMode switch
    {
        ChartDateRepeatMode.EveryDayInRange => true,
        ChartDateRepeatMode.OnlyStartDay => Start is not { } start || time.Date == start.Date,
        ChartDateRepeatMode.EveryStartDayInRange => Start is not { } start || time.DayOfWeek == start.DayOfWeek,
        ChartDateRepeatMode.EveryWeekDayInRange => time.DayOfWeek is not (DayOfWeek.Saturday or DayOfWeek.Sunday),
        ChartDateRepeatMode.EveryWeekendDayInRange => time.DayOfWeek is DayOfWeek.Saturday or DayOfWeek.Sunday,
        _ => false,
    };
}
