/// <summary>The side quests below the main quest, one at a time.</summary>
public class UI_QuestStepTrackerSecondary : UI_QuestStepTracker
{
    private const float FadeSeconds = 0.25f;

    [Authored] private UI_ObjectiveItem _objectiveItemTemplate;
    [Authored] private SceneObject _objectiveItemParent;
    [Authored] private KxTextLabel _unreadCountText;
    [Authored] private SceneObject _unreadCountGroup;
    [Authored] private TamselButton _selectLeftBtn;
    [Authored] private TamselButton _selectRightBtn;
    [Authored] private TamselAudioInfo? _questAddedSound;

    /// <summary>
    /// Holds open quests first and completed ones behind them. SpawnSecondaryQuestItem and
    /// CompleteSecondaryQuestItem keep that order. Only the item at _selectedIndex is shown.
    /// </summary>
    private readonly List<UI_ObjectiveItem> _objectiveItems = [];
    /// <summary>
    /// Stays -1 until the first item is selected. It must follow its item whenever the list is
    /// reordered, because SelectItem uses it to find the item to hide.
    /// </summary>
    private int _selectedIndex = -1;

    protected override void MStart()
    {
        base.MStart();
        this.Listen<PrimaryQuestRemovedMessage>(_ => RemoveAll());
        this.Listen<SecondaryQuestAddedMessage>(message =>
        {
            SpawnSecondaryQuestItem(message.SecondaryQuest);
            if (message.IsNews)
                _questAddedSound?.Play(SceneObject);
        });
        this.Listen<SecondaryQuestUpdatedMessage>(message => UpdateSecondaryQuestItem(message.SecondaryQuest));
        this.Listen<SecondaryQuestRemovedMessage>(message => RemoveSecondaryQuestItem(message.SecondaryQuest));
        // Hidden before the loop, not after it: spawning the first item switches the tracker on
        // again.
        SceneObject.SetActive(false);
        // The quests may have begun before the HUD.
        foreach (var known in QuestManager.instance.OrNull()?.SecondaryQuests ?? [])
            SpawnSecondaryQuestItem(known);
        // Without known quests, the loop spawns nothing, so the count has to be set here as well.
        RefreshUnreadCount();
    }

    private UI_ObjectiveItem? Find(Quest quest) => _objectiveItems.Find(item => item.Quest == quest);

    public void SpawnSecondaryQuestItem(Quest quest)
    {
        // The copy starts inactive. SelectItem shows it when its turn comes, so two quests never
        // overlap.
        var item = _objectiveItemTemplate.Copy(_objectiveItemParent, active: false);
        item.IsFolded = !IsSlidOut;
        item.Setup(quest);
        // QuestManager remembers what was read, so a quest that is spawned again doesn't count as
        // new.
        if (quest.IsCompleted || QuestManager.instance.OrNull()?.HasRead(quest) == true)
            item.MarkAsRead();
        // Those that are done stay behind the others.
        int done = quest.IsCompleted ? -1 : _objectiveItems.FindIndex(static other => other.Quest is { IsCompleted: true });
        // An open quest goes before the first completed one: with [open, done, done], it gets
        // index 1. A completed quest, or one in a list without completed ones, goes to the end.
        int index = done < 0 ? _objectiveItems.Count : done;
        _objectiveItems.Insert(index, item);
        if (_objectiveItems.Count == 1)
        {
            SceneObject.SetActive(true);
            SelectItem(0);
        }
        else if (index <= _selectedIndex)
        {
            // The selected quest is done, so the new one takes its place.
            _selectedIndex++;
            // The index was raised first because the insertion moved the selected item back by
            // one. SelectItem therefore hides the right item before it shows the new one.
            SelectItem(index);
        }
        RefreshSelectionButtons();
        RefreshUnreadCount();
    }

    public void UpdateSecondaryQuestItem(Quest quest)
    {
        if (Find(quest).OrNull() is not { } item)
            return;
        item.Setup(quest);
        if (!item.IsUnread)
            MarkAsRead(item);
        if (quest.IsCompleted)
            CompleteSecondaryQuestItem(item);
    }

    /// <summary>Moves a quest that is done behind the others. It no longer counts as new. The selected one stays selected.</summary>
    public void CompleteSecondaryQuestItem(UI_ObjectiveItem item)
    {
        // The item is remembered, not its index, because the move shifts the others. With [A, B,
        // C] and C selected, completing A gives [B, C, A], and the index goes from 2 to 1.
        var selected = _objectiveItems[_selectedIndex];
        _objectiveItems.Remove(item);
        _objectiveItems.Add(item);
        _selectedIndex = _objectiveItems.IndexOf(selected);
        MarkAsRead(item);
        RefreshSelectionButtons();
        RefreshUnreadCount();
    }

    public void RemoveSecondaryQuestItem(Quest quest)
    {
        if (Find(quest).OrNull() is not { } item)
            return;
        int index = _objectiveItems.IndexOf(item);
        _objectiveItems.RemoveAt(index);
        item.SceneObject.Destroy();
        // An item before the selected one shifts it down by one. If the selected item itself goes,
        // its successor now has the same index, or SelectItem clamps to the new last item.
        // Removing a later item changes nothing.
        if (index < _selectedIndex)
            _selectedIndex--;
        else if (index == _selectedIndex)
            SelectItem(index);
        if (_objectiveItems.Count == 0)
            Leave();
        RefreshSelectionButtons();
        RefreshUnreadCount();
    }

    /// <summary>
    /// Marks both the item, which the unread count reads, and the quest in QuestManager, which
    /// outlasts the item. Callers refresh the count themselves.
    /// </summary>
    private void MarkAsRead(UI_ObjectiveItem item)
    {
        item.MarkAsRead();
        if (item.Quest is { } quest)
            QuestManager.instance.OrFail().MarkAsRead(quest);
    }

    private void RemoveAll()
    {
        foreach (var item in _objectiveItems)
            item.OrNull()?.SceneObject.Destroy();
        _objectiveItems.Clear();
        Leave();
    }

    private void Leave()
    {
        // Slides the tab in by the same way as the button, while the tracker is still active.
        if (IsSlidOut)
            BtnClicked_SlideOutTab();
        SceneObject.SetActive(false);
    }

    public void SelectItem(int index)
    {
        if (_objectiveItems.Count == 0)
            return;
        // As uint, -1 becomes a huge number, so this one comparison rules out both a missing
        // selection and an index beyond a list that has shrunk.
        if ((uint)_selectedIndex < (uint)_objectiveItems.Count)
            _objectiveItems[_selectedIndex].SceneObject.SetActive(false);
        _selectedIndex = Math.Clamp(index, 0, _objectiveItems.Count - 1);
        var selected = _objectiveItems[_selectedIndex];
        selected.SceneObject.SetActive(true);
        selected.CanvasGroup.Alpha = 0;
        selected.CanvasGroup.TweenAlpha(1, FadeSeconds);
        // While the tab is folded, a selected quest stays unread. BtnClicked_SlideOutTab marks it
        // once the player slides the tab out.
        if (IsSlidOut)
            MarkAsRead(selected);
        RefreshSelectionButtons();
        RefreshUnreadCount();
    }

    public void RefreshSelectionButtons()
    {
        _selectLeftBtn.Interactable = _selectedIndex > 0;
        _selectRightBtn.Interactable = _selectedIndex < _objectiveItems.Count - 1;
    }

    public void RefreshUnreadCount()
    {
        int unread = _objectiveItems.Count(static item => item.IsUnread);
        _unreadCountGroup.SetActive(unread > 0);
        _unreadCountText.Text = $"{unread}";
    }

    [Callable]
    public void BtnClicked_SelectLeft()
    {
        if (_selectedIndex > 0)
            SelectItem(_selectedIndex - 1);
    }

    [Callable]
    public void BtnClicked_SelectRight()
    {
        if (_selectedIndex < _objectiveItems.Count)
            SelectItem(_selectedIndex + 1);
    }

    [Callable]
    public override void BtnClicked_SlideOutTab()
    {
        // Must run first, because the check below needs the state of IsSlidOut after the click.
        base.BtnClicked_SlideOutTab();
        if (!IsSlidOut || (uint)_selectedIndex >= (uint)_objectiveItems.Count)
            return;
        MarkAsRead(_objectiveItems[_selectedIndex]);
        RefreshUnreadCount();
    }

    protected override void FoldObjectives(bool isFolded)
    {
        // Covers the hidden items too, so they have the right state when they are selected. Later
        // ones get it in SpawnSecondaryQuestItem.
        foreach (var item in _objectiveItems)
            item.IsFolded = isFolded;
    }
}
