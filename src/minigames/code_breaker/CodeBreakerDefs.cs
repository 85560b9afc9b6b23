/// <summary>
/// Holds the authored data of the code breaker: the rules and star thresholds of a level, the
/// rewards, and the component that gathers them. CodeBreakerGame fetches the component when it
/// begins, and the level generator and the list of levels read from it. A level is known by its
/// place in the list, counted from 0, and that index also finds its button and its best score. The
/// points come from the server, and GetStarCount turns them into stars.
/// </summary>
[Authored]
public class CodeBreakerLevel
{
    [ChartString] public string name = "";
    [ChartInt] public int codeLength = 4;
    [ChartEnumFlag] public CodeColor colors;
    [ChartBool] public bool allowRepeatColors;
    [ChartBool] public bool allowEmpty;
    [ChartInt] public int tryCount;

    /// <summary>How many ingredients of each colour the player has when the level starts.</summary>
    [ChartInt] public int startingIngredientCount = 15;
    [ChartInt] public int scorePerIngredient = 10;
    [ChartList] public List<TimerScore> timerScoreThresholds = [];
    [ChartInt] public int oneStarScore = 500;
    [ChartInt] public int twoStarScore = 1000;
    [ChartInt] public int threeStarScore = 1500;

    [NotYetUsed("The server counts the points.")]
    public int GetIngredientsLeftScore(int ingredientsLeft) => ingredientsLeft * scorePerIngredient;

    [NotYetUsed("The server counts the points.")]
    public int GetTimeBonusScore(int secondsToComplete) =>
        CodeBreakerRules.TimeBonus(timerScoreThresholds.Select(static tier => (tier.seconds, tier.pointsPerSecond)), secondsToComplete);

    /// <summary>
    /// The level button takes the result as an index into its selected faces, which run from no
    /// star to three, so it must stay between 0 and 3.
    /// </summary>
    public int GetStarCount(long score) => CodeBreakerRules.Stars(score, oneStarScore, twoStarScore, threeStarScore);
}

/// <summary>The rewards for one level or for a range of levels. They depend on the stars that the player gets.</summary>
[Authored]
public class CodeBreakerLevelReward
{
    [ChartInt] public int levelIndex;
    [ChartBool] public bool isRange;
    [ChartInt(VisibleBoolName = nameof(isRange))] public int endLevelIndex;
    [ChartInt] public int oneStarRewardIndex;
    [ChartInt] public int twoStarRewardIndex;
    [ChartInt] public int threeStarRewardIndex;
    [ChartInt] public int threeStarReplayRewardIndex;
}

/// <summary>Settings of the code breaker.</summary>
[ChartComponent("Code Breaker Game Data")]
public class CodeBreakerDefComponent : DefComponent
{
    [ChartList] public List<CodeBreakerLevelReward> levelRewards = [];
    [ChartDef("CraftableItem", "UserVarTemplate")] public string scoreUserVarDefId = "";
    [ChartDef("CraftableItem", "UserVarTemplate")] public string levelsUnlockedUserVarDefId = "";
    [ChartInt] public int firstGuessBonus = 100;
    [ChartInt] public int lastIngredientBonus = 100;
    /// <summary>
    /// Without it, GoToTutorialLevel does nothing. The tutorial takes the colours and the
    /// ingredient count from here, but the code length from its own secret code.
    /// </summary>
    [ChartClass] public CodeBreakerLevel? tutorialLevel;
    /// <summary>
    /// The order matters: best scores and the highest unlocked level are stored by index, so moving
    /// a level gives its score to another.
    /// </summary>
    [ChartList] public List<CodeBreakerLevel>? levels;
}
