/// <summary>Where a gift comes from.</summary>
public enum GiftFromType
{
    User = 0,
    Moderator = 1,
    Quest = 2,
    QuestAllComplete = 3,
    Game = 4,
    IAP = 5,
    SeasonPassTier = 6,
    LevelUp = 7,
    ClosedBetaGift = 8,
}
