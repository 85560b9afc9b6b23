/// <summary>What the player has to do now in a quest.</summary>
public class QuestObjective(QuestDefObjective? objectiveInfo)
{
    public QuestDefObjective? ObjectiveInfo => objectiveInfo;
    /// <summary>
    /// Built once, in the order of the definition, because Quest addresses tasks by their index.
    /// Without a definition the list is empty.
    /// </summary>
    public List<QuestTask> Tasks { get; } = [.. objectiveInfo?.tasks.Select(static task => new QuestTask(task)) ?? []];
    public string? Title => objectiveInfo?.LocalizedTitle?.localizedString;
    public bool IsFinalObjective => objectiveInfo?.isFinalObjective == true;
    public bool IsCompleted => Tasks.TrueForAll(static task => task.IsCompleted);
    /// <summary>
    /// Without tasks this is 1, in line with IsCompleted, and Average would throw on an empty list.
    /// Tasks at 1 of 2 and 3 of 3 give 0.75.
    /// </summary>
    public float NormalizedProgress => Tasks.Count == 0 ? 1 : Tasks.Average(static task => task.NormalizedProgress);
}
