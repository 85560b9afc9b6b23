/// <summary>Achievements that give experience only the first time.</summary>
public enum UniqueType { GameLevel = 0, SeasonPass = 1 }

/// <summary>Something that players do, and how often.</summary>
[Authored, ShortForm(nameof(action), nameof(value), nameof(comparison))]
public class AchievementAction
{
    [ChartStringEnum(typeof(AchievementActionType))] public string action = nameof(AchievementActionType.GainItem);
    [ChartStringEnum(typeof(AchievementComparison))] public string comparison = nameof(AchievementComparison.GreaterThanOrEqual);
    [ChartInt] public int value;
}

/// <summary>Base of definitions that count the player's actions.</summary>
public abstract class AchievementDefComponent : DefComponent
{
    [ChartList(true)] public List<AchievementAction> actions = [];
    [ChartStringEnum(typeof(AchievementOperation))] public string operation = nameof(AchievementOperation.Increment);

    /// <summary>If this list has things or levels of games, only actions with one of them count.</summary>
    [ChartList, ChartDef("")] public List<string> defs = [];
    [ChartList, ChartStringEnum(typeof(AchievementTag))] public List<string> tags = [];
}

/// <summary>A count of what the player does.</summary>
[ChartComponent("Achievement Tag")]
public class AchievementTagDefComponent : AchievementDefComponent;
