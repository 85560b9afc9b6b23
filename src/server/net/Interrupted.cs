using System.Diagnostics.CodeAnalysis;

namespace Tamsel.Server;

/// <summary>
/// Remembers something of each player who leaves, for the case that only the connection was lost. Players who don't come back are forgotten
/// after an hour.
/// </summary>
internal sealed class Interrupted<T>(TimeProvider time) where T : class
{
    private static readonly TimeSpan _longest = TimeSpan.FromHours(1);

    private readonly Dictionary<string, (int Session, T Value, long Time)> _left = [];

    public void Keep(Player player, T value)
    {
        foreach (var (uuid, old) in _left)
        {
            if (time.GetElapsedTime(old.Time) > _longest)
                _left.Remove(uuid);
        }
        _left[player.Uuid] = (player.SessionId, value, time.GetTimestamp());
    }

    /// <summary>Forgets what was kept of the player.</summary>
    /// <returns>False if there is nothing, or if the player has started the game anew.</returns>
    public bool TryTake(Player player, [NotNullWhen(true)] out T? value)
    {
        value = _left.Remove(player.Uuid, out var before) && before.Session == player.FormerSessionId ? before.Value : null;
        return value is not null;
    }
}
