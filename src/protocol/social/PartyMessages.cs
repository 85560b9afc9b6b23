/// <summary>The limits of parties, such as the largest number of players. Client and server use the same ones.</summary>
public static class PartyRules
{
    public const int MostMembers = 4;
}

/// <summary>The player forms a party for a quest, or starts that quest with it.</summary>
public class PartyQuestRequest : ServerMessage
{
    public PartyQuestRequest(string questDefId) => QuestDefId = questDefId;
    public PartyQuestRequest(INetMessageReader data) : base(data) => QuestDefId = data.ReadDefId();

    public string QuestDefId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteDefId(QuestDefId);
}

/// <summary>The party's leader looks for others to join.</summary>
public class PartyAnnounceRequest : ServerMessage
{
    public PartyAnnounceRequest(LobbyType type, string defId) => (Type, DefId) = (type, defId);

    public PartyAnnounceRequest(INetMessageReader data) : base(data)
    {
        Type = (LobbyType)data.ReadInt();
        DefId = data.HasNext ? data.ReadDefId() : "";
    }

    public LobbyType Type { get; }
    public string DefId { get; }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteInt((int)Type);
        if (DefId.Length > 0)
            fields.WriteDefId(DefId);
    }
}

/// <summary>Somebody is asked to join a party. Both its leader and whoever is asked hear of it.</summary>
public class PartyInvitationMessage : ServerMessage
{
    public PartyInvitationMessage(string leader, string invited) => (Leader, Invited) = (leader, invited);
    public PartyInvitationMessage(INetMessageReader data) : base(data) => (Leader, Invited) = (data.ReadString(), data.ReadString());

    public string Leader { get; }
    public string Invited { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(Leader).WriteString(Invited);
}

/// <summary>Whether the player leads a party now.</summary>
public class ReceivedGroupTeamCreateMessage : ServerMessage
{
    public ReceivedGroupTeamCreateMessage(bool success) => Success = success;
    public ReceivedGroupTeamCreateMessage(INetMessageReader data) : base(data) => Success = data.ReadSuccess();

    public bool Success { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(Success ? "true" : "false");
}

/// <summary>Whether the player has joined a party, and who is in it.</summary>
public class ReceivedGroupTeamJoinMessage : ServerMessage
{
    /// <summary>The party is full or doesn't exist.</summary>
    public ReceivedGroupTeamJoinMessage() { }

    /// <param name="members">Their ids, the leader's first.</param>
    public ReceivedGroupTeamJoinMessage(string[] members) => (Success, Members) = (true, members);

    public ReceivedGroupTeamJoinMessage(INetMessageReader data) : base(data)
    {
        Success = data.ReadSuccess();
        if (Success)
            Members = data.ReadStringArray();
    }

    public bool Success { get; }
    public string[] Members { get; } = [];

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString(Success ? "true" : "false");
        if (Success)
            fields.WriteInt(Members.Length).WriteArray(Members);
    }
}

/// <summary>Whether the player has left the party.</summary>
public class ReceivedGroupTeamLeaveMessage : ServerMessage
{
    public ReceivedGroupTeamLeaveMessage(bool success) => Success = success;
    public ReceivedGroupTeamLeaveMessage(INetMessageReader data) : base(data) => Success = data.ReadSuccess();

    public bool Success { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(Success ? "true" : "false");
}

/// <summary>Somebody else has joined the player's party.</summary>
public class ReceivedGroupTeamUserJoinedMessage(string userUUID) : PlayerRequest(userUUID)
{
    public ReceivedGroupTeamUserJoinedMessage(INetMessageReader data) : this(data.ReadString()) { }
}

/// <summary>Somebody else has left the player's party.</summary>
public class ReceivedGroupTeamLeftMessage(string userUUID) : PlayerRequest(userUUID)
{
    public ReceivedGroupTeamLeftMessage(INetMessageReader data) : this(data.ReadString()) { }
}
