/// <summary>The quests of the quest log, in their order.</summary>
public class LinearQuestListData : ILinearQuestListData
{
    /// <param name="listDefId">The list of the quests. What the player has finished is in an item with the same definition.</param>
    public LinearQuestListData(string listDefId)
    {
        var done = UserManager.Me?.Inventory.GetItemByDefId(listDefId)?.GetComponent<SocialExpanseLinearGenericQuestsCompletionItemComponent>();
        foreach (string id in ListChartData.GetDefWithDefID(listDefId)?.GetComponent<ListDefComponent>()?.DefIDs ?? [])
        {
            var quest = QuestChartData.GetDefWithDefID(id, true);
            if (quest?.GetComponent<SocialExpanseDefComponent>() is { } area)
                Quests.Add(new LinearQuestData(this, area, done?.HasCompletedQuest(id) == true));
            else if (quest?.GetComponent<QuestDefComponent>() is { } known)
                Quests.Add(new LongQuestData(this, known, QuestManager.instance!.GetQuestCompleted(id)));
        }
    }

    public List<ILinearQuestData> Quests { get; } = [];
    public ILinearQuestData? CurrentAvailableQuest => Quests.Find(static quest => !quest.IsCompleted);
}
