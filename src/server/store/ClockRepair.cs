using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>
/// Shortens waits that began while the machine's date was ahead: players would otherwise wait for chests, orders and paid games until the
/// wrong date really comes. It deletes nothing, since the date may as well be behind now. Nobody is logged out because the date changes.
/// </summary>
[ServerPart]
internal sealed class ClockRepair : IDisposable
{
    private static readonly TimeSpan _interval = TimeSpan.FromSeconds(10), _jump = TimeSpan.FromMinutes(1);

    private readonly Store _store;
    private readonly Expansions _expansions;
    private readonly Tokens _tokens;
    private readonly TimeProvider _time;
    private readonly Ticker _ticker;

    /// <summary>The date when the clock for durations began. It only changes if somebody sets the date, or if the machine sleeps.</summary>
    private DateTimeOffset _origin;

    public ClockRepair(Turns turns, Store store, Expansions expansions, Tokens tokens, TimeProvider time, ILogger<ClockRepair> log)
    {
        (_store, _expansions, _tokens, _time, _origin) = (store, expansions, tokens, time, FindOrigin(time));
        turns.Take(Repair);
        _ticker = new Ticker(turns, time, log, _interval, RepairAfterJump);
    }

    private static DateTimeOffset FindOrigin(TimeProvider time) => time.GetUtcNow() - time.GetElapsedTime(0);

    private void RepairAfterJump()
    {
        var origin = FindOrigin(_time);
        var change = origin - _origin;
        if (change.Duration() > _jump)
        {
            _tokens.FollowDate(change);
            Repair();
        }
        _origin = origin;
    }

    private void Repair()
    {
        var now = _time.GetUtcNow();
        int today = DateOnly.FromDateTime(now.UtcDateTime).DayNumber;
        var tomorrow = new DateTimeOffset(now.UtcDateTime.Date.AddDays(1), TimeSpan.Zero);
        // A clock that was ahead by a single day needs no help. Nobody should gain a day by setting it.
        _store.Run("UPDATE finds SET ends = ? WHERE ends > ?", tomorrow.ToUnixTimeSeconds(), tomorrow.AddDays(1).ToUnixTimeSeconds());
        foreach (string table in new[] { "orders", "daily_counts" })
            _store.Run($"UPDATE {table} SET day = ? WHERE day > ?", today, today + 1);
        _store.Run("UPDATE experience SET made_day = ? WHERE made_day > ?", today, today + 1);
        _expansions.ShortenWork();
    }

    public void Dispose() => _ticker.Dispose();
}
