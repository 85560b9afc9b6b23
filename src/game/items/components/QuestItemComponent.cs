/// <summary>A quest of the player, with the best result.</summary>
public class QuestItemComponent : ItemComponent
{
    public bool open = true;
    public QuestSummary? best;

    /// <summary>How many times the player has completed the quest.</summary>
    public int completions;

    /// <summary>How far the player is in each list. The server sends it only while another quest is the main quest.</summary>
    public List<QuestListProgress> progress = [];

    private TimestampItemComponent? _timestamp;

    public bool IsOpen => open;
    public QuestSummary? BestRunSummary => best;
    public int CompletionCount => completions;
    public bool IsActive => item.HasComponent<ActiveQuestItemComponent>();
    public DateTime TimeOpened => _timestamp?.Timestamp ?? DateTime.MinValue;

    public void CompleteQuest(QuestSummary inQuestSummary) => (best, open) = (inQuestSummary, false);

    public void ReopenQuest() => open = true;

    /// <summary>Lists of items don't have the progress. The server sends it apart from them, and perhaps before.</summary>
    public override ItemComponent? UpdateFromServerOverride(ItemComponent fromServer)
    {
        if (fromServer is QuestItemComponent { progress.Count: 0 } plain)
            plain.progress = progress;
        return null;
    }

    public override void OnLoaded() => _timestamp = item.GetComponent<TimestampItemComponent>();
}

/// <summary>How far the player is in the main objectives or in a side quest.</summary>
[Authored]
public class QuestListProgress
{
    /// <summary>-1 for the main objectives, else the number of a side quest.</summary>
    public int list = RecievedQuestCommandMessage.PrimaryKey;
    public int objective;

    /// <summary>The tasks of the objective that are done.</summary>
    public List<int> done = [];
}
