namespace Tamsel.Server;

/// <summary>
/// Keeps what players were told about their last small games. If answers were lost with the connection, the client reports the games once more
/// after the return, and gets the same answers, but no second prize. The answers are in the store: a prize that could not be stored was never told.
/// </summary>
[ServerPart]
internal sealed class LostAnswers
{
    /// <summary>Nobody plays more games before they notice that the connection is lost. A game has up to five answers.</summary>
    private const int MostAnswers = 5 * 16;

    private readonly Store _store;

    public LostAnswers(Players players, Store store)
    {
        _store = store;
        // A client that was started anew can name its games by the same times.
        players.Came += player => store.Run("DELETE FROM told_prizes WHERE owner = ? AND session <> ?", player.Uuid, player.FormerSessionId);
    }

    /// <param name="game">See <see cref="MinigameProgressRequest.Begin"/>.</param>
    /// <param name="count">See <see cref="MinigamePrizeMessage.ItemCount"/>.</param>
    public void Note(Player player, long game, string thing, int count)
    {
        _store.Run("INSERT INTO told_prizes (owner, session, game, thing, count) VALUES (?, ?, ?, ?, ?)",
            player.Uuid, player.SessionId, game, thing, count);
        _store.Run("""
            DELETE FROM told_prizes WHERE owner = ? AND number NOT IN (SELECT number FROM told_prizes WHERE owner = ? ORDER BY number DESC LIMIT ?)
            """, player.Uuid, player.Uuid, MostAnswers);
    }

    /// <summary>What the player was told about a game. Nothing if it isn't one of the last.</summary>
    public List<(string Thing, int Count)> Of(Player player, long game) =>
        _store.List("SELECT thing, count FROM told_prizes WHERE owner = ? AND game = ? ORDER BY number",
            static row => (row.GetString(0), row.GetInt32(1)), player.Uuid, game);
}
