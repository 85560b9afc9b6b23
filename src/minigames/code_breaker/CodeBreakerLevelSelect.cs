/// <summary>The list of levels, and what the chosen one is about.</summary>
public class CodeBreakerLevelSelect : BehaviourBase
{
    private const int RedLevels = 10, LevelsInRow = 3;

    public SceneObject buttonHolder;
    public ScrollView? levelScrollRect;
    public SceneObject levelInfoContainer;
    public KxTextLabel levelHeaderText;
    public ScoreBar scoreBar = new();

    /// <summary>Seconds in which the best score counts up.</summary>
    public float scoreFillDuration = 3;
    public KxTextLabel levelScoreText;
    public SceneObject? ruleDuplicateIngredients;
    public SceneObject? ruleNoDuplicateIngredients;
    public KxTextLabel? ruleIngredientCountText;

    /// <summary>The template of a level's button.</summary>
    public CodeBreakerLevelButton levelButton;

    /// <summary>
    /// A button's place here is the index of its level, which OnLevelSelected relies on to find the
    /// best score.
    /// </summary>
    private readonly List<CodeBreakerLevelButton> _buttons = [];
    /// <summary>
    /// -1 means that no level is chosen, and the start button then does nothing.
    /// </summary>
    private int _currentLevelIndex = -1;

    private static List<CodeBreakerLevel>? Levels => CodeBreakerGame.instance.OrNull()?.gameData?.levels;

    protected override void OnCreate()
    {
        base.OnCreate();
        levelButton.SceneObject.SetActive(false);
        this.Listen<CodeBreakerLevelSelectedMessage>(message => OnLevelSelected(message.Level));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        HideInformation();
        // Without loaded levels, the list stays empty and nothing is selected.
        if (Levels is not { Count: > 0 } levels)
            return;
        for (int i = 0; i < levels.Count; i++)
        {
            var button = levelButton.SceneObject.Copy(buttonHolder, active: true).Get<CodeBreakerLevelButton>()!;
            // The index counts from 0, so index 9, shown as level 10, is the first red one.
            button.redLevel = (i + 1) % RedLevels == 0;
            button.SetLevel(i, levels[i]);
            _buttons.Add(button);
        }
        StartRoutine(SelectNewest(levels.Count));
    }

    private IEnumerator SelectNewest(int count)
    {
        yield return null;
        // UnlockedLevelCount is an index and can lie past the end once all levels are done: with
        // 30 levels, a value of 30 selects 29.
        int selected = Math.Min(CodeBreakerGame.instance!.UnlockedLevelCount, count - 1);
        CoreMessageManager.SendMessage(new CodeBreakerLevelSelectedMessage(selected));
        if (levelScrollRect.Exists())
            levelScrollRect.VerticalPosition = ScrollPosition(selected, count);
    }

    /// <summary>From 1 at the top to 0 at the bottom.</summary>
    public static float ScrollPosition(int selected, int count)
    {
        // Counts the rows below the first. 30 levels give 29 / 3 = 9, and index 14 lies in row 4,
        // so the position is 1 - 4 / 9, about 0.56. A single row gives 0, which must not become
        // the divisor.
        int rows = (count - 1) / LevelsInRow;
        return rows == 0 ? 1 : 1 - (float)(selected / LevelsInRow) / rows;
    }

    protected override void OnDisable()
    {
        // OnEnable makes new copies each time, so the old ones have to go or the levels would
        // appear twice.
        foreach (var button in _buttons)
            button.SceneObject.SafeDestroy();
        _buttons.Clear();
        base.OnDisable();
    }

    /// <summary>
    /// Builds the list anew, so that the buttons read the locks and best scores again. The choice
    /// goes back to the newest level.
    /// </summary>
    public void Refresh()
    {
        OnDisable();
        OnEnable();
    }

    private void HideInformation()
    {
        _currentLevelIndex = -1;
        levelScoreText.Text = $"{0:D4}";
        scoreBar.Clear(null);
        levelInfoContainer.SetActive(false);
    }

    public void OnLevelSelected(int index)
    {
        // The message can arrive while the list is switched off, and an index outside the list
        // yields null; both leave the display as it is.
        if (!SceneObject.Active || Levels?.ElementAtOrDefault(index) is not { } level)
            return;
        HideInformation();
        _currentLevelIndex = index;
        // Ends the count of the level chosen before, which would otherwise go on writing its score
        // into the same label.
        StopAllRoutines();
        scoreBar.Clear(level);
        levelInfoContainer.SetActive(true);
        levelHeaderText.Text = LocalizationChartData.Format(LocalizationDefDefines.CODEBREAKER_LEVEL, index + 1);
        ruleDuplicateIngredients.OrNull()?.SetActive(level.allowRepeatColors);
        ruleNoDuplicateIngredients.OrNull()?.SetActive(!level.allowRepeatColors);
        ruleIngredientCountText.OrNull()?.Text = $"{level.codeLength}";
        if (_buttons.ElementAtOrDefault(index).OrNull()?.BestScore is > 0 and var best)
            StartRoutine(CountUp(best, level));
    }

    private IEnumerator CountUp(long best, CodeBreakerLevel level)
    {
        for (float score = 0; MathF.Round(score) < best;)
        {
            // A best score of 1200 over 3 seconds grows by 400 a second, so a frame of 0.02
            // seconds adds 8. The minimum keeps the last step from overshooting.
            score = MathF.Min(score + best / scoreFillDuration * Clock.DeltaTime, best);
            levelScoreText.Text = $"{(long)MathF.Round(score):D4}";
            scoreBar.Show(score, level);
            yield return null;
        }
        levelScoreText.Transform.PunchScale(new Vector3(0.25f), 0.5f, vibrato: 3, elasticity: 0);
    }

    [Callable]
    public void BtnClicked_LevelStart()
    {
        // Only passes on the wish. The game asks the server, and the level opens when the answer
        // allows it.
        if (_currentLevelIndex >= 0)
            CoreMessageManager.SendMessage(new CodeBreakerLevelStartMessage(_currentLevelIndex));
    }
}
