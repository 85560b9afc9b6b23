using Kx.Waiters;

/// <summary>
/// Leads the player through a game of match-3. The player moves on a board of the client, and the server plays the same moves on its own.
/// The server decides about boards, levels and prizes, and can replace the client's state at any time.
/// </summary>
public class Match3Game : CasualGame<Match3Game>
{
    private const float LevelCompleteFxTime = 2, LevelCompleteFxRest = 3;

    [ChartDef("Level")] public string LevelDefId = "";
    public Match3GameBoard gameBoard;
    public Match3UI ui;
    public Match3LevelObjectiveTracker levelTracker;
    public Match3AchievementRewardController achievementRewardController;

    /// <summary>Whether the player has seen how to play.</summary>
    public CachedUserVar tutorialSeenUserVar = new();

    /// <summary>Points of the running game.</summary>
    [Runtime] public readonly SharedNumber playerScore = new();

    /// <summary>Points on the meter of the dizzy bird. It is ready at <see cref="Match3Rules.PowerupMax"/>.</summary>
    [Runtime] public readonly SharedNumber playerPowerupMeter = new();

    /// <summary>A level begins. Passes its index; the first is 0.</summary>
    [Runtime] public readonly NumberEvent startLevelEvent = new();

    /// <summary>The dizzy bird is ready.</summary>
    [Runtime] public readonly GameEvent powerupReadyEvent = new();

    private readonly Dictionary<Match3Reward, int> _rewardsCountLookup = [];
    private bool _hasBegun, _waitingForLevelCompleteFx;
    private Waiter? _goToLevelWaiter;
    private Routine? _levelComplete;
    private Match3SyncClientMessage? _syncClientMessage;
    private string _retryDefId = "";

    /// <summary>The index of the level. Players see it plus one.</summary>
    public int CurrentLevelIndex { get; private set; }

    /// <summary>The settings of the game. Null until the content is loaded.</summary>
    public Match3DefComponent? GameData { get; private set; }
    public MinigameDefComponent? MinigameData { get; private set; }

    /// <summary>The server's state has arrived, but the tiles still move.</summary>
    public bool WaitingSyncClient => _syncClientMessage is not null;

    public bool HasShownTutorial
    {
        get => tutorialSeenUserVar.Value != 0;
        set => tutorialSeenUserVar.Value = value ? 1 : 0;
    }

    private GameBoard Board => gameBoard.Board;
    private bool IsSettled => Board.BoardState is not (GameBoardState.Swapping or GameBoardState.Matching or GameBoardState.Dropping);
    private float LevelProgress => levelTracker.ScoreTrackingInfo?.Progress ?? 0;

    protected override void OnStart()
    {
        base.OnStart();
        playerScore.ChangedWithHistory.Listen(this, OnScoreUpdated);
        this.DoAfter(() => !this.Exists() || Core.Loaded && UserManager.Me is not null, () =>
        {
            if (!this.Exists())
                return;
            var definition = BaseDef.GetDef(LevelDefId);
            (GameData, MinigameData) = (definition?.GetComponent<Match3DefComponent>(), definition?.GetComponent<MinigameDefComponent>());
            this.Listen<MinigamePrizeGiven>(OnMinigamePrizeGiven);
        });
    }

    protected override void OnDestroy()
    {
        _goToLevelWaiter?.Cancel();
        base.OnDestroy();
    }

    public void SendGameCommandGameStart() => SendGameCommand(new CasualGameCommand(Match3Commands.StartGame));
    public void SendGameCommandGameContinue() => SendGameCommand(new CasualGameCommand(Match3Commands.ContinueGame));
    public void SendGameCommandSaveGame() => SendGameCommand(new CasualGameCommand(Match3Commands.SaveGame));

    /// <summary>Called when a move has been counted and no tile has moved yet.</summary>
    public void SendGameBoardMove(GameBoardMove inMove) => SendGameCommand(new Match3MoveRequest(Board.CalculateBoardChecksum(),
        inMove.Cell1.X, inMove.Cell1.Y, inMove.Cell2?.X ?? Match3MoveRequest.None, inMove.Cell2?.Y ?? Match3MoveRequest.None));

    public void SendHatchedDizzyBird() => SendGameCommand(new Match3DizzyBirdRequest(Board.CalculateBoardChecksum()));
    public void SendRedeemPuzzlePiece(int puzzleIndex, int pieceIndex) => SendGameCommand(new Match3RedeemPieceRequest(puzzleIndex, pieceIndex));

    [CasualGameCommand(Match3Commands.StartGame)]
    public void HandleCommandGameStart(Match3GameStartMessage message)
    {
        _goToLevelWaiter?.Cancel();
        (_syncClientMessage, _waitingForLevelCompleteFx, CurrentLevelIndex) = (null, false, 0);
        gameBoard.InitializeGameBoard(message.GameBoardId);
        _hasBegun = true;
        StartGame();
        levelTracker.SetLevelObjectives(message.trackedObjectives, doObjectiveBoardEffects: true, forceVisualEffectUpdate: false);
        if (Board.CalculateBoardChecksum() != message.GameBoardChecksum)
            Dbg.LogError("Match3: Checksum FAILED! (StartGame)");
        Board.BeginLevel();
    }

    private void StartGame()
    {
        ui.HideSplashScreen();
        ui.ShowHUD();
        if (!HasShownTutorial)
        {
            ui.tutorialSlideshow.OrNull()?.Show(0);
            HasShownTutorial = true;
        }
        _rewardsCountLookup.Clear();
        playerScore.Reset();
        playerPowerupMeter.Reset();
        ui.ClearMeters();
        startLevelEvent.Raise(CurrentLevelIndex);
        Match3Audio.StopSplashMusic();
        Match3Audio.PlayGameMusic();
    }

    /// <summary>The board has settled, or no move is left.</summary>
    /// <param name="isMove">The player has made a move, and no other way led here.</param>
    public void OnGameBoardMoveComplete(bool isMove)
    {
        if (isMove)
            levelTracker.OnObjectiveUpdated_Move();
        switch (Match3Rules.Decide(levelTracker.Tracking, Board.BoardState == GameBoardState.OutOfMoves, playerPowerupMeter.Value))
        {
            case Match3Outcome.LevelComplete:
                // The board waits for the server's next level. A lucky player may complete levels so quickly that the last effect still runs.
                StopRoutine(_levelComplete);
                _levelComplete = StartRoutine(DoLevelComplete());
                break;
            case Match3Outcome.GameOver:
                Board.SetBoardState(GameBoardState.Done);
                OnGameOver();
                break;
            case Match3Outcome.NextMove:
                Board.ReadyForNextMove();
                break;
        }
    }

    private IEnumerator DoLevelComplete()
    {
        _waitingForLevelCompleteFx = true;
        ui.PlayLevelCompleteFx();
        yield return Wait.Seconds(LevelCompleteFxTime);
        _waitingForLevelCompleteFx = false;
        yield return Wait.Seconds(LevelCompleteFxRest);
        ui.DisableLevelCompleteFx();
    }

    [CasualGameCommand(Match3Commands.GoToLevel)]
    public void HandleCommandGoToLevel(Match3GoToLevelMessage message)
    {
        _goToLevelWaiter?.Cancel();
        _goToLevelWaiter = this.DoAfter(() => !this.Exists() || IsReadyForLevelUp, () =>
        {
            if (this.Exists())
                GoToLevelIndex(message.Level, message.trackedObjectives);
        });
    }

    public bool IsReadyForLevelUp => !_waitingForLevelCompleteFx && IsSettled;

    private void GoToLevelIndex(int inLevelIndex, List<Match3LevelObjectiveTrackingInfo> inTrackedObjectives)
    {
        ui.ClearScoreMeter();
        CurrentLevelIndex = inLevelIndex;
        levelTracker.SetLevelObjectives(inTrackedObjectives, doObjectiveBoardEffects: true, forceVisualEffectUpdate: false);
        startLevelEvent.Raise(CurrentLevelIndex);
        ui.OnLevelScoreMeterUpdated(levelTracker.ScoreTrackingInfo);
        Board.BeginLevel();
    }

    [CasualGameCommand(Match3Commands.SyncClient)]
    public void HandleCommandSyncClient(Match3SyncClientMessage message)
    {
        // Prizes that arrive after this come on top, so the count doesn't wait for the tiles.
        _rewardsCountLookup.Clear();
        foreach (var (item, count) in message.Prizes)
            _rewardsCountLookup[new Match3Reward(item)] = count;
        // After a repaired connection, the server also sends a game that the player has not continued yet.
        if (WaitingSyncClient || !_hasBegun)
            return;
        _syncClientMessage = message;
        if (IsSettled)
            HandleSyncClient();
        else
            ui.ShowSyncingPopup();
    }

    /// <summary>Takes over the server's state, if one waits.</summary>
    public void HandleSyncClient()
    {
        if (_syncClientMessage is not { } message)
            return;
        // The board may report at once that it is out of moves, and must not come here again.
        _syncClientMessage = null;
        ui.HideSyncingPopup();
        if (Board.BoardState == GameBoardState.Done)
        {
            // The player has bought another try.
            ui.resultsScreen.Hide();
            Match3Audio.PlayGameMusic();
        }
        _goToLevelWaiter?.Cancel();
        playerScore.Value = message.Score;
        SetPowerup(message.Powerup);
        CurrentLevelIndex = message.Level;
        levelTracker.SetLevelObjectives(message.trackedObjectives, doObjectiveBoardEffects: false, forceVisualEffectUpdate: true);
        ui.SetLevelText(CurrentLevelIndex + 1);
        ui.OnLevelScoreMeterUpdated(levelTracker.ScoreTrackingInfo);
        try
        {
            Board.ResetBoardFromSerializedString(message.MoveCount, message.SerializedGameBoard);
        }
        catch (FormatException problem)
        {
            Dbg.LogError($"Match3: the server has sent a board that can't be read. The old one stays. {problem.Message}");
        }
    }

    private void SetPowerup(int value)
    {
        bool wasReady = playerPowerupMeter.Value >= Match3Rules.PowerupMax, isReady = value >= Match3Rules.PowerupMax;
        playerPowerupMeter.Value = value;
        if (isReady && !wasReady)
            powerupReadyEvent.Raise();
        else if (wasReady && !isReady)
            ui.OnPowerupUsed();
    }

    /// <summary>A flyer or twin trouble has gone off.</summary>
    public void OnBoosterActivated()
    {
        if (playerPowerupMeter.Value < Match3Rules.PowerupMax)
            SetPowerup(playerPowerupMeter.Value + (GameData?.powerupIncrement ?? 0));
    }

    /// <summary>The player lets the dizzy bird shuffle the tiles.</summary>
    public void OnPowerupUsed()
    {
        if (Board.BoardState is not (GameBoardState.Ready or GameBoardState.OutOfMoves) || playerPowerupMeter.Value < Match3Rules.PowerupMax)
            return;
        SendHatchedDizzyBird();
        gameBoard.match3DebugUtils.OrNull()?.PushBoardState(Board);
        Board.ScrambleTiles();
        ui.OnPowerupUsed();
        playerPowerupMeter.Reset();
    }

    private void OnScoreUpdated(int inCurrentScore, int inOldScore)
    {
        levelTracker.OnObjectiveUpdated_Score(Math.Max(0, inCurrentScore - inOldScore));
        ui.OnLevelScoreMeterUpdated(levelTracker.ScoreTrackingInfo);
    }

    private void OnGameOver()
    {
        // The next swap may already be on its way. It must not begin a new game.
        KxButton.IgnoreHastyPresses();
        Match3Audio.StopGameMusic();
        Match3Audio.PlayGameOver();
        ShowResults(isGameProgress: false);
    }

    /// <summary>Shows how far the player is, without ending the game.</summary>
    public void ShowLevelProgress() => ShowResults(isGameProgress: true);

    private void ShowResults(bool isGameProgress) =>
        ui.ShowResultsScreen(CurrentLevelIndex + 1, LevelProgress, playerScore.Value, _rewardsCountLookup, isGameProgress);

    private void OnMinigamePrizeGiven(MinigamePrizeGiven prize)
    {
        if (prize.PrizeIndex1 != Match3Rules.LEVEL_PRIZE_LIST_INDEX)
            return;
        var reward = new Match3Reward(prize.ItemDefId);
        _rewardsCountLookup[reward] = _rewardsCountLookup.GetValueOrDefault(reward) + prize.ItemCount;
    }

    /// <summary>The item that counts how often the player has bought another try in this game. Empty if the content has none.</summary>
    private string GetRetryDefId()
    {
        if (_retryDefId.Length > 0)
            return _retryDefId;
        if (MinigameData?.retryPurchaseDefs.Defs is not [var pack, ..])
            Dbg.LogError("Match3 Def Missing RetryPurchaseDefIds");
        else if (pack.GetComponent<BundlePackDefComponent>()?.CraftableItems is [var retry, ..])
            _retryDefId = retry.itemDefID;
        else
            Dbg.LogError("Match3 Retry BundlePack missing Retry Item");
        return _retryDefId;
    }

    public int GetRetriesUsed() =>
        UserManager.Me?.Inventory.GetItemByDefId(GetRetryDefId())?.GetComponent<QuantityItemComponent>()?.value ?? 0;

    public void ExitGame()
    {
        SendGameCommandSaveGame();
        Match3Audio.StopSplashMusic();
        Match3Audio.StopGameMusic();
        StartRoutine(QuickGameRoom.Leave());
    }
}
