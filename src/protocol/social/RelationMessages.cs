/// <summary>A question about one player, who is given by id or, to find the id, by name.</summary>
public class PlayerRequest(string player) : ServerMessage
{
    public PlayerRequest(INetMessageReader data) : this(data.ReadString()) { }

    public string Player { get; } = player;

    public override void Write(INetMessageWriter fields) => fields.WriteString(Player);
}

/// <summary>A followed player has come or gone.</summary>
public class RelationshipFollowOnlineStatusUpdateResponse : ServerMessage
{
    public RelationshipFollowOnlineStatusUpdateResponse(string userUUID, OnlineStatus onlineStatus) =>
        (this.userUUID, this.onlineStatus) = (userUUID, onlineStatus);

    public RelationshipFollowOnlineStatusUpdateResponse(INetMessageReader data) : base(data) =>
        (userUUID, onlineStatus) = (data.ReadString(), (OnlineStatus)data.ReadInt());

    public readonly string userUUID;
    public readonly OnlineStatus onlineStatus;

    public override void Write(INetMessageWriter fields) => fields.WriteString(userUUID).WriteInt((int)onlineStatus);
}

/// <summary>The players whom this one follows, and whether they are in the game.</summary>
public class RelationshipFollowingListResponse : ServerMessage
{
    public readonly List<string> FollowedUUIDs = [];
    public readonly List<OnlineStatus> FollowedOnlineStatuses = [];

    public RelationshipFollowingListResponse() { }

    public RelationshipFollowingListResponse(INetMessageReader data) : base(data)
    {
        if (!data.ReadSuccess())
            return;
        while (data.HasNext)
            Add(data.ReadString(), (OnlineStatus)data.ReadInt());
    }

    public void Add(string userUUID, OnlineStatus status)
    {
        FollowedUUIDs.Add(userUUID);
        FollowedOnlineStatuses.Add(status);
    }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString("true");
        for (int i = 0; i < FollowedUUIDs.Count; i++)
            fields.WriteString(FollowedUUIDs[i]).WriteInt((int)FollowedOnlineStatuses[i]);
    }
}

/// <summary>Whether a player is in the game. The tag is the player's id.</summary>
[RoutedMessage(XtCmd.RelationshipOnlineStatus)]
public class OnlineStatusResponse : ServerMessage, ITaggedMessage
{
    public OnlineStatusResponse(string userUUID, OnlineStatus onlineStatus, string? levelDefId = null) =>
        (this.userUUID, this.onlineStatus, this.levelDefId) = (userUUID, onlineStatus, levelDefId);

    public OnlineStatusResponse(INetMessageReader data) : base(data)
    {
        (userUUID, onlineStatus) = (data.ReadString(), (OnlineStatus)data.ReadInt());
        if (data.HasNext)
            levelDefId = data.ReadString();
    }

    public readonly string userUUID;
    public readonly OnlineStatus onlineStatus;

    /// <summary>The level that the player is in. Null if the one who asks may not go there.</summary>
    public readonly string? levelDefId;

    public string GetTag() => userUUID;

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString(userUUID).WriteInt((int)onlineStatus);
        if (levelDefId is not null)
            fields.WriteString(levelDefId);
    }
}
