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

    /// <summary>Rolls the cloth out and up again: its triggers are "Unroll" and "Reset".</summary>
    public Animator gameBoardAnimator;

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

    /// <summary>How long the pieces take to shrink to nothing when the player leaves the table, and how long the board stays in all.</summary>
    private const float ShrinkSeconds = 0.2f, ClearSeconds = 2;

    /// <summary>What was hidden while the table is cleared.</summary>
    private readonly List<SceneObject> _hidden = [];
    private Routine? _clearing;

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
        gameBoardAnimator.SetTrigger("Unroll");
    }

    /// <summary>The player leaves the table. Games call this when they have cleared it.</summary>
    public virtual void Unload()
    {
        PutAway();
        gameBoard.SetActive(true);
        // Dice, cards and tokens are back at their places already. Players shouldn't see them there.
        foreach (var child in gameBoard.Children)
        {
            if (child.ActiveSelf && child != gameBoardAnimator.SceneObject && !spawnedGamePieces.Exists(piece => piece.gamePiece == child.Transform))
                _hidden.Add(child);
        }
        _hidden.ForEach(static child => child.SetActive(false));
        gameBoardAnimator.SetTrigger("Reset");
        _clearing = StartRoutine(ClearTable());
    }

    private IEnumerator ClearTable()
    {
        for (float left = ShrinkSeconds; left > 0; left -= Clock.DeltaTime)
        {
            foreach (var piece in spawnedGamePieces)
                piece.SetSize(left / ShrinkSeconds);
            yield return null;
        }
        foreach (var piece in spawnedGamePieces)
            piece.SetSize(0);
        yield return Wait.Seconds(ClearSeconds - ShrinkSeconds);
        PutAway();
        SceneObject.SetActive(false);
    }

    /// <summary>Hides the board, and makes everything on it as it was before.</summary>
    private void PutAway()
    {
        StopRoutine(_clearing);
        gameBoard.SetActive(false);
        foreach (var piece in spawnedGamePieces)
            piece.SetSize(1);
        _hidden.ForEach(static child => child.SetActive(true));
        _hidden.Clear();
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

    /// <summary>Shows who has won, or that nobody has.</summary>
    protected void ShowResult(ParlorManager.EWinState result)
    {
        parlorManager.WinState = result;
        parlorManager.uiManager.ShowResults(true);
    }

    /// <summary>Celebrates if the player has won, and ends the round.</summary>
    protected IEnumerator Finish()
    {
        if (parlorManager.WinState == ParlorManager.EWinState.Player)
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
