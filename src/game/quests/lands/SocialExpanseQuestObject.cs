/// <summary>Shows or hides its object, depending on whether the player has finished all quests of this land.</summary>
public class SocialExpanseQuestObject : BehaviourBase
{
    /// <summary>
    /// Refresh reads just one of these two flags each time, so setting both keeps the object
    /// visible in either state.
    /// </summary>
    public bool activeWhenQuestComplete;
    public bool activeWhenQuestIncomplete;

    protected override void OnStart()
    {
        this.Listen<SocialExpanseStartupMessage>(_ => Refresh());
        this.Listen<SocialExpanseGenericQuestCompletedMessage>(_ => Refresh());
    }

    private void Refresh()
    {
        // Without a manager or a known level the object keeps its present state until the next of
        // the two messages.
        if (QuestManager.instance.OrNull() is not { } manager || RoomManager.instance.OrNull()?.CurrentLevelDefID is not { } level)
            return;
        // Only quests whose area maps to the current level can make this false. Quests of other
        // lands, or of no area such as LongQuestData, pass at once, so a land without quests
        // counts as complete.
        bool isComplete = manager.LinearQuestListData.Quests.TrueForAll(quest => quest.IsCompleted
            || quest.QuestSocialExpanseArea == SocialExpanseArea.NONE
            || QuestManager.SocialExpanseAreaToLevelDefId(quest.QuestSocialExpanseArea) != level);
        SceneObject.SetActive(isComplete ? activeWhenQuestComplete : activeWhenQuestIncomplete);
    }
}
