namespace Tamsel.Server;

/// <summary>Keeps the parties in the store: another program may run the server before they end.</summary>
[ServerPart]
internal sealed class StoredParties(Store store)
{
    public void Save(Party party)
    {
        for (int i = 0; i < party.Players.Count; i++)
        {
            var player = party.Players[i];
            store.Run("""
                INSERT OR REPLACE INTO party_members (owner, session, place, party, leader, quest, is_open, departs) VALUES (?, ?, ?, ?, ?, ?, ?, ?)
                """, player.Uuid, player.SessionId, i, party.Id, party.Leader, party.Quest, party.IsOpen, party.Departure is not null);
        }
    }

    public void Forget(string owner) => store.Run("DELETE FROM party_members WHERE owner = ?", owner);

    /// <summary>The parties of the last server. Their players can come back.</summary>
    /// <param name="now">From when on the parties of residents wait for their departure.</param>
    public List<Party> Load(long now)
    {
        var rows = store.List("SELECT party, leader, quest, is_open, departs, owner, session FROM party_members ORDER BY party, place", static row =>
            (Id: row.GetString(0), Leader: row.GetString(1), Quest: row.GetString(2), IsOpen: row.GetBoolean(3), Departs: row.GetBoolean(4),
                Member: (row.GetString(5), row.GetInt32(6))));
        var parties = new List<Party>();
        foreach (var row in rows)
        {
            if (parties.LastOrDefault()?.Id != row.Id)
                parties.Add(new Party(row.Leader, row.Quest) { Id = row.Id, IsOpen = row.IsOpen, Departure = row.Departs ? now : null });
            parties[^1].Awaited.Add(row.Member);
        }
        return parties;
    }
}
