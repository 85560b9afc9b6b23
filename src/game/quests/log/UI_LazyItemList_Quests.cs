/// <summary>The list of the quest log.</summary>
public class UI_LazyItemList_Quests : UI_LazyItemList<ILinearQuestData>
{
    [Authored] private UI_LazyListItem_Quests _itemTemplateReference;
    [Authored] private UI_LazyListItemDetailPanel_Quests _detailPanelReference;
    /// <summary>
    /// These two flags filter the rows in Setup and also decide in OnQuestCompleted whether a
    /// finished quest leaves the list or joins it.
    /// </summary>
    [Authored] private bool _includeCompletedQuests;
    [Authored] private bool _includeIncompleteQuests = true;

    private List<ILinearQuestData> _dataItems = [];

    protected override UI_LazyListItem<ILinearQuestData> GetListItemPrefab() => _itemTemplateReference;
    protected override UI_LazyListItemDetailPanel<ILinearQuestData> GetDetailPanelReference() => _detailPanelReference;
    protected override List<ILinearQuestData> GetDataItems() => _dataItems;
    /// <summary>
    /// Left empty so that the rows keep the order of the quest list, in which players do the
    /// quests.
    /// </summary>
    protected override void SortData() { }

    protected override void OnDisable()
    {
        CoreMessageManager.RemoveListener<LinearQuestCompleteMessage>(OnQuestCompleted);
        ClearAllData();
    }

    public override void Setup()
    {
        // Removing the listener first means that a repeated Setup doesn't leave it registered
        // twice.
        CoreMessageManager.RemoveListener<LinearQuestCompleteMessage>(OnQuestCompleted);
        CoreMessageManager.AddListener<LinearQuestCompleteMessage>(OnQuestCompleted);
        if (QuestManager.instance.OrNull() is not { } manager)
            return;
        var quests = manager.LinearQuestListData;
        // GetDataItems hands out this list, so it has to be filled before base.Setup runs.
        _dataItems = [.. quests.Quests.Where(quest => quest.IsCompleted ? _includeCompletedQuests : _includeIncompleteQuests)];
        base.Setup();
        // A list with finished quests opens on its first row, the list of open ones on the quest
        // that can be done now. That is null once all are completed.
        SelectItem(_includeCompletedQuests ? _dataItems.FirstOrDefault() : quests.CurrentAvailableQuest);
        // The player now sees the list, so the finished quests no longer count as unseen.
        manager.ClearLinearQuestAlerts();
    }

    public void OnQuestCompleted(LinearQuestCompleteMessage message)
    {
        if (_includeIncompleteQuests && !_includeCompletedQuests)
        {
            RemoveItem(message.CompletedQuest);
            // Which quest is unlocked is worked out from the first one not completed, so finishing
            // one changes another row. With A, B and C, completing A turns B from a hidden name
            // into a readable one, and only a refresh shows that.
            foreach (var item in Items)
                item.uiItem.OrNull()?.Refresh();
            // The player may be reading about another quest.
            if (CurrentlySelectedData is null)
                SelectItem(QuestManager.instance!.LinearQuestListData.CurrentAvailableQuest);
        }
        else if (_includeCompletedQuests && !_includeIncompleteQuests)
            AddItem(message.CompletedQuest);
    }
}
