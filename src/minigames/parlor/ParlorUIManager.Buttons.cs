/*
 * Turns the player's clicks into steps through the parlor: choosing a game, reading its rules,
 * betting, risking or taking a win, and playing again or leaving. ParlorManager.ParlorState is the
 * shared record of where the player is; it decides which screen comes back after the rules or a
 * question, and what the close button means. Handlers that need the server hide their screen first
 * and then call the manager, which goes on when the answer arrives. Leaving a table runs through
 * UnloadParlorGame, which resets the state, so a different state has to be set after that call.
 */
using static ParlorManager;

public partial class ParlorUIManager
{
    /// <summary>
    /// The number picks from both parlorGames and tutorials, so the two must be in the same order.
    /// The game becomes the current one before the player sits down, which is what lets its rules
    /// be opened from here.
    /// </summary>
    [Callable]
    public void BtnClicked_SelectGame(int inGame)
    {
        _selectedGameIndex = inGame;
        var game = _parlorManager.currentParlorGame = _parlorManager.parlorGames[inGame];
        (selectGameName.Text, selectGameDescription.Text) = (game.GameName, game.GameDescription);
        selectGameMainScreen.SetActive(true);
        UI_Panel.SelectVisibly(UI_Panel.FindMainButton(selectGameMainScreen)!);
    }

    [Callable]
    public void BtnClicked_SelectGameStart()
    {
        if (_parlorManager.HasSeenTutorial(_parlorManager.currentParlorGame!.gameName))
            SitDown();
        else
        {
            // Set before the rules open, because rules without pages close again at once, and
            // closing reads this flag to decide whether to sit down.
            _firstTimeTutorial_startGame = true;
            BtnClicked_selectGameTutorial();
        }
    }

    private void SitDown()
    {
        ShowSelectGame(false);
        // LoadParlorGameRequest clears the limit too, but only after the wager screen is shown.
        // Clearing it here keeps the last table's limit off that screen.
        _parlorManager.maxWager = 0;
        ShowWagerScreen(true);
        _parlorManager.LoadParlorGameRequest();
    }

    /// <summary>False before a game is chosen, and while the player has to answer whether to leave.</summary>
    private bool CanExplain => _parlorManager.currentParlorGame.Exists() && !isTutorialWindowUp && _parlorManager.ParlorState != EParlorState.NewGame
        && !exitGameScreen.Active && !exitParlorScreen.Active && !noFundsScreen.Active;

    protected override void OnUpdate() => rulesButton.Interactable = _parlorManager.Exists() && CanExplain;

    /// <summary>Explains the chosen game.</summary>
    [Callable]
    public void BtnClicked_selectGameTutorial()
    {
        if (!CanExplain)
            return;
        // Called only for its side effect: rules opened by choice count as seen, so starting the
        // game doesn't bring them up again unless alwaysShowTutorialFirstTime is set.
        _parlorManager.HasSeenTutorial(_parlorManager.currentParlorGame!.gameName);
        HideDuringTutorial.SetActive(false);
        selectGameScreen.SetActive(false);
        // ShowNextPage counts up before it shows anything, so -1 leads to page 0.
        _tutorialPage = -1;
        ShowTutorial(true);
        ShowNextPage();
        ShowScreenOfState(false);
    }

    [Callable]
    public void BtnClicked_TutorialNextPage()
    {
        BuildersFollyAudio.PlayButtonNext();
        ShowNextPage();
    }

    /// <summary>
    /// Each child of the game's tutorial object is a page. With three pages, 0 and 1 get the "next"
    /// label and 2 the "last" one; another click makes the index 3, which closes the rules.
    /// </summary>
    private void ShowNextPage()
    {
        var pages = tutorials[_selectedGameIndex].Children;
        if (++_tutorialPage >= pages.Count)
        {
            BtnClicked_TutorialClose();
            return;
        }
        for (int i = 0; i < pages.Count; i++)
            pages[i].SetActive(i == _tutorialPage);
        tutorialNextText.Text = LocalizationChartData.GetString(
            _tutorialPage < pages.Count - 1 ? LocalizationDefDefines.MINIGAME_NEXTPAGE : LocalizationDefDefines.MINIGAME_LASTPAGE);
    }

    [Callable]
    public void BtnClicked_TutorialClose()
    {
        ShowTutorial(false);
        HideDuringTutorial.SetActive(true);
        if (_firstTimeTutorial_startGame)
        {
            // Cleared before sitting down, so that rules opened later at the table return to the
            // current screen instead of starting the game again.
            _firstTimeTutorial_startGame = false;
            SitDown();
        }
        else
            ShowScreenOfState(true);
    }

    /// <summary>
    /// The player reads the rules, or is asked whether to leave. What the round brings meanwhile is shown afterwards: keys would otherwise press
    /// buttons behind the question.
    /// </summary>
    private bool IsCovered => isTutorialWindowUp || exitGameScreen.Active;

    /// <summary>Hides or shows again what the player has to answer now.</summary>
    private void ShowScreenOfState(bool shows)
    {
        switch (_parlorManager.ParlorState)
        {
            case EParlorState.SelectGame: selectGameScreen.SetActive(shows); break;
            // While the bet is on its way to the server the screen stays hidden, or the player
            // could bet twice. The same goes for the double below.
            case EParlorState.PlaceWager: wagerScreen.SetActive(shows && !_parlorManager.IsAnswerPending(ParlorCommands.PlaceWager)); break;
            case EParlorState.DoubleUp: ShowDoubleUp(shows && !_parlorManager.IsAnswerPending(ParlorCommands.DoubleUp), false); break;
            case EParlorState.Payout: payoutScreen.SetActive(shows); break;
            case EParlorState.PlayAgain: playAgainScreen.SetActive(shows); break;
        }
    }

    /// <summary>
    /// Text that isn't a whole number, or is too large for an int, counts as 0.
    /// </summary>
    [Callable]
    public void WagerValidate() => SetWager(int.TryParse(currentWager.Text, out int typed) ? typed : 0);

    /// <summary>Whoever types more than they can bet sees at once what the bet really is.</summary>
    [Callable]
    public void InputChanged_Wager(string text)
    {
        // Only a number that is too high is corrected during typing. An empty or unreadable field
        // is left alone until WagerValidate, so the player can clear it and type anew.
        if (MaxWager > 0 && int.TryParse(text, out int typed) && typed > MaxWager)
            SetWager(typed);
    }

    /// <summary>
    /// Wraps around: with a maximum of 100, 99 becomes 100 and 100 becomes 1.
    /// </summary>
    [Callable]
    public void BtnClicked_WagerIncrease() => SetWager(Wager >= MaxWager ? 1 : Wager + 1);

    /// <summary>
    /// Wraps the other way: with a maximum of 100, both 1 and 0 become 100.
    /// </summary>
    [Callable]
    public void BtnClicked_WagerDecrease() => SetWager(Wager <= 1 ? MaxWager : Wager - 1);

    [Callable]
    public void BtnClicked_WagerMax() => SetWager(MaxWager);

    /// <summary>Also corrects the field if it shows something else.</summary>
    private void SetWager(int wager)
    {
        Wager = wager;
        currentWager.SetSilently($"{Wager}");
    }

    [Callable]
    public void BtnClicked_WagerScreenPlaceBet()
    {
        // The request sends Wager and not the text of the field, so the text has to be taken over
        // first.
        WagerValidate();
        ShowWagerScreen(false);
        _parlorManager.PlaceWagerRequest();
    }

    [Callable]
    public void BtnClicked_DoubleUp(bool inYes)
    {
        ShowDoubleUp(false, false);
        results.SetActive(false);
        _parlorManager.DoubleUpRequest(inYes);
    }

    [Callable]
    public void BtnClicked_PayoutOK()
    {
        payoutScreen.SetActive(false);
        // From here on the close button means "no" to another round, instead of asking whether to
        // leave.
        _parlorManager.ParlorState = EParlorState.PlayAgain;
        ShowPlayAgain(true);
    }

    [Callable]
    public void BtnClicked_PlayAgain(bool inYes)
    {
        ShowPlayAgain(false);
        results.SetActive(false);
        HideDuringTutorial.SetActive(true);
        if (inYes)
        {
            // The table stays open, so nothing is loaded again. The manager notes the replay, and
            // the accepted bet then leads to Replay instead of StartGame.
            _parlorManager.PlayAgain();
            ShowWagerScreen(true);
        }
        else
            LeaveTable();
    }

    private void LeaveTable()
    {
        foreach (var screen in (SceneObject[])[results, playAgainScreen, payoutScreen, exitGameScreen])
            screen.SetActive(false);
        ShowDoubleUp(false, false);
        HideDuringTutorial.SetActive(true);
        _parlorManager.UnloadParlorGame();
        // Must follow UnloadParlorGame, which sets SelectGame itself. Set earlier, NewGame would
        // make IsAtTable false, and the game would not be unloaded.
        _parlorManager.ParlorState = EParlorState.NewGame;
        ShowNewGame(true);
    }

    [Callable]
    public void BtnClicked_NewGame(bool inYes)
    {
        ShowNewGame(false);
        if (inYes)
            ShowSelectGame(true);
        else
            _parlorManager.ExitParlor();
    }

    /// <summary>If the player is being asked whether to leave, this means "no". Otherwise it does the same as the close button.</summary>
    private void OnBackButton()
    {
        if (exitGameScreen.Active)
            BtnClicked_ExitGame(false);
        else if (exitParlorScreen.Active)
            BtnClicked_ExitParlor(false);
        else
            BtnClicked_Parlor_X();
    }

    /// <summary>The close button asks first, and hides what the player would have to answer.</summary>
    [Callable]
    public void BtnClicked_Parlor_X()
    {
        if (isTutorialWindowUp)
        {
            // Closing the rules with this button cancels the start: without the flag, the player
            // returns to the choice of games.
            _firstTimeTutorial_startGame = false;
            BtnClicked_TutorialClose();
            return;
        }
        // Without likes, there is nothing to ask. A question would open behind the message.
        if (noFundsScreen.Active)
        {
            BtnClicked_NoFundsOK();
            return;
        }
        switch (_parlorManager.ParlorState)
        {
            case EParlorState.SelectGame:
                selectGameScreen.SetActive(false);
                ShowExitParlor(true);
                break;
            case EParlorState.PlaceWager or EParlorState.PlayGame or EParlorState.DoubleUp or EParlorState.Payout:
                ShowScreenOfState(false);
                ShowExitGame(true);
                break;
            case EParlorState.PlayAgain: BtnClicked_PlayAgain(false); break;
            case EParlorState.NewGame: BtnClicked_NewGame(false); break;
        }
    }

    [Callable]
    public void BtnClicked_ExitGame(bool inYes)
    {
        ShowExitGame(false);
        // "No" shows what the state calls for now, not what was hidden. If the round was lost
        // while the question was open, PlayGame has become PlayAgain and that screen appears.
        if (!inYes)
            ShowScreenOfState(true);
        else if (_parlorManager.ParlorState == EParlorState.PlaceWager)
        {
            // No bet has been accepted in this state, so the player goes straight back to the
            // games. Unloading also drops an open request, so a late answer to it is ignored.
            _parlorManager.UnloadParlorGame();
            ShowSelectGame(true);
        }
        else
            LeaveTable();
    }

    [Callable]
    public void BtnClicked_ExitParlor(bool inYes)
    {
        ShowExitParlor(false);
        if (inYes)
            _parlorManager.ExitParlor();
        else
            ShowScreenOfState(true);
    }

    [Callable]
    public void BtnClicked_NoFundsOK() => _parlorManager.ExitParlor();
}
