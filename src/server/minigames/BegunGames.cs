using Server;

namespace Tamsel.Server;

/// <summary>A small game that a player has begun.</summary>
/// <param name="Id">The definition of the game, or what the game itself calls a part of it.</param>
/// <param name="Start">The time stamp of the client's last message about the start.</param>
/// <param name="FirstStart">The same, unless the player has lost the connection during the game. Then this is from before.</param>
/// <param name="IsInterrupted">The player has lost the connection, and has not reported the start again since.</param>
internal readonly record struct BegunGame(string Id, long Start, long FirstStart, bool IsInterrupted = false);

/// <summary>
/// Measures how long small games last. They run on the clients, and go on there while the connection is lost or the server is started again.
/// </summary>
[ServerPart]
internal sealed class BegunGames
{
    private readonly Store _store;
    private readonly TimeProvider _time;

    public BegunGames(Players players, Store store, TimeProvider time)
    {
        (_store, _time) = (store, time);
        players.Came += GoOn;
    }

    /// <summary>A player who has won meanwhile, or whose report was lost, can still report the win.</summary>
    private void GoOn(Player player)
    {
        var (session, game, start) = _store.First("SELECT session, game, started FROM begun_games WHERE owner = ?",
            static row => (row.GetInt32(0), row.GetString(1), row.GetInt64(2)), player.Uuid);
        if (game is null)
            return;
        if (session != player.FormerSessionId)
        {
            Forget(player);
            return;
        }
        // Time stamps go on until the machine is started again, and then no client comes back to its game.
        player.Game = new(game, start, start, IsInterrupted: true);
    }

    [Command(XtCmd.MinigameStart)]
    public void Begin(Player player, MinigameStartRequest request) => Begin(player, request.GameDefId);

    /// <summary>After a lost connection, clients report the start of the same game once more.</summary>
    /// <returns>The time at which the game began.</returns>
    internal long Begin(Player player, string game)
    {
        long now = _time.GetTimestamp();
        if (player.Game is { IsInterrupted: true } last && last.Id == game)
        {
            player.Game = new(game, now, last.FirstStart);
            return last.FirstStart;
        }
        player.Game = new(game, now, now);
        _store.Run("INSERT OR REPLACE INTO begun_games (owner, session, game, started) VALUES (?, ?, ?, ?)",
            player.Uuid, player.SessionId, game, now);
        return now;
    }

    /// <summary>Ends the player's game. It can't be won twice.</summary>
    /// <returns>The seconds since its start. Null if the player has not begun this game.</returns>
    public float? End(Player player, string id)
    {
        if (player.Game is not { } game)
            return null;
        player.Game = null;
        Forget(player);
        return game.Id == id ? (float)_time.GetElapsedTime(game.FirstStart).TotalSeconds : null;
    }

    private void Forget(Player player) => _store.Run("DELETE FROM begun_games WHERE owner = ?", player.Uuid);
}
