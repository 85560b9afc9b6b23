/// <summary>The player's quests.</summary>
public partial class QuestManager : SingletonManagerBase<QuestManager>
{
    /// <summary>The player has finished that quest.</summary>
    public bool GetQuestCompleted(string inQuestDefID) => false;
}
