/// <summary>Shows what the player has to do now in a quest: a title and a row for each task.</summary>
public class UI_ObjectiveItem : BehaviourBase
{
    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private KxTextLabel _nameText;

    /// <summary>Shows the same name while the item is folded.</summary>
    [Authored] private KxTextLabel _foldedNameText;
    [Authored] private Transform _taskItemParent;

    /// <summary>The template of the rows.</summary>
    [Authored] private UI_TaskItem _taskItem;

    /// <summary>Shown instead of rows if there is no task.</summary>
    [Authored] private SceneObject? _noTasksGroup;

    /// <summary>The picture of the quest.</summary>
    [Authored] private KxImage? _questImage;

    private readonly List<UI_TaskItem> _taskItems = [];
    private QuestObjective? _objective;
    private Sprite? _templatePicture;
    private bool _isFolded;

    public AlphaGroup CanvasGroup => _canvasGroup;
    public Quest? Quest { get; private set; }

    /// <summary>True until the player has seen the objective.</summary>
    public bool IsUnread { get; private set; } = true;

    public void MarkAsRead() => IsUnread = false;

    /// <summary>Whether only the picture, a small name and the counts are shown. Tasks without a count are left out then.</summary>
    public bool IsFolded
    {
        get => _isFolded;
        set
        {
            _isFolded = value;
            _nameText.SceneObject.SetActive(!value);
            _foldedNameText.SceneObject.SetActive(value);
            foreach (var item in _taskItems)
                item.Fold(value);
        }
    }

    /// <summary>Shows the current objective of a quest. Call it again whenever the quest has changed.</summary>
    public void Setup(Quest? inQuest)
    {
        Quest = inQuest;
        if (inQuest is null)
        {
            RemoveTaskItems();
            return;
        }
        var current = inQuest.CurrentObjective;
        if (_objective == current && _taskItems.Count == current.Tasks.Count)
            RefreshTaskItems(current);
        else
        {
            RemoveTaskItems();
            _objective = current;
            SpawnTaskItems();
            ShowPicture(inQuest.ImageDef);
        }
        RefreshText();
    }

    private void RemoveTaskItems()
    {
        foreach (var item in _taskItems)
        {
            // It still exists until the end of the frame, and would be drawn above the new rows.
            item.OrNull()?.SceneObject.SetActive(false);
            item.OrNull()?.SceneObject.Destroy();
        }
        _taskItems.Clear();
    }

    /// <summary>Rows that are done go below the others.</summary>
    private void RefreshTaskItems(QuestObjective objective)
    {
        for (int i = 0; i < _taskItems.Count; i++)
        {
            _taskItems[i].Setup(objective.Tasks[i], objective.IsFinalObjective);
            if (objective.Tasks[i].IsCompleted)
                _taskItems[i].SceneObject.MoveLast();
        }
    }

    public void SpawnTaskItems()
    {
        var tasks = _objective?.Tasks ?? [];
        _noTasksGroup.OrNull()?.SetActive(tasks.Count == 0);
        foreach (var task in tasks)
        {
            var item = _taskItem.Copy(_taskItemParent.SceneObject, active: false);
            item.Setup(task, _objective!.IsFinalObjective);
            item.Fold(_isFolded);
            _taskItems.Add(item);
        }
    }

    /// <summary>Quests without a picture of their own have that of the template.</summary>
    private void ShowPicture(ImageDefComponent? picture)
    {
        if (!_questImage.Exists())
            return;
        if (!_templatePicture.Exists())
            _templatePicture = _questImage.Sprite;
        if (picture is null)
        {
            _questImage.Sprite = _templatePicture;
            return;
        }
        CoreSharedUtils.SetIconUsingImageDefComponent(picture, _questImage, CoreSharedUtils.EImageQuality.HQ, loaded =>
        {
            // Another quest may be shown by now.
            if (_questImage.Exists() && Quest?.ImageDef == picture)
                _questImage.Sprite = loaded.OrNull() ?? _templatePicture;
        }, setSprite: false);
    }

    public void RefreshText() => _nameText.Text = _foldedNameText.Text = _objective?.Title ?? "";
}
