/// <summary>
/// Keeps the player's party: players who do a quest together. The server decides who is in it; this class follows what it says.
/// </summary>
public static class GroupTeamManager
{
    public const string NoQuest = "-1";

    /// <summary>The quest for which the player has formed the party.</summary>
    public static string questDefId { get; private set; } = NoQuest;

    /// <summary>Null while the player is in no party.</summary>
    public static IReadOnlyList<UserInfo>? currentGroupMembers => _members;

    /// <summary>The party's leader.</summary>
    public static UserInfo? creator { get; private set; }
    public static bool iAmHost { get; private set; }

    private static List<UserInfo>? _members;

    /// <summary>Others can join through the button over the leader's head.</summary>
    public static bool IsOpen { get; private set; }

    /// <summary>Whether somebody else has formed the party. Then the player can leave it even if all others have gone.</summary>
    public static bool HasJoined { get; private set; }

    /// <summary>The player has asked to join an open party, and the server hasn't answered yet.</summary>
    private static bool _asksToJoin;

    /// <summary>The player has accepted an invitation, and the server hasn't answered yet.</summary>
    private static bool _accepts;

    /// <summary>The connection was lost, and the server hasn't yet said whether the player is still in the party.</summary>
    private static bool _isReturning;

    /// <summary>The leaders about whose invitations the player is being asked.</summary>
    private static readonly HashSet<string> _inviting = [];

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init()
    {
        CoreMessageManager.AddStaticListener<Server.ServerConnectionLostMessage>(static _ =>
        {
            // The answer to an invitation may be lost, too.
            _accepts = false;
            if (RoomManager.instance.OrNull() is { HandlesLoss: true })
                _isReturning = _members is not null;
            else
                Forget();
        });
        CoreMessageManager.AddStaticListener<RoomJoinSuccessMessage>(static _ =>
        {
            // A server that still knows the party has said so at the login.
            if (!_isReturning)
                return;
            Forget();
            Tell(LocalizationDefDefines.PARTY_GONE, null);
        });
    }

    /// <summary>Forms a party for a quest.</summary>
    public static void CreateGroup(string inQuestDefId)
    {
        (questDefId, IsOpen, HasJoined) = (inQuestDefId, false, false);
        GroupTeamXtHandler.RequestGroupTeamCreate(questDefId);
    }

    /// <summary>Joins a party through the button over its leader's head.</summary>
    public static void GroupTeamJoin(string inHostUUID)
    {
        _asksToJoin = true;
        GroupTeamXtHandler.RequestGroupTeamJoin(inHostUUID);
    }

    /// <summary>Whether the player can invite somebody. Without a party, the invitation forms one.</summary>
    public static bool CanInvite(string uuid) => uuid != UserManager.Me?.UUID
        && (_members is not { } members
            || iAmHost && members.Count < PartyRules.MostMembers && !members.Exists(member => member.UUID == uuid));

    /// <summary>Invites a single player.</summary>
    public static void AddPlayerToGroup(string inUserUUIDToAdd)
    {
        string quest = QuestManager.instance.OrFail().PrimaryQuest?.DefId ?? NoQuest;
        // After an invitation in vain, the player is still alone in a party, perhaps for an older quest.
        if (_members is null || _members.Count == 1 && !IsOpen && questDefId != quest)
            CreateGroup(quest);
        GroupTeamXtHandler.RequestGroupTeamInvite(inUserUUIDToAdd);
    }

    public static async Task AcceptGroupTeamInvitation(string inGroupCreatorUUID)
    {
        _accepts = true;
        GroupTeamXtHandler.RequestAcceptGroupTeamInvitation(inGroupCreatorUUID);
        // The server doesn't answer if the invitation no longer counts.
        await ServerAnswers.UntilSettled(static () => !_accepts);
        _accepts = false;
    }

    public static void RejectGroupInvite(string inGroupCreatorUUID) => GroupTeamXtHandler.RequestRejectGroupTeamInvitation(inGroupCreatorUUID);

    /// <summary>Asks the player about an invitation, or tells them that theirs has arrived.</summary>
    internal static async Task HandleInvitation(PartyInvitationMessage message)
    {
        bool isMine = message.Leader == UserManager.Me?.UUID;
        if (await UserManager.GetUserInfoAsync(isMine ? message.Invited : message.Leader) is not { } other)
            return;
        if (isMine)
        {
            Tell(LocalizationDefDefines.PARTY_ASKED, other);
            return;
        }
        // Whoever invites again gets the answer to the question that is still open.
        if (!_inviting.Add(other.UUID))
            return;
        Predicate<UserInfo> isOther = member => member.UUID == other.UUID;
        // Both may have invited each other, and the other one's yes came first.
        bool comesAlong = await UI_Window_YesNoPopup.Ask(
            Question(), prefersNo: true, isQueued: true, isSettled: () => _members?.Exists(isOther) == true, latestMessage: Question);
        _inviting.Remove(other.UUID);
        if (comesAlong)
            await AcceptGroupTeamInvitation(other.UUID);
        else
            RejectGroupInvite(other.UUID);

        // The player may have just accepted another invitation.
        string Question() => LocalizationChartData.Format(_accepts || _members is { Count: > 1 }
            ? LocalizationDefDefines.PARTY_INVITATIONAWAY : LocalizationDefDefines.PARTY_INVITATION, Markup.Literal(other.Name));
    }

    [CoreResetTarget]
    private static void ForgetInvitations() => _inviting.Clear();

    internal static async Task HandleRefusal(string uuid) => Tell(LocalizationDefDefines.PARTY_DECLINED, await UserManager.GetUserInfoAsync(uuid));

    public static void GroupTeamLeave() => GroupTeamXtHandler.RequestGroupTeamLeave();

    /// <summary>Invites everybody who sees the player.</summary>
    public static void GroupAnnounce(LobbyManager.ELobbyType inType, string inAssocDefID)
    {
        IsOpen = true;
        GroupTeamXtHandler.RequestGroupTeamAnnounce(inType, inAssocDefID);
    }

    /// <summary>Starts the party's quest, and brings all members to the player.</summary>
    public static void GroupQuest()
    {
        GroupTeamXtHandler.RequestGroupTeamQuest(questDefId);
        // Otherwise nothing would happen after the click.
        if (_members is { } members
            && members.TrueForAll(static member => member == UserManager.Me || WorldObjectManager.GetByUserUUID(member.UUID).Exists()))
            Tell(LocalizationDefDefines.PARTY_ALLHERE, null);
    }

    /// <summary>Tells the player why they are somewhere else now.</summary>
    internal static async Task HandleGathering(string leader) =>
        Tell(LocalizationDefDefines.PARTY_GATHERED, await UserManager.GetUserInfoAsync(leader));

    internal static void HandleGroupTeamCreateResponse(ReceivedGroupTeamCreateMessage message)
    {
        if (!message.Success || UserManager.Me is not { } me)
            return;
        (iAmHost, creator, _members, _isReturning) = (true, me, [me], false);
        CoreMessageManager.SendMessage(new RequestGroupTeamCreateSuccessMessage());
    }

    internal static async Task HandleGroupTeamJoinResponse(ReceivedGroupTeamJoinMessage message)
    {
        bool wasLost = _isReturning, asksToJoin = _asksToJoin;
        _asksToJoin = _accepts = false;
        if (!message.Success)
        {
            Tell(LocalizationDefDefines.PARTY_GONE, null);
            CoreMessageManager.SendMessage(new RequestGroupTeamJoinFailedMessage());
            return;
        }
        var known = _members ?? [];
        // An open party stays open if the player leads it later. If its leader is new, it is another party.
        IsOpen = asksToJoin || IsOpen && known.Exists(member => member.UUID == message.Members[0]);
        var members = _members = [.. message.Members.Distinct().Select(Find)];
        (creator, _isReturning) = (members.FirstOrDefault(), false);
        iAmHost = creator is { } first && first.UUID == UserManager.Me?.UUID;
        HasJoined |= !iAmHost;
        await Task.WhenAll(members.ToArray().Select(member => LearnName(members, member)));
        if (members != _members)
            return;
        // The party gets a new leader if the last one leaves.
        if (creator is { } newLeader && !wasLost)
        {
            Tell(iAmHost ? LocalizationDefDefines.PARTY_YOULEAD : known.Exists(member => member.UUID == newLeader.UUID)
                ? LocalizationDefDefines.PARTY_LEADS : LocalizationDefDefines.PARTY_JOINED, newLeader);
        }
        CoreMessageManager.SendMessage(new RequestGroupTeamJoinSuccessMessage([.. members]));
    }

    private static UserInfo Find(string uuid) => UserManager.GetUserInfoImmediate(uuid) ?? new UserInfo(uuid, "");

    /// <summary>Players belong to the party before the game knows their names. Others may join or leave meanwhile.</summary>
    private static async Task LearnName(List<UserInfo> members, UserInfo member)
    {
        if (member.Name.Length > 0 || await UserManager.GetUserInfoAsync(member.UUID) is not { } user)
            return;
        if (members.IndexOf(member) is >= 0 and var place)
            members[place] = user;
        if (creator == member)
            creator = user;
    }

    private static void Tell(string textId, UserInfo? user) =>
        ShowAfterLoading(NotificationManager.instance.OrFail(), new Notification(TradeText.Of(textId, user), null)).FireAndForget();

    /// <summary>Shows a notice. While the player travels, waits for the end of the loading screen, which would hide it.</summary>
    private static async Task ShowAfterLoading(NotificationManager manager, Notification notice)
    {
        await Pause.Until(static () => !CoreLoadingManager.ProgressScreenIsVisible);
        manager.OrNull()?.AddGameplayNotification(notice);
    }

    internal static void HandleGroupTeamLeaveResponse(ReceivedGroupTeamLeaveMessage message)
    {
        if (message.Success)
            Forget();
    }

    private static void Forget()
    {
        if (_members is null)
            return;
        Clear();
        CoreMessageManager.SendMessage(new GroupTeamLeaveMessage());
    }

    /// <summary>The next player on this machine begins without a party.</summary>
    [CoreResetTarget]
    public static void Clear()
    {
        (_members, creator, iAmHost, questDefId) = (null, null, false, NoQuest);
        IsOpen = HasJoined = _asksToJoin = _accepts = _isReturning = false;
    }

    internal static async Task HandleGroupTeamUserJoinedResponse(ReceivedGroupTeamUserJoinedMessage message)
    {
        if (_members is not { } members)
        {
            Dbg.LogError("got user joined response but was not in a groupteam party?!");
            return;
        }
        if (members.Exists(known => known.UUID == message.Player))
            return;
        members.Add(Find(message.Player));
        await LearnName(members, members[^1]);
        if (members != _members || members.Find(known => known.UUID == message.Player) is not { } user)
            return;
        Tell(LocalizationDefDefines.PARTY_USERJOINED, user);
        CoreMessageManager.SendMessage(new GroupTeamUserJoinedMessage(user));
    }

    internal static void HandleGroupTeamUserLeftResponse(ReceivedGroupTeamLeftMessage message)
    {
        if (_members is not { } members)
        {
            Dbg.LogError("got user left response but was not in a groupteam party?!");
            return;
        }
        if (members.Find(member => member.UUID == message.Player) is not { } gone)
            return;
        members.Remove(gone);
        Tell(LocalizationDefDefines.PARTY_USERLEFT, gone);
        CoreMessageManager.SendMessage(new GroupTeamUserLeftMessage(gone));
    }
}
