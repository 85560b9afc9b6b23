namespace Tamsel.Server;

/// <summary>
/// Keeps what players were told about their last small game. If the answer was lost with the connection, the client reports the game once more
/// after the return, and gets the same answer, but no second prize.
/// </summary>
[ServerPart]
internal sealed class LostAnswers
{
    private sealed record Answer(string Game, int Likes);

    private readonly Dictionary<string, Answer> _last = [];
    private readonly Interrupted<Answer> _interrupted;

    public LostAnswers(Players players, TimeProvider time)
    {
        _interrupted = new(time);
        players.Left += player =>
        {
            if (_last.Remove(player.Uuid, out var answer))
                _interrupted.Keep(player, answer);
        };
    }

    /// <param name="game">The definition of the game.</param>
    /// <param name="likes">As in the message.</param>
    public void Note(Player player, string game, int likes) => _last[player.Uuid] = new(game, likes);

    /// <summary>The answer that a player who has just come back may have missed. Null if there is none.</summary>
    public int? Of(Player player, string game) => _interrupted.TryTake(player, out var answer) && answer.Game == game ? answer.Likes : null;
}
