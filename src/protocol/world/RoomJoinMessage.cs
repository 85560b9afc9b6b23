/// <summary>The answer to every request for a room.</summary>
public class RoomJoinMessage : ServerMessage
{
    /// <summary>The player has joined.</summary>
    public RoomJoinMessage(string roomDefId, RoomType type, int issRoomId, string conversationId, string goToPlayerUUID = "") =>
        (RoomDefId, RoomType, IssRoomId, SanctuaryJoinOwnerUUID, RoomConversationId, GoToPlayerUUID) =
            (roomDefId, type, issRoomId, "", conversationId, goToPlayerUUID.Length > 0 ? goToPlayerUUID : null);

    /// <summary>The player can't join.</summary>
    /// <param name="error">See <see cref="RoomJoinError"/>.</param>
    public RoomJoinMessage(string error) => ErrorMessage = error;

    public RoomJoinMessage(INetMessageReader data) : base(data)
    {
        bool success = data.ReadSuccess();
        string text = data.ReadString();
        if (success)
        {
            RoomDefId = text;
            RoomType = (RoomType)data.ReadInt();
            IssRoomId = data.ReadInt();
            SanctuaryJoinOwnerUUID = data.ReadString();
            RoomConversationId = data.ReadString();
            if (data.HasNext)
                GoToPlayerUUID = data.ReadString();
            return;
        }
        ErrorMessage = text;
        if (text == RoomJoinError.NodeHop)
            NewNodeIpOnNodeHop = data.ReadString();
        else if (text == RoomJoinError.LanguageChange)
            LanguageOnLanguageChange = (LanguageId)data.ReadInt();
    }

    public override void Write(INetMessageWriter fields)
    {
        if (ErrorMessage is not null)
        {
            fields.WriteString("false").WriteString(ErrorMessage);
            if (NewNodeIpOnNodeHop is not null)
                fields.WriteString(NewNodeIpOnNodeHop);
            else if (ErrorMessage == RoomJoinError.LanguageChange)
                fields.WriteInt((int)LanguageOnLanguageChange);
            return;
        }
        fields.WriteString("true").WriteDefId(RoomDefId).WriteInt((int)RoomType).WriteInt(IssRoomId).WriteString(SanctuaryJoinOwnerUUID)
            .WriteString(RoomConversationId);
        if (GoToPlayerUUID is not null)
            fields.WriteString(GoToPlayerUUID);
    }

    /// <summary>Null when the player has joined.</summary>
    public string? ErrorMessage { get; }
    public bool Success => ErrorMessage is null;
    public string? RoomDefId { get; }
    public RoomType RoomType { get; }
    public int IssRoomId { get; }

    /// <summary>The owner of the home that the player enters; empty elsewhere.</summary>
    public string? SanctuaryJoinOwnerUUID { get; init; }
    public string? RoomConversationId { get; }

    /// <summary>The player to appear beside.</summary>
    public string? GoToPlayerUUID { get; }
    public string? NewNodeIpOnNodeHop { get; }
    public LanguageId LanguageOnLanguageChange { get; }
}

/// <summary>The player wants to go to a level.</summary>
public class RoomJoinRequest : ServerMessage
{
    public RoomJoinRequest(string roomDefId) => RoomDefId = roomDefId;

    public RoomJoinRequest(INetMessageReader data) : base(data) => RoomDefId = data.ReadDefId();

    public string RoomDefId { get; }

    // The last field asks for another node. Clients leave that to the server.
    public override void Write(INetMessageWriter fields) => fields.WriteString(RoomDefId).WriteBool(false);
}

/// <summary>The client has loaded the level and wants to know what is in it.</summary>
public class WorldReadyRequest : ServerMessage
{
    public WorldReadyRequest(string? uniqueMapId, string? jumpToUserId) => (UniqueMapId, JumpToUserId) = (uniqueMapId ?? "", jumpToUserId ?? "");

    public WorldReadyRequest(INetMessageReader data) : base(data) => (UniqueMapId, JumpToUserId) = (data.ReadString(), data.ReadString());

    /// <summary>The place on the map where the player arrives; empty for any.</summary>
    public string UniqueMapId { get; }

    /// <summary>The player beside whom they arrive; empty for nobody.</summary>
    public string JumpToUserId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(UniqueMapId).WriteString(JumpToUserId);
}
