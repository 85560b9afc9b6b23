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

/// <summary>What the server must know of a quick game to judge a win.</summary>
[ChartComponent("Quick Game")]
public class QuickGameDefComponent : DefComponent
{
    /// <summary>In seconds. Nobody wins the game sooner, or finds what is rare in it, so the server gives nothing for that.</summary>
    [ChartFloat] public float shortestWin;

    /// <summary>Whether a win can be bronze, silver or gold. The server gives the same for each win of other games.</summary>
    [ChartBool] public bool hasTiers;

    /// <summary>What a win brings: for bronze, silver and gold, or a single number.</summary>
    [ChartList, ChartInt] public List<int> likes = [];

    /// <summary>
    /// The most embers that players can have after a win, as <see cref="likes"/>. Each is worth a like more, or a piece of <see cref="piece"/>.
    /// </summary>
    [ChartList, ChartInt] public List<int> embers = [];

    /// <summary>What players keep for each thing that they collect in this game. Empty if they collect embers.</summary>
    [ChartDef("CraftableItem", Needs = typeof(ItemDefComponent))] public string piece = "";

    /// <summary>In seconds. Nobody collects everything sooner. 0 if <see cref="shortestWin"/> says that, too.</summary>
    [ChartFloat] public float shortestCollecting;
}
