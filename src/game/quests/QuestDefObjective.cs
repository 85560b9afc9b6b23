/// <summary>A step of a quest, made of tasks.</summary>
[Authored]
public class QuestDefObjective
{
    [ChartDef("Localization", Label = "Localized Title")] public string localizedTitleDefID = "";
    [ChartList] public List<QuestDefTask> tasks = [];

    /// <summary>It has no tasks: whoever reaches it has finished the quest.</summary>
    [ChartBool] public bool isFinalObjective;

    private LocalizationDef? _localizedTitleDef;

    public LocalizationDef? LocalizedTitle => _localizedTitleDef ??= LocalizationChartData.GetDefWithDefID(localizedTitleDefID, true);
}

[Authored]
public class QuestDefTask
{
    [ChartDef("Image")] public string imageDefId = "";
    [ChartDef("Localization", Label = "Localized Description")] public string localizedDescriptionDefID = "";

    /// <summary>How often it must be done.</summary>
    [ChartInt] public int targetProgress = 1;
    [ChartBool] public bool showProgressText;

    private ImageDefComponent? _imageDef;
    private LocalizationDef? _localizedDescriptionDef;

    public ImageDefComponent? Image => _imageDef ??= BaseDef.isValidDefID(imageDefId) ? ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(imageDefId, true) : null;
    public LocalizationDef? LocalizedDescription => _localizedDescriptionDef ??= LocalizationChartData.GetDefWithDefID(localizedDescriptionDefID, true);
}
