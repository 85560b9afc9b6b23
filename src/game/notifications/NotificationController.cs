/// <summary>Sends notifications about friends: when they come online or into the room, and when they write. Also about the player's quests.</summary>
public class NotificationController : BehaviourBase
{
    /// <summary>With the quest's id behind it, this is the name under which the game stores the day on which the player was told.</summary>
    private const string KnownQuestKey = "KnownQuest_";

    /// <summary>Friends who are back sooner have only lost the connection. In seconds.</summary>
    private const double LongestAbsence = 20;

    /// <summary>Friends who have been online since the login, and since when they are away. Null for those who are online now.</summary>
    private readonly Dictionary<string, double?> _friends = [];

    protected override void OnStart()
    {
        this.Listen<RelationshipFollowOnlineStatusUpdateResponse>(OnFollowStatus);
        this.Listen<RelationshipFollowingListResponse>(OnFollowList);
        this.Listen<UserFollowedMessage>(OnFollowed);
        this.Listen<ChatConversationMessage>(OnChatMessage);
        this.Listen<NetworkedAvatarSpawnedMessage>(OnAvatarSpawned);
        this.Listen<PrimaryQuestAddedMessage>(OnQuestAdded);
        this.Listen<PrimaryQuestUpdatedMessage>(OnQuestUpdated);
        this.Listen<QuestRewardShownMessage>(OnRewardShown);
        this.Listen<DecalsLeftOutMessage>(OnDecalsLeftOut);
        this.Listen<XPUpdateMessage>(OnXPUpdate);
        this.Listen<SeasonPassChallengeUpdateResponse>(OnChallengeUpdated);
        this.Listen<SeasonPassChallengeCompleteResponse>(OnChallengeCompleted);
        this.Listen<SeasonPassTierCompletedMessage>(OnTierCompleted);
    }

    /// <summary>
    /// Tells players that they have a new quest. The game adds the same quest again in every land and after every login, so most quests are
    /// announced only once. The quest of an event is announced again whenever the event takes place.
    /// </summary>
    private static void OnQuestAdded(PrimaryQuestAddedMessage message)
    {
        string key = KnownQuestKey + message.SecondaryQuest.DefId;
        int told = LocalSaveManager.instance.GetInt(key, true);
        if (told > 0 && !QuestManager.HasComeAgain(message.SecondaryQuest, DateOnly.FromDayNumber(told).ToDateTime(default)))
            return;
        LocalSaveManager.instance.SetInt(key, DateOnly.FromDateTime(CoreDateUtils.Now).DayNumber, true);
        Tell(QuestNews(message.SecondaryQuest, LocalizationDefDefines.NOTIFICATION_QUESTADDED));
    }

    private static void OnQuestUpdated(PrimaryQuestUpdatedMessage message)
    {
        if (message.SecondaryQuest.IsCompleted)
            TellOwnStep(QuestNews(message.SecondaryQuest, LocalizationDefDefines.NOTIFICATION_QUESTCOMPLETED));
    }

    /// <summary>The log keeps only the latest news of each quest. It must not say that a quest is waiting when that is done.</summary>
    private static Notification QuestNews(Quest quest, string textId) =>
        new Notification(null, null).SetMessageTextByDefId(textId).SetTopic(quest.DefId);

    private static void OnDecalsLeftOut(DecalsLeftOutMessage message) =>
        Tell(new Notification(null, null).SetMessageTextByDefId(LocalizationDefDefines.CUSTOMIZATION_DECALSLEFTOUT));

    private static void OnRewardShown(QuestRewardShownMessage message)
    {
        string name = message.Thing.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        string text = LocalizationChartData.Format(LocalizationDefDefines.NOTIFICATION_QUESTREWARD, name);
        if (message.Count > 1)
            text += $" x{message.Count}";
        TellOwnStep(new Notification(message.Thing).SetMessageText(text).SetQuantity(message.Count));
    }

    /// <summary>Sends a notification about a new level if the HUD is hidden and can't show it.</summary>
    private static void OnXPUpdate(XPUpdateMessage message)
    {
        bool isOnHud = CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull()?.canvas.OrNull() is { Enabled: true };
        if (message.UUID != UserManager.Me?.UUID || isOnHud)
            return;
        foreach (var level in message.CompletedLevels)
            NotificationManager.instance.OrFail().AddLevelUpNotification(level, message.CurLevel);
    }

    private static void OnChallengeUpdated(SeasonPassChallengeUpdateResponse message)
    {
        // Players who haven't opened the season pass yet don't know what is counted there.
        if (SeasonPassManager.instance.OrFail().SeasonPassWindowVisitRecord.LastVisitTime is null)
            return;
        var def = BaseDef.GetDef(message.defId);
        // Scores change all the time.
        if (message.progressCount >= message.requiredCount || def?.GetComponent<SeasonPassChallengeDefComponent>() is not { } challenge
            || challenge.actions.Exists(static action => action.action == nameof(AchievementActionType.Score)))
            return;
        string text = LocalizationChartData.Format(LocalizationDefDefines.SEASON_PROGRESS, message.progressCount, message.requiredCount,
            def.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "");
        TellOwnStep(new Notification(null, null).SetMessageText(text).SetTopic(message.defId));
    }

    private static void OnChallengeCompleted(SeasonPassChallengeCompleteResponse message)
    {
        var def = BaseDef.GetDef(message.defId);
        if (def?.GetComponent<SeasonPassChallengeDefComponent>() is not { } challenge)
            return;
        string text = LocalizationChartData.Format(LocalizationDefDefines.SEASON_CHALLENGEDONE, challenge.auraPointsReward,
            def.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "");
        TellOwnStep(new Notification(BaseDef.GetDef(CraftableItemDefDefines.CURRENCY_AURAPOINT)).SetMessageText(text).SetTopic(message.defId));
    }

    private static void OnTierCompleted(SeasonPassTierCompletedMessage message)
    {
        bool isEarned = message.Tier.IsFree || SeasonPassManager.instance.OrFail().SeasonPass is { HasPremium: true };
        string text = LocalizationChartData.Format(LocalizationDefDefines.SEASON_TIERDONE, message.Tier.TierNumber);
        var notification = isEarned ? new Notification(BaseDef.GetDef(message.Tier.Reward?.itemDefID))
            : new Notification(null, ImageDefDefines.SEASONPASS_LOCKED);
        TellOwnStep(notification.SetMessageText(text));
    }

    private static bool IsFavorite(string uuid) => RelationshipManager.GetFollow(uuid) is { isFavorite: true };

    private static void Tell(Notification notification) => NotificationManager.instance.OrFail().AddSystemNotification(notification.SetIsLogged());

    private static void TellOwnStep(Notification notification) => Tell(notification.SetIsOwnStep());

    /// <summary>After this player has lost the connection, friends may come back later.</summary>
    private void OnFollowList(RelationshipFollowingListResponse message)
    {
        for (int i = 0; i < message.FollowedUUIDs.Count; i++)
            HasCome(message.FollowedUUIDs[i], message.FollowedOnlineStatuses[i]);
    }

    /// <summary>Remembers who was online when the player began to follow them. Their return after a short loss of the line is no news.</summary>
    private void OnFollowed(UserFollowedMessage message)
    {
        string uuid = message.follow.userUUID;
        if (RelationshipManager.UserIsOnlineImmediate(uuid))
            _friends[uuid] = null;
        else
            _friends.Remove(uuid);
    }

    private void OnFollowStatus(RelationshipFollowOnlineStatusUpdateResponse message)
    {
        if (HasCome(message.userUUID, message.onlineStatus) && IsFavorite(message.userUUID))
            TellOfFriend(message.userUUID).FireAndForget();
    }

    /// <summary>Whether a friend has just come online. The server also tells when they enter their first room.</summary>
    private bool HasCome(string uuid, OnlineStatus status)
    {
        bool isKnown = _friends.TryGetValue(uuid, out double? awaySince);
        if (status != OnlineStatus.Offline)
        {
            _friends[uuid] = null;
            return !isKnown || awaySince is { } since && Clock.RealTime - since > LongestAbsence;
        }
        if (isKnown)
            _friends[uuid] = awaySince ?? Clock.RealTime;
        return false;
    }

    private static async Task TellOfFriend(string uuid)
    {
        if (await UserManager.GetUserInfoAsync(uuid) is { } friend)
            Tell(new Notification(null, null).SetMessageTextByDefId(LocalizationDefDefines.NOTIFICATION_FRIENDONLINE).SetUserInfo(friend));
    }

    private static void OnAvatarSpawned(NetworkedAvatarSpawnedMessage message)
    {
        bool hasJustArrived = message.InfoMessage.LastMove.nodeType == WorldObjectMoverNodeType.InitPosition;
        if (hasJustArrived && message.Avatar.User is { } friend && IsFavorite(friend.UUID))
            Tell(new Notification(null, null).SetMessageTextByDefId(LocalizationDefDefines.NOTIFICATION_FRIENDHERE).SetUserInfo(friend));
    }

    private static void OnChatMessage(ChatConversationMessage message)
    {
        bool isBeingRead = ChatManager.instance.OrFail().ConversationBeingRead?.id == message.ConversationId;
        if (!message.ChatEntry.IsMe && message.ChatEntry.ConversationType == ConversationTypes.Private && !isBeingRead)
            TellOfMessage(message).FireAndForget();
    }

    private static async Task TellOfMessage(ChatConversationMessage message)
    {
        string sender = message.ChatEntry.sourceUUID;
        if (await RelationshipManager.UserIsBlocked(sender) || await UserManager.GetUserInfoAsync(sender) is not { } user)
            return;
        Tell(new Notification($"{{0}}: {message.ChatEntry.DisplayData.DisplayMessage}", null).SetUserInfo(user));
    }
}
