namespace Tamsel.Server;

/// <summary>
/// Keeps what players were told about their last small game. If the answer was lost with the connection, the client reports the game once more
/// after the return, and gets the same answer, but no second prize.
/// </summary>
[ServerPart]
internal sealed class LostAnswers
{
    private sealed record Answer(long Game, int Likes);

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
        players.Came += player =>
        {
            if (_interrupted.TryTake(player, out var answer))
                _last[player.Uuid] = answer;
        };
    }

    /// <param name="game">See <see cref="MinigameProgressRequest.Begin"/>.</param>
    /// <param name="likes">As in the message.</param>
    public void Note(Player player, long game, int likes) => _last[player.Uuid] = new(game, likes);

    /// <summary>What the player was told about a game. Null if it isn't the last one.</summary>
    public int? Of(Player player, long game) => _last.GetValueOrDefault(player.Uuid) is { } answer && answer.Game == game ? answer.Likes : null;
}
