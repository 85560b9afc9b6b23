/// <summary>Sent when the player has finished a quest of the quest log.</summary>
public class LinearQuestCompleteMessage(ILinearQuestData completedQuest) : Message
{
    public readonly ILinearQuestData CompletedQuest = completedQuest;
}

/// <summary>Sent when the number of finished quests has changed that the player hasn't seen in the quest log yet.</summary>
public class LinearQuestAlertsUpdatedMessage(int currentAlertCount) : Message
{
    public readonly int CurrentAlertCount = currentAlertCount;
}
