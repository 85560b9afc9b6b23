namespace Tamsel.Server;

/// <summary>
/// Corrects what was stored while the machine's clock was days ahead. Otherwise players would wait for chests, orders and paid games until
/// the wrong date really comes.
/// </summary>
[ServerPart]
internal sealed class ClockRepair
{
    /// <summary>No worker needs longer for a room.</summary>
    private const int LongestJob = 31;

    public ClockRepair(Turns turns, Store store, Season season, TimeProvider time) => turns.Take(() =>
    {
        var now = time.GetUtcNow();
        int today = DateOnly.FromDateTime(now.UtcDateTime).DayNumber;
        var tomorrow = new DateTimeOffset(now.UtcDateTime.Date.AddDays(1), TimeSpan.Zero);
        // A clock that was ahead by a single day needs no help. Nobody should gain a day by setting it.
        store.Run("UPDATE finds SET ends = ? WHERE ends > ?", tomorrow.ToUnixTimeSeconds(), tomorrow.AddDays(1).ToUnixTimeSeconds());
        foreach (string table in new[] { "orders", "daily_counts" })
            store.Run($"UPDATE {table} SET day = ? WHERE day > ?", today, today + 1);
        store.Run("UPDATE experience SET made_day = ? WHERE made_day > ?", today, today + 1);
        store.Run($"""
            UPDATE items SET components = json_set(components, '$.{Homes.Worker}.endWorkTime', ?)
            WHERE type = ? AND json_extract(components, '$.{Homes.Worker}.endWorkTime') > ?
            """, now.ToUnixTimeMilliseconds(), (int)ItemType.Vazozor, now.AddDays(LongestJob).ToUnixTimeMilliseconds());
        // New messages come after all others, so one from next year would give its date to those that follow. The order stays.
        store.Run("UPDATE messages SET sent = ? + number - (SELECT MAX(number) FROM messages) WHERE sent > ?",
            now.ToUnixTimeMilliseconds(), tomorrow.AddDays(1).ToUnixTimeMilliseconds());
        // Players stay in the last season that they have seen, and would miss all until then.
        foreach (string table in new[] { "challenges", "tiers" })
            store.Run($"DELETE FROM {table} WHERE season > ?", season.Now.Number + 1);
        store.Run("DELETE FROM seasons WHERE number > ?", season.Now.Number + 1);
    });
}
