/*
 * Fills the closing window of a quest and, if there is a prize, hands it over before the player
 * can leave. Setup takes the quest and the summary from QuestManager, then SetupRewardState either
 * shows the open chest at once or starts PlayPrize. That coroutine runs the progress up from 0,
 * waits for the item popup to report back, and only then ends the prize and turns the buttons on.
 * OnBackButton reads the state of those buttons, so both ways out become available together.
 */
using System.Collections;

/// <summary>Opens at the end of a quest. Shows what the player has found, and a chest with the prize for finding everything.</summary>
public class UI_Window_QuestCompleteSummary : UI_Window_QuestResult<UI_Window_QuestCompleteSummary>
{
    /// <summary>
    /// In seconds. The shake starts after 0.5 and ends at 1.5, and the popup follows at about 2.5.
    /// </summary>
    private const float PrizeDelay = 0.5f, PrizeSeconds = 1, PopupDelay = 1;
    private const float ShakeStrength = 5, ShakeVibrato = 20;

    [Authored] private KxImage _questIconImage;
    [Authored] private KxTextLabel _questTitleText;
    [Authored] private KxTextLabel _questLocationText;
    [Authored] private UI_QuestSummary _questSummary;

    /// <summary>The buttons of the window. They are off until the player has seen the prize.</summary>
    [Authored] private List<TamselButton> _buttons = [];

    // The chest: closed, about to open, and open.
    [Authored] private SceneObject _chestClosedDisabledGroup;
    [Authored] private KxImage _chestClosedImage;
    [Authored] private SceneObject _chestClosedActiveGroup;
    [Authored] private SceneObject _chestOpenGroup;

    private Quest? _quest;

    public override void Setup(Action<bool> inResultCallback)
    {
        // Registers the callback first, so the window can give its answer even if the method
        // returns early below.
        base.Setup(inResultCallback);
        _quest = QuestManager.instance.OrNull()?.PrimaryQuest;
        if (_quest is not null)
        {
            (_questTitleText.Text, _questLocationText.Text) = (_quest.Title, _quest.Location);
            ShowPicture(_quest.ImageDef, _questIconImage);
        }
        if (QuestManager.questSummary is not { } summary)
            return;
        // The function reads _quest at each refresh. It gives false if there is no quest, whereas
        // a null function would count as complete.
        _questSummary.Setup(summary, () => _quest is { IsCompleted: true });
        SetupRewardState(QuestManager.allCompletePrizeDefId);
    }

    public void SetupRewardState(string inRewardDefId)
    {
        // An empty id means that there is no prize. The chest is then open and the buttons work
        // from the start.
        var prize = inRewardDefId.Length > 0 ? BaseDef.GetDef(inRewardDefId) : null;
        ShowChest(prize is null ? _chestOpenGroup : _chestClosedDisabledGroup);
        SetInteractable(prize is null);
        if (prize is not null)
            StartRoutine(PlayPrize(prize));
    }

    /// <summary>Like the buttons, Escape works only once the player has seen the prize.</summary>
    public override void OnBackButton()
    {
        // One button that is still off blocks Escape. An empty list passes the test.
        if (_buttons.TrueForAll(static button => button.Interactable))
            base.OnBackButton();
    }

    private IEnumerator PlayPrize(BaseDef prize)
    {
        // Setup has already drawn the real progress, so it is set back to 0 before the first wait.
        _questSummary.ShowProgress(0);
        yield return Wait.Seconds(PrizeDelay);
        ((Rect)_chestClosedImage.Transform).ShakeAnchoredPosition(new Vector2(ShakeStrength), PrizeSeconds, ShakeVibrato, fades: false);
        // Runs during the shake and lasts as long as the wait below, so the progress is full when
        // the chest changes.
        Tweens.Run(0, 1, PrizeSeconds, _questSummary.ShowProgress, this);
        yield return Wait.Seconds(PrizeSeconds);
        ShowChest(_chestClosedActiveGroup);
        yield return Wait.Seconds(PopupDelay);
        bool isSeen = false;
        UI_Window_ItemPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.QUESTEND_REWARD),
            LocalizationChartData.GetString(LocalizationDefDefines.UI_OK), prize, 1, () => isSeen = true);
        // The popup's callback sets the flag. EndPrize and the buttons must wait for it, or the
        // player could leave before seeing the prize.
        yield return Wait.Until(() => isSeen);
        QuestManager.EndPrize();
        ShowChest(_chestOpenGroup);
        SetInteractable(true);
    }

    private void ShowChest(SceneObject shown)
    {
        // Switches all three groups, so just the given one is active whatever was shown before.
        foreach (var group in new[] { _chestClosedDisabledGroup, _chestClosedActiveGroup, _chestOpenGroup })
            group.SetActive(ReferenceEquals(group, shown));
    }

    private void SetInteractable(bool isInteractable)
    {
        foreach (var button in _buttons)
            button.Interactable = isInteractable;
    }
}
