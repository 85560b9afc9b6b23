namespace Tamsel.Server;

/// <summary>
/// Keeps what players were told about their last small games. If answers were lost with the connection, the client reports the games once more
/// after the return, and gets the same answers, but no second prize.
/// </summary>
[ServerPart]
internal sealed class LostAnswers
{
    /// <summary>Nobody wins more games before they notice that the connection is lost.</summary>
    private const int MostAnswers = 16;

    private readonly record struct Answer(long Game, int Likes);

    private readonly Dictionary<string, Queue<Answer>> _last = [];
    private readonly Interrupted<Queue<Answer>> _interrupted;

    public LostAnswers(Players players, TimeProvider time)
    {
        _interrupted = new(time);
        players.Left += player =>
        {
            if (_last.Remove(player.Uuid, out var answers))
                _interrupted.Keep(player, answers);
        };
        players.Came += player =>
        {
            if (_interrupted.TryTake(player, out var answers))
                _last[player.Uuid] = answers;
        };
    }

    /// <param name="game">See <see cref="MinigameProgressRequest.Begin"/>.</param>
    /// <param name="likes">As in the message.</param>
    public void Note(Player player, long game, int likes)
    {
        if (!_last.TryGetValue(player.Uuid, out var answers))
            _last[player.Uuid] = answers = [];
        if (answers.Count == MostAnswers)
            answers.Dequeue();
        answers.Enqueue(new(game, likes));
    }

    /// <summary>What the player was told about a game. Null if it isn't one of the last.</summary>
    public int? Of(Player player, long game)
    {
        foreach (var answer in _last.GetValueOrDefault(player.Uuid) ?? [])
        {
            if (answer.Game == game)
                return answer.Likes;
        }
        return null;
    }
}
