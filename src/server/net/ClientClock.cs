namespace Tamsel.Server;

/// <summary>A moment in a player's game, as far as the server can know it.</summary>
/// <param name="Own">By the client's clock, in milliseconds.</param>
/// <param name="Earliest">The server's time stamp before which it can't have been.</param>
internal readonly record struct Moment(long Own, long Earliest);

/// <summary>
/// Measures how long something lasted for a player. Messages can be held up on their way, so clients tell the time at which they sent them. Clients
/// could tell any time. They are believed as far as nothing was heard of them: who was silent for so long could have begun then, too.
/// </summary>
internal sealed class ClientClock(TimeProvider time)
{
    /// <summary>In shorter pauses than this, the line can't be told from a client that has nothing to say. In seconds.</summary>
    private const double ShortestPause = 0.5;

    /// <summary>What was held up on the line arrives within this time after the pause. In seconds.</summary>
    private const double LongestBacklog = 1;

    private long _heard = time.GetTimestamp(), _pause, _pauseEnd;
    private long? _told, _lost;
    private (Moment Moment, long Heard)? _last;

    /// <summary>For how many seconds nothing was heard of the client before what arrives now. 0 if that was sent after the pause.</summary>
    public double Silence => WasHeldUp(_heard) ? Seconds(_pause, _pauseEnd) : 0;

    /// <summary>Whether something that arrives at this time can have been sent before the end of the last pause.</summary>
    private bool WasHeldUp(long heard) => Seconds(_pauseEnd, heard) < LongestBacklog;

    /// <summary>Something has arrived from the client.</summary>
    public void Hear()
    {
        long now = time.GetTimestamp();
        if (Seconds(_heard, now) > ShortestPause)
            (_pause, _pauseEnd) = (_heard, now);
        _heard = now;
    }

    /// <summary>
    /// The player is back after a lost connection. That was a pause, too: clients now report what they couldn't. If the connection was lost again at
    /// once, they still have to report what they couldn't after the first loss.
    /// </summary>
    /// <param name="before">The clock on the lost connection.</param>
    public void GoOnFrom(ClientClock before) =>
        (_lost, _last) = (before._lost ?? (before.WasHeldUp(before._heard) ? before._pause : before._heard), before._last);

    /// <summary>The client tells when that happened which its next command reports.</summary>
    public void Tell(long own) => _told = own;

    /// <summary>The moment of what the command reports that is being handled. Call this once for each command.</summary>
    public Moment Take()
    {
        // Without a time of the client's own, the arrival counts.
        long heard = _told is null ? time.GetTimestamp() : _heard;
        long own = _told ?? (_last is { } last ? last.Moment.Own + (long)(Seconds(last.Heard, heard) * 1000) : 0);
        return Take(own, heard, _told is null ? heard : EarliestOf(own, heard));
    }

    /// <summary>The moment of something earlier, which the client reports together with the next one.</summary>
    /// <param name="own">By the client's clock.</param>
    public Moment TakeEarlier(long own)
    {
        var told = _told;
        var moment = Take(own, _heard, EarliestOf(own, _heard));
        _told = told;
        return moment;
    }

    private Moment Take(long own, long heard, long earliest)
    {
        var moment = new Moment(own, Math.Min(earliest, heard));
        (_told, _last) = (null, (moment, heard));
        return moment;
    }

    /// <summary>When a message can have been sent at the earliest that has arrived now.</summary>
    private long EarliestOf(long own, long heard)
    {
        if (_lost is { } lost)
            (_pause, _pauseEnd, _lost) = (lost, heard, null);
        if (!WasHeldUp(heard))
            return heard - Stamps(ShortestPause);
        if (_last is not { } last || last.Heard < _pauseEnd)
            return _pause;
        // Of two things that were held up together, the second happened later.
        double since = Math.Min(((double)own - last.Moment.Own) / 1000, Seconds(last.Moment.Earliest, heard));
        return last.Moment.Earliest + Stamps(Math.Max(0, since));
    }

    /// <summary>The seconds between two moments, the second of which has just been reported.</summary>
    public double Between(Moment begin, Moment end) =>
        Math.Min((end.Own - begin.Own) / 1000.0, Seconds(begin.Earliest, _last?.Heard ?? begin.Earliest));

    private double Seconds(long from, long to) => time.GetElapsedTime(from, to).TotalSeconds;

    private long Stamps(double seconds) => (long)(seconds * time.TimestampFrequency);
}
