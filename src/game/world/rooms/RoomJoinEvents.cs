// Messages inside the client about entering a room.

public class RoomJoinRequestedMessage : Message
{
    public string RoomName = "";
    public bool IsNodeHop;
}

public class RoomJoinTutorialRequestedMessage : Message;

public class RoomJoinSuccessMessage : Message
{
    /// <summary>Null if this client does not know the level.</summary>
    public LevelDefComponent? LevelDef;
    public string? RoomConversationId;
    public required RoomJoinMessage OriginalMessage;

    /// <summary>
    /// After a repaired connection, the player is still in the same level. The new connection doesn't know what the player does there, so
    /// features tell the server again.
    /// </summary>
    public bool IsReturn;
}

public class RoomJoinFailedMessage : Message
{
    public string ErrorMessage = "";

    /// <summary>The id of a text that explains the error to the player.</summary>
    public string ErrorDefId = "";
    public string? NewNodeIpOnNodeHop;
    public LanguageId LanguageOnLanguageChange;
}
