using Server;

namespace Tamsel.Server;

/// <summary>A small game that a player has begun.</summary>
/// <param name="Id">The definition of the game, or what the game itself calls a part of it.</param>
/// <param name="Start">Its time by the client's clock also names the game.</param>
internal readonly record struct BegunGame(string Id, Moment Start);

/// <summary>
/// Measures how long small games last. They run on the clients, and go on there while the connection is lost or the server is started again.
/// </summary>
[ServerPart]
internal sealed class BegunGames
{
    private readonly Store _store;
    private readonly Interrupted<ClientClock> _clocks;

    public BegunGames(Players players, Store store, TimeProvider time)
    {
        (_store, _clocks) = (store, new(time));
        players.Left += player => _clocks.Keep(player, player.Clock);
        players.Came += GoOn;
    }

    /// <summary>A player who has won meanwhile, or whose report was lost, can still report the win.</summary>
    private void GoOn(Player player)
    {
        if (_clocks.TryTake(player, out var clock))
            player.Clock.GoOnFrom(clock);
        var (session, game, start) = _store.First("SELECT session, game, own, started FROM begun_games WHERE owner = ?",
            static row => (row.GetInt32(0), row.GetString(1), new Moment(row.GetInt64(2), row.GetInt64(3))), player.Uuid);
        if (game is null)
            return;
        if (session != player.FormerSessionId)
        {
            Forget(player);
            return;
        }
        // Time stamps go on until the machine is started again, and then no client comes back to its game.
        player.Game = new(game, start);
    }

    /// <summary>After a lost connection, clients report the start of the same game once more.</summary>
    /// <returns>When the game began.</returns>
    internal Moment Begin(Player player, string game)
    {
        var start = player.Clock.Take();
        if (player.Game is { } last && last.Id == game && last.Start.Own == start.Own)
            return last.Start;
        Keep(player, new(game, start));
        return start;
    }

    private void Keep(Player player, BegunGame game)
    {
        player.Game = game;
        _store.Run("INSERT OR REPLACE INTO begun_games (owner, session, game, own, started) VALUES (?, ?, ?, ?, ?)",
            player.Uuid, player.SessionId, game.Id, game.Start.Own, game.Start.Earliest);
    }

    /// <summary>Ends a game of the player. It can't be won twice.</summary>
    /// <param name="begin">Names the game. The server hasn't heard of one that began without a connection.</param>
    /// <returns>The seconds since its start. Null if the player has not begun this game.</returns>
    public float? End(Player player, string id, long? begin)
    {
        var end = player.Clock.Take();
        var game = player.Game;
        if (begin is { } own && game?.Start.Own != own)
        {
            double seconds = player.Clock.Measure(player.Clock.At(own), end);
            // The player has begun another game since. Both can't have lasted at the same time.
            if (game is { } next)
                Keep(player, next with { Start = player.Clock.At(next.Start.Own) });
            return (float)seconds;
        }
        player.Game = null;
        Forget(player);
        return game is { } known && known.Id == id ? (float)player.Clock.Measure(known.Start, end) : null;
    }

    private void Forget(Player player) => _store.Run("DELETE FROM begun_games WHERE owner = ?", player.Uuid);
}
