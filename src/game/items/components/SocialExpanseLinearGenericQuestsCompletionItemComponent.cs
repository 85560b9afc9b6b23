/// <summary>The quests of the Expanse that the player has completed.</summary>
public class SocialExpanseLinearGenericQuestsCompletionItemComponent : ItemComponent
{
    public List<string> completedQuests = [];

    public bool HasCompletedQuest(string socialExpanseLinearGenericQuestDefId) => completedQuests.Contains(socialExpanseLinearGenericQuestDefId);
}
