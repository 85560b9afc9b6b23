/// <summary>Asks the game server about other players: whether they are online, which id belongs to a name, and how to reach them.</summary>
[MessageRouteHandler]
public static class RelationshipOnlineStatusXtHandler
{
    [MessageRoute(XtCmd.RelationshipFollowOnlineStatusUpdate)]
    public static void HandleRelationshipFollowOnlineStatusUpdate(RelationshipFollowOnlineStatusUpdateResponse response) =>
        CoreMessageManager.SendMessage(response);

    [MessageRoute(XtCmd.RelationshipFollowingList)]
    public static void HandleRelationshipFollowerList(RelationshipFollowingListResponse response) => CoreMessageManager.SendMessage(response);

    [MessageRoute(XtCmd.RelationshipFollowingFindPlayerUUID)]
    public static void HandleRelationshipFollowingFindPlayerUUID(RelationshipFollowingFindPlayerUUIDResponse response) =>
        CoreMessageManager.SendMessage(response);

    /// <returns>Null if there is no answer.</returns>
    [MessageSender(XtCmd.RelationshipOnlineStatus)]
    public static Task<OnlineStatusResponse?> RequestOnlineStatus(string userId)
    {
        Send(XtCmd.RelationshipOnlineStatus, userId);
        return ServerAnswers.Await<OnlineStatusResponse>(answer => answer.userUUID == userId);
    }

    /// <summary>
    /// Asks the server to bring the player to somebody. Waits until one of the named messages has arrived and its callback has run,
    /// or until the time is over.
    /// </summary>
    [MessageSender(XtCmd.RelationshipFollowerJumpToRoom)]
    public static Task RequestJumpToRoom(string targetUserId, List<string> messageNames, List<Action<IMessage>> callbacks)
    {
        Send(XtCmd.RelationshipFollowerJumpToRoom, targetUserId);
        return CoreMessageManager.AwaitAnyMessage(messageNames, callbacks, RoomXtHandler.LongestWaitForJourney);
    }

    /// <returns>Null if there is no answer.</returns>
    [MessageSender(XtCmd.RelationshipFollowingFindPlayerUUID)]
    public static Task<RelationshipFollowingFindPlayerUUIDResponse?> RequestFindPlayerUUID(string displayName)
    {
        Send(XtCmd.RelationshipFollowingFindPlayerUUID, displayName);
        return ServerAnswers.Await<RelationshipFollowingFindPlayerUUIDResponse>();
    }

    private static void Send(XtCmd cmd, string text) => NetworkManager.SendServerMessage(cmd, new PlayerRequest(text));
}
