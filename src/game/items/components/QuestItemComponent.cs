/// <summary>A quest of the player, with the best result.</summary>
public class QuestItemComponent : ItemComponent
{
    public bool open = true;
    public QuestSummary? best;

    /// <summary>How many times the player has completed the quest.</summary>
    public int completions;

    private TimestampItemComponent? _timestamp;

    public bool IsOpen => open;
    public QuestSummary? BestRunSummary => best;
    public int CompletionCount => completions;
    public bool IsActive => item.HasComponent<ActiveQuestItemComponent>();
    public DateTime TimeOpened => _timestamp?.Timestamp ?? DateTime.MinValue;

    public void CompleteQuest(QuestSummary inQuestSummary) => (best, open) = (inQuestSummary, false);

    public void ReopenQuest() => open = true;

    public override void OnLoaded() => _timestamp = item.GetComponent<TimestampItemComponent>();
}
