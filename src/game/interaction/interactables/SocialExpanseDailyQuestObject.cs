/// <summary>Shows one set of objects while the player can do a daily quest, and another one when it is done for today.</summary>
public class SocialExpanseDailyQuestObject : BehaviourBase
{
    private const long Open = 0, Complete = 1;
    private const float GraphSeconds = 1;

    public List<SceneObject> questIncompleteObjects = [], questCompletObjects = [];

    /// <summary>Has a graph that runs if the quest is done when the player arrives. Goes away a second later.</summary>
    public SceneObject? serverDisableIfComplete;

    private bool _ranAtStartup;

    /// <summary>Whether the quest was done already when the player arrived.</summary>
    public bool IsComplete { get; private set; }

    /// <summary>Called when the server describes the quest. Only the first time counts, so nothing changes while the player is there.</summary>
    public void InitDailyQuest(long inCoolDownTime)
    {
        if (_ranAtStartup)
            return;
        (_ranAtStartup, IsComplete) = (true, inCoolDownTime == Complete);
        questIncompleteObjects.ForEach(one => one.OrNull()?.SetActive(inCoolDownTime == Open));
        questCompletObjects.ForEach(one => one.OrNull()?.SetActive(IsComplete));
        if (serverDisableIfComplete.Exists())
            StartRoutine(Disable(serverDisableIfComplete, IsComplete));
    }

    private static IEnumerator Disable(SceneObject disabled, bool isComplete)
    {
        if (isComplete)
            disabled.Get<GraphOwner>().OrNull()?.StartGraph();
        yield return Wait.Seconds(GraphSeconds);
        disabled.OrNull()?.SetActive(false);
    }
}
