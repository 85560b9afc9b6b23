// Records in the settings of the match-3 game.

/// <summary>The number of the reward for one level, or for several in a row.</summary>
[Authored]
public class Match3LevelReward
{
    [ChartInt] public int levelIndex;
    [ChartBool] public bool isRange;
    [ChartInt] public int endLevelIndex;
    [ChartBool] public bool isEndLevelInfinite;
    [ChartInt] public int rewardIndex;
}

/// <summary>A piece of a puzzle, which players get for a count.</summary>
[Authored, ShortForm(nameof(achievementType), nameof(threshold))]
public class Match3Achievement
{
    [ChartEnum] public Match3AchievementType achievementType;
    [ChartInt] public int threshold;
}

/// <summary>A picture whose pieces players earn.</summary>
[Authored]
public class Match3AchievementPuzzle
{
    [ChartDef("Image")] public string portraitImageRef = "";
    [ChartDef("Localization")] public string portraitNameRef = "";
    [ChartList] public List<Match3Achievement> achievements = [];
}

/// <summary>Cells in columns and rows from the first one.</summary>
[Authored]
public class BoosterMatchOffsetList
{
    [ChartList, ChartVector2] public List<Vector2> offsets = [];
}

/// <summary>A shape of equal tiles that makes a special one, with all ways in which it can lie.</summary>
[Authored]
public class BoosterShapeDataForDef
{
    [ChartEnum] public BoosterType boosterType;
    [ChartList] public List<BoosterMatchOffsetList> variations = [];
}

/// <summary>How the score that a level asks for grows.</summary>
[Authored]
public class Match3LevelGrowthRate
{
    [Authored, ChartInt] private int _roundToNearest = 100;
    [Authored, ChartInt] private int _startingLevelScore = 1000;
    [Authored, ChartFloat] private float _growthRate = 5;
    [Authored, ChartInt] private int _offset = 100;
    [Authored, ChartBool] private bool _useDebugScore;
    [Authored, ChartInt] private int _debugScore = 1000;
}

/// <summary>How likely levels have special orders, in percent.</summary>
[Authored]
public class Match3LevelSpecialOrder
{
    [Authored, ChartInt] private int _fromLevelNumber;
    [Authored, ChartInt] private int _toLevelNumber;
    [Authored, ChartBool] private bool _isToLevelInfinite;
    [Authored, ChartInt] private int _regularLevelAppearancePercent;
    [Authored, ChartInt] private int _accessoriesAppearancePercent;
    [Authored, ChartInt] private int _eggsAppearancePercent;
    [Authored, ChartInt] private int _limitedMovesAppearancePercent;
    [Authored, ChartInt] private int _comboAppearancePercent;
}

/// <summary>How large special orders are.</summary>
[Authored]
public class Match3SpecialOrderCountRangeByLevel
{
    [Authored, ChartInt] private int _fromLevelNumber;
    [Authored, ChartInt] private int _toLevelNumber;
    [Authored, ChartBool] private bool _isToLevelInfinite;
    [Authored, ChartInt] private int _minimumAccessoryCount;
    [Authored, ChartInt] private int _maximumAccessoryCount;
    [Authored, ChartInt] private int _minimumEggRowCount;
    [Authored, ChartInt] private int _maximumEggRowCount;
    [Authored, ChartInt] private int _minimumLimitedMovesOnlyCount;
    [Authored, ChartInt] private int _maximumLimitedMovesOnlyCount;
    [Authored, ChartInt] private int _minimumLimitedMovesComboCount;
    [Authored, ChartInt] private int _maximumLimitedMovesComboCount;
}

/// <summary>The place in a variable of the player that keeps a count.</summary>
[Authored, ShortForm(nameof(achievementType), nameof(userVarIndex))]
public class Match3AchievementUserVarIndexPair
{
    [ChartEnum] public Match3AchievementType achievementType;
    [ChartInt] public int userVarIndex;
}

/// <summary>What a count is called in the gallery. Counts within a single game take the text of the same count over all games.</summary>
[Authored, ShortForm(nameof(achievementType), nameof(text))]
public class Match3AchievementTypeData
{
    [ChartEnum] public Match3AchievementType achievementType;

    /// <summary>{0} is how far the player is, {1} the aim.</summary>
    [ChartDef("Localization")] public string text = "";
}
