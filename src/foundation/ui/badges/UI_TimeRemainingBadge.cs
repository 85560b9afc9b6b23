/*
 * Decides from a start and an end date whether a thing gets the "new" badge, the countdown or
 * none. Setup stores the dates and picks one group, and Enable shows it after a delay. For the
 * countdown, a routine then rewrites the text every second and hides the badge when the time is
 * up. Disable is the common way back: it cancels a waiting badge, hides both groups and stops the
 * routine, and each new choice begins with it.
 */
using Kx.Waiters;

/// <summary>
/// A badge on things that are only available for a time. It shows "new" on the first days and a countdown on the last ones.
/// </summary>
public class UI_TimeRemainingBadge : BehaviourBase
{
    [Authored] private SceneObject? _groupNew;
    [Authored] private SceneObject? _groupLeavingSoon;
    [Authored] private KxTextLabel? _timeRemainingText;
    [Authored] private int _daysAfterNewStatus = 3;
    [Authored] private int _daysBeforeExpiringStatus = 7;
    [Authored] private bool _allowShowExpiring = true;
    [Authored] private bool _forceAlwaysNew;
    [Authored] private TamselAudioInfo? _enableNewBadgeAudio;
    [Authored] private float _enableDelay;

    private DateTime? _startDate;
    private DateTime? _expirationDate;
    private TimeSpan _newItemTimeSpan;
    private TimeSpan _expiringTimeSpan;
    private Routine? _countdown;

    /// <summary>The countdown ends when its row or window is hidden, so it begins again here.</summary>
    protected override void OnEnable()
    {
        if (_groupLeavingSoon.OrNull() is { ActiveSelf: true })
            StartCountdown();
    }

    public void Setup(BaseDef? inDef)
    {
        // Without a def or its availability component, both dates are null. The badge then stays
        // hidden unless _forceAlwaysNew is set.
        var (start, end) = inDef?.GetComponent<AvailabilityDefComponent>()?.Dates.LatestTurn ?? default;
        Setup(start, end);
    }

    public void Setup(DateTime? inStartDate, DateTime? inExpirationDate)
    {
        _startDate = inStartDate;
        _expirationDate = inExpirationDate;
        _newItemTimeSpan = TimeSpan.FromDays(_daysAfterNewStatus);
        _expiringTimeSpan = TimeSpan.FromDays(_daysBeforeExpiringStatus);
        // "New" comes before the countdown. With 3 and 7 days, a thing that came 2 days ago and
        // leaves in 4 meets both conditions and shows "new".
        if (_forceAlwaysNew || _startDate is not null && IsNew())
            EnableNewGroup();
        else if (_allowShowExpiring && _expirationDate is not null && IsExpiring())
            EnableExpirationGroup();
        else
            Disable();
    }

    /// <summary>
    /// The start itself counts, the end of the span doesn't: with 3 days, a thing is new from its
    /// first moment until just before 72 hours have passed. A start in the future gives a negative
    /// difference and isn't new. Setup must have run, since it sets the span.
    /// </summary>
    public bool IsNew() => GetNewDateDifference() is var since && !IsNegative(since) && since < _newItemTimeSpan;

    public bool IsExpiring() => GetExpirationDateDifference() is var left && !IsNegative(left) && left < _expiringTimeSpan;

    /// <summary>
    /// Without a start date, the difference runs from the year 1 and is far too long to count as
    /// new.
    /// </summary>
    public TimeSpan GetNewDateDifference() => CoreDateUtils.Now - (_startDate ?? DateTime.MinValue);

    /// <summary>
    /// Without an end date the result is negative, so IsExpiring is false and a countdown ends at
    /// its first check.
    /// </summary>
    public TimeSpan GetExpirationDateDifference() => (_expirationDate ?? DateTime.MinValue) - CoreDateUtils.Now;

    public static bool IsNegative(TimeSpan inTimeDifference) => inTimeDifference < TimeSpan.Zero;

    public void EnableNewGroup() => Enable(_groupNew, () =>
    {
        if (_groupNew.Exists() && _groupNew.Active)
            _enableNewBadgeAudio?.Play(SceneObject);
    });

    public void EnableExpirationGroup() => Enable(_groupLeavingSoon, StartCountdown);

    /// <summary>
    /// Both OnEnable and the delayed Enable can come here. Stopping the earlier routine first keeps
    /// two of them from writing the same text.
    /// </summary>
    private void StartCountdown()
    {
        _countdown?.Stop();
        _countdown = StartRoutine(UpdateTimeRemainingBadge());
    }

    private void Enable(SceneObject? group, Action then)
    {
        Disable();
        WaitController.DoAfterWait(_enableDelay, () =>
        {
            // The badge may have been destroyed during the delay.
            if (!this.Exists())
                return;
            group.OrNull()?.SetActive(true);
            // The group is switched on even while the badge itself is hidden. The countdown then
            // waits for OnEnable, which finds the group switched on, and the sound is left out.
            if (SceneObject.Active)
                then();
        }).SetID(this);
    }

    public void Disable()
    {
        // Cancels a badge that an earlier call has delayed.
        WaitController.CancelWaitersWithID(this);
        _groupNew.OrNull()?.SetActive(false);
        _groupLeavingSoon.OrNull()?.SetActive(false);
        _countdown?.Stop();
    }

    /// <summary>
    /// Measures the time left anew in each round instead of counting down, so a late round doesn't
    /// add up to an error.
    /// </summary>
    public IEnumerator UpdateTimeRemainingBadge()
    {
        while (GetExpirationDateDifference() is var left && !IsNegative(left))
        {
            if (_timeRemainingText.Exists())
                _timeRemainingText.Text = GetTimeRemaining(left);
            yield return Wait.Seconds(1);
        }
        Disable();
    }

    /// <summary>
    /// Shows the largest unit that is at least 1 and drops the rest: 1 day and 23 hours gives 1
    /// day, 59 minutes and 59 seconds gives 59 minutes.
    /// </summary>
    public static string GetTimeRemaining(TimeSpan inTimeDifference) => inTimeDifference switch
    {
        { Days: >= 1 } => GetTimeValueUnit(inTimeDifference.Days, LocalizationDefDefines.BADGE_DAY, LocalizationDefDefines.BADGE_DAYS),
        { Hours: >= 1 } => GetTimeValueUnit(inTimeDifference.Hours, LocalizationDefDefines.BADGE_HOUR, LocalizationDefDefines.BADGE_HOURS),
        { Minutes: >= 1 } => GetTimeValueUnit(inTimeDifference.Minutes, LocalizationDefDefines.BADGE_MINUTE, LocalizationDefDefines.BADGE_MINUTES),
        _ => GetTimeValueUnit(inTimeDifference.Seconds, LocalizationDefDefines.BADGE_SECOND, LocalizationDefDefines.BADGE_SECONDS),
    };

    /// <summary>
    /// The text for one is used for exactly 1, so the last second of a countdown, 0, takes the
    /// other one.
    /// </summary>
    private static string GetTimeValueUnit(int inValue, string inTextForOne, string inTextForMore) =>
        LocalizationChartData.Format(inValue == 1 ? inTextForOne : inTextForMore, inValue);
}
