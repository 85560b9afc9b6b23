/// <summary>The quests of shared places that the player has finished.</summary>
public class SocialExpanseLinearGenericQuestsCompletionItemComponent : ItemComponent
{
    public List<string> completedQuests = [];

    public bool HasCompletedQuest(string socialExpanseLinearGenericQuestDefId) => completedQuests.Contains(socialExpanseLinearGenericQuestDefId);
}
