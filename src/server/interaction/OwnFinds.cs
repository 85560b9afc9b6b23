namespace Tamsel.Server;

/// <summary>
/// Remembers what each player has to wait for, also if the server was restarted. Chests and dig spots that a player has emptied are full again the
/// next day.
/// </summary>
[ServerPart]
internal sealed class OwnFinds(Store store, TimeProvider time)
{
    /// <summary>Seconds until the player can empty the thing again. 0 if they can do it now.</summary>
    public long SecondsLeft(string owner, string thing) =>
        Math.Max(0, store.First("SELECT ends FROM finds WHERE owner = ? AND thing = ?", row => row.GetInt64(0), owner, thing) - Now);

    /// <returns>False if the player has emptied the thing today already.</returns>
    public bool TryEmpty(string owner, string thing) =>
        TryTake(owner, thing, new DateTimeOffset(time.GetUtcNow().UtcDateTime.Date.AddDays(1), TimeSpan.Zero).ToUnixTimeSeconds());

    /// <param name="seconds">How long the player then has to wait. At most a day, because <see cref="ClockRepair"/> shortens longer waits.</param>
    /// <returns>False if the player still has to wait.</returns>
    public bool TryTake(string owner, string thing, int seconds) => TryTake(owner, thing, Now + seconds);

    private bool TryTake(string owner, string thing, long ends)
    {
        if (SecondsLeft(owner, thing) > 0)
            return false;
        store.Run("INSERT INTO finds (owner, thing, ends) VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET ends = excluded.ends", owner, thing, ends);
        return true;
    }

    private long Now => time.GetUtcNow().ToUnixTimeSeconds();
}
