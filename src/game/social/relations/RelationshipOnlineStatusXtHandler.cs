using System.Globalization;

public enum OnlineStatus { Offline = -1, Logging_In = 0, Logged_In_To_Room = 1 }

/// <summary>What the game server knows of other players: whether they are there, and how to get to them.</summary>
[MessageRouteHandler]
public static class RelationshipOnlineStatusXtHandler
{
    private const int Timeout = 10000;

    [MessageRoute(XtCmd.RelationshipFollowOnlineStatusUpdate)]
    public static void HandleRelationshipFollowOnlineStatusUpdate(RelationshipFollowOnlineStatusUpdateResponse response) => CoreMessageManager.SendMessage(response);

    [MessageRoute(XtCmd.RelationshipFollowingList)]
    public static void HandleRelationshipFollowerList(RelationshipFollowingListResponse response) => CoreMessageManager.SendMessage(response);

    [MessageRoute(XtCmd.RelationshipFollowingFindPlayerUUID)]
    public static void HandleRelationshipFollowingFindPlayerUUID(RelationshipFollowingFindPlayerUUIDResponse response) => CoreMessageManager.SendMessage(response);

    /// <returns>None if no answer came in time.</returns>
    [MessageSender(XtCmd.RelationshipOnlineStatus)]
    public static Task<OnlineStatusResponse?> RequestOnlineStatus(string userId)
    {
        Send(XtCmd.RelationshipOnlineStatus, userId);
        return CoreMessageManager.AwaitTaggedMessage<OnlineStatusResponse>(userId, Timeout);
    }

    /// <summary>Until the first of several messages has come and its callback has run, or the time is over.</summary>
    [MessageSender(XtCmd.RelationshipFollowerJumpToRoom)]
    public static Task RequestJumpToRoom(string targetUserId, List<string> messageNames, List<Action<IMessage>> callbacks)
    {
        Send(XtCmd.RelationshipFollowerJumpToRoom, targetUserId);
        return CoreMessageManager.AwaitAnyMessage(messageNames, callbacks, Timeout);
    }

    /// <returns>None if no answer came in time.</returns>
    [MessageSender(XtCmd.RelationshipFollowingFindPlayerUUID)]
    public static Task<RelationshipFollowingFindPlayerUUIDResponse?> RequestFindPlayerUUID(string displayName)
    {
        Send(XtCmd.RelationshipFollowingFindPlayerUUID, displayName);
        return CoreMessageManager.AwaitMessage<RelationshipFollowingFindPlayerUUIDResponse>(Timeout);
    }

    private static void Send(XtCmd cmd, string text) => NetworkManager.SendServerMessage(NetworkManager.CreateOutgoingMessage(cmd).WriteString(text));
}

public class RelationshipFollowOnlineStatusUpdateResponse(INetMessageReader data) : ServerMessage(data)
{
    public readonly string userUUID = data.ReadString();
    public readonly OnlineStatus onlineStatus = (OnlineStatus)data.ReadInt();
}

/// <summary>Whom the player follows, and whether they are there.</summary>
public class RelationshipFollowingListResponse : ServerMessage
{
    public readonly List<string> FollowedUUIDs = [];
    public readonly List<OnlineStatus> FollowedOnlineStatuses = [];

    public RelationshipFollowingListResponse(INetMessageReader data) : base(data)
    {
        if (!data.ReadSuccess())
            return;
        while (data.HasNext)
        {
            FollowedUUIDs.Add(data.ReadString());
            FollowedOnlineStatuses.Add((OnlineStatus)data.ReadInt());
        }
    }
}

/// <summary>The tag is the player that was asked about.</summary>
[RoutedMessage(XtCmd.RelationshipOnlineStatus)]
public class OnlineStatusResponse(INetMessageReader data) : ServerMessage(data), ITaggedMessage
{
    public readonly string userUUID = data.ReadString();
    public readonly OnlineStatus onlineStatus = (OnlineStatus)data.ReadInt();

    public string GetTag() => userUUID;
}

[RoutedMessage(XtCmd.RelationshipFollowerJumpToRoom)]
public class RelationshipFollowerJumpToRoomResponse : ServerMessage
{
    public readonly bool success;

    /// <summary>-1 if there is no other room to go to.</summary>
    public readonly int roomIssId;
    public readonly string? otherNode;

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
}

public class RelationshipFollowingFindPlayerUUIDResponse : ServerMessage
{
    public readonly bool success;
    public readonly string foundUUID = "";

    public RelationshipFollowingFindPlayerUUIDResponse(INetMessageReader data) : base(data)
    {
        success = data.ReadBool();
        if (success)
            foundUUID = data.ReadString();
    }
}
