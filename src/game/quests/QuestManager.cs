/// <summary>Keeps the quests that the player is on. The game server says what changes in them.</summary>
public partial class QuestManager : SingletonManagerBase<QuestManager>
{
    /// <summary>What players get experience for in quests.</summary>
    public enum EGiveXpParamAction { QuestStep = 1 }

    /// <summary>The objectives whose tasks begin anew when the player gets one.</summary>
    public enum EGiveObjectiveResetMode { None = 0, Forward = 1, All = 2, OnlyThisOne = 3 }

    /// <summary>Objects with whose dialogue the game server has asked something that isn't answered yet.</summary>
    private static readonly HashSet<string> _questions = [];

    private readonly Dictionary<int, Quest> _secondaryQuests = [];

    /// <summary>The quest that has begun last. Most go on in the next land, and the server only says a moment later how far the player is.</summary>
    [CoreResetTarget] private static Quest? _latest;

    /// <summary>The titles of objectives that the player has seen. Every land begins the side quests again, and these are no news there.</summary>
    private readonly HashSet<string> _read = [];

    public Quest? PrimaryQuest { get; private set; }

    /// <summary>The side quests of the main quest.</summary>
    public IReadOnlyCollection<Quest> SecondaryQuests => _secondaryQuests.Values;

    /// <summary>The things that the player has found in the main quest. Null if there is nothing to find.</summary>
    public static QuestSummary? questSummary { get; private set; }

    public override void Init()
    {
        base.Init();
        this.Listen<RoomJoinSuccessMessage>(OnRoomJoined);
        this.Listen<Message>(CoreEventID.LevelLoading, _ => EndWithLevel());
        this.Listen<GiftPushMessage>(OnGiftPush);
        this.Listen<InteractableUsedUpMessage>(OnUsedUp);
        this.Listen<InventoryItemChangedEvent>(EndWithEvent);
        this.Listen<ItemsRefreshedMessage>(_ => CompleteMissed());
    }

    public override void Deinit()
    {
        base.Deinit();
        questSummary = null;
        ClearDictionaries();
        _questions.Clear();
    }

    /// <summary>True if the player has finished the quest.</summary>
    public bool GetQuestCompleted(string inQuestDefID) =>
        UserManager.Me?.Inventory.GetItemByDefId(inQuestDefID)?.GetComponent<QuestItemComponent>() is { completions: > 0 };

    /// <summary>The number of the current objective in a list of a quest, also while another one is the main quest.</summary>
    /// <param name="questDefId">The quest.</param>
    /// <param name="list">-1 for the main objectives, else the number of a side quest.</param>
    /// <returns>-1 if the player isn't on that quest, or hasn't begun the list.</returns>
    public int ObjectiveOf(string questDefId, int list) =>
        PrimaryQuest is not { } primary || primary.DefId != questDefId ? FindOther(questDefId, list)?.objective ?? -1
        : Find(list) is { CurrentObjective.ObjectiveInfo: { } now } ? ObjectivesOf(primary, list)?.IndexOf(now) ?? -1 : -1;

    /// <summary>What the server has said about a quest that isn't the main quest now.</summary>
    private static QuestListProgress? FindOther(string questDefId, int list)
    {
        if (UserManager.Me?.Inventory.GetItemByDefId(questDefId)?.GetComponent<QuestItemComponent>() is not { IsOpen: true } quest)
            return null;
        foreach (var known in quest.progress)
        {
            if (known.list == list)
                return known;
        }
        return null;
    }

    /// <summary>Whether the player has seen what to do now in a side quest, also in another land.</summary>
    public bool HasRead(Quest quest) => quest.CurrentObjective.ObjectiveInfo is { } now && _read.Contains(now.localizedTitleDefID);

    public void MarkAsRead(Quest quest)
    {
        // When all side quests end together, the tracker selects each for a moment, but the player doesn't see that.
        if (_secondaryQuests.ContainsValue(quest))
            _read.Add(quest.CurrentObjective.ObjectiveInfo?.localizedTitleDefID ?? "");
    }

    /// <summary>Whether a task of the current objective is done. False if there is no such task.</summary>
    public bool IsTaskDone(string questDefId, int list, int task) => PrimaryQuest?.DefId == questDefId
        ? Find(list)?.CurrentObjective.Tasks.ElementAtOrDefault(task) is { IsCompleted: true }
        : FindOther(questDefId, list)?.done.Contains(task) == true;

    /// <summary>True if the player has begun a quest that ends when they leave the level.</summary>
    public static bool IsOnSocialExpanseQuest() => instance.OrNull()?.PrimaryQuest is { SocialExpanseDef: not null, IsCompleted: false };

    /// <summary>Whether the player has done something for such a quest, which would begin anew if they left the level now.</summary>
    public static bool WouldLoseProgress() => IsOnSocialExpanseQuest() && instance!.PrimaryQuest!.HasBegun;

    /// <summary>Answers a question that the game server has asked with a dialogue.</summary>
    /// <param name="inUUID">The object that has asked.</param>
    /// <param name="inResponse">"1" for yes, "0" for no.</param>
    public static void NetworkObjectAskResponse(string inUUID, string inResponse)
    {
        _questions.Remove(inUUID);
        if (inUUID.Length > 0)
            WorldReport.Send(() => WorldXtHandler.RequestWorldObjectAskResponse(inUUID, inResponse));
    }

    public void PrimaryQuestAdd(QuestDefComponent questDef)
    {
        if (questDef.primaryObjectives is not [var first, ..])
            return;
        var summary = questDef.summaryJson.Length > 0 ? FieldJson.Read<QuestSummary>(questDef.summaryJson) : new QuestSummary();
        bool goesOn = _latest is { IsCompleted: false } && _latest.QuestDef == questDef;
        Begin(goesOn ? _latest! : new Quest(first, true, null, questDef), summary);
    }

    public void PrimarySocialExpanseQuestAdd(SocialExpanseDefComponent expanseDef)
    {
        if (expanseDef.primaryObjectives is [var first, ..])
            Begin(new Quest(first, true, null, expanseDef), null);
    }

    public void PrimaryTutorialQuestAdd(TutorialQuestDefComponent tutorialDef)
    {
        if (tutorialDef.primaryObjectives is [var first, ..])
            Begin(new Quest(first, true, null, tutorialDef), null);
    }

    /// <summary>Only the current quest hears of changes, so side quests of the last one must go.</summary>
    private void Begin(Quest quest, QuestSummary? summary)
    {
        EndSecondaryQuests();
        (PrimaryQuest, _latest, questSummary) = (quest, quest, summary);
        SharedWeather.StaysFine = quest.DefId == QuestDefDefines.QUEST_FIRSTSTEPS;
        UserManager.Me?.Inventory.GetItemByDefId(quest.DefId)?.GetComponent<QuestItemComponent>()?.progress.Clear();
        CoreMessageManager.SendMessage(new PrimaryQuestAddedMessage(quest));
    }

    /// <summary>After a lost connection, the quest goes on. The server says how far the player is.</summary>
    private void OnRoomJoined(RoomJoinSuccessMessage message)
    {
        if (!message.IsReturn)
            return;
        RememberStates();
        if (message.LevelDef is not null && PrimaryQuest is { } current)
            QuestXtHandler.RequestQuestOpen(current.DefId).FireAndForget();
    }

    /// <summary>
    /// Quests end with their level, and side quests with their main quest, or the next one's commands would change them. The new level can begin its
    /// own quest before the server has answered the journey, so that answer would be too late for this.
    /// </summary>
    private void EndWithLevel()
    {
        if (PrimaryQuest is not { } ended)
            return;
        if (ended is { IsCompleted: true, QuestDef: not null } && questSummary is { } summary)
            UserManager.Me?.Inventory.CompleteQuest(ended.DefId, summary);
        End(ended);
    }

    private void End(Quest quest)
    {
        _hasMetHarbourMaster |= ObjectiveOf(QuestDefDefines.QUEST_DARKLIGHTHOUSE, RecievedQuestCommandMessage.PrimaryKey) > 0;
        PrimaryQuest = null;
        EndPrize();
        SharedWeather.StaysFine = false;
        EndSecondaryQuests();
        CoreMessageManager.SendMessage(new PrimaryQuestRemovedMessage(quest));
    }

    private void EndSecondaryQuests()
    {
        var sides = _secondaryQuests.Values.ToArray();
        _secondaryQuests.Clear();
        foreach (var side in sides)
            CoreMessageManager.SendMessage(new SecondaryQuestRemovedMessage(side));
    }
}
