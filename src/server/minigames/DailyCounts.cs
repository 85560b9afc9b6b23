namespace Tamsel.Server;

/// <summary>Counts what players have got today, to limit it. Days are those of UTC.</summary>
[ServerPart]
internal sealed class DailyCounts(Store store, TimeProvider time)
{
    private int Today => DateOnly.FromDateTime(time.GetUtcNow().UtcDateTime).DayNumber;

    /// <param name="player">The player's id.</param>
    /// <param name="what">A name for what is counted.</param>
    public int Of(string player, string what) =>
        store.First("SELECT count FROM daily_counts WHERE owner = ? AND what = ? AND day >= ?", static row => row.GetInt32(0), player, what, Today);

    /// <summary>Adds to a count, and keeps the day if the clock was set back.</summary>
    public void Add(string player, string what, int number = 1)
    {
        int count = Of(player, what) + number;
        store.Run("""
            INSERT INTO daily_counts (owner, what, day, count) VALUES (?, ?, ?, ?)
            ON CONFLICT DO UPDATE SET day = max(day, excluded.day), count = excluded.count
            """, player, what, Today, count);
    }
}
