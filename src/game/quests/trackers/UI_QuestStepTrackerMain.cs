/// <summary>The player's main quest at the edge of the screen. A click slides it in until only pictures and counts are visible.</summary>
[ManagedBehaviourManager("WindowManager")]
public class UI_QuestStepTrackerMain : ManagedBehaviour
{
    private const float SlideSeconds = 0.25f;

    /// <summary>How far the tracker moves to the right when it slides in.</summary>
    private const float SlideWay = 208;
    private const float AlphaOut = 0.8f;

    [Authored] private Graphic _bgImage;
    [Authored] private UI_ObjectiveItem _objectiveItem;
    [Authored] private TamselAudioInfo? _questAddedSound;
    [Authored] private TamselAudioInfo? _questUpdatedSound;
    [Authored] private TamselAudioInfo? _questCompletedSound;

    /// <summary>In seconds.</summary>
    [Authored] private float _completeSoundDelay = 1;

    private Quest? _primaryQuest;
    private bool _isSlidOut;

    protected override void MStart()
    {
        base.MStart();
        this.Listen<PrimaryQuestAddedMessage>(OnAdded);
        this.Listen<PrimaryQuestUpdatedMessage>(OnUpdated);
        this.Listen<PrimaryQuestRemovedMessage>(_ => RemovePrimaryQuestItem());
        // The quest may have begun before the HUD.
        if (QuestManager.instance.OrNull()?.PrimaryQuest is { } known)
            Show(known);
        else
            SceneObject.SetActive(false);
    }

    private void OnAdded(PrimaryQuestAddedMessage message)
    {
        Show(message.SecondaryQuest);
        _questAddedSound?.Play(SceneObject);
    }

    private void Show(Quest quest)
    {
        SceneObject.SetActive(true);
        _primaryQuest = quest;
        _objectiveItem.Setup(quest);
        if (!_isSlidOut)
            BtnClicked_SlideOutTab();
    }

    private void OnUpdated(PrimaryQuestUpdatedMessage message)
    {
        var quest = message.SecondaryQuest;
        _objectiveItem.Setup(quest);
        if (quest.IsCompleted)
            Tweens.Call(_completeSoundDelay, () => _questCompletedSound?.Play(SceneObject), this);
        else if (quest.PrimaryObjectives is [_, .., var lastButOne, _] && lastButOne == quest.CurrentObjective.ObjectiveInfo)
            _questUpdatedSound?.Play(SceneObject);
    }

    public void RemovePrimaryQuestItem()
    {
        _objectiveItem.Setup(null);
        SceneObject.SetActive(false);
        _primaryQuest = null;
    }

    [Callable]
    public void BtnClicked_SlideOutTab()
    {
        _isSlidOut = !_isSlidOut;
        var rect = (Rect)Transform;
        Tweens.Kill(rect);
        Tweens.Kill(_bgImage);
        Tweens.To(rect, static it => it.AnchoredPosition.X, static (it, x) => it.AnchoredPosition = it.AnchoredPosition with { X = x },
            _isSlidOut ? 0 : SlideWay, SlideSeconds);
        Tweens.To(_bgImage, static it => it.Color.A, static (it, alpha) => it.Color = it.Color with { A = alpha },
            _isSlidOut ? AlphaOut : 1, SlideSeconds);
    }
}
