using Kx.Debug;

/// <summary>
/// Counts what a level hides for a quest. Those who build the level write the numbers here, and copy them into the quest's definition with the
/// console command "questsummary".
/// </summary>
[ManagedBehaviourManager("QuestManager")]
public class QuestSummaryConfiguration : ManagedBehaviour
{
    /// <summary>The quest to which the summary belongs.</summary>
    [ChartDef("Quest")] public string questChartID = "";
    public QuestSummary questSummary = new();

    /// <summary>The summary as it stands in a cell of a chart.</summary>
    public string ToChartJson() => FieldJson.Write(questSummary).Replace("\"", "\\\"");

    [ConsoleCommand("questsummary", "Prints what the loaded levels hide for quests, as their definitions need it")]
    public static string DescribeAll() => Objects.All<QuestSummaryConfiguration>(inactive: true) is { Count: > 0 } all
        ? string.Join('\n', all.Select(static one => one.Describe())) : "No loaded level hides anything for a quest.";

    private string Describe()
    {
        var quest = QuestChartData.GetDefComponentWithDefID<QuestDefComponent>(questChartID);
        string known = quest?.summaryJson is { Length: > 0 } json ? FieldJson.Write(FieldJson.Read<QuestSummary>(json)) : "";
        string state = known == FieldJson.Write(questSummary) ? "as in its definition" : "its definition has other numbers";
        return $"{quest?.LocTitle?.localizedString ?? questChartID} ({state}): {ToChartJson()}";
    }
}
