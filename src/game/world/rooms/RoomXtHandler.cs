/// <summary>Asks the game server for rooms, and passes on where the player has come to.</summary>
[MessageRouteHandler]
public static class RoomXtHandler
{
    /// <summary>What the first request after a change of node must bring back.</summary>
    public enum ReconnectionType { None = 0, Normal = 1, Sanctuary = 2, User = 3 }

    /// <summary>Outlives the reset that a change of node goes through.</summary>
    public static ReconnectionType reconnectType;

    // --- Requests -----------------------------------------------------------------------------------------------

    public static void RequestJoinRoom(LevelDefComponent levelDef)
    {
        if (levelDef.levelType == ELevelType.TUTORIAL)
            RequestJoinRoomTutorial();
        else
            RequestJoinRoom(levelDef.defID, false);
    }

    [MessageSender(XtCmd.RoomJoin)]
    public static void RequestJoinRoom(string roomDefId, bool isNodeHop)
    {
        NetworkManager.SendServerMessage(XtCmd.RoomJoin, new RoomJoinRequest(roomDefId));
        CoreMessageManager.SendMessage(new RoomJoinRequestedMessage { RoomName = roomDefId, IsNodeHop = isNodeHop });
    }

    [MessageSender(XtCmd.RoomJoinTutorial)]
    public static void RequestJoinRoomTutorial()
    {
        NetworkManager.SendServerMessage(XtCmd.RoomJoinTutorial);
        CoreMessageManager.SendMessage(new RoomJoinTutorialRequestedMessage());
    }

    /// <summary>Back to where the player was before a game.</summary>
    [MessageSender(XtCmd.RoomJoinPrevious)]
    public static void RequestJoinPreviousRoom() => NetworkManager.SendServerMessage(XtCmd.RoomJoinPrevious);

    // --- Replies ------------------------------------------------------------------------------------------------

    [MessageRoute(XtCmd.RoomJoin)]
    public static void HandleRoomJoin(RoomJoinMessage message)
    {
        reconnectType = ReconnectionType.None;
        if (message.Success)
            OnJoined(message);
        else
            OnRefused(message);
    }

    private static void OnJoined(RoomJoinMessage message)
    {
        if (!string.IsNullOrEmpty(message.SanctuaryJoinOwnerUUID))
            SanctuaryXtHandler.sanctuaryJoinOwnerUUID = message.SanctuaryJoinOwnerUUID;
        NetworkManager.RoomID = message.IssRoomId;
        NetworkManager.RoomDefID = message.RoomDefId;
        CoreMessageManager.SendMessage(new RoomJoinSuccessMessage
        {
            LevelDef = LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(message.RoomDefId!),
            RoomConversationId = message.RoomConversationId,
            OriginalMessage = message,
        });
    }

    private static void OnRefused(RoomJoinMessage message)
    {
        NetworkManager.instance.OrNull()?.LogError(" - FAIL");
        if (message.ErrorMessage == RoomJoinError.NodeHop)
        {
            OnNodeHop(message);
            return;
        }
        string textId = message.ErrorMessage == RoomJoinError.RoomFull ? LocalizationDefDefines.CONNECTION_PLACEFULL : LocalizationDefDefines.CONNECTION_PLACEUNREACHABLE;
        string text = LocalizationChartData.GetString(textId);
        NetworkManager.instance.OrNull()?.LogError(" - " + text);
        Tell(message, text, textId);
    }

    private static void OnNodeHop(RoomJoinMessage message)
    {
        if (message.NewNodeIpOnNodeHop == "null")
        {
            Tell(message, RoomJoinError.NodeHop, LocalizationDefDefines.CONNECTION_PLACEUNREACHABLE);
            SanctuaryXtHandler.sanctuaryJoinOwnerUUID = null;
            RelationshipManager.userToJoin = null;
            return;
        }
        reconnectType = !string.IsNullOrEmpty(SanctuaryXtHandler.sanctuaryJoinOwnerUUID) ? ReconnectionType.Sanctuary
            : !string.IsNullOrEmpty(RelationshipManager.userToJoin) ? ReconnectionType.User
            : ReconnectionType.Normal;
        NodeHopXtHandler.NodeHopGo(message.NewNodeIpOnNodeHop!);
    }

    private static void Tell(RoomJoinMessage message, string text, string textId) => CoreMessageManager.SendMessage(new RoomJoinFailedMessage
    {
        ErrorMessage = text, ErrorDefId = textId, NewNodeIpOnNodeHop = message.NewNodeIpOnNodeHop, LanguageOnLanguageChange = message.LanguageOnLanguageChange,
    });
}
