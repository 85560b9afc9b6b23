/// <summary>The experience that an action gives.</summary>
[ChartComponent("XP")]
public class XpDefComponent : AchievementDefComponent
{
    [ChartInt] public int xpRewarded;
    [ChartBool] public bool multiply;

    /// <summary>How long the player must wait until the action gives experience again.</summary>
    [ChartClass] public ChartDuration? repeatWindow;
    [ChartList, ChartStringEnum(typeof(UniqueType))] public List<string> uniqueType = [];
}

/// <summary>A level that players reach by experience.</summary>
[ChartComponent("XP Level")]
public class XpLevelDefComponent : DefComponent
{
    [ChartInt] public int level;
    [ChartInt] public int requiredXP;
    [Authored, ChartClass] private BundlePackDefComponent.CraftableItemsEntry _reward = new();

    public BundlePackDefComponent.CraftableItemsEntry Reward => _reward;
}

[ChartComponent("Season Pass")]
public class SeasonPassDefComponent : DefComponent
{
    [ChartList, ChartDef("CraftableItem", "SeasonPassTierTemplate", Needs = typeof(SeasonPassTierDefComponent))]
    public ChartDefList tiers = new();
    [ChartList, ChartDef("CraftableItem", "SeasonPassChallengeTemplate", Needs = typeof(SeasonPassChallengeDefComponent))]
    public ChartDefList challenges = new();
    [Authored, ChartDef("BundlePack")] private string _purchaseableDef = "";

    /// <summary>The pack that players buy to get all rewards of the season.</summary>
    public BaseDef? PurchaseableDef => BaseDef.GetDef(_purchaseableDef);
}

[ChartComponent("Season Pass Tier")]
public class SeasonPassTierDefComponent : DefComponent
{
    [ChartBool] public bool isFree;
    [ChartInt] public int requiredAuraPoints;
    [Authored, ChartClass] private BundlePackDefComponent.CraftableItemsEntry _reward = new();

    public BundlePackDefComponent.CraftableItemsEntry Reward => _reward;
}

[ChartComponent("Season Pass Challenge")]
public class SeasonPassChallengeDefComponent : AchievementDefComponent
{
    [ChartInt] public int auraPointsReward;
}

/// <summary>In which week of the season a challenge appears. The first one has number 1.</summary>
[ChartComponent("Season Week")]
public class SeasonWeekDefComponent : DefComponent
{
    [ChartInt] public int week = 1;
}

/// <summary>A gift that waits for players, for example on a feast. The server reads it.</summary>
[ChartComponent("Occasion")]
public class OccasionDefComponent : DefComponent
{
    [ChartClass] public BundlePackDefComponent.CraftableItemsEntry gives = new();

    /// <summary>Tells the player what the gift is for.</summary>
    [ChartDef("Localization")] public string why = "";

    /// <summary>The first and the last day of a feast, such as "12-18". Empty for the arrival.</summary>
    [ChartString] public string from = "", to = "";
}

[ChartComponent("Vazozor")]
public class VazozorDefComponent : DefComponent;

[ChartComponent("Repetition")]
public class RepetitionDefComponent : DefComponent;
