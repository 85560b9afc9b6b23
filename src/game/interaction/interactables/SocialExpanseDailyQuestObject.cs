/// <summary>An object in the world for a quest that players can do once a day.</summary>
public class SocialExpanseDailyQuestObject : BehaviourBase
{
    public void InitDailyQuest(long inCoolDownTime) { }
}
