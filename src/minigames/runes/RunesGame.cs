/// <summary>
/// The rune table. Starts games with or without the tutorial, tells the server what the player does, and passes its answers on when the
/// board has shown what came before them.
/// </summary>
public partial class RunesGame : CasualGame<RunesGame>
{
    [ChartDef("Level", Label = "Casual Game Level Def Id")] public string levelDefId = "";
    public RunesGameBoard gameBoard;
    public RunesUI ui;
    public TableView view;
    public CachedUserVar highScoreUserVar = new();
    public CachedUserVar tutorialSeenUserVar = new();

    /// <summary>
    /// Null until SetupGameData has found the level. PlayGame waits for it, so without the data no
    /// game starts.
    /// </summary>
    [Runtime] public RunesDataDefComponent? gameData;

    /// <summary>
    /// One entry for each item id, as repeated prizes add to its count. StartGame empties it, and
    /// the results list it.
    /// </summary>
    private readonly List<RunesReward> _runeTypeRewards = [];
    /// <summary>
    /// The command whose answer is still due, or empty. While it is StartGame, AreAnswersOld drops
    /// the other answers as belonging to an earlier game.
    /// </summary>
    private string _awaited = "";

    /// <summary>The server has chosen prizes for the bars. It does so only in the first games of a day.</summary>
    private bool _barsBringPrizes;

    public bool HasShownTutorial
    {
        // Stored as a number: 0 is unseen, and any other value counts as seen.
        get => tutorialSeenUserVar.Value != 0;
        set => tutorialSeenUserVar.Value = value ? 1 : 0;
    }

    protected override void OnStart()
    {
        base.OnStart();
        ui.ShowSplashScreen();
        // The best score arrives together with the player's creature.
        this.DoAfter(() => !this.Exists() || Core.Loaded && UserManager.Me?.ActiveAvatarLookItem is not null, () =>
        {
            // The wait also ends when this object is gone, so that has to be ruled out before
            // anything is set up.
            if (!this.Exists())
                return;
            SetupGameData();
            this.Listen<ServerConnectionLostMessage>(_ => gameBoard.LeaveTutorial());
            this.Listen<MinigamePrizeGiven>(OnMinigamePrizeGiven);
            this.Listen<MinigamePrizeSelected>(OnMinigamePrizeSelected);
        });
    }

    private void SetupGameData()
    {
        gameData = BaseDef.GetDef(levelDefId, false)?.GetComponent<RunesDataDefComponent>();
        if (gameData is null)
            Dbg.LogError($"The level {levelDefId} has no data for the rune table: give it a RunesDataDefComponent.");
        else
            gameBoard.SetGameData(gameData);
    }

    public void PlayGame(bool inTutorial)
    {
        (gameBoard.TutorialOn, gameBoard.TutorialStep) = (inTutorial, inTutorial ? RunesGameBoard.TutorialSteps.RotatePiece : gameBoard.TutorialStep);
        // The tutorial flag is set at once, but the start waits for the level's data, which may
        // still be loading when the player presses play.
        this.DoAfter(() => !this.Exists() || gameData is not null, () =>
        {
            if (this.Exists())
                StartGame();
        });
    }

    private void StartGame()
    {
        view.ShowTable(true);
        gameBoard.ResetBoard();
        ui.ClearRewardsUI();
        ui.ClearAllQueuedCyclones();
        _runeTypeRewards.Clear();
        // The tutorial puts prizes on the bars itself. In other games this stays false until
        // OnMinigamePrizeSelected hears from the server.
        _barsBringPrizes = gameBoard.TutorialOn;
        // Drops answers and prizes still queued from the last game, which would otherwise show up
        // in this one.
        ResetGates();
        RunesAudio.StopSplashMusic();
        RunesAudio.PlayGameMusic();
        if (!gameBoard.TutorialOn)
        {
            // The pieces come later, with the answer that HandleCommandGameStart receives.
            SendGameCommandGameStart();
            return;
        }
        // Replaces the step that PlayGame has set, so the first step is entered from None.
        gameBoard.TutorialStep = gameBoard.NextTutorialStep = RunesGameBoard.TutorialSteps.None;
        gameBoard.GoToTutorialStep(RunesGameBoard.TutorialSteps.RotatePiece, 0);
        foreach (var element in RuneTypes.Elements)
            ui.SetRunePrizeIcon(element, CraftableItemDefDefines.CURRENCY_LIKE, 1);
    }

    public void SendGameCommandGameStart()
    {
        SendGameCommand(new CasualGameCommand(RunesCommands.StartGame));
        StartRoutine(WaitForAnswer(RunesCommands.StartGame, () =>
            UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(LocalizationDefDefines.MINIGAME_JOINFAILED), "", ExitGame)));
    }

    public void SendGameCommandRotateTile(int inIndex) => SendGameCommand(new RunesRotateTileRequest(inIndex));

    public void SendGameCommandPlaceTile(int inIndex, HexCoord inCoord)
    {
        // Must come before the gate closes: prizes left from the last placement would otherwise
        // mix with those of this one.
        ShowQueuedPrizes();
        // PassGameOverGate opens the first gate again, and OnRuneLevelUp the second. Until then
        // such answers are queued.
        CanHandleGameOverMessage = CanShowNewPrizeSelectedIcon = false;
        SendGameCommand(new RunesPlaceTileRequest(inIndex, inCoord));
        StartRoutine(WaitForAnswer(RunesCommands.PlaceTile, gameBoard.GiveUpPlacement));
    }

    private IEnumerator WaitForAnswer(string command, Action giveUp)
    {
        // Only one command is awaited at a time. A different one replaces it, and the earlier
        // routine then ends without giving up.
        _awaited = command;
        yield return ServerAnswers.UntilSettled(() => _awaited != command);
        if (_awaited != command)
            yield break;
        // Cleared before giving up, so the callback already finds nothing awaited.
        _awaited = "";
        giveUp();
    }

    /// <summary>Shows the results.</summary>
    public void OnGameOver()
    {
        ShowResults(isOver: true);
        ui.resultsScreen.newBest.SetActive(gameBoard.IsNewBest);
        RunesAudio.StopGameMusic();
        RunesAudio.PlayGameOverStinger();
    }

    public void ShowProgress() => ShowResults(isOver: false);

    private void ShowResults(bool isOver)
    {
        ui.ShowResultsScreen(gameBoard.Score, _runeTypeRewards, !isOver);
        ui.resultsScreen.ShowWhetherBarsBringPrizes(_barsBringPrizes);
    }

    /// <summary>Brings the player back to where the game was offered.</summary>
    public void ExitGame()
    {
        gameBoard.LeaveTutorial();
        StartRoutine(QuickGameRoom.Leave());
    }
}
