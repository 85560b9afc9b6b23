using Server;

namespace Tamsel.Server;

/// <summary>A small game that a player has begun.</summary>
/// <param name="Id">The definition of the game.</param>
/// <param name="Start">The time stamp of the client's last message about the start.</param>
/// <param name="FirstStart">The same, unless the player has lost the connection during the game. Then this is from before.</param>
/// <param name="IsInterrupted">The player has lost the connection, and has not reported the start again since.</param>
internal readonly record struct BegunGame(string Id, long Start, long FirstStart, bool IsInterrupted = false);

/// <summary>Measures how long small games last. They run on the clients, and go on there while the connection is lost.</summary>
[ServerPart]
internal sealed class BegunGames
{
    /// <summary>The games of players who have left, with the number of the session in which they left.</summary>
    private readonly Dictionary<string, (int Session, BegunGame Game)> _interrupted = [];
    private readonly TimeProvider _time;

    public BegunGames(Players players, TimeProvider time)
    {
        _time = time;
        players.Left += player =>
        {
            if (player.Game is { } game)
                _interrupted[player.Uuid] = (player.SessionId, game);
        };
        // A player who has won meanwhile, or whose report was lost, can still report the win.
        players.Came += player =>
        {
            if (_interrupted.Remove(player.Uuid, out var last) && last.Session == player.FormerSessionId)
                player.Game = last.Game with { IsInterrupted = true };
        };
    }

    /// <summary>After a lost connection, clients report the start of the same game once more.</summary>
    [Command(XtCmd.MinigameStart)]
    public void Begin(Player player, MinigameStartRequest request)
    {
        long now = _time.GetTimestamp();
        long first = player.Game is { IsInterrupted: true } last && last.Id == request.GameDefId ? last.FirstStart : now;
        player.Game = new(request.GameDefId, now, first);
    }

    /// <summary>Ends the player's game. It can't be won twice.</summary>
    /// <returns>The seconds since its start. Null if the player has not begun this game.</returns>
    public float? End(Player player, string id)
    {
        var begun = player.Game;
        player.Game = null;
        return begun is { } game && game.Id == id ? (float)_time.GetElapsedTime(game.FirstStart).TotalSeconds : null;
    }
}
