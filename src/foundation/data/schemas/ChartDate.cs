/// <summary>
/// A period in which something is available, once or every year. Can be limited to some days of the week. The last day is
/// included.
/// </summary>
[Authored]
public class ChartDate
{
    [Authored] private bool _ignoreYear = true;
    [Authored] private ChartDateRepeatMode _repeatMode = ChartDateRepeatMode.EveryDayInRange;
    [Authored] private string _dateStart = "";
    [Authored] private string _dateEnd = "";

    private Period? _period;
    private (string Start, string End, bool IgnoresYear, ChartDateRepeatMode Mode)? _periodSettings;

    public bool IgnoreYear => _ignoreYear;
    public ChartDateRepeatMode RepeatMode => _repeatMode;
    public string DateStart => _dateStart;
    public string DateEnd => _dateEnd;

    public bool UseDateStart => _dateStart.Length > 0;
    public bool UseDateEnd => _dateEnd.Length > 0;
    public bool DateStartValid => DateStartAsDateTime is not null;
    public bool DateEndValid => DateEndAsDateTime is not null;
    public DateTime? DateStartAsDateTime => ParseDateOrNull(_dateStart);
    public DateTime? DateEndAsDateTime => ParseDateOrNull(_dateEnd);

    /// <summary>The start in ticks; 0 if there is none.</summary>
    public long DateStartTicks => Ticks(_dateStart, 0);

    /// <summary>The end in ticks, after the last day; 0 if there is none.</summary>
    public long DateEndTicks => Ticks(_dateEnd, 1);

    public static DateTime? ParseDateOrNull(string text) => ChartCell.Date(text);

    private static long Ticks(string text, int addedDays)
    {
        if (text.Length == 0)
            return 0;
        if (ParseDateOrNull(text) is { } date)
            return date.AddDays(addedDays).Ticks;
        Dbg.LogError($"Invalid Date Format: {text}");
        return 0;
    }

    public bool IsAvailable => IsDateTimeAvailable(CoreDateUtils.Now);
    public bool IsAvailableTomorrow => IsDateTimeAvailable(CoreDateUtils.Now.AddDays(1));

    [NotYetUsed("For tools that try out a date. The game uses IsDateTimeAvailable.")]
    public bool AvailableTest(DateTime time) => IsDateTimeAvailable(time);

    public bool IsDateTimeAvailable(string text) => ParseDateOrNull(text) is { } time && IsDateTimeAvailable(time);

    public bool IsDateTimeAvailable(DateTime time) =>
        MayBypass && LocalPlayer.Current.BypassesAvailability || Period?.Contains(time) == true;

    /// <inheritdoc cref="Period.LatestTurn"/>
    public (DateTime? Start, DateTime? End) LatestTurn => Period?.LatestTurn(CoreDateUtils.Now) ?? default;

    /// <summary>Null if one of the dates can't be read: then nothing is available.</summary>
    public Period? Period
    {
        get
        {
            // Scenes ask in every frame, so the dates are only read again after a change.
            var settings = (_dateStart, _dateEnd, _ignoreYear, _repeatMode);
            if (_periodSettings != settings)
                (_period, _periodSettings) = (ReadPeriod(), settings);
            return _period;
        }
    }

    private Period? ReadPeriod() => UseDateStart && !DateStartValid || UseDateEnd && !DateEndValid ? null
        : new Period(DateStartAsDateTime, DateEndAsDateTime, _ignoreYear, _repeatMode);

    /// <summary>Whether this is a build for developers, who may try things before they are available.</summary>
    private static bool MayBypass => CoreGlobalSettingsManager.coreInstance.Exists()
        && (CoreGlobalSettingsManager.coreInstance.IsDevMode || CoreGlobalSettingsManager.coreInstance.IsStageMode);

    public bool TodayMatchesRepeatingDay => DateTimeMatchesRepeatingDay(CoreDateUtils.Now);
    public bool TomorrowMatchesRepeatingDay => DateTimeMatchesRepeatingDay(CoreDateUtils.Now.AddDays(1));

    public bool DateTimeMatchesRepeatingDay(DateTime time) => new Period(DateStartAsDateTime, null, false, _repeatMode).IsOnItsDays(time);
}
