/// <summary>Counts time down in steps, and tells of each.</summary>
public class CountdownTimer : BehaviourBase
{
    private float _countdownTimeRemaining;
    private Routine? _run;

    /// <summary>In seconds.</summary>
    public float CountdownDuration;
    public float CountdownTickInterval = 1;

    public event Action? OnCountdownTicked, OnCountdownCompleted;

    public bool IsRunning { get; private set; }

    /// <summary>
    /// Without inRestartIfRunning, a call during a countdown changes nothing, neither the time left
    /// nor the next step.
    /// </summary>
    public void StartCountdown(bool inRestartIfRunning, bool inTickOnStart)
    {
        if (IsRunning && !inRestartIfRunning)
            return;
        _run?.Stop();
        (_countdownTimeRemaining, IsRunning) = (CountdownDuration, true);
        if (inTickOnStart)
            OnCountdownTicked?.Invoke();
        _run = StartRoutine(RunCountdown());
    }

    /// <summary>
    /// Neither event is raised, so whoever cancels must tidy up without OnCountdownCompleted.
    /// </summary>
    public void CancelCountdown()
    {
        _run?.Stop();
        IsRunning = false;
    }

    /// <summary>
    /// The last step may be shorter: 2.5 seconds with an interval of 1 give steps of 1, 1 and 0.5.
    /// </summary>
    public float GetNextTickInterval() => MathF.Min(CountdownTickInterval, _countdownTimeRemaining);

    private IEnumerator RunCountdown()
    {
        float untilTick = GetNextTickInterval();
        while (_countdownTimeRemaining > 0)
        {
            yield return null;
            untilTick -= Clock.DeltaTime;
            if (untilTick > 0)
                continue;
            TickCountdown();
            // What a frame took beyond the step is not carried over, so the whole countdown lasts
            // slightly longer than its duration.
            untilTick = GetNextTickInterval();
        }
        CountdownCompleted();
    }

    private void TickCountdown()
    {
        // The last step also ticks, with 0 left, just before the completion.
        _countdownTimeRemaining = MathF.Max(0, _countdownTimeRemaining - GetNextTickInterval());
        OnCountdownTicked?.Invoke();
    }

    private void CountdownCompleted()
    {
        // Cleared before the event, so that a handler can start the next countdown.
        IsRunning = false;
        OnCountdownCompleted?.Invoke();
    }
}
