/// <summary>Messages to and from the game server about parties. <see cref="GroupTeamManager"/> keeps the party itself.</summary>
[MessageRouteHandler]
public static class GroupTeamXtHandler
{
    /// <summary>
    /// GroupTeamManager.CreateGroup stores the quest before it calls this, but the member list is
    /// set only when a successful answer reaches HandleGroupTeamCreate. Without a quest, the id
    /// sent is NoQuest, "-1".
    /// </summary>
    [MessageSender(XtCmd.GroupTeamCreate)]
    public static void RequestGroupTeamCreate(string questDefId) =>
        NetworkManager.SendServerMessage(XtCmd.GroupTeamCreate, new PartyQuestRequest(questDefId));

    /// <summary>
    /// GroupTeamManager.GroupTeamJoin notes that the player has asked before it calls this. The
    /// join answer needs that note to mark the party as open, so go through the manager rather than
    /// calling this directly.
    /// </summary>
    [MessageSender(XtCmd.GroupTeamJoin)]
    public static void RequestGroupTeamJoin(string hostUserUUIDToJoin) =>
        NetworkManager.SendServerMessage(XtCmd.GroupTeamJoin, new PlayerRequest(hostUserUUIDToJoin));

    /// <summary>
    /// Changes nothing locally. The party stays in GroupTeamManager until the server confirms
    /// through HandleGroupTeamLeave.
    /// </summary>
    [MessageSender(XtCmd.GroupTeamLeave)]
    public static void RequestGroupTeamLeave() => NetworkManager.SendServerMessage(XtCmd.GroupTeamLeave);

    /// <summary>Shows an invitation over the player's creature. The server doesn't answer this.</summary>
    [MessageSender(XtCmd.GroupTeamAnnounce)]
    public static void RequestGroupTeamAnnounce(LobbyManager.ELobbyType inType, string inAssocDefID) =>
        NetworkManager.SendServerMessage(XtCmd.GroupTeamAnnounce, new PartyAnnounceRequest((LobbyType)inType, inAssocDefID));

    /// <summary>Starts the quest. The server answers by bringing the party together.</summary>
    [MessageSender(XtCmd.GroupTeamQuest)]
    public static void RequestGroupTeamQuest(string inQuestDefID) =>
        NetworkManager.SendServerMessage(XtCmd.GroupTeamQuest, new PartyQuestRequest(inQuestDefID));

    /// <summary>
    /// The request names the invited player but no party. AddPlayerToGroup therefore sends the
    /// create request first where a party is needed, and that order must stay.
    /// </summary>
    [MessageSender(XtCmd.GroupTeamInvite)]
    public static void RequestGroupTeamInvite(string inUserUUIDToAdd) =>
        NetworkManager.SendServerMessage(XtCmd.GroupTeamInvite, new PlayerRequest(inUserUUIDToAdd));

    /// <summary>The server answers as if the player had joined by the button over the leader's head.</summary>
    [MessageSender(XtCmd.GroupTeamInviteAccept)]
    public static void RequestAcceptGroupTeamInvitation(string inGroupCreatorUUID) =>
        NetworkManager.SendServerMessage(XtCmd.GroupTeamInviteAccept, new PlayerRequest(inGroupCreatorUUID));

    /// <summary>
    /// The id is that of the leader who invited, not of the player who declines.
    /// </summary>
    [MessageSender(XtCmd.GroupTeamInviteReject)]
    public static void RequestRejectGroupTeamInvitation(string inGroupCreatorUUID) =>
        NetworkManager.SendServerMessage(XtCmd.GroupTeamInviteReject, new PlayerRequest(inGroupCreatorUUID));

    /// <summary>
    /// Serves both sides of an invitation. HandleInvitation compares the leader's id with the
    /// player's own: the leader gets a notice, the invited player a question. It waits for a name
    /// and perhaps for the player's choice, so it isn't awaited here.
    /// </summary>
    [MessageRoute(XtCmd.GroupTeamInvite)]
    public static void HandleGroupTeamInvite(PartyInvitationMessage message) => GroupTeamManager.HandleInvitation(message).FireAndForget();

    /// <summary>
    /// Here the id is that of the player who declined. This leads to a notice and leaves the member
    /// list alone.
    /// </summary>
    [MessageRoute(XtCmd.GroupTeamInviteReject)]
    public static void HandleGroupTeamInviteReject(PlayerRequest message) => GroupTeamManager.HandleRefusal(message.Player).FireAndForget();

    /// <summary>The leader has brought the player along.</summary>
    [MessageRoute(XtCmd.GroupTeamQuest)]
    public static void HandleGroupTeamQuest(PlayerRequest message) => GroupTeamManager.HandleGathering(message.Player).FireAndForget();

    /// <summary>
    /// Finishes without waiting, because the one member is the player, whose name needs no lookup.
    /// An unsuccessful answer changes nothing.
    /// </summary>
    [MessageRoute(XtCmd.GroupTeamCreate)]
    public static void HandleGroupTeamCreate(ReceivedGroupTeamCreateMessage message) => GroupTeamManager.HandleGroupTeamCreateResponse(message);

    /// <summary>
    /// Brings the complete member list, leader first, and replaces the old one. The manager stores
    /// the list before it waits for names, so a later message about a single member already finds
    /// the party.
    /// </summary>
    [MessageRoute(XtCmd.GroupTeamJoin)]
    public static void HandleGroupTeamJoin(ReceivedGroupTeamJoinMessage message) =>
        GroupTeamManager.HandleGroupTeamJoinResponse(message).FireAndForget();

    /// <summary>
    /// An unsuccessful answer leaves the party as it is.
    /// </summary>
    [MessageRoute(XtCmd.GroupTeamLeave)]
    public static void HandleGroupTeamLeave(ReceivedGroupTeamLeaveMessage message) => GroupTeamManager.HandleGroupTeamLeaveResponse(message);

    /// <summary>
    /// Adds one player to the list that a create or join answer has set. Without such a list an
    /// error is logged, and a player already in it is ignored.
    /// </summary>
    [MessageRoute(XtCmd.GroupTeamUserJoined)]
    public static void HandleGroupTeamUserJoined(ReceivedGroupTeamUserJoinedMessage message) =>
        GroupTeamManager.HandleGroupTeamUserJoinedResponse(message).FireAndForget();

    /// <summary>
    /// Removes one member but doesn't choose a new leader. A new leader arrives as a join message
    /// with a new list.
    /// </summary>
    [MessageRoute(XtCmd.GroupTeamUserLeft)]
    public static void HandleGroupTeamUserLeft(ReceivedGroupTeamLeftMessage message) => GroupTeamManager.HandleGroupTeamUserLeftResponse(message);
}
