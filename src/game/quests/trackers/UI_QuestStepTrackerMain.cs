/// <summary>The player's main quest at the edge of the screen.</summary>
public class UI_QuestStepTrackerMain : UI_QuestStepTracker
{
    [Authored] private UI_ObjectiveItem _objectiveItem;
    [Authored] private TamselAudioInfo? _questUpdatedSound;
    [Authored] private TamselAudioInfo? _questCompletedSound;

    /// <summary>Times are in seconds.</summary>
    [Authored] private float _completeSoundDelay = 1;

    private Quest? _primaryQuest;

    protected override void MStart()
    {
        base.MStart();
        // The notification about a new quest has a sound.
        this.Listen<PrimaryQuestAddedMessage>(message => Show(message.SecondaryQuest));
        this.Listen<PrimaryQuestUpdatedMessage>(OnUpdated);
        this.Listen<PrimaryQuestRemovedMessage>(_ => RemovePrimaryQuestItem());
        // The quest may have begun before the HUD.
        if (QuestManager.instance.OrNull()?.PrimaryQuest is { } known)
            Show(known);
        else
            SceneObject.SetActive(false);
    }

    private void Show(Quest quest)
    {
        SceneObject.SetActive(true);
        _primaryQuest = quest;
        _objectiveItem.Setup(quest);
        if (!IsSlidOut)
            BtnClicked_SlideOutTab();
    }

    private void OnUpdated(PrimaryQuestUpdatedMessage message)
    {
        var quest = message.SecondaryQuest;
        _objectiveItem.Setup(quest);
        if (quest.IsCompleted)
        {
            // The notification about the end has a sound, but not if it takes the place of another one.
            if (CoreWindowManager.GetWindow<UI_Window_SystemNotifications>().OrNull() is { IsOpen: true })
                Tweens.Call(_completeSoundDelay, () => _questCompletedSound?.Play(SceneObject), this);
        }
        else if (message.IsNews && !quest.CurrentObjective.IsCompleted
            && quest.PrimaryObjectives is [_, .., var lastButOne, _] && lastButOne == quest.CurrentObjective.ObjectiveInfo)
        {
            _questUpdatedSound?.Play(SceneObject);
        }
    }

    public void RemovePrimaryQuestItem()
    {
        _objectiveItem.Setup(null);
        SceneObject.SetActive(false);
        _primaryQuest = null;
    }

    protected override void FoldObjectives(bool isFolded) => _objectiveItem.IsFolded = isFolded;
}
