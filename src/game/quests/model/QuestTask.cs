/// <summary>A task of the current objective, with the player's progress.</summary>
public class QuestTask(QuestDefTask? taskInfo)
{
    private int _currentProgress;

    public QuestDefTask? TaskInfo => taskInfo;
    /// <summary>
    /// A task without a definition needs a single step.
    /// </summary>
    public int TargetProgress => taskInfo?.targetProgress ?? 1;

    /// <summary>True after a change until the player has seen it.</summary>
    public bool IsUnread { get; private set; }

    public int CurrentProgress
    {
        get => _currentProgress;
        set
        {
            // A repeated value must not mark the task as unread again. Restored progress other
            // than zero does mark it, since it passes through here too.
            if (_currentProgress == value)
                return;
            _currentProgress = value;
            IsUnread = true;
        }
    }

    public bool IsCompleted => _currentProgress >= TargetProgress;
    /// <summary>
    /// A target of zero counts as done and avoids the division. The cast keeps fractions, so 1 of 4
    /// gives 0.25. There is no upper limit: 5 of 4 gives 1.25.
    /// </summary>
    public float NormalizedProgress => TargetProgress == 0 ? 1 : (float)_currentProgress / TargetProgress;

    /// <summary>
    /// The text may use {0} for the progress and {1} for the target, so "{0}/{1}" becomes "2/5".
    /// </summary>
    public string Description =>
        taskInfo?.LocalizedDescription?.localizedString is { } text ? string.Format(text, _currentProgress, TargetProgress) : "";

    public ImageDefComponent? ImageDef => taskInfo?.Image;
    public bool ShowProgressText => taskInfo?.showProgressText == true;

    [NotYetUsed("For a list of tasks that shows which are new.")]
    public void MarkAsRead() => IsUnread = false;
}
