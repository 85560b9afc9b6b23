namespace Tamsel.Server;

/// <summary>The levels of a code breaker and what they bring. The fields are those of the game's definition.</summary>
internal sealed record CodeBreakerFacts(List<CodeBreakerLevelFacts>? Levels, List<CodeBreakerRewardFacts>? LevelRewards, string ScoreUserVarDefId,
    string LevelsUnlockedUserVarDefId, int FirstGuessBonus, int LastIngredientBonus);

/// <param name="Name">It stays the same if an author adds or removes other levels. Players don't see it.</param>
internal sealed record CodeBreakerLevelFacts(string Name, int CodeLength, CodeColor Colors, bool AllowRepeatColors, int StartingIngredientCount,
    int ScorePerIngredient, List<TimerScoreFacts>? TimerScoreThresholds, int OneStarScore, int TwoStarScore, int ThreeStarScore);

internal sealed record TimerScoreFacts(int Seconds, int PointsPerSecond);

/// <summary>The prizes of one level or a range of levels, as indexes of the game's lists of loot.</summary>
internal sealed record CodeBreakerRewardFacts(int LevelIndex, bool IsRange, int EndLevelIndex, int OneStarRewardIndex, int TwoStarRewardIndex,
    int ThreeStarRewardIndex, int ThreeStarReplayRewardIndex);
