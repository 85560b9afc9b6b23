/// <summary>What a group of players gathers for. The numbers travel.</summary>
public enum LobbyType
{
    Minigame = 1,
    QuestRoom = 2,
}

/// <summary>Opens a lobby. The player is its host.</summary>
public class LobbyCreateRequest : ServerMessage
{
    public LobbyCreateRequest(string type, string? defId) => (Type, DefId) = (type, defId ?? "");

    public LobbyCreateRequest(INetMessageReader data) : base(data)
    {
        Type = data.ReadString();
        DefId = data.HasNext ? data.ReadDefId() : "";
    }

    /// <summary>The number of a <see cref="LobbyType"/>.</summary>
    public string Type { get; }

    /// <summary>The game's level. Empty for quests.</summary>
    public string DefId { get; }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString(Type);
        if (DefId.Length > 0)
            fields.WriteString(DefId);
    }
}

/// <summary>The player wants to join the lobby of somebody else.</summary>
public class LobbyJoinRequest : ServerMessage
{
    public LobbyJoinRequest(string? host) => Host = host ?? "";
    public LobbyJoinRequest(INetMessageReader data) : base(data) => Host = data.HasNext ? data.ReadString() : "";

    /// <summary>The player who has opened the lobby.</summary>
    public string Host { get; }

    public override void Write(INetMessageWriter fields)
    {
        if (Host.Length > 0)
            fields.WriteString(Host);
    }
}

/// <summary>Whether the player is in a lobby now, either an own one or that of a host.</summary>
public class ReceivedLobbyJoinMessage : ServerMessage
{
    public ReceivedLobbyJoinMessage(bool success) => Success = success;
    public ReceivedLobbyJoinMessage(INetMessageReader data) : base(data) => Success = data.ReadSuccess();

    public bool Success { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(Success ? "true" : "false");
}
