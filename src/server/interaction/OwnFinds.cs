namespace Tamsel.Server;

/// <summary>
/// Remembers which chests and dig spots each player has emptied today. They are full again the next day, also if the server was restarted.
/// </summary>
[ServerPart]
internal sealed class OwnFinds(Store store, TimeProvider time)
{
    /// <summary>Seconds until the player can empty the thing again. 0 if they can do it now.</summary>
    public long SecondsLeft(string owner, string thing) =>
        Math.Max(0, store.First("SELECT ends FROM finds WHERE owner = ? AND thing = ?", row => row.GetInt64(0), owner, thing) - Now);

    /// <returns>False if the player has emptied the thing today already.</returns>
    public bool TryEmpty(string owner, string thing)
    {
        if (SecondsLeft(owner, thing) > 0)
            return false;
        long tomorrow = new DateTimeOffset(time.GetUtcNow().UtcDateTime.Date.AddDays(1), TimeSpan.Zero).ToUnixTimeSeconds();
        store.Run("INSERT INTO finds (owner, thing, ends) VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET ends = excluded.ends", owner, thing, tomorrow);
        return true;
    }

    private long Now => time.GetUtcNow().ToUnixTimeSeconds();
}
