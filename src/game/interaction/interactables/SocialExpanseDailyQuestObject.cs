/// <summary>What is seen of a quest that can be done once a day.</summary>
public class SocialExpanseDailyQuestObject : BehaviourBase
{
    public void InitDailyQuest(long inCoolDownTime) { }
}
