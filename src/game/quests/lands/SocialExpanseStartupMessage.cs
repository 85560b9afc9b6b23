/// <summary>Sent once a large outdoor land knows what the player has done there before.</summary>
public class SocialExpanseStartupMessage(
    SocialExpanseLinearGenericQuestsCompletionItemComponent quests, SocialExpanseGroupLinearObjectsProgressItemComponent progress) : Message
{
    public readonly SocialExpanseLinearGenericQuestsCompletionItemComponent socialExpanseLinearGenericQuestsCompletionItemComponent = quests;
    public readonly SocialExpanseGroupLinearObjectsProgressItemComponent socialExpanseGroupLinearObjectsProgressItemComponent = progress;
}

/// <summary>Sent when the player has opened a locked chest.</summary>
public class SocialExpanseChestUnlockedMessage(SocialExpanseGroupLinearObjectsProgressItemComponent? progress) : Message
{
    /// <summary>Null if the player has opened nothing in this land before.</summary>
    public readonly SocialExpanseGroupLinearObjectsProgressItemComponent? socialExpanseProgressItemComponent = progress;
}

/// <summary>Sent when the player has finished one of the quests that follow each other.</summary>
public class SocialExpanseGenericQuestCompletedMessage(SocialExpanseLinearGenericQuestsCompletionItemComponent? quests) : Message
{
    /// <summary>Null for the first of them.</summary>
    public readonly SocialExpanseLinearGenericQuestsCompletionItemComponent? socialExpanseQuestCompletionItemComponent = quests;
}
