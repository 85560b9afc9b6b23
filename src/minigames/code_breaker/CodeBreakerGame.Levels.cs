// The way through a level, from its start to its result.
public partial class CodeBreakerGame
{
    /// <summary>
    /// Changes nothing on the screen yet; EnterLevel does that when the server has answered.
    /// Requests made while one is waiting are dropped, so a double tap asks once.
    /// </summary>
    public void SendGameCommandStartLevel(int index)
    {
        if (_waitingForLevelStart)
            return;
        // Kept so that RepeatRequests can send the same request again after a lost connection.
        _lastRequest = new CodeBreakerGoToLevelMessage(index);
        StartRoutine(WaitForLevelStart());
        SendGameCommand(_lastRequest);
    }

    private IEnumerator WaitForLevelStart()
    {
        _waitingForLevelStart = true;
        yield return ServerAnswers.UntilSettled(() => !_waitingForLevelStart);
        // The wait ends in two ways. If the flag is down, the server has answered; if it is still
        // up, the patience has run out, and the flag is lowered below so that the player can ask
        // again.
        if (!_waitingForLevelStart)
            yield break;
        Dbg.Report($"Za Za Dir: Level Start Request Timed Out after {ServerAnswers.Patience} seconds");
        _waitingForLevelStart = false;
    }

    /// <summary>
    /// A refusal ends the waiting too. If no guess is open, the player then simply stays where they
    /// are.
    /// </summary>
    [CasualGameCommand(CodeBreakerCommands.StartLevel)]
    private void HandleGameCommandLevelStart(CodeBreakerGoToLevelMessage message)
    {
        _waitingForLevelStart = false;
        if (message.LevelIndex >= 0)
            EnterLevel(message.LevelIndex);
        else if (_lastGuessCode is not null)
            // The server has been started anew and has forgotten the code.
            ui.OrNull()?.BtnClicked_QuitToLevelSelect();
    }

    private void EnterLevel(int index)
    {
        // Stops the clock and makes Guess refuse until the ingredients are ready. The higher
        // _visit tells delayed work from before that its level is gone.
        LevelRunning = false;
        (_lastGuessCode, _visit) = (null, _visit + 1);
        CodeBreakerGamePausedMessage.Send(false);
        // GoToNextLevel asks for one more than the current level, so an index can lie past the
        // end. With 30 levels, index 30 becomes 0 and the game starts over.
        currentLevel = index % gameData!.levels!.Count;
        var level = levelGenerator.GetLevel(currentLevel);
        if (ui.Exists())
        {
            ui.HideResults();
            ui.HideLevelSelectScreen();
            ui.ShowHUD();
            ui.HideGameplayButtons();
            ui.SetTimerText(0);
            ui.SetNotesCodeLength(level.codeLength);
            ui.ClearNotes();
            ui.SetLevelRules();
        }
        beetleController.OrNull()?.Setup(level.codeLength, tutorial: false);
        (_levelTimer, TryCount, PlayerUsedDuplicates, _spawnerReadyCount) = (0, 0, false, 0);
        // _spawnerReadyCount is set to zero before this call. If that came later, spawners that
        // report during Setup would be forgotten, and the buttons would never appear.
        if (ingredientWheel.Exists() && !ingredientWheel.Setup(level.colors, level.startingIngredientCount))
        {
            // Without ingredients, nobody could play.
            ui.OrNull()?.BtnClicked_QuitToLevelSelect();
            return;
        }
        int visit = _visit;
        // Leaving the level also ends this wait, so it can't hang on spawners that are gone; the
        // action then checks the visit again and does nothing. Without a wheel there is nothing to
        // wait for.
        this.DoAfter(() => _visit != visit || !ingredientWheel.Exists() || _spawnerReadyCount >= ingredientWheel.IngredientTypeCount, () =>
        {
            if (_visit != visit)
                return;
            ui.OrNull()?.ShowGameplayButtons();
            LevelRunning = true;
        });
    }

    private void Guess(Code code)
    {
        if (!LevelRunning)
            return;
        // While this is set, OnUpdate holds the level's clock. The answer sets it to null.
        _lastGuessCode = code;
        // The time goes out in whole milliseconds: 12.5 seconds become 12500.
        _lastRequest = new CodeBreakerGuessRequest((int)(_levelTimer * 1000), code.sequence);
        SendGameCommand(_lastRequest);
        StartRoutine(WaitForAnswer(code));
    }

    /// <summary>Without an answer the player could neither go on nor mix again, and gets back to the list of levels.</summary>
    private IEnumerator WaitForAnswer(Code guess)
    {
        // Compares the objects and not their colours, so a later guess with the same colours
        // counts as another one and doesn't keep this wait alive.
        yield return ServerAnswers.UntilSettled(() => !ReferenceEquals(_lastGuessCode, guess));
        if (!ReferenceEquals(_lastGuessCode, guess))
            yield break;
        Dbg.Report("The code breaker got no answer to a guess.");
        ui.OrNull()?.BtnClicked_QuitToLevelSelect();
    }

    /// <summary>
    /// After a lost connection, asks again for an answer that may be lost with it. The server counts a guess only once, because each
    /// guess has its own time.
    /// </summary>
    private void RepeatRequests(RoomJoinSuccessMessage message)
    {
        // A request that has been answered is not sent again: one of the two waits must still be
        // open.
        if (message.IsReturn && _lastRequest is not null && (_waitingForLevelStart || _lastGuessCode is not null))
            SendGameCommand(_lastRequest);
    }

    [CasualGameCommand(CodeBreakerCommands.Hint)]
    private void HandleGameCommandHint(CodeBreakerHintMessage message)
    {
        if (_lastGuessCode is not { } code)
        {
            Dbg.Log("The code breaker got an answer without a guess. It is ignored.");
            return;
        }
        // Lets the clock run again and ends WaitForAnswer for this guess.
        _lastGuessCode = null;
        ShowAnswer(new CodeAttempt(code, new CodeHint(message.CorrectPositions, message.WrongPositions)));
    }

    private void ShowAnswer(CodeAttempt attempt)
    {
        TryCount++;
        PlayerUsedDuplicates |= attempt.HasDuplicates;
        CoreMessageManager.SendMessage(new CodeAttemptMessage(attempt));
        // The solving guess gets no hint effect and no buttons here; HandleGameCommandLevelWin
        // shows the success.
        if (attempt.AllHintsCorrect)
            return;
        int kind = CodeBreakerHost.EmoteFor(attempt);
        StartRoutine(PlayEffect(attempt.AllHintsWrong ? mixNoneCorrectFx
            : attempt.HasCorrectPlaceHint ? mixSomeCorrectPositionFx : mixSomeIncorrectPositionFx));
        if (attempt.AllHintsWrong)
            CodeBreakerAudio.PlayHintWrong();
        else
            CodeBreakerAudio.PlayHintSomeCorrect();

        // The host says her line for a kind of answer once. Entering a level doesn't clear the
        // set, so the line isn't repeated in the next level; TutorialFinished clears it.
        bool isNew = _seenMissVovoruzovaDialogs.Add(kind);
        if (isNew)
            ui.OrNull()?.ShowDialog(kind);
        int visit = _visit;
        // The line opens at the end of the delay, so the buttons wait one frame more and then for its end.
        this.DoAfterWait(isNew ? DialogDelay : 0, () => this.DoNextFrame(() => this.DoAfter(() => !Paused || _visit != visit, () =>
        {
            // The guess may have been the last one. If the level was lost during the wait, the
            // buttons must stay hidden.
            if (LevelRunning && _visit == visit)
                ui.OrNull()?.ShowGameplayButtons();
        })));
    }

    private static IEnumerator PlayEffect(SceneObject? effect)
    {
        if (!effect.Exists())
            yield break;
        // Switching off first makes the effect start from the beginning, even if it is still on
        // from the guess before.
        effect.SetActive(false);
        effect.SetActive(true);
        yield return Wait.Seconds(EffectSeconds);
    }

    [CasualGameCommand(CodeBreakerCommands.EndLevelWin)]
    private void HandleGameCommandLevelWin(CodeBreakerLevelWinMessage message)
    {
        // EndLevel lowers LevelRunning, so a second result, or one that comes after the player has
        // left, is ignored.
        if (!LevelRunning)
            return;
        EndLevel();
        ui.OrNull()?.ShowWinDialog();
        StartRoutine(PlayEffect(mixAllCorrectFx));
        CodeBreakerAudio.PlayHintCorrect();
        StartRoutine(ShowResults(() =>
        {
            ui.OrNull()?.ShowResults(true, null, message.IngredientScore, message.TimeScore, message.FirstGuessBonus, message.LastIngredientBonus);
            mixAllCorrectFx.OrNull()?.GetInChildren<ParticleEffect>()?.Stop();
        }));
    }

    [CasualGameCommand(CodeBreakerCommands.EndLevelLose)]
    private void HandleGameCommandLevelLose(CodeBreakerLevelLoseMessage message)
    {
        if (!LevelRunning)
            return;
        EndLevel();
        ui.OrNull()?.ShowLoseDialog();
        StartRoutine(ShowResults(() => ui.OrNull()?.ShowResults(false, message.Code, -1, -1, -1, -1)));
    }

    private void EndLevel()
    {
        LevelRunning = false;
        ui.OrNull()?.HideGameplayButtons();
        CoreMessageManager.SendMessage(new CodeBreakerLevelFinishedMessage());
    }

    /// <summary>Waits until the host has said her line and the player has closed it.</summary>
    private IEnumerator ShowResults(Action show)
    {
        int visit = _visit;
        if (ui.OrNull()?.dialogPopup.OrNull() is { } line)
        {
            // The line may open a little later than this routine starts. Without this first loop,
            // the second would find the popup hidden and show the results before the host has
            // spoken.
            while (line.hiding && _visit == visit)
                yield return null;
            // Waits for other pauses too, such as a window that covers the game. A new visit ends
            // both loops, and the results are then dropped.
            while ((!line.hiding || Paused) && _visit == visit)
                yield return null;
        }
        if (_visit == visit)
            show();
    }
}
