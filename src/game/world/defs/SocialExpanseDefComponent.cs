/// <summary>Describes an area in which players do quests together.</summary>
[ChartComponent("SocialExpanse")]
public class SocialExpanseDefComponent : DefComponent
{
    // Changes to the level during the area's quest.
    [ChartDef("LevelOverride", Label = "Linear Quest Level Override")] public string linearQuestLevelOverrideDefId = "";
    [ChartDef("LevelOverride", Label = "Linear Quest Audio Level Override")] public string linearQuestAudioLevelOverrideDefId = "";
    [ChartDef("LevelOverride", Label = "Base Level Remove Level Override")] public string baselevelRemoveLevelOverrideDefId = "";

    [ChartBool] public bool alwaysActive;
    [ChartEnum] public SocialExpanseArea socialExpanseArea;
    /// <summary>
    /// Holds the id of a text, not the name itself. QuestGiverName looks it up.
    /// </summary>
    [ChartDef("Localization", "LocalizationTemplate", Label = "Quest Giver Name")] public string questGiverNameDefId = "";
    [ChartDef("Image", Label = "Quest Giver Icon")] public string questGiverIconDefId = "";
    [ChartList] public List<QuestDefObjective> primaryObjectives = [];
    /// <summary>
    /// Each entry is the id of a CraftableItem definition, not the definition itself.
    /// </summary>
    [ChartList, ChartDef("CraftableItem")] public ChartDefList requiredAvatarDefIds = new();

    /// <summary>
    /// Looked up anew at each call and never null: a missing definition and a definition without
    /// text both give "Name Missing".
    /// </summary>
    public virtual string QuestGiverName => LocalizationChartData.GetDefWithDefID(questGiverNameDefId)?.localizedString ?? "Name Missing";

    /// <summary>
    /// Can be null, as there is no substitute like the one for the name, so callers must check it.
    /// </summary>
    public ImageDefComponent? QuestGiverIconImageDef => ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(questGiverIconDefId, true);
}
