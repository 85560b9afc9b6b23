/// <summary>The screens of the code breaker. The game shows them, and their buttons lead the player through it.</summary>
public partial class CodeBreakerUI : BehaviourBase
{
    private const int RedLevels = 10;

    public SceneObject startScreen;
    public CodeBreakerLevelSelect levelSelectScreen;
    public SceneObject HUD;
    public SceneObject successPopup;
    public SceneObject failPopup;
    public SceneObject? quitPopup;
    public SceneObject? tutorialPopup;

    /// <summary>The first steps in the kitchen.</summary>
    public CodeBreakerTutorial? forcedTutorial;
    public KxButton? startButton;
    public SceneObject dropButton;
    public SceneObject mixButton;
    public CodeBreakerScoreUI? scoreResults;
    public CodeBreakerRewardUI? rewardUI;

    /// <summary>Leads to the next recipe. After the last one, the host says that all are known.</summary>
    public SceneObject? previousButton;
    public SceneObject? nextButton;
    public SceneObject? allKnownText;

    /// <summary>The badge of most levels, and that of every tenth.</summary>
    public Sprite? levelIcon_Normal;
    public Sprite? levelIcon_Red;
    public KxImage? successLevelIcon;
    public KxTextLabel? successLevelText;
    public KxImage? pausedLevelIcon;
    public KxTextLabel? pausedLevelText;
    public KxTextLabel? failureHintText;

    /// <summary>Shows the secret code of a lost level.</summary>
    public CodeNoteUI? failSecretCode;
    public SceneObject? codeNoteRules_DuplicatesAllowed;
    public SceneObject? codeNoteRules_NoDuplicatesAllowed;
    public SceneObject? codeNoteRulesContainer;
    public CodeBreakerGame? game;
    public KxTextLabel? timerText;

    /// <summary>The sheet with the guesses, and the clock. They hang in the kitchen only during a level.</summary>
    public List<SceneObject> boards = [];
    public CodeBreakerDialogPopup? dialogPopup;

    /// <summary>What the host says about guesses: all wrong, only misplaced colours, and some in their place.</summary>
    [ChartDef("Localization")] public List<string> missVovoruzovaDialog = [];
    [ChartDef("Localization")] public string missVovoruzovaWinDialog = "";
    [ChartDef("Localization")] public string missVovoruzovaLoseDialog = "";
    [ChartDef("Localization")] public List<string> failureHintStringIds = [];

    /// <summary>The hint for players who have used a colour twice where no code does.</summary>
    [ChartDef("Localization")] public string failureHintNoDupes = "";

    private const float DialogDelay = 0.5f, BlinkSeconds = 0.5f;
    private const int HappyEmote = 3;

    /// <summary>
    /// Set by ShowTutorial alone. The quit popup, the replay button and the back button act
    /// differently while it's true.
    /// </summary>
    private bool _showingTutorial;
    /// <summary>
    /// Open pauses, counted from the messages that this object has heard.
    /// </summary>
    private int _pausedCount;
    /// <summary>
    /// Makes the clock blink. OnGamePaused kills it at each message, and OnDestroy at the end.
    /// </summary>
    private Tween? _timerPausedTween;
    /// <summary>
    /// Waits to show the host's next line. Kept so that a newer line or a cleared sheet can stop
    /// it.
    /// </summary>
    private Routine? _line;

    public bool Paused => _pausedCount > 0;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Records where the first note stands and hides the template, which has to happen before
        // ClearNotes places any notes.
        StartNotes();
        HideHUD();
        HideLevelSelectScreen();
        HideResults();
        quitPopup.OrNull()?.SetActive(false);
        tutorialPopup.OrNull()?.SetActive(false);
        HideForcedTutorial();
        // Levels are read from the game's data, so the player can't start until it is loaded.
        startButton.OrNull()?.Interactable = false;
        // The wait also ends when this object is destroyed, as it would otherwise go on without
        // end. The action therefore checks again whether the object exists.
        this.DoAfter(() => !this.Exists() || Core.Loaded && CodeBreakerGame.instance.OrNull()?.gameData is not null, () =>
        {
            if (!this.Exists())
                return;
            // Pause messages sent before this point, such as the resume from HideResults above,
            // aren't counted here.
            this.Listen<CodeAttemptMessage>(message => StartRoutine(AddNote(message.Attempt)));
            this.Listen<CodeBreakerGamePausedMessage>(OnGamePaused);
            this.Listen<MinigamePrizeGiven>(message => rewardUI.OrNull()?.OnMinigamePrizeGiven(message));
            startButton.OrNull()?.Interactable = true;
        });
        // OnDestroy has to pop the same method, or the back button would still call a destroyed
        // screen.
        BackButtonHandler.Push(OnBackButton);
        CoreWindowManager.GameScreens = SceneObject;
    }

    protected override void OnDestroy()
    {
        BackButtonHandler.Pop(OnBackButton);
        _timerPausedTween?.Kill();
        base.OnDestroy();
    }

    public void ShowStartScreen()
    {
        HideHUD();
        ShowBoards(false);
        startScreen.SetActive(true);
        this.DoAfter(static () => Core.Loaded, () =>
        {
            // The player may have left the start screen while the core was loading. Its pause and
            // music would then begin after HideStartScreen had already ended them.
            if (!startScreen.Exists() || !startScreen.Active)
                return;
            CodeBreakerGamePausedMessage.Send(true);
            CodeBreakerAudio.PlaySplashMusic();
        });
    }

    private void HideStartScreen()
    {
        startScreen.SetActive(false);
        CodeBreakerGamePausedMessage.Send(false);
        CodeBreakerAudio.StopSplashMusic();
    }

    /// <summary>
    /// Pauses the game behind the list. HideLevelSelectScreen only hides the list and sends no
    /// resume.
    /// </summary>
    public void ShowLevelSelectScreen()
    {
        HideForcedTutorial();
        CodeBreakerGamePausedMessage.Send(true);
        ShowBoards(false);
        levelSelectScreen.SceneObject.SetActive(true);
    }

    private void ShowBoards(bool show) => boards.ForEach(board => board.SetActive(show));

    public void HideLevelSelectScreen() => levelSelectScreen.SceneObject.SetActive(false);

    public void ShowForcedTutorial() => ShowTutorial(true);

    public void HideForcedTutorial() => ShowTutorial(false);

    /// <summary>
    /// Keeps the lesson's object and _showingTutorial in step. The flag is set even if there is no
    /// lesson object.
    /// </summary>
    private void ShowTutorial(bool show)
    {
        forcedTutorial.OrNull()?.SceneObject.SetActive(show);
        _showingTutorial = show;
    }

    public void ShowHUD() => HUD.SetActive(true);

    public void HideHUD() => HUD.SetActive(false);

    public void ShowGameplayButtons() => SetGameplayButtons(true);

    public void HideGameplayButtons() => SetGameplayButtons(false);

    private void SetGameplayButtons(bool active)
    {
        dropButton.SetActive(active);
        mixButton.SetActive(active);
    }

    /// <summary>
    /// Shows 125.7 seconds as 2:05. Minutes aren't carried over into hours, so 3725 seconds give
    /// 62:05. The tags give all digits the same width, so that the text doesn't jump as the time
    /// changes.
    /// </summary>
    public void SetTimerText(float inSeconds)
    {
        var time = TimeSpan.FromSeconds(inSeconds);
        timerText.OrNull()?.Text = $"<mspace=5.5>{(int)time.TotalMinutes}</mspace>:<mspace=5.5>{time.Seconds:D2}</mspace>";
    }

    /// <summary>The time blinks while it stands still.</summary>
    private void OnGamePaused(CodeBreakerGamePausedMessage message)
    {
        int before = _pausedCount;
        // A resume without a counted pause leaves this at 0, so the next pause is again seen as
        // the step from running to paused.
        _pausedCount = message.Count(before);
        _timerPausedTween?.Kill();
        _timerPausedTween = null;
        if (!timerText.Exists())
            return;
        // The tween just killed may have left the text switched off.
        timerText.SceneObject.SetActive(true);
        // Blinking begins with the first pause, and only during a level; on the other screens the
        // time stands still without it.
        if (before == 0 && _pausedCount > 0 && game.Exists() && game.LevelRunning)
        {
            // The value takes 0.5 seconds from 0 to 1 and as long back. The text is on while it's
            // at most 0.5, which makes half a second on and half a second off in turn.
            _timerPausedTween = Tweens.Run(0, 1, BlinkSeconds, time => timerText.SceneObject.SetActive(time <= BlinkSeconds), this)
                .Eased(Ease.Linear).Looped(kind: LoopKind.BackAndForth);
        }
    }

    /// <summary>
    /// Needs a game with loaded data and a valid current level. The five shakes start 0.5, 2.5,
    /// 4.5, 6.5 and 8.5 seconds after the call and last 0.66 seconds each, so they don't overlap.
    /// </summary>
    public void SetLevelRules()
    {
        ShowRules(game!.gameData!.levels![game.currentLevel].allowRepeatColors);
        if (!codeNoteRulesContainer.Exists())
            return;
        Tweens.Kill(codeNoteRulesContainer, complete: true);
        // Shakes the rules a few times, so that they are noticed.
        for (int k = 0; k < 5; k++)
        {
            ((Rect)codeNoteRulesContainer.Transform)
                .ShakeAnchoredPosition(new Vector2(6, 0), 0.66f, vibrato: 15, randomness: 0, fades: false).After(0.5f + 2 * k);
        }
    }

    /// <summary>
    /// The lesson has its own secret code and no entry in the level data, so the rule is given
    /// here: no colour twice.
    /// </summary>
    public void SetLevelRulesForTutorial() => ShowRules(false);

    private void ShowRules(bool allowsRepeats)
    {
        ShowBoards(true);
        codeNoteRules_DuplicatesAllowed.OrNull()?.SetActive(allowsRepeats);
        codeNoteRules_NoDuplicatesAllowed.OrNull()?.SetActive(!allowsRepeats);
    }

    /// <summary>
    /// The index chooses both the line and the host's emote. As an unsigned number, -1 becomes
    /// larger than any count, so one comparison rejects negative and too large indices alike.
    /// </summary>
    public void ShowDialog(int inDialogIndex)
    {
        if ((uint)inDialogIndex < (uint)missVovoruzovaDialog.Count)
            Say(missVovoruzovaDialog[inDialogIndex], inDialogIndex);
    }

    public void ShowWinDialog() => Say(missVovoruzovaWinDialog, HappyEmote);

    public void ShowLoseDialog() => Say(missVovoruzovaLoseDialog, 0);

    private void Say(string line, int emote)
    {
        // A line that is still waiting is dropped: of two calls within half a second, only the
        // second is spoken.
        StopRoutine(_line);
        _line = StartRoutine(SayAfterPause());

        IEnumerator SayAfterPause()
        {
            yield return Wait.Seconds(DialogDelay);
            dialogPopup.OrNull()?.ShowDialogTextById(line, emote, true);
        }
    }

    /// <summary>The player has left the level that the host speaks of.</summary>
    private void EndLine()
    {
        StopRoutine(_line);
        // A popup that is already hiding is left to finish.
        if (dialogPopup.OrNull() is { hiding: false } popup)
            popup.HidePopup();
    }

    /// <summary>
    /// Called when a level has ended. A lost level needs the secret code, which may be null after a
    /// win; the scores are used only for a win. HideResults takes back the pause sent here.
    /// </summary>
    public void ShowResults(
        bool inSuccess, Code? inSecretCode, int inIngredientScore, int inTimeScore, int inFirstGuessBonus, int inLastIngredientBonus)
    {
        CodeBreakerGamePausedMessage.Send(true);
        successPopup.SetActive(inSuccess);
        failPopup.SetActive(!inSuccess);
        var level = game!.gameData!.levels![game.currentLevel];
        if (inSuccess)
        {
            scoreResults.OrNull()?.ShowScore(inTimeScore, inIngredientScore, inFirstGuessBonus, inLastIngredientBonus, level);
            ShowBadge(successLevelIcon, successLevelText);
            // Levels count from 0: of 50 levels, number 49 is the last. The button for the next
            // level then gives way to the host's text.
            bool isLast = game.currentLevel + 1 >= game.gameData.levels.Count;
            previousButton.OrNull()?.SetActive(game.currentLevel > 0);
            nextButton.OrNull()?.SetActive(!isLast);
            allKnownText.OrNull()?.SetActive(isLast);
        }
        else
            ExplainFailure(level, inSecretCode!);
        CodeBreakerAudio.PlayResultsStinger();
    }

    private void ExplainFailure(CodeBreakerLevel level, Code secret)
    {
        if (failSecretCode.Exists())
        {
            failSecretCode.SetCodeLength(secret.codeLength);
            // An attempt made from the secret alone, without comparing it to anything, lets the
            // note show its colours like those of a guess.
            failSecretCode.SetNote(new CodeAttempt(secret));
        }
        // A player who has used a colour twice against the rules gets the hint about that.
        // Otherwise one of the general hints is drawn at random; if there are none, the text stays
        // as it is.
        string hint = !level.allowRepeatColors && game!.PlayerUsedDuplicates ? failureHintNoDupes
            : failureHintStringIds.Count > 0 ? failureHintStringIds[Rng.Range(0, failureHintStringIds.Count)] : "";
        if (failureHintText.Exists() && hint.Length > 0)
            failureHintText.Text = LocalizationChartData.GetString(hint);
    }

    /// <summary>
    /// Serves the results and the quit popup. The current level counts from 0 and the badge from 1,
    /// so level 9 shows 10 and gets the red badge, as does level 19 with 20.
    /// </summary>
    private void ShowBadge(KxImage? icon, KxTextLabel? text)
    {
        int number = game!.currentLevel + 1;
        text.OrNull()?.Text = $"{number}";
        icon.OrNull()?.Sprite = number % RedLevels == 0 ? levelIcon_Red : levelIcon_Normal;
    }

    public void HideResults()
    {
        // Sent even if no results are open, as in OnCreate. The count of pauses doesn't fall below
        // 0 by it.
        CodeBreakerGamePausedMessage.Send(false);
        successPopup.SetActive(false);
        // Sets the places free, so that the prizes of the next level start at the first one again.
        rewardUI.OrNull()?.ClearRewards();
        failPopup.SetActive(false);
    }
}
