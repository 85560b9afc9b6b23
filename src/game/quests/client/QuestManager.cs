/// <summary>The player's quests.</summary>
public partial class QuestManager : SingletonManagerBase<QuestManager>;
