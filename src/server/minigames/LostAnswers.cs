namespace Tamsel.Server;

/// <summary>
/// Keeps what players were told about their last small games. If answers were lost with the connection, the client reports the games once more
/// after the return, and gets the same answers, but no second prize. The answers are in the store: a prize that could not be stored was never told.
/// </summary>
[ServerPart]
internal sealed class LostAnswers
{
    /// <summary>Nobody wins more games before they notice that the connection is lost.</summary>
    private const int MostAnswers = 16;

    private readonly Store _store;

    public LostAnswers(Players players, Store store)
    {
        _store = store;
        // A client that was started anew can name its games by the same times.
        players.Came += player => store.Run("DELETE FROM told_prizes WHERE owner = ? AND session <> ?", player.Uuid, player.FormerSessionId);
    }

    /// <param name="game">See <see cref="MinigameProgressRequest.Begin"/>.</param>
    /// <param name="likes">As in the message.</param>
    public void Note(Player player, long game, int likes)
    {
        _store.Run("INSERT INTO told_prizes (owner, session, game, likes) VALUES (?, ?, ?, ?)", player.Uuid, player.SessionId, game, likes);
        _store.Run("""
            DELETE FROM told_prizes WHERE owner = ? AND number NOT IN (SELECT number FROM told_prizes WHERE owner = ? ORDER BY number DESC LIMIT ?)
            """, player.Uuid, player.Uuid, MostAnswers);
    }

    /// <summary>What the player was told about a game. Null if it isn't one of the last.</summary>
    public int? Of(Player player, long game) =>
        _store.First("SELECT likes FROM told_prizes WHERE owner = ? AND game = ?", static row => (int?)row.GetInt32(0), player.Uuid, game);
}
