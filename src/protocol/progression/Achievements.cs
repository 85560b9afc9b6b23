/// <summary>What players do and the game counts.</summary>
public enum AchievementActionType
{
    GainItem = 0,
    LoseItem = 1,
    Score = 2,
    Talk = 3,
    TradeAction = 4,
    Complete = 5,
    PerformAction = 6,
    Edit = 7,
    Save = 8,
    Visit = 9,
    CompleteLevel = 10,
    CompleteSpecificLevel = 11,
    Login = 12,
    SelfieShot = 13,
    Equip = 14,
    FlipRock = 15,
    DigAction = 16,
    SanctuaryUpgrade = 17,
    SanctuaryExpand = 18,
}

public enum AchievementComparison { GreaterThanOrEqual = 0, Equals = 1 }

/// <summary>How an action changes a count.</summary>
public enum AchievementOperation { Increment = 0, Set = 1 }

/// <summary>Describes the thing, place or event that an action was about, for example a rare item.</summary>
public enum AchievementTag
{
    Common = 0,
    Uncommon = 1,
    Rare = 2,
    Epic = 3,
    Clothing = 4,
    Furniture = 5,
    Dye = 6,
    Avatar = 7,
    Ingredients = 8,
    Sanctuary = 9,
    LockPicks = 10,
    Expanse = 11,
    Inspiration = 12,
    Enigma = 13,
    Game = 14,
    Chest = 15,
    Quest = 16,
    Craft = 17,
    Unbind = 18,
    Trade = 19,
    Harvest = 20,
    Dig = 21,
    RockFlip = 22,
    QuestStep = 23,
    Basic = 24,
    Bronze = 25,
    Silver = 26,
    Gold = 27,
    Perfect = 28,
    SeasonPass = 29,
    Tier = 30,
    Challenge = 31,
    Low = 32,
    Medium = 33,
    High = 34,
    First = 35,
    Star = 36,
    List = 37,
}
