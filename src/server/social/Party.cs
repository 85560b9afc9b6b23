namespace Tamsel.Server;

/// <summary>Players who do a quest together.</summary>
/// <param name="quest">Its definition, or "-1" if they only want to be together.</param>
internal sealed class Party(string leader, string quest)
{
    /// <summary>The id of a player or a resident.</summary>
    public string Leader { get; set; } = leader;
    public string Quest { get; } = quest;

    /// <summary>Without the leader if that is a resident.</summary>
    public List<Player> Players { get; } = [];

    /// <summary>Whether other players can join the party.</summary>
    public bool IsOpen { get; set; }

    /// <summary>When the first player has joined a resident's party. It leaves soon after.</summary>
    public long? Departure { get; set; }

    /// <summary>The room from which a resident's party leaves.</summary>
    public Room? MeetingPlace { get; init; }

    public Player? LeadingPlayer => Players.Find(player => player.Uuid == Leader);

    /// <summary>The ids of all, the leader's first.</summary>
    public string[] Members => [Leader, .. Players.Select(static player => player.Uuid).Where(uuid => uuid != Leader)];

    public bool IsFull => Members.Length >= PartyRules.MostMembers;
}
