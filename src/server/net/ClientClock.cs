namespace Tamsel.Server;

/// <summary>A moment in a player's game, as far as the server can know it.</summary>
/// <param name="Own">By the client's clock, in milliseconds.</param>
/// <param name="Earliest">The server's time stamp before which it can't have been. See <see cref="ClientClock"/>.</param>
internal readonly record struct Moment(long Own, long Earliest);

/// <summary>
/// Measures how long something lasted for a player. Messages can be held up on their way, or wait for a new connection, so clients tell the time at
/// which something happened. They could tell any time. But each second counts only once: nobody can have played for longer than they were here.
/// </summary>
internal sealed class ClientClock(Turns turns, TimeProvider time)
{
    /// <summary>In shorter pauses than this, the line can't be told from a client that has nothing to say. In seconds.</summary>
    private const double ShortestPause = 0.5;

    /// <summary>What was held up on the line arrives within this time after the pause. In seconds.</summary>
    private const double LongestBacklog = 1;

    private long _heard = time.GetTimestamp(), _pause, _pauseEnd;

    /// <summary>All time before this has counted for something, or the player wasn't here yet.</summary>
    private long _counted = time.GetTimestamp();
    private long? _told;

    /// <summary>For how many seconds nothing was heard of the client before what arrives now. 0 if that was sent after the pause.</summary>
    public double Silence => Seconds(_pauseEnd, _heard) < LongestBacklog ? Seconds(_pause, _pauseEnd) : 0;

    /// <summary>Something has arrived from the client.</summary>
    public void Hear()
    {
        long now = time.GetTimestamp();
        if (Seconds(_heard, now) > ShortestPause)
            (_pause, _pauseEnd) = (_heard, now);
        _heard = now;
    }

    /// <summary>The player is back after a lost connection, and has played on meanwhile.</summary>
    /// <param name="before">The clock on the lost connection.</param>
    public void GoOnFrom(ClientClock before) => _counted = before._counted;

    /// <summary>The client tells when that happened which its next command reports.</summary>
    public void Tell(long own) => _told = own;

    /// <summary>The moment of what the command reports that is being handled. Call this once for each command.</summary>
    public Moment Take()
    {
        // Without a time of the client's own, the arrival counts.
        var moment = At(_told ?? (long)time.GetElapsedTime(0).TotalMilliseconds);
        _told = null;
        return moment;
    }

    /// <summary>The moment of something of which the server hears only now.</summary>
    /// <param name="own">By the client's clock.</param>
    public Moment At(long own) => new(own, _counted);

    /// <summary>Measures the seconds between two moments, the second of which has just been reported. They count for nothing else any more.</summary>
    public double Measure(Moment begin, Moment end)
    {
        double seconds = Math.Max(0, Math.Min(((double)end.Own - begin.Own) / 1000, Seconds(begin.Earliest, time.GetTimestamp())));
        long before = _counted;
        turns.IfTakenBack(() => _counted = before);
        _counted = Math.Max(before, begin.Earliest + (long)(seconds * time.TimestampFrequency));
        return seconds;
    }

    private double Seconds(long from, long to) => time.GetElapsedTime(from, to).TotalSeconds;
}
