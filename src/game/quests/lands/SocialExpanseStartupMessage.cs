/// <summary>Sent once a large outdoor land knows what the player has done there before.</summary>
public class SocialExpanseStartupMessage(
    SocialExpanseLinearGenericQuestsCompletionItemComponent quests, SocialExpanseGroupLinearObjectsProgressItemComponent progress) : Message
{
    public readonly SocialExpanseLinearGenericQuestsCompletionItemComponent socialExpanseLinearGenericQuestsCompletionItemComponent = quests;
    public readonly SocialExpanseGroupLinearObjectsProgressItemComponent socialExpanseGroupLinearObjectsProgressItemComponent = progress;
}
