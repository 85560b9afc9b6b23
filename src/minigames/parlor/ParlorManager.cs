/// <summary>
/// The Moonlit Parlor: the player bets likes on a game against the house. The server decides about bets, dice, cards and winners; this
/// class leads the player through a round and shows what the server says.
/// </summary>
public class ParlorManager : CasualGame<ParlorManager>
{
    public enum EParlorGame { None = 0, QueensDuel = 1, FourCrows = 2, MothsAndFlames = 3, MoonPhases = 4 }

    public enum EParlorState { SelectGame = 0, PlaceWager = 1, PlayGame = 2, DoubleUp = 3, Payout = 4, PlayAgain = 5, NewGame = 6, ExitGame = 7 }

    public enum EWinState { None = 0, Player = 1, Opponent = 2, Tie = 3 }

    private const string TutorialKey = "ParlorGameTutorial_";

    public Camera parlorCamera;
    public TableView view;
    public ParlorUIManager uiManager;
    public ParlorHost host;
    public ParticleEffect? gameOverWinEffect;

    /// <summary>The games, in the order of their buttons.</summary>
    public ParlorGameBase[] parlorGames = [];
    public float crystalZipAudioWait = 0.2f;

    /// <summary>The first suggestion for a bet.</summary>
    public int startingWager = 50;

    /// <summary>What players have if there is no server that keeps their likes.</summary>
    public int startingFunds = 500;

    /// <summary>Shows the rules before each game, and not only before the first one. Useful while working on them.</summary>
    public bool alwaysShowTutorialFirstTime;

    /// <summary>The highest bet at the table. 0 until the server has opened it.</summary>
    [Runtime] public int maxWager;
    [Runtime] public ParlorGameBase? currentParlorGame;
    [Runtime] public bool replayingParlorGame;

    private int _pot, _totalFunds, _currentWager;
    private EWinState _winState;

    /// <summary>The request whose answer the player waits for. Null if there is none, or if they have left the table since.</summary>
    private ParlorRequest? _open;

    public EParlorState ParlorState { get; set; }

    /// <summary>What the player gets for a win.</summary>
    public int Pot
    {
        get => _pot;
        set
        {
            _pot = value;
            uiManager.ShowPot(_currentWager, value);
        }
    }

    /// <summary>The player's likes, as the parlor shows them: bets are taken off at once, wins are added when they are shown.</summary>
    public int TotalFunds
    {
        get => _totalFunds;
        set
        {
            _totalFunds = value;
            uiManager.ShowFunds(value);
        }
    }

    public EWinState WinState
    {
        get => _winState;
        set
        {
            if (value != _winState && value is EWinState.Player or EWinState.Opponent)
            {
                if (value == EWinState.Player)
                    ParlorAudio.PlayStingerWin();
                else
                    ParlorAudio.PlayStingerFail();
                ParlorAudio.PlayMusic_ParlorGameMusic(false);
            }
            _winState = value;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        uiManager.Cover();
        foreach (var game in parlorGames)
        {
            game.gameBoard.SetActive(false);
            game.SceneObject.SetActive(false);
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        PlayMusic(ofGame: false);
        StartRoutine(Open());
    }

    /// <summary>Plays the music of the game, or a calmer one while the player decides what comes next.</summary>
    private static void PlayMusic(bool ofGame)
    {
        ParlorAudio.PlayMusic_ParlorGameMusic(ofGame);
        ParlorAudio.PlayMusic_ParlorGameSelection(!ofGame);
    }

    /// <summary>Shows the room, and only then lets the player choose a game.</summary>
    private IEnumerator Open()
    {
        yield return host.WaitUntilThere();
        // The player's likes come with the bag.
        while (!Core.Loaded || UserManager.Me is not { Inventory.All.Count: > 0 })
            yield return null;
        this.Listen<ParlorGameCommand>(Hear);
        TotalFunds = NetworkManager.IsFakeServer ? startingFunds : UserManager.Me!.Likes;
        Pot = _currentWager = 0;
        uiManager.Init();
        host.Greet();
        yield return uiManager.DoFadeIn();
    }

    /// <summary>Reads the likes anew: the server may have paid a win that the player hasn't seen.</summary>
    public void RefreshFunds()
    {
        if (!NetworkManager.IsFakeServer)
            TotalFunds = UserManager.Me!.Likes;
    }

    protected override void HandleGameCommand(CasualGameCommand command) =>
        CoreMessageManager.SendMessage(new ParlorGameCommand(new ParlorGameMessage(new XtReader(command.Data.Data, XtReader.FirstField))));

    /// <summary>
    /// Whether the player sits at a table that the server has opened. The board can't tell: it is still being cleared when the player has left.
    /// </summary>
    private bool IsAtTable => ParlorState is not (EParlorState.SelectGame or EParlorState.NewGame) && currentParlorGame.Exists() && maxWager > 0;

    private void Hear(ParlorGameCommand command)
    {
        switch (command.Command)
        {
            case ParlorCommands.MultiplierResults when IsAtTable: currentParlorGame!.MultiplierResponse(command.MultiplierResults); break;
            case ParlorCommands.GameResponse when IsAtTable && currentParlorGame!.CanShow(command): currentParlorGame.GameResponse(command); break;
            case ParlorCommands.GameResponse when IsAtTable:
                Dbg.LogError($"{currentParlorGame!.parlorGame} can't go on: the server's {command.GameResponseType} doesn't fit the game.");
                OfferToLeave();
                break;
        }
    }

    public void SendServerMessage(ParlorRequest request) => NetworkManager.SendServerMessage(XtCmd.MinigameMessage, request);

    /// <summary>Sends a move of the game at the table.</summary>
    public void SendMove(string move, params string[] fields) => SendServerMessage(ParlorRequest.Play(move, fields));

    /// <summary>The player has asked the server already, and must not do it again.</summary>
    /// <param name="request">One of the <see cref="ParlorCommands"/>.</param>
    public bool IsAnswerPending(string request) => _open?.Command == request;

    /// <summary>Sends a request, and lets the player leave if no answer comes.</summary>
    /// <param name="answer">The name of the answer.</param>
    /// <param name="show">Shows the answer, unless the player has left the table meanwhile.</param>
    private async Task Ask(ParlorRequest request, string answer, Action<ParlorGameCommand> show)
    {
        _open = request;
        SendServerMessage(request);
        var command = await ServerAnswers.Await<ParlorGameCommand>(it => it.Command == answer);
        if (!this.Exists() || !ReferenceEquals(_open, request))
            return;
        _open = null;
        if (command is null)
            OfferToLeave();
        else
            show(command);
    }

    private void OfferToLeave() =>
        UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(LocalizationDefDefines.MINIGAME_JOINFAILED), "", ExitParlor);

    public void LoadParlorGameRequest()
    {
        maxWager = 0;
        Ask(new(ParlorCommands.LoadGame, (int)currentParlorGame!.parlorGame), ParlorCommands.LoadGame,
            table => GameLoaded(table.MaxWager, table.AdditionalParameters)).FireAndForget();
    }

    private void GameLoaded(int highestWager, int[] additionalParameters)
    {
        if (!currentParlorGame.Exists())
            return;
        maxWager = highestWager;
        uiManager.Wager = 0;
        uiManager.Wager = Math.Min(startingWager, TotalFunds);
        currentParlorGame.SceneObject.SetActive(true);
        CoreWindowManager.GameScreens = currentParlorGame.SceneObject;
        uiManager.ShowGameHud(true);
        view.ShowTable(true);
        // The games run these themselves, so that they end when the player leaves the table.
        currentParlorGame.StartRoutine(currentParlorGame.Load(additionalParameters));
        host.Attend(true);
        replayingParlorGame = false;
        PlayMusic(ofGame: true);
        _winState = EWinState.None;
    }

    public void PlaceWagerRequest() => Ask(new(ParlorCommands.PlaceWager, uiManager.Wager), ParlorCommands.WagerAccepted,
        bet => WagerAccepted(bet.AcceptedWager)).FireAndForget();

    private void WagerAccepted(int wager)
    {
        _currentWager = wager;
        Pot = 2 * wager;
        TotalFunds -= wager;
        ParlorState = EParlorState.PlayGame;
        if (replayingParlorGame)
            currentParlorGame!.Replay(false);
        else
            currentParlorGame!.StartRoutine(currentParlorGame.StartGame());
    }

    /// <summary>Shows what the player gets if the round goes on as it looks now.</summary>
    /// <param name="multiplier">How many times the bet that would be.</param>
    public void ShowWin(int multiplier) => Pot = _currentWager * multiplier;

    /// <summary>A game calls this when a round is decided and shown.</summary>
    public void ParlorGameOver()
    {
        host.React(WinState);
        PlayMusic(ofGame: false);
        if (WinState != EWinState.Player)
        {
            ParlorState = EParlorState.PlayAgain;
            uiManager.ShowPlayAgain(true);
        }
        else if (currentParlorGame!.winReplayType == ParlorGameBase.EWinReplayType.Multiplyer)
        {
            int payout = _currentWager * currentParlorGame.scoreMultiplier;
            this.DoAfterWait(1, () =>
            {
                if (ParlorState == EParlorState.PlayGame)
                    uiManager.ShowPayout(true, payout, true);
            });
        }
        else
        {
            ParlorState = EParlorState.DoubleUp;
            uiManager.ShowDoubleUp(true, currentParlorGame.OverDoubleUpLimit());
        }
    }

    public void DoubleUpRequest(bool inAccept)
    {
        host.StopClapping();
        Ask(new(ParlorCommands.DoubleUp, inAccept ? 1 : 0), ParlorCommands.DoubleUpResults, result => DoubleUpResult(result.DoubleUpAccepted))
            .FireAndForget();
    }

    private void DoubleUpResult(bool isAccepted)
    {
        _winState = EWinState.None;
        if (!isAccepted)
        {
            uiManager.ShowPayout(true, Pot, true);
            return;
        }
        Pot *= 2;
        ParlorState = EParlorState.PlayGame;
        currentParlorGame!.Replay(true);
        PlayMusic(ofGame: true);
    }

    public void PlayAgain()
    {
        ParlorState = EParlorState.PlaceWager;
        replayingParlorGame = true;
        host.StopClapping();
        _winState = EWinState.None;
        PlayMusic(ofGame: true);
    }

    public void PlaceWager()
    {
        ParlorState = EParlorState.PlaceWager;
        Pot = _currentWager = 0;
    }

    /// <summary>The player leaves the table, but not the parlor.</summary>
    public void UnloadParlorGame()
    {
        bool wasAtTable = IsAtTable;
        host.Attend(false);
        host.StopClapping();
        uiManager.ShowGameHud(false);
        view.ShowTable(false);
        uiManager.ShowTutorial(false);
        ParlorState = EParlorState.SelectGame;
        _open = null;
        SendServerMessage(new(ParlorCommands.LeaveGame));
        if (!wasAtTable)
            return;
        currentParlorGame!.Unload();
        ParlorAudio.PlayBoardRollUp();
        this.DoAfterWait(0.25f, static () => PlayMusic(ofGame: false));
    }

    public void ExitParlor() => StartRoutine(QuickGameRoom.Leave());

    /// <summary>The point of the table under a point of the window.</summary>
    public Vector3? TablePoint(Vector2 onScreen)
    {
        var ray = parlorCamera.ScreenToRay(onScreen);
        return ray.Hits(Vector3.Zero, Vector3.UnitY, out float distance) ? ray.At(distance) : null;
    }

    /// <summary>The dealer throws dice, or lays a card or tile.</summary>
    public void PlaySnap() => host.Snap();

    public void PlayEffects(ParticleEffect? inEffect)
    {
        if (!inEffect.Exists())
            return;
        inEffect.SceneObject.SetActive(true);
        inEffect.Play();
    }

    public IEnumerator PlayerWin()
    {
        PlayEffects(gameOverWinEffect);
        for (int i = 0; i < 3; i++)
        {
            ParlorAudio.PlayCrystalsZipping();
            yield return Wait.Seconds(crystalZipAudioWait);
        }
    }

    /// <summary>Whether the player knows how a game is played. Whoever is asked about for the first time knows it from then on.</summary>
    public bool HasSeenTutorial(string inGameName)
    {
        bool isSeen = !alwaysShowTutorialFirstTime && CoreLocalSaveManager.instance.GetBool(TutorialKey + inGameName, true);
        if (!isSeen)
            CoreLocalSaveManager.instance.SetBool(TutorialKey + inGameName, true, true);
        return isSeen;
    }
}
