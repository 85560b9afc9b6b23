namespace Tamsel.Server;

/// <summary>
/// Remembers what players have been asked and haven't answered yet. The questions stay on their screens when another program carries on the
/// server, and the answers must still count there.
/// </summary>
[ServerPart]
internal sealed class OpenQuestions
{
    private readonly Store _store;

    public OpenQuestions(Players players, Store store)
    {
        _store = store;
        // Players who have closed their game and come back no longer see the old questions.
        players.Came += player => store.Run("DELETE FROM open_questions WHERE owner = ? AND session <> ?", player.Uuid, player.FormerSessionId);
    }

    /// <param name="player">The player who is asked.</param>
    /// <param name="asker">Another player, a resident or a thing of the level.</param>
    /// <param name="state">The state in which a thing asks. Null if it isn't a thing.</param>
    public void Keep(Player player, string asker, int? state) =>
        _store.Run("INSERT OR REPLACE INTO open_questions (owner, asker, session, state) VALUES (?, ?, ?, ?)",
            player.Uuid, asker, player.SessionId, state);

    public void Forget(string player, string asker) => _store.Run("DELETE FROM open_questions WHERE owner = ? AND asker = ?", player, asker);

    public List<(string Asker, int? State)> Of(Player player) => _store.List("SELECT asker, state FROM open_questions WHERE owner = ?",
        static row => (row.GetString(0), row.IsDBNull(1) ? (int?)null : row.GetInt32(1)), player.Uuid);
}
