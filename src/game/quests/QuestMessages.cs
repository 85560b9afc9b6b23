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
