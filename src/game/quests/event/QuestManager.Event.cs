// The quest of the event that is on now, such as a weekend with lanterns.
public partial class QuestManager
{
    private QueensQuestEventDefComponent? _queensQuestEventDef;
    private CachedUserVar? _queensQuestEventCachedUserVar;

    /// <summary>Whether the player has met the harbour master. A land's quests end when the player leaves it, so games can't ask them.</summary>
    [CoreResetTarget] private static bool _hasMetHarbourMaster;

    /// <summary>Whether the player hasn't seen the introduction of the event yet.</summary>
    public bool IsQueensQuestEventIntroAvailable => _queensQuestEventCachedUserVar is { Value: 0 };

    /// <summary>
    /// Whether the player hasn't met the harbour master yet. Before that, nobody tells them of an event. Also true for a moment after each login,
    /// until the server has said how far the player is.
    /// </summary>
    public bool HasJustArrived => !_hasMetHarbourMaster && UserManager.Me?.Inventory is { } owned
        && (owned.GetItemByDefId(QuestDefDefines.QUEST_DARKLIGHTHOUSE)?.GetComponent<QuestItemComponent>() is { } lighthouse
            ? lighthouse.IsOpen && ObjectiveOf(QuestDefDefines.QUEST_DARKLIGHTHOUSE, RecievedQuestCommandMessage.PrimaryKey) <= 0
            : owned.GetItemByDefId(QuestDefDefines.QUEST_FIRSTSTEPS) is not null);

    /// <summary>
    /// What belongs to events refuses players who haven't heard of the current one yet, and says where to go. Players on the quest of a land
    /// need the same things, and would lose their quest if they left. Creatures without wings can't be told: the event is in the air.
    /// Before the lighthouse is lit, nobody is told.
    /// </summary>
    /// <param name="say">Shows a title and a text.</param>
    /// <returns>True if the player has to listen first.</returns>
    public bool SendsToIntroduction(Action<string, string> say)
    {
        SetupQueensQuestEvent();
        if (!IsQueensQuestEventIntroAvailable || IsOnSocialExpanseQuest() || !GetQuestCompleted(QuestDefDefines.QUEST_DARKLIGHTHOUSE)
            || UserManager.Me?.HasWings(inNeedsToBeEquipped: true) != true)
            return false;
        say(LocalizationChartData.GetString(LocalizationDefDefines.EVENT_LISTENFIRST),
            LocalizationChartData.GetString(LocalizationDefDefines.EVENT_LISTENFIRSTWHY));
        return true;
    }

    /// <summary>Chooses the event. Players can stay in the game for days, so an event that is over gives way.</summary>
    public void SetupQueensQuestEvent()
    {
        if (RoomManager.instance.OrNull()?.CurrentLevelDef is null || _queensQuestEventDef is { def: { } old } && IsEventOn(old))
            return;
        (_queensQuestEventDef, _queensQuestEventCachedUserVar) = (null, null);
        foreach (string id in Enumerable.Reverse(QuestChartData.GetDefIDs()))
        {
            if (QuestChartData.GetDefWithDefID(id) is not { } def || def.GetComponent<QueensQuestEventDefComponent>() is not { } known
                || !IsEventOn(def))
                continue;
            _queensQuestEventDef = known;
            if (known.CraftableItemDef is { } variable)
                _queensQuestEventCachedUserVar = new CachedUserVar(variable.defID);
            return;
        }
    }

    private static bool IsEventOn(BaseDef def) => DatesOf(def) is { IsAvailable: true };

    private static ChartDate? DatesOf(BaseDef def) => def.GetComponent<AvailabilityDefComponent>()?.Dates;

    /// <summary>Whether a quest belongs to an event that was over and has come again since a moment, such as the next weekend.</summary>
    public static bool HasComeAgain(Quest quest, DateTime since) => quest.QueensQuestEventDef is { def: { } known }
        && DatesOf(known)?.Period is { } days && !days.HasLasted(since, CoreDateUtils.Now);

    /// <param name="value">0 if the player can still see the introduction.</param>
    public void SetQueensQuestEventIntroAvailable(long value) => _queensQuestEventCachedUserVar?.Value = value;

    /// <summary>Makes the quest of the event the player's main quest. The server then says how far the player is.</summary>
    public void QueensQuestEventAdd()
    {
        SetupQueensQuestEvent();
        if (_queensQuestEventDef is not { primaryObjectives: [var first, ..], def: { } def } quest)
            return;
        Begin(new Quest(first, true, null, quest), null);
        QuestXtHandler.RequestQuestOpen(def.defID).FireAndForget();
    }

    /// <summary>The server closes the quest of an event that is over, also while the player is on it.</summary>
    private void EndWithEvent(InventoryItemChangedEvent changed)
    {
        if (PrimaryQuest is { QueensQuestEventDef: not null, IsCompleted: false } quest && changed.Item.defID == quest.DefId
            && changed.Item.GetComponent<QuestItemComponent>() is { IsOpen: false } now
            && now.completions == changed.PreviousItemState.GetComponent<QuestItemComponent>()?.completions)
            End(quest);
    }
}
