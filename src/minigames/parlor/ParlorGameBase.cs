/// <summary>
/// Base of the games at the parlor's table. <see cref="ParlorManager"/> tells a game when to begin, and the game tells it when a round
/// is over.
/// </summary>
public abstract partial class ParlorGameBase : BehaviourBase
{
    public enum EWinReplayType
    {
        /// <summary>The player can risk a win for the double.</summary>
        DoubleUp = 0,

        /// <summary>A win pays the bet times <see cref="scoreMultiplier"/>.</summary>
        Multiplyer = 1,
    }

    /// <summary>How often in a row a player can risk a win for the double.</summary>
    public static int doubleUpsAllowed = 2;

    public SceneObject gameBoard;

    /// <summary>Between an accepted bet and the first move.</summary>
    public float afterWagerDelay = 2;
    public float rollOutGameBoardDelay = 1;

    /// <summary>How long the player can look at a result.</summary>
    public float compareTime = 2;
    public ParlorManager.EParlorGame parlorGame;
    public EWinReplayType winReplayType;
    [ChartDef("Localization")] public string gameName = "";
    [ChartDef("Localization")] public string gameDescription = "";
    public Sprite gameSelectImage;

    /// <summary>What grows out of the table when the board is rolled out.</summary>
    public List<GamePieceSpawner> spawnedGamePieces = [];
    [Runtime] public ParlorManager parlorManager = null!;

    /// <summary>How long the pieces take to shrink to nothing when the player leaves the table.</summary>
    private const float ShrinkSeconds = 0.2f;

    /// <summary>What was hidden while the pieces shrink.</summary>
    private readonly List<SceneObject> _hidden = [];
    private Routine? _shrinking;

    [Runtime] public int scoreMultiplier = 1;

    /// <summary>How many times in a row the player has risked the last win instead of taking it.</summary>
    private int _timesDoubledUp;

    /// <summary>Whether the server has a table for the game in this parlor. Players can't choose the others.</summary>
    public bool serverReady => LevelChartData.GetDefComponentWithDefID<ParlorDefComponent>(RoomManager.instance.OrFail().CurrentLevelDefID)!
        .parlorGames.Exists(table => table.parlorGame == parlorGame);

    public string GameName => LocalizationChartData.GetString(gameName);
    public string GameDescription => LocalizationChartData.GetString(gameDescription);

    /// <summary>The player has sat down at the table.</summary>
    public virtual IEnumerator Load(int[] inAdditionalParameters)
    {
        parlorManager = ParlorManager.instance!;
        PutAway();
        gameBoard.SetActive(true);
        foreach (var piece in spawnedGamePieces)
            StartRoutine(piece.Spawn(rollOutGameBoardDelay));
        yield return Wait.Seconds(rollOutGameBoardDelay);
        ParlorAudio.PlayBoardRollout();
    }

    /// <summary>The player leaves the table. Games call this when they have cleared it.</summary>
    public virtual void Unload()
    {
        PutAway();
        gameBoard.SetActive(true);
        // Dice, cards and tokens are back at their places already. Players shouldn't see them there.
        foreach (var child in gameBoard.Children)
        {
            if (child.ActiveSelf && !spawnedGamePieces.Exists(piece => piece.gamePiece == child.Transform))
                _hidden.Add(child);
        }
        _hidden.ForEach(static child => child.SetActive(false));
        _shrinking = StartRoutine(Shrink());
    }

    private IEnumerator Shrink()
    {
        for (float left = ShrinkSeconds; left > 0; left -= Clock.DeltaTime)
        {
            foreach (var piece in spawnedGamePieces)
                piece.SetSize(left / ShrinkSeconds);
            yield return null;
        }
        PutAway();
    }

    /// <summary>Hides the board, and makes everything on it as it was before.</summary>
    private void PutAway()
    {
        StopRoutine(_shrinking);
        _shrinking = null;
        gameBoard.SetActive(false);
        foreach (var piece in spawnedGamePieces)
            piece.SetSize(1);
        _hidden.ForEach(static child => child.SetActive(true));
        _hidden.Clear();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // In a long frame, the table may be closed before the pieces have shrunk.
        if (_shrinking is not null)
            PutAway();
    }

    /// <summary>The first bet has been accepted.</summary>
    public virtual IEnumerator StartGame()
    {
        _timesDoubledUp = 0;
        yield return Wait.Seconds(afterWagerDelay);
    }

    /// <summary>Begins another round at the same table.</summary>
    /// <param name="inDoubleUp">The player risks the last win, instead of a new bet.</param>
    public virtual void Replay(bool inDoubleUp) => _timesDoubledUp = inDoubleUp ? _timesDoubledUp + 1 : 0;

    /// <summary>Shows who has won, and ends the round.</summary>
    protected IEnumerator Finish(ParlorManager.EWinState result)
    {
        parlorManager.WinState = result;
        parlorManager.uiManager.ShowResults(true);
        if (result == ParlorManager.EWinState.Player)
            StartRoutine(parlorManager.PlayerWin());
        yield return WaitUnlessTapped(compareTime);
        parlorManager.ParlorGameOver();
    }

    /// <summary>Lets the player look at something. A click goes on at once.</summary>
    protected static IEnumerator WaitUnlessTapped(float seconds)
    {
        do
        {
            yield return null;
            seconds -= Clock.DeltaTime;
        }
        while (seconds > 0 && !ParlorManager.GetMouseButtonDown(0));
    }

    public virtual void MultiplierResponse(int inMultiplerResults) { }

    /// <summary>False for an answer of the server with cards or tiles that the game doesn't have.</summary>
    public virtual bool CanShow(ParlorGameCommand answer) => true;

    public virtual void GameResponse(ParlorGameCommand parlorGameCommand) { }

    /// <summary>Asked after a win. True if the player can't risk it.</summary>
    public virtual bool OverDoubleUpLimit() => winReplayType != EWinReplayType.DoubleUp || _timesDoubledUp >= doubleUpsAllowed;

    public virtual ParlorManager.EWinState GetWinStateFromCommand(string inState) => inState switch
    {
        "win" => ParlorManager.EWinState.Player,
        "lose" => ParlorManager.EWinState.Opponent,
        "tie" => ParlorManager.EWinState.Tie,
        _ => ParlorManager.EWinState.None,
    };
}
