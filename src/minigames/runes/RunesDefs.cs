[Authored]
public class RunesLevel
{
    /// <summary>The progress that completes the level.</summary>
    [ChartInt] public int levelThreshold;

    // The rewards that the server gives. Each element that has reached the level has its own.
    [ChartDef("Loot")] public string flameLootDefId = "";
    [ChartDef("Loot")] public string floraLootDefId = "";
    [ChartDef("Loot")] public string miasmaLootDefId = "";
}

/// <summary>Settings of the rune board.</summary>
[ChartComponent("Runes Game Data")]
public class RunesDataDefComponent : DefComponent
{
    [ChartInt] public int gridSize = 3;
    [ChartList] public List<RunesLevel> levelRewards = [];
    [ChartInt] public int powerUpMeterFillRateLevel1 = 3;
    [ChartInt] public int powerUpMeterFillRateLevel2 = 10;
    [ChartDef("CraftableItem", "UserVarTemplate")] public string scoreUserVarDefId = "";
}

[ChartTemplate("Runes Game", "", "Level")]
public class RunesGameTemplate : CasualGameTemplate
{
    public RunesDataDefComponent? runesDefComponent;
}
