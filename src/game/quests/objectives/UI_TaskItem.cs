/// <summary>A task of a quest: a tick box, how often it is done, and what to do.</summary>
public class UI_TaskItem : BehaviourBase
{
    /// <summary>Reserved for a mark on tasks that the player has not seen yet.</summary>
    [Authored] private SceneObject? _unreadMarker;

    /// <summary>Its parent is the place for the tick box, which the last objective does not need.</summary>
    [Authored] private TamselButton? _isCompleteToggle;
    [Authored] private KxTextLabel _taskDescription;
    [Authored] private KxTextLabel _progressText;
    [Authored] private KxImage _iconImage;
    [Authored] private Color _taskCompleteColor = new(0, 1, 0);

    private QuestTask? _task;

    public void Setup(QuestTask inTask, bool inIsFinalObjective)
    {
        _task = inTask;
        RefreshText();
        RefreshIsUnread();
        RefreshIsCompleted();
        _isCompleteToggle.OrNull()?.SceneObject.Parent.OrNull()?.SetActive(!inIsFinalObjective);
        _iconImage.SceneObject.SetActive(inTask.ImageDef is not null);
        ShowOnceLoaded(inTask.ImageDef, _iconImage);
    }

    /// <summary>Leaves only the tick box and the count, or nothing if the task has no count.</summary>
    internal void Fold(bool isFolded)
    {
        _taskDescription.SceneObject.SetActive(!isFolded);
        SceneObject.SetActive(!isFolded || _task is { ShowProgressText: true });
    }

    /// <summary>An image without its picture would be a white square.</summary>
    private static void ShowOnceLoaded(ImageDefComponent? picture, KxImage image)
    {
        if (picture is null)
            return;
        image.Enabled = image.Sprite.Exists();
        CoreSharedUtils.SetIconUsingImageDefComponent(picture, image, CoreSharedUtils.EImageQuality.HQ,
            sprite => image.OrNull()?.Enabled = sprite.Exists());
    }

    public void RefreshText()
    {
        if (_task is null)
            return;
        _taskDescription.Text = _task.Description;
        _progressText.SceneObject.SetActive(_task.ShowProgressText);
        _progressText.Text = $"{_task.CurrentProgress}/{_task.TargetProgress}";
    }

    public void RefreshIsUnread() => _unreadMarker.OrNull()?.SetActive(false);

    public void RefreshIsCompleted()
    {
        if (_task is null)
            return;
        bool isDone = _task.IsCompleted;
        _isCompleteToggle.OrNull()?.IsOn = isDone;
        _taskDescription.Style = isDone ? _taskDescription.Style | FontStyle.Strikethrough : _taskDescription.Style & ~FontStyle.Strikethrough;
        _progressText.Color = isDone ? _taskCompleteColor : Color.White;
    }
}
