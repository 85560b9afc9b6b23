/// <summary>Asks the game server to let the player into a room, and passes its answers on.</summary>
[MessageRouteHandler]
public static class RoomXtHandler
{
    /// <summary>
    /// The kind of place that the player was going to before a change of server. The first request on the new server continues that
    /// journey.
    /// </summary>
    public enum ReconnectionType { None = 0, Normal = 1, Sanctuary = 2, User = 3 }

    /// <summary>
    /// How many milliseconds a journey to a player or a home waits for its answer. A connection that is silent for this long has ended. So no
    /// answer can take players away after the game has told them that the journey failed.
    /// </summary>
    internal const int LongestWaitForJourney = 30_000;

    /// <summary>This value survives the reset during a change of server.</summary>
    public static ReconnectionType reconnectType;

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

    /// <summary>Asks for the room in which the player was before a minigame.</summary>
    [MessageSender(XtCmd.RoomJoinPrevious)]
    public static void RequestJoinPreviousRoom() => NetworkManager.SendServerMessage(XtCmd.RoomJoinPrevious);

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
            IsReturn = RoomManager.instance.OrNull() is { IsReturning: true },
        });
        UserVarXtHandler.SendAgainAfterLoss();
    }

    private static void OnRefused(RoomJoinMessage message)
    {
        NetworkManager.instance.OrFail().LogError(" - FAIL");
        if (message.ErrorMessage == RoomJoinError.NodeHop)
        {
            OnNodeHop(message);
            return;
        }
        string textId = message.ErrorMessage == RoomJoinError.RoomFull ? LocalizationDefDefines.CONNECTION_PLACEFULL
            : LocalizationDefDefines.CONNECTION_PLACEUNREACHABLE;
        string text = LocalizationChartData.GetString(textId);
        NetworkManager.instance.OrFail().LogError(" - " + text);
        SendFailed(message, text, textId);
    }

    private static void OnNodeHop(RoomJoinMessage message)
    {
        if (message.NewNodeIpOnNodeHop == "null")
        {
            SendFailed(message, RoomJoinError.NodeHop, LocalizationDefDefines.CONNECTION_PLACEUNREACHABLE);
            SanctuaryXtHandler.sanctuaryJoinOwnerUUID = null;
            RelationshipManager.userToJoin = null;
            return;
        }
        reconnectType = !string.IsNullOrEmpty(SanctuaryXtHandler.sanctuaryJoinOwnerUUID) ? ReconnectionType.Sanctuary
            : !string.IsNullOrEmpty(RelationshipManager.userToJoin) ? ReconnectionType.User
            : ReconnectionType.Normal;
        NodeHopXtHandler.NodeHopGo(message.NewNodeIpOnNodeHop!);
    }

    private static void SendFailed(RoomJoinMessage message, string text, string textId) => CoreMessageManager.SendMessage(new RoomJoinFailedMessage
    {
        ErrorMessage = text,
        ErrorDefId = textId,
        NewNodeIpOnNodeHop = message.NewNodeIpOnNodeHop,
        LanguageOnLanguageChange = message.LanguageOnLanguageChange,
    });
}
