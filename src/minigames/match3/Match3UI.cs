/// <summary>
/// The screens of the match-3 game: title, score, meters, objectives and everything that opens over the board. It holds no rules: the game
/// tells it what to show.
/// </summary>
public class Match3UI : BehaviourBase
{
    private const float FillTime = 0.25f, DizzyTime = 2.5f;

    public Match3Game game;
    public SceneObject splashScreen;
    public SceneObject hud;
    public TamselButton newGameButton;
    public TamselButton continueGameButton;
    public UI_CasualGameSlideshow? tutorialSlideshow;
    public Match3UI_PuzzleList puzzleList;
    public Match3UI_ResultsScreen resultsScreen;
    public SceneObject quitConfirmation;
    public SceneObject syncingPopup;

    /// <summary>Shown while only the dizzy bird can help.</summary>
    public SceneObject noMoveHint;

    public KxTextLabel scoreText;
    public KxTextLabel levelCountText;
    public Picture levelScoreFillbar;

    /// <summary>Rides on the end of the level's meter while it fills, between two places.</summary>
    public SceneObject scoreMeterFx;
    public Transform scoreMeterFxFloor;
    public Transform scoreMeterFxCeiling;

    public Picture powerUpFillbar;

    /// <summary>The two faces of the dizzy bird's button.</summary>
    public SceneObject powerupReady;
    public SceneObject powerupDisabled;

    /// <summary>Effects that begin when their objects become active.</summary>
    public SceneObject levelCompleteFx;
    public SceneObject dizzyBirdActivateFx;
    public SceneObject doublePeacockClearFx;

    public SceneObject singleObjectiveContainer;
    public SceneObject doubleObjectiveContainer;
    public LevelObjectiveUIGroup singleObjective;
    public LevelObjectiveUIGroup doubleObjective1;
    public LevelObjectiveUIGroup doubleObjective2;

    /// <summary>Pictures and texts of the special orders, in the order of <see cref="SpecialOrderType"/>.</summary>
    public List<Sprite> specialOrderIcons = [];
    [ChartList, ChartDef("Localization")] public List<string> specialOrderText = [];

    /// <summary>The number of prizes that the player has not looked at. Its parent is the badge, which hides at 0.</summary>
    public KxTextLabel rewardCounter;
    public Match3UI_RewardToast rewardToast;

    /// <summary>The template of the points that rise from the board.</summary>
    public Match3UI_ScoreFlashup scoreFlashup;

    private readonly Stack<Match3UI_ScoreFlashup> _unusedFlashups = [];
    private int _unreadRewardCount;

    protected override void OnStart()
    {
        base.OnStart();
        HideAllScreens();
        SetScreenVisible(splashScreen, true);
        SetImageFill(levelScoreFillbar, 0);
        (newGameButton.Interactable, continueGameButton.Interactable) = (false, false);
        ShowUnreadRewards(0);
        game.startLevelEvent.Listen(this, index => SetLevelText(index + 1));
        game.playerScore.Changed.Listen(this, OnScoreUpdated);
        game.playerPowerupMeter.Changed.Listen(this, SetPowerUpFill);
        game.powerupReadyEvent.Listen(this, OnPowerupReady);
        this.Listen<MinigamePrizeGiven>(OnMinigamePrizeGiven);
        BackButtonHandler.Push(OnBackButton);
        CoreWindowManager.GameScreens = SceneObject;
        // The saved game arrives together with the player's creature.
        this.DoAfter(() => !this.Exists() || Core.Loaded && UserManager.Me?.ActiveAvatarLookItem is not null, () =>
        {
            if (!this.Exists())
                return;
            Match3Audio.PlaySplashMusic();
            bool hasGame = SavedLevel > 0;
            continueGameButton.SceneObject.SetActive(hasGame);
            // The first button is what most players want. A new game ends the old one.
            if (!hasGame)
                newGameButton.Transform.Position = continueGameButton.Transform.Position;
            (newGameButton.Interactable, continueGameButton.Interactable) = (true, true);
            // A message in front of the game keeps the keys.
            if (!CoreWindowManager.IsPopupInFront)
                Focus.Select((hasGame ? continueGameButton : newGameButton).SceneObject);
        });
    }

    protected override void OnUpdate() =>
        noMoveHint.SetActive(game.gameBoard.BoardState == GameBoardState.OutOfMoves && !Match3Game.InputBlocked);

    protected override void OnDestroy()
    {
        BackButtonHandler.Pop(OnBackButton);
        base.OnDestroy();
    }

    /// <summary>Goes back from what is open over the board, and otherwise asks whether the player wants to leave.</summary>
    private void OnBackButton()
    {
        if (resultsScreen.SceneObject.ActiveSelf)
            resultsScreen.OnBackButton();
        else
            ShowQuitConfirmation(!quitConfirmation.ActiveSelf);
    }

    public static void SetScreenVisible(SceneObject inScreen, bool inVisible)
    {
        bool appears = inVisible && !inScreen.ActiveSelf;
        inScreen.SetActive(inVisible);
        if (appears)
            PlayTweens(inScreen);
    }

    private static void PlayTweens(SceneObject shown)
    {
        using var lease = ListPool<PropertyTweenAnimator>.Take(out var animators);
        shown.GetAllInChildren(animators);
        foreach (var animator in animators)
            animator.PlayTweenForward();
    }

    private static void Restart(SceneObject effect)
    {
        effect.SetActive(false);
        effect.SetActive(true);
        PlayTweens(effect);
    }

    private void HideAllScreens()
    {
        HideSplashScreen();
        HideHUD();
        BtnClicked_CancelQuitConfirmation();
        resultsScreen.Hide();
    }

    public void HideSplashScreen() => SetScreenVisible(splashScreen, false);

    public void ShowHUD() => SetScreenVisible(hud, true);

    private void HideHUD()
    {
        SetScreenVisible(hud, false);
        doublePeacockClearFx.SetActive(false);
        rewardToast.HideToast();
    }

    /// <summary>The level of the saved game, as players see it. 0 if there is none.</summary>
    private long SavedLevel => new CachedUserVar(game.GameData?.savedGameUserVarDefId ?? "").Value;

    /// <summary>Begins a new game. If that ends a saved one, the player is asked first.</summary>
    [Callable]
    public void BtnClicked_StartGame()
    {
        if (!splashScreen.ActiveSelf || SavedLevel <= 0)
        {
            StartGame();
            return;
        }
        UI_Window_YesNoPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.MATCH3_BEGINANEW),
            LocalizationChartData.Format(LocalizationDefDefines.MATCH3_SAVEDGAMEENDS, $"{SavedLevel}"), prefersNo: true, inResponseCallback: yes =>
            {
                if (yes && this.Exists())
                    StartGame();
            });
    }

    private void StartGame()
    {
        HideAllScreens();
        game.SendGameCommandGameStart();
        StartRoutine(WaitForGame());
    }

    [Callable]
    public void BtnClickedContinueGame()
    {
        HideAllScreens();
        game.SendGameCommandGameContinue();
        StartRoutine(WaitForGame());
    }

    /// <summary>If no game comes, players see the title again and can try once more.</summary>
    private IEnumerator WaitForGame()
    {
        yield return ServerAnswers.UntilSettled(() => hud.ActiveSelf);
        if (!hud.ActiveSelf)
            SetScreenVisible(splashScreen, true);
    }

    [Callable]
    public void BtnClicked_QuitGame() => game.ExitGame();

    [Callable]
    public void BtnClicked_QuitConfirmation() => ShowQuitConfirmation(true);

    [Callable]
    public void BtnClicked_CancelQuitConfirmation() => ShowQuitConfirmation(false);

    private void ShowQuitConfirmation(bool isShown)
    {
        // Each pause needs exactly one end.
        if (isShown == quitConfirmation.ActiveSelf)
            return;
        SetScreenVisible(quitConfirmation, isShown);
        CoreMessageManager.SendMessage(new CasualGamePausedMessage(isShown));
    }

    [Callable]
    public void BtnClicked_Tutorial()
    {
        tutorialSlideshow.OrNull()?.Show(0);
        Match3Audio.PlayPopupOpen();
    }

    [Callable]
    public void BtnClicked_Puzzles()
    {
        puzzleList.Show();
        Match3Audio.PlayPuzzleGalleryButton();
    }

    [Callable]
    public void BtnClicked_ShowGameProgress() => game.ShowLevelProgress();

    [Callable]
    public void BtnClicked_UsePowerupDizzyBird() => game.OnPowerupUsed();

    public void SetLevelText(int inLevelNumber) => levelCountText.Text = $"{inLevelNumber}";

    private void OnScoreUpdated(int inCurrentScore) => scoreText.Text = NumberText.Write(inCurrentScore);

    public void ClearMeters()
    {
        ClearScoreMeter();
        SetImageFill(powerUpFillbar, 0);
        ShowPowerup(false);
        OnScoreUpdated(0);
    }

    public void ClearScoreMeter() => SetImageFill(levelScoreFillbar, 0);

    public void OnLevelScoreMeterUpdated(Match3LevelObjectiveTrackingInfo? scoreTrackedObjective)
    {
        float fill = MathF.Min(1, scoreTrackedObjective?.Progress ?? 0);
        if (fill > 0 && levelScoreFillbar.FillAmount < 1)
        {
            scoreMeterFx.SetActive(true);
            UpdateScoreFxPosition();
            Match3Audio.PlayLevelScoreMeterFill();
        }
        // If the meter still fills, this ends its sparkle and its sound. So they don't begin again with each match of a long move.
        SetImageFill(levelScoreFillbar, fill, UpdateScoreFxPosition, () =>
        {
            scoreMeterFx.SetActive(false);
            Match3Audio.StopLevelScoreMeterFill();
        });
    }

    private void UpdateScoreFxPosition() => scoreMeterFx.Transform.Position =
        Vector3.Lerp(scoreMeterFxFloor.Position, scoreMeterFxCeiling.Position, Maths.Clamp01(levelScoreFillbar.FillAmount));

    private static void SetImageFill(Picture inFillImage, float inFillAmount, Action? onUpdate = null, Action? onComplete = null)
    {
        Tweens.Kill(inFillImage);
        if (inFillAmount <= 0)
            inFillImage.FillAmount = 0;
        else
            inFillImage.TweenFill(inFillAmount, FillTime).OnUpdate(() => onUpdate?.Invoke()).OnKill(() => onComplete?.Invoke());
    }

    private void SetPowerUpFill(int inPowerupMeter)
    {
        SetImageFill(powerUpFillbar, (float)inPowerupMeter / Match3Rules.PowerupMax, onComplete: Match3Audio.StopPowerUpMeterFill);
        if (inPowerupMeter > 0 && powerUpFillbar.FillAmount < 1)
            Match3Audio.PlayPowerUpMeterFill();
    }

    private void ShowPowerup(bool isReady)
    {
        powerupReady.SetActive(isReady);
        powerupDisabled.SetActive(!isReady);
    }

    private void OnPowerupReady()
    {
        ShowPowerup(true);
        powerupReady.Transform.LocalScale = new Vector3(0.5f);
        powerupReady.Transform.TweenScale(1, 0.5f).Eased(Ease.OutBack, overshoot: 3);
        Match3Audio.PlayPowerUpHatched();
    }

    public void OnPowerupUsed()
    {
        ShowPowerup(false);
        Restart(dizzyBirdActivateFx);
        this.DoAfterWait(DizzyTime, () => dizzyBirdActivateFx.OrNull()?.SetActive(false));
    }

    public void OnBoosterComboActivated_DoublePeacock()
    {
        Restart(doublePeacockClearFx);
        Match3Audio.PlayDoublePeacock();
    }

    public void PlayLevelCompleteFx()
    {
        Restart(levelCompleteFx);
        game.gameBoard.effects.Celebrate(game.gameBoard.grid.GetCenterPosition());
        Match3Audio.PlayLevelCompleted();
    }

    public void DisableLevelCompleteFx() => levelCompleteFx.SetActive(false);

    public void ShowSyncingPopup() => Restart(syncingPopup);
    public void HideSyncingPopup() => syncingPopup.SetActive(false);

    /// <param name="inSpecialOrders">One for each objective other than the score, in the same order.</param>
    /// <param name="inTrackingInfo">The score, and then the others.</param>
    public void SetLevelObjectiveUI(
        List<SpecialOrderType> inSpecialOrders, IReadOnlyList<Match3LevelObjectiveTrackingInfo> inTrackingInfo, bool doLevelObjectiveTween)
    {
        bool isSingle = inSpecialOrders.Count == 1, isDouble = inSpecialOrders.Count == 2;
        singleObjectiveContainer.SetActive(isSingle);
        doubleObjectiveContainer.SetActive(isDouble);
        if (isSingle && inTrackingInfo.Count == 2)
            Fill(singleObjective, inSpecialOrders[0], inTrackingInfo[1]);
        if (isDouble && inTrackingInfo.Count >= 3)
        {
            Fill(doubleObjective1, inSpecialOrders[0], inTrackingInfo[1]);
            Fill(doubleObjective2, inSpecialOrders[1], inTrackingInfo[2]);
        }
        if (!doLevelObjectiveTween || !isSingle && !isDouble)
            return;
        var panel = (isSingle ? singleObjectiveContainer : doubleObjectiveContainer).Transform;
        panel.LocalScale = new Vector3(0.6f);
        panel.TweenScale(1, 0.5f).Eased(Ease.OutBack);
        Match3Audio.PlayLevelObjectivesShown();
    }

    private void Fill(LevelObjectiveUIGroup slot, SpecialOrderType order, Match3LevelObjectiveTrackingInfo tracked)
    {
        int index = (int)order - 1;
        slot.Setup(specialOrderIcons[index], LocalizationChartData.GetString(specialOrderText[index]), tracked);
    }

    public void UpdateSpecialOrderObjectiveUI(Match3LevelObjectiveTrackingInfo inTrackingInfo)
    {
        if (singleObjectiveContainer.ActiveSelf)
            singleObjective.Refresh(inTrackingInfo);
        else if (doubleObjectiveContainer.ActiveSelf && !doubleObjective1.Refresh(inTrackingInfo))
            doubleObjective2.Refresh(inTrackingInfo);
    }

    /// <param name="doMovement">The points rise. Those of single tiles stay where they are.</param>
    public void ShowScoreFlashup(int inScore, Color inColor, bool doMovement, Vector3 inPosition)
    {
        var flashup = _unusedFlashups.TryPop(out var old) ? old
            : scoreFlashup.SceneObject.Copy(scoreFlashup.SceneObject.Parent).Get<Match3UI_ScoreFlashup>()!;
        flashup.Transform.Position = inPosition with { Z = scoreFlashup.Transform.Position.Z };
        flashup.Show(inScore, inColor, doMovement, _unusedFlashups.Push);
    }

    private void OnMinigamePrizeGiven(MinigamePrizeGiven prize)
    {
        if (prize.PrizeIndex1 != Match3Rules.LEVEL_PRIZE_LIST_INDEX)
            return;
        if (prize.ItemCount > 0)
            ShowUnreadRewards(_unreadRewardCount + 1);
        rewardToast.ShowToast(prize.ItemDefId, prize.ItemCount);
    }

    private void ShowUnreadRewards(int count)
    {
        _unreadRewardCount = count;
        rewardCounter.Text = $"{count}";
        rewardCounter.SceneObject.Parent!.SetActive(count > 0);
    }

    public void ShowResultsScreen(
        int inLevel, float inLevelProgress, int inScore, IReadOnlyDictionary<Match3Reward, int> rewardCounts, bool isGameProgress)
    {
        // The results offer to leave, too. Behind the question, they would take the keys from it.
        ShowQuitConfirmation(false);
        resultsScreen.Show(inLevel, inLevelProgress, inScore, rewardCounts, isGameProgress);
        Match3Audio.PlayPopupOpen();
        ShowUnreadRewards(0);
    }
}
