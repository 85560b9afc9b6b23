namespace Tamsel.Server;

/// <summary>A match-3 game as its definition describes it. The fields are named like there.</summary>
internal sealed record Match3Facts : Match3LevelData
{
    /// <summary>What the meter of the dizzy bird gains when a booster goes off.</summary>
    public int PowerupIncrement { get; init; } = 20;
    public List<Match3RewardFacts> LevelRewards { get; init; } = [];
    public List<Match3PuzzleFacts> AchievementPuzzles { get; init; } = [];

    /// <summary>The packs by which players can go on after the end of a game, in the order in which they can be bought.</summary>
    public List<string> Retries { get; init; } = [];

    // Variables of the player that the client reads.
    public string PersistentAchievementDataUserVarDefId { get; init; } = "";
    public string PuzzleRedemptionStatusUserVarDefId { get; init; } = "";
    public string PuzzlePieceRedemptionStatusUserVarDefId { get; init; } = "";
    public string SavedGameUserVarDefId { get; init; } = "";
    public List<Match3CounterFacts> AchievementToUserVarIndexList { get; init; } = [];

    /// <summary>Where the player's variable keeps a count. Without an entry, it is the count's own number.</summary>
    public int IndexOf(Match3AchievementType count) =>
        AchievementToUserVarIndexList.Find(pair => pair.AchievementType == count)?.UserVarIndex ?? (int)count;

    /// <summary>The number of the prize for a level; null if there is none.</summary>
    public int? RewardOf(int levelIndex) => LevelRewards.Find(reward => levelIndex == reward.LevelIndex
        || reward.IsRange && levelIndex > reward.LevelIndex && (reward.IsEndLevelInfinite || levelIndex <= reward.EndLevelIndex))?.RewardIndex;
}

internal sealed record Match3RewardFacts(int LevelIndex, bool IsRange, int EndLevelIndex, bool IsEndLevelInfinite, int RewardIndex);

/// <param name="PortraitNameRef">The text with its name.</param>
internal sealed record Match3PuzzleFacts(List<Match3PieceFacts> Achievements, string PortraitNameRef = "");

/// <param name="Threshold">The count at which the player can place the piece.</param>
internal sealed record Match3PieceFacts(Match3AchievementType AchievementType, int Threshold);

internal sealed record Match3CounterFacts(Match3AchievementType AchievementType, int UserVarIndex);
