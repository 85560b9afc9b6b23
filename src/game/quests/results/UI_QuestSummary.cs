/// <summary>Shows how many secrets, treasures and so on the player has found in a quest, and the progress of the whole quest.</summary>
public class UI_QuestSummary : BehaviourBase
{
    [Authored] private Color _completeColor = Color.White;
    [Authored] private Color _incompleteColor = Color.White;

    // A text for each kind of find, and the group that hides it in quests without this kind.
    [Authored] private KxTextLabel? _sideQuestsText;
    [Authored] private SceneObject? _sideQuestsGroup;
    [Authored] private KxTextLabel? _cindersDefeatedText;
    [Authored] private SceneObject? _cindersDefeatedGroup;
    [Authored] private KxTextLabel? _secretsFoundText;
    [Authored] private SceneObject? _secretsFoundGroup;
    [Authored] private KxTextLabel? _treasuresFoundText;
    [Authored] private SceneObject? _treasuresFoundGroup;
    [Authored] private KxTextLabel? _puzzlesSolvedText;
    [Authored] private SceneObject? _puzzlesSolvedGroup;

    [Authored] private KxImage? _progressImage;
    [Authored] private Slider? _progressSlider;
    [Authored] private KxTextLabel? _progressText;

    /// <summary>Shown once everything is found.</summary>
    [Authored] private AlphaGroup? _fullCompletionGroup;
    [Authored] private Widget? _fullCompletionSelectable;

    /// <summary>Explains the progress until everything is found.</summary>
    [Authored] private SceneObject? _halvesGroup;

    /// <summary>
    /// A new summary stands in until Setup runs, so that neither Refresh nor the comparison in
    /// OnStart meets null.
    /// </summary>
    private QuestSummary _summary = new();
    private Func<bool>? _questIsCompleteFunc;

    /// <summary>
    /// Asked anew at each refresh, so the quest may be completed while the summary is on screen. If
    /// Setup was given no function, the quest counts as complete.
    /// </summary>
    public bool QuestIsComplete => _questIsCompleteFunc?.Invoke() ?? true;
    public KxImage? ProgessImage => _progressImage.OrNull();
    public KxTextLabel? ProgressText => _progressText.OrNull();

    /// <summary>
    /// The numbers may change after Setup. A message about the summary shown here redraws it, and
    /// messages about other summaries are ignored.
    /// </summary>
    protected override void OnStart() => this.Listen<QuestSummaryUpdatedMessage>(message =>
    {
        if (message.QuestSummary == _summary)
            Refresh();
    });

    public void Setup(QuestSummary? inSummary, Func<bool>? inQuestIsComplete)
    {
        // A null summary is logged but still drawn, as a new QuestSummary, so Refresh can rely on
        // having one.
        if (inSummary is null)
            Dbg.LogError("UI_QuestSummary was given a null quest Summary to render!");
        (_summary, _questIsCompleteFunc) = (inSummary ?? new QuestSummary(), inQuestIsComplete);
        Refresh();
    }

    private void Refresh()
    {
        var tallies = _summary.summaryTallies;
        Show(tallies.sideQuests, _sideQuestsText, _sideQuestsGroup);
        Show(tallies.cinders, _cindersDefeatedText, _cindersDefeatedGroup);
        Show(tallies.secrets, _secretsFoundText, _secretsFoundGroup);
        Show(tallies.treasures, _treasuresFoundText, _treasuresFoundGroup);
        Show(tallies.puzzles, _puzzlesSolvedText, _puzzlesSolvedGroup);
        // Completion of the quest goes into the progress besides the tallies, so QuestIsComplete
        // has to be asked at each refresh.
        float progress = _summary.GetNormalizedProgress(QuestIsComplete);
        ShowProgress(progress);
        // Exactly 1 is needed here. At 0.99 the explanation in _halvesGroup is still shown and the
        // selectable is off, and at 1 they change places.
        _fullCompletionGroup.OrNull()?.SceneObject.SetActive(progress == 1);
        _fullCompletionSelectable.OrNull()?.Interactable = progress == 1;
        _halvesGroup.OrNull()?.SetActive(progress < 1);
    }

    /// <summary>
    /// With 3 of 5 the text is "3/5" in the incomplete color, and with 5 of 5 it takes the complete
    /// one. A target of 0 hides the whole group, so the "0/0" written before isn't seen. Text and
    /// group may each be missing from the layout.
    /// </summary>
    private void Show(QuestSummary.SummaryTally tally, KxTextLabel? text, SceneObject? group)
    {
        text.OrNull()?.Text = $"{tally.current}/{tally.targetMax}";
        text.OrNull()?.Color = tally.current == tally.targetMax ? _completeColor : _incompleteColor;
        group.OrNull()?.SetActive(tally.targetMax > 0);
    }

    /// <param name="progress">From 0 to 1.</param>
    public void ShowProgress(float progress)
    {
        // Touches only the image, the slider and the percentage, not the groups for full
        // completion. That lets a caller animate the progress without switching those groups on
        // and off.
        _progressImage.OrNull()?.FillAmount = progress;
        _progressSlider.OrNull()?.Value = progress;
        // The cast cuts off the fraction instead of rounding, so 0.999 gives "99%" and doesn't
        // claim that everything is found.
        _progressText.OrNull()?.Text = $"{(int)(progress * 100)}%";
    }
}
