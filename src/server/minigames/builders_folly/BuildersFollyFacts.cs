namespace Tamsel.Server;

/// <summary>The levels of the builders' yard. The fields are those of the game's definition.</summary>
/// <param name="LevelNames">The files of the levels. They stay the same if an author adds or removes others.</param>
internal sealed record BuildersFollyFacts(string LevelScoresUserVarDefId, string ExpertLevelScoresUserVarDefId,
    List<BuildersFollyLevelFacts>? LevelGoals, List<BuildersFollyLevelFacts>? ExpertLevelGoals,
    List<BuildersFollyBoard>? Boards, List<BuildersFollyBoard>? ExpertBoards, List<BuildersFollyCraft>? Crafts,
    List<string>? LevelNames = null, List<string>? ExpertLevelNames = null);

internal sealed record BuildersFollyLevelFacts(List<BuildersFollyGoalFacts>? Goals);

internal sealed record BuildersFollyGoalFacts(int StationIndex, int ResourceIndex, int DyeIndex, int GoalPoints);
