// What the buttons of the screens do.
public partial class CodeBreakerUI
{
    /// <summary>
    /// Hiding the start screen sends the resume that matches its pause, before the game starts.
    /// </summary>
    [Callable]
    public void BtnClicked_StartGame()
    {
        HideStartScreen();
        game.OrNull()?.StartGame();
        CodeBreakerAudio.PlayGameMusic();
    }

    [Callable]
    public void BtnClicked_LevelSelectQuit() => UI_Window_YesNoPopup.OpenWindow(
        LocalizationChartData.GetString(LocalizationDefDefines.CODEBREAKER_LEAVE),
        LocalizationChartData.GetString(LocalizationDefDefines.CODEBREAKER_REALLYLEAVE),
        inResponseCallback: yes =>
        {
            if (yes)
                Leave();
        });

    private void Leave() => game.OrNull()?.ExitGame();

    [Callable]
    public void BtnClicked_QuitConfirmation() => ShowQuitConfirmation();

    [Callable]
    public void BtnClicked_QuitCancel() => HideQuitConfirmation();

    /// <summary>
    /// The popup's own pause ends first; then ShowLevelSelectScreen sends a new one. If the player
    /// comes from the lesson, closing the popup switches it on again, and ShowLevelSelectScreen
    /// switches it off for good.
    /// </summary>
    [Callable]
    public void BtnClicked_QuitToLevelSelect()
    {
        HideQuitConfirmation();
        game.OrNull()?.GoToLevelSelect();
        HideHUD();
        ShowLevelSelectScreen();
    }

    [Callable]
    public void BtnClicked_Quit()
    {
        HideQuitConfirmation();
        Leave();
    }

    [Callable]
    public void BtnClicked_ReplayLevel()
    {
        bool isTutorial = _showingTutorial;
        HideQuitConfirmation();
        if (isTutorial)
            game.OrNull()?.StartGame();
        else
            game.OrNull()?.ReplayLevel();
    }

    [Callable]
    public void BtnClicked_NextLevel() => game.OrNull()?.GoToNextLevel();

    [Callable]
    public void BtnClicked_PrevLevel() => game.OrNull()?.GoToPrevLevel();

    [Callable]
    public void BtnClicked_RestartGame() => game.OrNull()?.RestartGame();

    /// <summary>
    /// HideResults sends a resume, so it has to come before ShowLevelSelectScreen, whose pause it
    /// would otherwise take back.
    /// </summary>
    [Callable]
    public void BtnClicked_LevelSelect()
    {
        HideResults();
        HideHUD();
        ShowLevelSelectScreen();
    }

    [Callable]
    public void BtnClicked_TutorialPopup() => ShowTutorialPopup();

    [Callable]
    public void BtnClicked_ExitTutorial() => HideTutorialPopup();

    /// <summary>
    /// Reached from the quit button, the back button and the lesson's own quit button.
    /// </summary>
    public void ShowQuitConfirmation()
    {
        // One opening sends one pause. A second call while the popup is open would add a pause
        // that a single closing couldn't take back.
        if (!quitPopup.Exists() || quitPopup.ActiveSelf)
            return;
        // While the lesson's object is off, CodeBreakerTutorial awaits no action, so no step can
        // go on behind the popup.
        if (_showingTutorial)
            forcedTutorial.OrNull()?.SceneObject.SetActive(false);
        else
            ShowBadge(pausedLevelIcon, pausedLevelText);
        pausedLevelText.OrNull()?.SceneObject.SetActive(!_showingTutorial);
        pausedLevelIcon.OrNull()?.SceneObject.SetActive(!_showingTutorial);
        quitPopup.SetActive(true);
        CodeBreakerGamePausedMessage.Send(true);
    }

    private void HideQuitConfirmation()
    {
        // Without an open popup, no resume is sent, so the pauses stay paired.
        if (!quitPopup.Exists() || !quitPopup.ActiveSelf)
            return;
        quitPopup.SetActive(false);
        CodeBreakerGamePausedMessage.Send(false);
        if (!_showingTutorial || !forcedTutorial.Exists())
            return;
        forcedTutorial.SceneObject.SetActive(true);
        // Clears the flag that the lesson's quit button has set. Until then, the lesson accepts no
        // action of the player.
        forcedTutorial.QuitPopupClosed();
    }

    /// <summary>
    /// Opened by its button, or by the lesson after it has finished. The check for an open popup
    /// pairs its pause with the resume in HideTutorialPopup.
    /// </summary>
    public void ShowTutorialPopup()
    {
        if (!tutorialPopup.Exists() || tutorialPopup.ActiveSelf)
            return;
        tutorialPopup.SetActive(true);
        CodeBreakerGamePausedMessage.Send(true);
    }

    private void HideTutorialPopup()
    {
        if (!tutorialPopup.Exists() || !tutorialPopup.ActiveSelf)
            return;
        tutorialPopup.SetActive(false);
        CodeBreakerGamePausedMessage.Send(false);
    }

    /// <summary>
    /// Registered in OnCreate. Popups come before the screens beneath them, so one press closes one
    /// layer: with the instructions open during a level, the first press closes them, the second
    /// asks whether to quit, and the third closes that question.
    /// </summary>
    private void OnBackButton()
    {
        if (tutorialPopup.OrNull() is { Active: true })
            HideTutorialPopup();
        else if (quitPopup.OrNull() is { Active: true })
            HideQuitConfirmation();
        else if (startScreen.Active || levelSelectScreen.SceneObject.Active || successPopup.Active || failPopup.Active)
            BtnClicked_LevelSelectQuit();
        else if (HUD.Active || _showingTutorial)
            ShowQuitConfirmation();
    }
}
