namespace Tamsel.Tests;

/// <summary>
/// The server's clock for durations and timers: it only moves with the frames of the test. Dates are the system's, because client and
/// server compare them, unless a test sets another one.
/// </summary>
internal sealed class SteppedTime : TimeProvider
{
    private readonly Lock _gate = new();
    private readonly List<SteppedTimer> _timers = [];
    private long _now;

    /// <summary>How far the server's date is ahead of the system's.</summary>
    internal TimeSpan Ahead { get; set; }

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Ahead;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => Interlocked.Read(ref _now);

    /// <summary>Timers that are due run on the thread pool, as the system's timers do.</summary>
    internal void Advance(TimeSpan step)
    {
        long now = Interlocked.Add(ref _now, step.Ticks);
        lock (_gate)
        {
            foreach (var timer in _timers)
                timer.RunIfDue(now);
        }
    }

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new SteppedTimer(this, () => callback(state));
        timer.Change(dueTime, period);
        lock (_gate)
            _timers.Add(timer);
        return timer;
    }

    private sealed class SteppedTimer(SteppedTime time, Action work) : ITimer
    {
        private long _due = long.MaxValue;
        private long _period;

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            lock (time._gate)
            {
                _due = dueTime < TimeSpan.Zero ? long.MaxValue : time.GetTimestamp() + dueTime.Ticks;
                _period = period.Ticks;
            }
            return true;
        }

        internal void RunIfDue(long now)
        {
            if (now < _due)
                return;
            _due = _period > 0 ? _due + _period : long.MaxValue;
            ThreadPool.UnsafeQueueUserWorkItem(_ => work(), null);
        }

        public void Dispose()
        {
            lock (time._gate)
                time._timers.Remove(this);
        }

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
