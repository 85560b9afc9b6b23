// The buttons of the rune table.
public partial class RunesUI
{
    [Callable]
    public void BtnClicked_PlayGame()
    {
        quitPopup.SetActive(false);
        // The first game brings the tutorial by itself, for as long as the game says that it has
        // not been shown.
        DoGameStart(!game.HasShownTutorial);
    }

    [Callable]
    public void BtnClicked_PlayGameWithTutorial() => DoGameStart(true);

    /// <summary>
    /// Closes what may lie over the board before the game starts. HideResultsScreen also destroys
    /// the prize items of the last game and brings the close button back.
    /// </summary>
    private void DoGameStart(bool tutorial)
    {
        HideSplashScreen();
        HideResultsScreen();
        HideTutorialScreen();
        ShowGameHUD();
        game.PlayGame(tutorial);
        RunesAudio.PlayUiButtonOK();
    }

    [Callable]
    public void BtnClicked_ShowGameProgress() => game.ShowProgress();

    /// <summary>Goes on with the game after a look at its progress.</summary>
    [Callable]
    public void BtnClicked_HideGameProgress()
    {
        HideResultsScreen();
        RunesAudio.PlayUiButtonExit();
    }

    [Callable]
    public void BtnClicked_HelpPlease() => ShowTutorialScreen();

    /// <summary>
    /// The page number is not checked on the way. ShowTutorialPage hides this button on the last
    /// page, and that keeps the number in range.
    /// </summary>
    [Callable]
    public void BtnClicked_TutorialNextPage() => BtnClicked_TutorialGoToPage(_tutorialPage + 1);

    [Callable]
    public void BtnClicked_TutorialPreviousPage() => BtnClicked_TutorialGoToPage(_tutorialPage - 1);

    public void BtnClicked_TutorialGoToPage(int inPage)
    {
        ShowTutorialPage(inPage);
        RunesAudio.PlayUiButtonNext();
    }

    [Callable]
    public void BtnClicked_TutorialOK()
    {
        HideTutorialScreen();
        RunesAudio.PlayUiButtonExit();
    }

    /// <summary>
    /// Only asks. While the question is open, AnyPopupOpen is true; BtnClicked_ResultsExitGame is
    /// what leaves.
    /// </summary>
    [Callable]
    public void BtnClicked_ExitGame() => quitPopup.SetActive(true);

    [Callable]
    public void BtnClicked_QuitCancel() => quitPopup.SetActive(false);

    [Callable]
    public void BtnClicked_ResultsExitGame()
    {
        quitPopup.SetActive(false);
        HideResultsScreen();
        RunesAudio.PlayUiButtonExit();
        game.ExitGame();
    }

    /// <summary>
    /// Answer to the yes/no window of OnBackButton. The game may be gone by the time the player
    /// answers, hence the test.
    /// </summary>
    private void Leave(bool wantsTo)
    {
        if (wantsTo && game.Exists())
            game.ExitGame();
    }

    /// <summary>
    /// One press closes one thing, and the order of the tests decides which. The tutorial can be
    /// open over the title: the first press closes it, the second asks whether to leave. Results in
    /// the middle of a game just close, while final results lead to the question. A new popup needs
    /// its test before those of the screens it can cover.
    /// </summary>
    public void OnBackButton()
    {
        // The close button asks on the title, too. A second question would open over the first one.
        if (quitPopup.Active)
            BtnClicked_QuitCancel();
        else if (tutorialScreen.Active)
            BtnClicked_TutorialOK();
        else if (resultsScreen.SceneObject.Active && resultsScreen.progressButtonsContainer.Active)
            BtnClicked_HideGameProgress();
        else if (resultsScreen.SceneObject.Active || splashScreen.Active)
            UI_Window_YesNoPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.RUNES_QUITTITLE),
                LocalizationChartData.GetString(LocalizationDefDefines.RUNES_QUIT), LocalizationChartData.GetString(LocalizationDefDefines.UI_YES),
                LocalizationChartData.GetString(LocalizationDefDefines.UI_NO), Leave);
        else if (gameHUD.Active)
            quitPopup.SetActive(true);
    }
}
