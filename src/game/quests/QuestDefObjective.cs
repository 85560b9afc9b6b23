/// <summary>A step of a quest. It consists of tasks.</summary>
[Authored]
public class QuestDefObjective
{
    [ChartDef("Localization", Label = "Localized Title")] public string localizedTitleDefID = "";
    [ChartList] public List<QuestDefTask> tasks = [];

    /// <summary>Reaching this objective finishes the quest. It has no tasks.</summary>
    [ChartBool] public bool isFinalObjective;

    private LocalizationDef? _localizedTitleDef;

    public LocalizationDef? LocalizedTitle => _localizedTitleDef ??= LocalizationChartData.GetDefWithDefID(localizedTitleDefID, true);
}

[Authored]
public class QuestDefTask
{
    [ChartDef("Image")] public string imageDefId = "";
    [ChartDef("Localization", Label = "Localized Description")] public string localizedDescriptionDefID = "";

    /// <summary>How many times the task must be done.</summary>
    [ChartInt] public int targetProgress = 1;
    [ChartBool] public bool showProgressText;

    private ImageDefComponent? _imageDef;
    private LocalizationDef? _localizedDescriptionDef;

    public ImageDefComponent? Image => _imageDef ??= BaseDef.isValidDefID(imageDefId)
        ? ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(imageDefId, true) : null;
    public LocalizationDef? LocalizedDescription =>
        _localizedDescriptionDef ??= LocalizationChartData.GetDefWithDefID(localizedDescriptionDefID, true);
}
