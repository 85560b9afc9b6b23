/// <summary>Describes a quest: its levels, the number of players, and its objectives.</summary>
[ChartComponent("Quest")]
public class QuestDefComponent : DefComponent
{
    /// <summary>
    /// Easy is 0, so a quest that sets no difficulty counts as Easy.
    /// </summary>
    public enum QuestDifficultyLevel { Easy = 0, Normal = 1, Hard = 2 }

    /// <summary>
    /// None is 0 and so the default. A new side also needs a case in ChallengeBannerDefId, or its
    /// quests fall to the last case and get an empty banner id.
    /// </summary>
    public enum ChallengeAffiliation { None = 0, Dovudi = 1, Dazuzod = 2 }

    /// <summary>
    /// Wraps one list of objectives, so that secondaryObjectiveLists can hold several separate
    /// lists: with two entries of three objectives each, a quest has two groups, not one of six.
    /// </summary>
    [Authored]
    public class ObjectiveList
    {
        [ChartList] public List<QuestDefObjective> objectives = [];
    }

    [ChartBool] public bool disabled;
    [ChartEnum] public QuestDifficultyLevel difficultyLevel;
    [ChartBool] public bool isPlatformer;
    [ChartBool] public bool playAsPet;

    /// <summary>The quest begins at once, without a lobby in which players wait for each other.</summary>
    [ChartBool] public bool noLobby;
    [ChartDef("Localization", Label = "Localized Title")] public string locTitleDefID = "";
    [ChartDef("Localization", Label = "Localized Description")] public string locDescriptionDefID = "";
    [ChartDef("Localization", Label = "Localized Location")] public string locLocationDefID = "";
    [ChartDef("Localization", Label = "Localized Giver Name")] public string locGiverNameDefID = "";
    /// <summary>
    /// Holds ids of Level definitions. No property here resolves them, unlike the texts and images
    /// below, so readers look them up themselves.
    /// </summary>
    [ChartList, ChartDef("Level")] public ChartDefList baseRooms = new();
    [ChartList] public List<QuestDefObjective> primaryObjectives = [];
    [ChartList] public List<ObjectiveList> secondaryObjectiveLists = [];
    [ChartInt] public int minPlayers;
    [ChartInt] public int maxPlayers;
    [ChartDef("Image", Label = "Icon Image")] public string iconImageDefId = "";
    [ChartDef("Image", Label = "Game Image")] public string gameImageDefId = "";
    [ChartDef("Image", Label = "Banner Image")] public string bannerImageDefId = "";
    [ChartDef("Loot", Label = "All Complete Loot")] public string allCompleteLootDefId = "";
    [ChartEnum] public ChallengeAffiliation challengeAffiliation;

    /// <summary>How many secrets, treasures and so on the quest has. JSON of a <see cref="QuestSummary"/>.</summary>
    [ChartString] public string summaryJson = "";

    /// <summary>
    /// Filled by the properties below at their first successful read. A null result is not
    /// remembered, so the next read looks it up again. Once a field is filled, changing the
    /// matching id no longer changes what the property returns.
    /// </summary>
    private LocalizationDef? _locTitle, _locDescription, _locLocation, _locGiverName;
    private ImageDefComponent? _iconImage, _gameImage, _bannerImage;
    private LootDefComponent? _allCompleteLoot;

    public LocalizationDef? LocTitle => _locTitle ??= LocalizationChartData.GetDefWithDefID(locTitleDefID, true);
    public LocalizationDef? LocDescription => _locDescription ??= LocalizationChartData.GetDefWithDefID(locDescriptionDefID, true);
    public LocalizationDef? LocLocation => _locLocation ??= LocalizationChartData.GetDefWithDefID(locLocationDefID, true);
    public LocalizationDef? LocGiverName => _locGiverName ??= LocalizationChartData.GetDefWithDefID(locGiverNameDefID, true);
    /// <summary>
    /// Tests the id before the lookup, which GameImage and BannerImage don't do. The condition
    /// belongs to the right side of the assignment, so an id that isn't valid stores null and is
    /// tested again at the next read.
    /// </summary>
    public ImageDefComponent? IconImage => _iconImage ??= BaseDef.isValidDefID(iconImageDefId)
        ? ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(iconImageDefId, true) : null;
    public ImageDefComponent? GameImage => _gameImage ??= ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(gameImageDefId, true);
    public ImageDefComponent? BannerImage => _bannerImage ??= ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(bannerImageDefId, true);

    /// <summary>The banner of the side for which players compete. Empty if the quest is for no side.</summary>
    public string ChallengeBannerDefId => challengeAffiliation switch
    {
        ChallengeAffiliation.Dovudi => ImageDefDefines.CHALLENGE_DOVUDIBANNER,
        ChallengeAffiliation.Dazuzod => ImageDefDefines.CHALLENGE_DAZUZODBANNER,
        _ => "",
    };

    /// <summary>
    /// Cached like the texts: the first read that finds the loot keeps it, and later reads return
    /// the same object.
    /// </summary>
    public LootDefComponent? AllCompleteLoot =>
        _allCompleteLoot ??= LootChartData.GetDefComponentWithDefID<LootDefComponent>(allCompleteLootDefId, true);
}
