/// <summary>Sent when the player has asked the server for a lobby.</summary>
public class RequestLobbyCreateRequestedMessage : Message
{
    /// <summary>The number of a <see cref="LobbyManager.ELobbyType"/>.</summary>
    public string type = "";
    public string assocDefId = "";
}

/// <summary>Sent when the player has asked to join a lobby.</summary>
public class RequestLobbyJoinRequestedMessage : Message
{
    public string type = "";

    /// <summary>The player who has opened the lobby.</summary>
    public string assocDefId = "";
}

public class RequestLobbyLeaveRequestedMessage : Message
{
    public string type = "";
}

public class RequestLobbyStartRequestedMessage : Message
{
    public string type = "";
}

/// <summary>The player is in a lobby, either an own one or that of somebody else.</summary>
public class RequestLobbyJoinSuccessMessage : Message;

public class RequestLobbyJoinFailedMessage : Message;
