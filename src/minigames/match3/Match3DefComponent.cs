/// <summary>Settings of the match-3 game.</summary>
[ChartComponent("Match 3 Game Data")]
public class Match3DefComponent : DefComponent
{
    [ChartList] public List<Match3LevelReward> levelRewards = [];
    /// <summary>
    /// The order matters. The places of a puzzle and of its pieces in these lists are sent to the
    /// server and select the slots that hold what is redeemed, so moving an entry gives it another
    /// one's state.
    /// </summary>
    [ChartList] public List<Match3AchievementPuzzle> achievementPuzzles = [];
    [ChartInt] public int gridSizeRow = 9;
    [ChartInt] public int gridSizeCol = 9;
    /// <summary>
    /// Added to the dizzy bird's meter for each booster that Match3Game counts, until the meter has
    /// reached Match3Rules.PowerupMax. The last step may go past that.
    /// </summary>
    [ChartInt] public int powerupIncrement = 20;
    [ChartList] public List<BoosterShapeDataForDef> boosterShapes = [];
    [ChartClass] public Match3LevelGrowthRate levelGrowthRate = new();
    [ChartList] public List<Match3LevelSpecialOrder> specialOrders = [];
    [ChartList] public List<Match3SpecialOrderCountRangeByLevel> specialOrderCountRanges = [];
    [ChartDef("CraftableItem", "UserVarTemplate")] public string persistentAchievementDataUserVarDefId = "";
    /// <summary>
    /// One slot for each puzzle, by its index. The value 1 means redeemed.
    /// </summary>
    [ChartDef("CraftableItem", "UserVarTemplate")] public string puzzleRedemptionStatusUserVarDefId = "";
    /// <summary>
    /// One slot for each piece, puzzle after puzzle: piece 2 of puzzle 1 is at
    /// Match3Rules.PiecesOfPuzzle + 2. The value 1 means redeemed.
    /// </summary>
    [ChartDef("CraftableItem", "UserVarTemplate")] public string puzzlePieceRedemptionStatusUserVarDefId = "";
    [ChartDef("CraftableItem", "UserVarTemplate")] public string savedGameUserVarDefId = "";
    /// <summary>
    /// If a count is listed twice, IndexOf takes the first entry.
    /// </summary>
    [ChartList] public List<Match3AchievementUserVarIndexPair> achievementToUserVarIndexList = [];
    /// <summary>
    /// Entries must be under the count over all games, because FindTypeData converts to that before
    /// it searches. An entry for a count within one game is not found.
    /// </summary>
    [ChartList] public List<Match3AchievementTypeData> achievementTypeDatas = [];

    /// <summary>Where the player's variable keeps a count. Without an entry, it is the count's own number.</summary>
    public int IndexOf(Match3AchievementType count) =>
        achievementToUserVarIndexList.Find(pair => pair.achievementType == count)?.userVarIndex ?? (int)count;

    /// <summary>What a count is called. Null if it has no text.</summary>
    public Match3AchievementTypeData? FindTypeData(Match3AchievementType count) =>
        achievementTypeDatas.Find(data => data.achievementType == count.OfAllGames());
}
