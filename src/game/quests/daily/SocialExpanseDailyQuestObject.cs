/// <summary>Shows one set of objects while the player can do a daily quest, and another one when it is done for today.</summary>
public class SocialExpanseDailyQuestObject : BehaviourBase
{
    private const long Open = 0, Complete = 1;
    private const float GraphSeconds = 1;

    public List<SceneObject> questIncompleteObjects = [], questCompletObjects = [];

    /// <summary>Has a graph that runs if the quest is done when the player arrives. Goes away a second later.</summary>
    public SceneObject? serverDisableIfComplete;

    private bool _ranAtStartup;
    private DateTime _day;

    /// <summary>Copies of <see cref="questIncompleteObjects"/> from before the player could change them.</summary>
    private List<SceneObject?> _untouched = [];

    /// <summary>Whether the quest was done already when the player arrived.</summary>
    public bool IsComplete { get; private set; }

    /// <summary>The server hides what has counted today before it describes the quest. The copies for the next day must still have it.</summary>
    protected override void OnStart() => _untouched = questIncompleteObjects.ConvertAll(static one => one.OrNull()?.CopyAsleep());

    /// <summary>
    /// Called when the server describes the quest. Only the first time of a day counts, so nothing changes while the player is there. Players
    /// who stay past midnight find everything as it was at first.
    /// </summary>
    public void InitDailyQuest(long inCoolDownTime)
    {
        var today = CoreDateUtils.Now.Date;
        if (_ranAtStartup && (_day == today || inCoolDownTime != Open))
        {
            // The message about the end of the quest may have been lost with a connection. If it wasn't, this changes nothing.
            if (inCoolDownTime == Complete && !IsComplete && Get<GroupCount>() is { } count && Get<NetworkedObjectInfo>() is { } quest)
            {
                QuestManager.instance.OrFail().HandleCommand(
                    new RecievedQuestCommandMessage(EQuestCMD.SET_STATE) { ObjectId = quest.uuid, Value = count.total });
            }
            return;
        }
        bool isFirst = !_ranAtStartup;
        (_ranAtStartup, _day, IsComplete) = (true, today, inCoolDownTime == Complete);
        if (!isFirst)
            BeginAnew();
        questIncompleteObjects.ForEach(one => one.OrNull()?.SetActive(inCoolDownTime == Open));
        questCompletObjects.ForEach(one => one.OrNull()?.SetActive(IsComplete));
        if (isFirst && serverDisableIfComplete.Exists())
            StartRoutine(Disable(serverDisableIfComplete, IsComplete));
    }

    private void BeginAnew()
    {
        Get<NetworkedObjectInfo>().OrNull()?.UpdateState(0);
        for (int i = 0; i < _untouched.Count; i++)
        {
            if (_untouched[i].OrNull() is not { } untouched || questIncompleteObjects[i].OrNull() is not { } old)
                continue;
            questIncompleteObjects[i] = untouched.Copy(old.Parent);
            old.Destroy();
        }
    }

    private static IEnumerator Disable(SceneObject disabled, bool isComplete)
    {
        if (isComplete)
            disabled.Get<GraphOwner>().OrNull()?.StartGraph();
        yield return Wait.Seconds(GraphSeconds);
        disabled.OrNull()?.SetActive(false);
    }
}
