/// <summary>The page of the quest log: the quests that players can do, and behind a button those that they have finished.</summary>
public class UI_QuestPanel : BehaviourBase
{
    private const float FadeSeconds = 0.25f;

    [Authored] private TamselButton _completedQuestsButton;
    [Authored] private AlphaGroup _completedQuestsGroup;

    /// <summary>What the finished quests cover.</summary>
    [Authored] private AlphaGroup? _openQuestsGroup;

    protected override void OnStart()
    {
        this.Listen<LinearQuestCompleteMessage>(_ => _completedQuestsButton.Interactable = true);
        _completedQuestsButton.Interactable =
            QuestManager.instance.OrNull()?.LinearQuestListData.Quests.Exists(static quest => quest.IsCompleted) == true;
    }

    /// <summary>Players who come back later see the open quests first.</summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        Set(_completedQuestsGroup, false);
        Set(_openQuestsGroup, true);
    }

    [Callable]
    public void BtnClicked_ViewCompletedQuests(bool inView)
    {
        Fade(_completedQuestsGroup, inView);
        Fade(_openQuestsGroup, !inView);
    }

    private static void Set(AlphaGroup? group, bool isVisible)
    {
        if (!group.Exists())
            return;
        Tweens.Kill(group);
        group.Alpha = 1;
        group.SceneObject.SetActive(isVisible);
    }

    private static void Fade(AlphaGroup? group, bool isIn)
    {
        if (!group.Exists())
            return;
        Tweens.Kill(group);
        if (isIn)
        {
            group.Alpha = 0;
            group.SceneObject.SetActive(true);
            group.TweenAlpha(1, FadeSeconds);
        }
        else
            group.TweenAlpha(0, FadeSeconds).OnComplete(() => group.OrNull()?.SceneObject.SetActive(false));
    }
}
