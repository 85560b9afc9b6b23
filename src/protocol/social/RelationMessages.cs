using System.Globalization;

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

/// <summary>Whether the player can go to another one, and to which room.</summary>
[RoutedMessage(XtCmd.RelationshipFollowerJumpToRoom)]
public class RelationshipFollowerJumpToRoomResponse : ServerMessage
{
    public readonly bool success;

    /// <summary>-1 if the other player is in the same room.</summary>
    public readonly int roomIssId;
    public readonly string? otherNode;

    public RelationshipFollowerJumpToRoomResponse(bool success, int roomIssId = -1) => (this.success, this.roomIssId) = (success, roomIssId);

    public RelationshipFollowerJumpToRoomResponse(INetMessageReader data) : base(data)
    {
        success = data.ReadInt() == 1;
        if (!success)
            return;
        string room = data.ReadString();
        roomIssId = room.Length == 0 ? -1 : int.Parse(room, CultureInfo.InvariantCulture);
        if (room.Length > 0 && data.HasNext)
            otherNode = data.ReadString();
    }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteInt(success ? 1 : 0);
        if (success)
            fields.WriteString(roomIssId < 0 ? "" : roomIssId.ToString(CultureInfo.InvariantCulture));
        if (success && roomIssId >= 0 && otherNode is not null)
            fields.WriteString(otherNode);
    }
}

/// <summary>The player with a given name.</summary>
public class RelationshipFollowingFindPlayerUUIDResponse : ServerMessage
{
    public readonly bool success;
    public readonly string foundUUID = "";

    /// <param name="foundUUID">The id of the player with the name that was searched for. Null if nobody has it.</param>
    public RelationshipFollowingFindPlayerUUIDResponse(string? foundUUID) => (success, this.foundUUID) = (foundUUID is not null, foundUUID ?? "");

    public RelationshipFollowingFindPlayerUUIDResponse(INetMessageReader data) : base(data)
    {
        success = data.ReadBool();
        if (success)
            foundUUID = data.ReadString();
    }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteBool(success);
        if (success)
            fields.WriteString(foundUUID);
    }
}
