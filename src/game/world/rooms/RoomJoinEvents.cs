// Messages on the bus about the way into a room.

public class RoomJoinRequestedMessage : Message
{
    public string RoomName = "";
    public bool IsNodeHop;
}

public class RoomJoinTutorialRequestedMessage : Message;

public class RoomJoinSuccessMessage : Message
{
    /// <summary>None for a level that this client does not know.</summary>
    public LevelDefComponent? LevelDef;
    public string? RoomConversationId;
    public required RoomJoinMessage OriginalMessage;
}

public class RoomJoinFailedMessage : Message
{
    public string ErrorMessage = "";

    /// <summary>Id of its text.</summary>
    public string ErrorDefId = "";
    public string? NewNodeIpOnNodeHop;
    public LanguageId LanguageOnLanguageChange;
}
