namespace Tamsel.Server;

/// <summary>Players who do a quest together.</summary>
/// <param name="quest">Its definition, or "-1" if they only want to be together.</param>
internal sealed class Party(string leader, string quest)
{
    public string Id { get; init; } = Guid.NewGuid().ToString();

    /// <summary>The id of a player or a resident.</summary>
    public string Leader { get; set; } = leader;
    public string Quest { get; set; } = quest;

    /// <summary>Without the leader if that is a resident.</summary>
    public List<Player> Players { get; } = [];

    /// <summary>Players who were in the party on the last server, with their sessions there. They can still come back.</summary>
    public List<(string Uuid, int Session)> Awaited { get; } = [];

    /// <summary>Whether other players can join the party.</summary>
    public bool IsOpen { get; set; }

    /// <summary>When the first player has joined a resident's party. It leaves soon after.</summary>
    public long? Departure { get; set; }

    public Player? LeadingPlayer => Players.Find(player => player.Uuid == Leader);

    /// <summary>The ids of all, the leader's first.</summary>
    public string[] Members =>
        [.. Players.Select(static player => player.Uuid).Concat(Awaited.Select(static known => known.Uuid)).Prepend(Leader).Distinct()];

    public bool IsFull => Members.Length >= PartyRules.MostMembers;
}
