/// <summary>Sent when the server has opened a quest for the player.</summary>
public class RequestQuestOpenSuccessMessage(QuestDefComponent? questDef) : Message
{
    public readonly QuestDefComponent? QuestDef = questDef;
}

/// <summary>Sent when the player has finished a quest.</summary>
public class QuestCompletedMessage(QuestItemComponent questItemComponent) : Message
{
    public readonly QuestItemComponent questItemComponent = questItemComponent;
}

/// <summary>Sent when the player may know what they got for a quest. The server gives it earlier, often in the middle of the last talk.</summary>
public class QuestRewardShownMessage(BaseDef thing, int count) : Message
{
    public readonly BaseDef Thing = thing;
    public readonly int Count = count;
}

/// <summary>Base of the messages about the quests that the player is on.</summary>
public abstract class QuestMessage(Quest quest) : Message
{
    /// <summary>The quest concerned, whether main or side quest.</summary>
    public readonly Quest SecondaryQuest = quest;
}

public class PrimaryQuestAddedMessage(Quest quest) : QuestMessage(quest);

/// <param name="isNews">False if the server only says how far the player is. It does so in every land and after every login.</param>
public class PrimaryQuestUpdatedMessage(Quest quest, bool isNews) : QuestMessage(quest)
{
    public readonly bool IsNews = isNews;
}

public class PrimaryQuestRemovedMessage(Quest quest) : QuestMessage(quest);

/// <inheritdoc cref="PrimaryQuestUpdatedMessage"/>
public class SecondaryQuestAddedMessage(Quest quest, bool isNews) : QuestMessage(quest)
{
    public readonly bool IsNews = isNews;
}

public class SecondaryQuestUpdatedMessage(Quest quest) : QuestMessage(quest);
public class SecondaryQuestRemovedMessage(Quest quest) : QuestMessage(quest);

public class QuestSummaryUpdatedMessage(QuestSummary questSummary) : Message
{
    public readonly QuestSummary QuestSummary = questSummary;
}
