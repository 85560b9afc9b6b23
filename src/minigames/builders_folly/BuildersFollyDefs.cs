/// <summary>An order for one station of the builders' yard: the goods to deliver, and the points for them.</summary>
[Authored, ShortForm(nameof(stationIndex), nameof(resourceIndex), nameof(dyeIndex), nameof(goalPoints))]
public class BuildersFollyGoal
{
    [ChartInt] public int stationIndex;
    [ChartInt] public int resourceIndex;
    [ChartInt] public int dyeIndex;
    [ChartInt] public int goalPoints;
}

[Authored]
public class BuildersFollyLevelGoals
{
    [ChartList] public List<BuildersFollyGoal> goals = [];
}

/// <summary>Settings of the builders' yard.</summary>
[ChartComponent("Builders Folly Game Data")]
public class BuildersFollyDefComponent : DefComponent
{
    /// <summary>The file with the levels and recipes. The server checks the players' plans by it.</summary>
    [ChartString] public string game = "";
    [ChartDef("CraftableItem", "UserVarTemplate")] public string levelScoresUserVarDefId = "";
    [ChartDef("CraftableItem", "UserVarTemplate")] public string expertLevelScoresUserVarDefId = "";
    [ChartClass] public BuildersFollyGoal tutorialLevelGoal_1 = new();
    [ChartClass] public BuildersFollyGoal tutorialLevelGoal_2 = new();
    [ChartList] public List<BuildersFollyLevelGoals> levelGoals = [];
    [ChartList] public List<BuildersFollyLevelGoals> expertLevelGoals = [];
}
