/// <summary>The screens of the rune table.</summary>
public partial class RunesUI : BehaviourBase
{
    /// <summary>
    /// The second value is how long HideIncrements waits for the fade before it resets the labels.
    /// It has to cover the length of the panels' fade-out tweens.
    /// </summary>
    private const float SecondsToReadIncrement = 1, IncrementFadeSeconds = 0.33f;

    public SceneObject splashScreen;
    public RunesResultsScreen resultsScreen;
    public SceneObject quitPopup;
    public SceneObject gameHUD;
    public SceneObject closeButton;
    public SceneObject tutorialScreen;
    public List<SceneObject> tutorialPages = [];

    /// <summary>Hidden on the last page.</summary>
    public SceneObject previousPageButton;
    public SceneObject nextPageButton;
    public KxTextLabel scoreText;
    public KxTextLabel highScoreText;
    public RuneTypeGroupUI flameUI;
    public RuneTypeGroupUI floraUI;
    public RuneTypeGroupUI miasmaUI;

    /// <summary>Where prizes fly.</summary>
    public KxImage inventoryIcon;
    public RunesGame game;

    /// <summary>
    /// Counted from 0. The next and previous buttons reckon from it.
    /// </summary>
    private int _tutorialPage;
    /// <summary>
    /// The running HideIncrements, kept so that new points can stop it and start the wait again.
    /// </summary>
    private Routine? _increments;

    private RuneTypeGroupUI[]? _panels;

    /// <summary>
    /// Built at first use, because a field initialiser cannot read other instance fields, and then
    /// kept, because OnUpdate goes through it in each frame. A panel field that is changed later is
    /// not noticed here.
    /// </summary>
    private RuneTypeGroupUI[] Panels => _panels ??= [flameUI, floraUI, miasmaUI];

    /// <summary>
    /// Leaves out the quit question, which AnyPopupOpen adds.
    /// </summary>
    public bool IsShowingUI => tutorialScreen.Active || resultsScreen.SceneObject.Active;

    /// <summary>The board takes no piece then.</summary>
    public bool AnyPopupOpen => IsShowingUI || quitPopup.Active;

    protected override void OnStart()
    {
        base.OnStart();
        HideGameHUD();
        CoreWindowManager.GameScreens = SceneObject;
        // Has to be paired with the Pop in OnDestroy, with the same method; otherwise the handler
        // would keep a callback into destroyed screens.
        BackButtonHandler.Push(OnBackButton);
    }

    protected override void OnDestroy()
    {
        BackButtonHandler.Pop(OnBackButton);
        base.OnDestroy();
    }

    /// <summary>Keeps the places where icons fly under the panels of the elements, whatever shape the window has.</summary>
    protected override void OnUpdate()
    {
        foreach (var panel in Panels)
        {
            // The panel's position is used as a point on the screen, from which the board camera
            // sends a ray.
            var shown = panel.progressBackgroundImage.Transform.Position;
            var ray = game.gameBoard.boardCamera.ScreenToRay(new Vector2(shown.X, shown.Y));
            // The ray is cut with the level plane through the grid's position, so the target lies
            // on the board's plane and yet appears under the panel. If the ray misses the plane,
            // the target keeps its last place.
            if (ray.Hits(game.gameBoard.runeGrid.Transform.Position, Vector3.UnitY, out float distance))
                panel.scoreAnimateTo.Position = ray.At(distance);
        }
    }

    public void ShowSplashScreen()
    {
        splashScreen.SetActive(true);
        RunesAudio.PlaySplashMusic();
    }

    public void HideSplashScreen() => splashScreen.SetActive(false);
    public void ShowGameHUD() => gameHUD.SetActive(true);
    public void HideGameHUD() => gameHUD.SetActive(false);
    public void ShowCloseButton() => closeButton.SetActive(true);
    public void HideCloseButton() => closeButton.SetActive(false);

    /// <param name="inScore">The score so far, or of the game that is over.</param>
    /// <param name="inRewards">All prizes of the game.</param>
    /// <param name="inProgressOnly">The game goes on afterwards.</param>
    public void ShowResultsScreen(int inScore, List<RunesReward> inRewards, bool inProgressOnly)
    {
        // Stays hidden until HideResultsScreen shows it again, so each way out of the results has
        // to go through that method.
        HideCloseButton();
        quitPopup.SetActive(false);
        tutorialScreen.SetActive(false);
        resultsScreen.SceneObject.SetActive(true);
        if (inProgressOnly)
            resultsScreen.SetupForGameProgress();
        else
            resultsScreen.SetupForGameResults();
        resultsScreen.SetScoreText(inScore);
        resultsScreen.SetRewards(inRewards);
        // SetRewards leaves likes out of the list, so they are added up here. Two entries of 5 and
        // 10 likes show 15, and no entry shows 0.
        resultsScreen.SetLikesText(inRewards.Where(static reward => reward.IsLikes).Sum(static reward => reward.Count));
        RunesAudio.PlayUiPopupStinger();
    }

    public void HideResultsScreen()
    {
        // Destroying the items also gives their icons back, through their own OnDestroy. If no
        // results were shown, the list is empty and only the close button matters, so DoGameStart
        // can call this at each start.
        resultsScreen.ClearResults();
        resultsScreen.SceneObject.SetActive(false);
        ShowCloseButton();
    }

    /// <summary>
    /// Begins at the first page each time, wherever the player stopped before. The title or the
    /// board below stays active, so that closing the tutorial leads back to it.
    /// </summary>
    public void ShowTutorialScreen()
    {
        tutorialScreen.SetActive(true);
        ShowTutorialPage(0);
        RunesAudio.PlayUiPopupStinger();
    }

    public void ShowTutorialPage(int inPage)
    {
        _tutorialPage = inPage;
        // Goes through all pages, so that the one shown before is switched off as well. A number
        // outside the list would leave no page visible.
        for (int i = 0; i < tutorialPages.Count; i++)
            tutorialPages[i].SetActive(i == inPage);
        previousPageButton.SetActive(inPage > 0);
        // With three pages, page 2 gives 2 + 1 < 3, which is false, so the button hides. With a
        // single page, both buttons are hidden.
        nextPageButton.SetActive(inPage + 1 < tutorialPages.Count);
    }

    public void HideTutorialScreen() => tutorialScreen.SetActive(false);

    public void SetScore(int inScore) => scoreText.Text = NumberText.Write(inScore);
    public void SetHighScore(long inScore) => highScoreText.Text = NumberText.Write(inScore);

    /// <summary>
    /// Gives null for all but the three elements, and callers have to allow for that. A cyclone
    /// type must go through ToElement first, as in SetQueuedCycloneVisible.
    /// </summary>
    public RuneTypeGroupUI? GetGroupUIFromRuneType(RuneType inType) => inType switch
    {
        RuneType.Flame => flameUI,
        RuneType.Flora => floraUI,
        RuneType.Miasma => miasmaUI,
        _ => null,
    };

    /// <param name="inType">The element.</param>
    /// <param name="inProgress">Points since the last full level.</param>
    /// <param name="inDelta">The points that were just gained; below 1 for none.</param>
    /// <param name="inThreshold">The points that the level needs.</param>
    /// <param name="inLevelIndex">The level, beginning with 0.</param>
    public void SetRuneLevelProgress(RuneType inType, int inProgress, int inDelta, int inThreshold, int inLevelIndex)
    {
        GetGroupUIFromRuneType(inType)?.SetLevelProgress(inProgress, inDelta, inThreshold, inLevelIndex);
        // The panel above is updated in any case; only the sound depends on this. ResetBoard
        // passes a progress of 0 and a gain of -1, and so clears the meters without a sound.
        if (inProgress <= 0 || inDelta <= 0)
            return;
        if (inType == RuneType.Flame)
            RunesAudio.PlayMeterFilledFlame();
        else if (inType == RuneType.Flora)
            RunesAudio.PlayMeterFilledFlora();
        else if (inType == RuneType.Miasma)
            RunesAudio.PlayMeterFilledMiasma();
    }

    /// <summary>Lets the labels with the last points disappear.</summary>
    public void ResetScoreProgressIncrementText()
    {
        // New points start the wait again, so the labels stay while points keep coming. With gains
        // at 0 s and 0.6 s, the fade begins at 1.6 s and the reset follows at 1.93 s.
        StopRoutine(_increments);
        _increments = StartRoutine(HideIncrements());
    }

    private IEnumerator HideIncrements()
    {
        yield return Wait.Seconds(SecondsToReadIncrement);
        foreach (var panel in Panels)
            CoreUIUtils.PlayTweenGroup(panel.progressTweenGroupOut, startOver: true);
        // The tweens run on their own, so the routine waits for them; an earlier reset would
        // change labels that can still be seen.
        yield return Wait.Seconds(IncrementFadeSeconds);
        foreach (var panel in Panels)
            panel.ResetIncrement();
    }

    public void ClearAllQueuedCyclones()
    {
        // A panel may have no indicator, hence OrNull.
        foreach (var panel in Panels)
            panel.queuedCycloneIndicator.OrNull()?.SceneObject.SetActive(false);
    }

    /// <summary>Shows that more cyclones of an element are to come.</summary>
    public void SetQueuedCycloneVisible(RuneType inType, bool inVisible)
    {
        // The type may be a cyclone. Its element only finds the panel; the indicator below gets
        // the type as it was passed.
        if (GetGroupUIFromRuneType(inType.ToElement())?.queuedCycloneIndicator.OrNull() is not { } indicator)
            return;
        indicator.SceneObject.SetActive(inVisible);
        indicator.SetTileType(inType);
    }
}
