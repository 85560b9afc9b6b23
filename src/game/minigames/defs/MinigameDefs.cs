[ChartComponent("Casual Game Common Data")]
public class CasualGameCommonDataDefComponent : DefComponent
{
    [ChartDef("Localization", Label = "Localized Game Name")] public string gameNameDefID = "";
}

[ChartComponent("Minigame")]
public class MinigameDefComponent : DefComponent
{
    [ChartInt] public int minPlayers;
    [ChartInt] public int maxPlayers;
    [ChartList, ChartInt] public List<int> secondsToCompleteEachStage = [];

    /// <summary>The packs that players can buy to try the game again.</summary>
    [ChartList, ChartDef("BundlePack", "BundlePackTemplate")] public ChartDefList retryPurchaseDefs = new();
}

/// <summary>Tables of loot, one of which the server gives for a result.</summary>
[Authored]
public class MinigameLootList
{
    [ChartList, ChartDef("Loot")] public ChartDefList list = new();
}

[ChartComponent("Minigame Reward List")]
public class MinigameRewardDefComponent : DefComponent
{
    [ChartList] public List<MinigameLootList> lootLists = [];
}
