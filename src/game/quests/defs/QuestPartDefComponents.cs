/// <summary>An objective that several quests can have.</summary>
[ChartComponent("Objective")]
public class ObjectiveDefComponent : DefComponent
{
    [ChartDef("Localization", Label = "Localized Title")] public string localizedTitleDefID = "";
    [ChartList, ChartDef("Task")] public ChartDefList taskDefs = new();

    /// <summary>Reaching this objective finishes the quest.</summary>
    [ChartBool] public bool isFinalObjective;

    private LocalizationDef? _localizedTitle;

    public LocalizationDef? LocalizedTitle => _localizedTitle ??= LocalizationChartData.GetDefWithDefID(localizedTitleDefID, true);
}

[ChartComponent("Task")]
public class TaskDefComponent : DefComponent
{
    [ChartDef("Image")] public string imageDefId = "";
    [ChartDef("Localization", Label = "Localized Description")] public string localizedDescriptionDefID = "";

    /// <summary>How many times the task must be done.</summary>
    [ChartInt] public int targetProgress;
    [ChartBool] public bool showProgressText;

    private ImageDefComponent? _image;
    private LocalizationDef? _localizedDescription;

    public ImageDefComponent? Image => _image ??= ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(imageDefId, true);
    public LocalizationDef? LocalizedDescription =>
        _localizedDescription ??= LocalizationChartData.GetDefWithDefID(localizedDescriptionDefID, true);
}

[ChartComponent("DailyQuest")]
public class DailyQuestDefComponent : DefComponent
{
    [ChartDef("Localization", Label = "Localized Title")] public string locTitleDefID = "";

    /// <summary>The id by which the server knows the quest.</summary>
    [ChartString] public string dailyQuestUUID = "";

    private LocalizationDef? _locTitle;

    public LocalizationDef? LocTitle => _locTitle ??= LocalizationChartData.GetDefWithDefID(locTitleDefID, true);
}

/// <summary>A quest that players can only do for some days.</summary>
[ChartComponent("QueensQuestEvent")]
public class QueensQuestEventDefComponent : DefComponent
{
    /// <summary>Remembers for each player how far they are.</summary>
    [ChartDef("CraftableItem", Label = "Cached User Var", Needs = typeof(UserVarDefComponent))] public string cachedUserVarDefId = "";
    [ChartDef("Localization", Label = "Localized Title")] public string locTitleDefID = "";
    [ChartDef("Localization", Label = "Localized Description")] public string locDescriptionDefID = "";
    [ChartDef("Image", Label = "Game Image")] public string gameImageDefId = "";
    [ChartList] public List<QuestDefObjective> primaryObjectives = [];

    private BaseDef? _craftableItemDef;
    private LocalizationDef? _locTitle, _locDescription;
    private ImageDefComponent? _gameImage;

    public BaseDef? CraftableItemDef => _craftableItemDef ??= CraftableItemChartData.GetDefWithDefID(cachedUserVarDefId, true);
    public LocalizationDef? LocTitle => _locTitle ??= LocalizationChartData.GetDefWithDefID(locTitleDefID, true);
    public LocalizationDef? LocDescription => _locDescription ??= LocalizationChartData.GetDefWithDefID(locDescriptionDefID, true);
    public ImageDefComponent? GameImage => _gameImage ??= ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(gameImageDefId, true);
}

/// <summary>What players get at the end of a quest that no talk ends.</summary>
[ChartComponent("Quest Prize")]
public class QuestPrizeDefComponent : DefComponent
{
    [ChartDef("Loot")] public string lootDefId = "";

    /// <summary>For quests that come again: the loot for players who have all things of the other one.</summary>
    [ChartDef("Loot")] public string againLootDefId = "";
}

/// <summary>A page of a tutorial: a text and a picture.</summary>
[Authored, ShortForm(nameof(localizationDefId), nameof(imageDefID))]
public class TutorialPageInfo
{
    [ChartDef("Localization")] public string localizationDefId = "";
    [ChartDef("Image")] public string imageDefID = "";
}

[ChartComponent("Tutorial Pop-Up")]
public class TutorialPopUpDefComponent : DefComponent
{
    [ChartList] public List<TutorialPageInfo> pages = [];

    /// <summary>Replaces the pages on phones and tablets, unless it is empty.</summary>
    [ChartList] public List<TutorialPageInfo> mobileOverridePages = [];
}

[ChartComponent("TutorialQuest")]
public class TutorialQuestDefComponent : DefComponent
{
    [ChartList] public List<QuestDefObjective> primaryObjectives = [];
}
