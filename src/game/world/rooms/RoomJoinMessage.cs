/// <summary>Languages as the game server numbers them.</summary>
public enum LanguageId { English = 0, Spanish = 1, Portuguese = 2, French = 3, German = 4, Russian = 6 }

/// <summary>The answer to every request for a room.</summary>
public class RoomJoinMessage : ServerMessage
{
    /// <summary>
    /// Reads the fields in the order in which the server sends them, so the reads must not be
    /// rearranged. The success flag decides what follows.
    /// </summary>
    public RoomJoinMessage(INetMessageReader data) : base(data)
    {
        bool success = data.ReadSuccess();
        // One field with two meanings: the room's definition id after a success, the error
        // otherwise.
        string text = data.ReadString();
        if (success)
        {
            RoomDefId = text;
            RoomType = (RoomType)data.ReadInt();
            IssRoomId = data.ReadInt();
            SanctuaryJoinOwnerUUID = data.ReadString();
            RoomConversationId = data.ReadString();
            // The last field is optional. Without it GoToPlayerUUID stays null, and RoomManager
            // places the player beside nobody.
            if (data.HasNext)
                GoToPlayerUUID = data.ReadString();
            return;
        }
        ErrorMessage = text;
        // Just these two errors carry one more value. For others, nothing more is read.
        if (text == RoomJoinError.NodeHop)
            NewNodeIpOnNodeHop = data.ReadString();
        else if (text == RoomJoinError.LanguageChange)
            LanguageOnLanguageChange = (LanguageId)data.ReadInt();
    }

    /// <summary>None when the player has joined.</summary>
    public string? ErrorMessage { get; }
    /// <summary>
    /// Derived from ErrorMessage, which the constructor sets only after a refusal.
    /// </summary>
    public bool Success => ErrorMessage is null;
    public string? RoomDefId { get; }
    /// <summary>
    /// After a refusal this and IssRoomId keep their default values, so check Success first.
    /// </summary>
    public RoomType RoomType { get; }
    public int IssRoomId { get; }
    public string? SanctuaryJoinOwnerUUID { get; }
    public string? RoomConversationId { get; }

    /// <summary>The player to appear beside.</summary>
    public string? GoToPlayerUUID { get; }
    public string? NewNodeIpOnNodeHop { get; }
    /// <summary>
    /// Has a meaning only if ErrorMessage is LanguageChange. Otherwise it is 0, which reads as
    /// English.
    /// </summary>
    public LanguageId LanguageOnLanguageChange { get; }
}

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
