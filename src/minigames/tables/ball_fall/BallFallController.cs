namespace World_Challenge.Parlor_Game.BallFall;

/// <summary>
/// Balls fall through a board of pins into four colours. The player decides where they are dropped, and has said before which colour gets
/// the most.
/// </summary>
public class BallFallController : ParlorGame
{
    public enum TriggerColor { YELLOW = 0, RED = 1, GREEN = 2, BLUE = 3 }

    private const int BallsPerPress = 3;

    /// <summary>A ball that is this many metres below the trigger of a bin doesn't get out again.</summary>
    private const float DepthOfBin = 0.06f;

    /// <summary>How much larger the count of the player's colour is.</summary>
    private const float ChosenSize = 1.25f;

    /// <summary>A colour is the leading one if it comes first here among those with the most balls.</summary>
    private static readonly TriggerColor[] _order = [TriggerColor.YELLOW, TriggerColor.RED, TriggerColor.BLUE, TriggerColor.GREEN];

    public SceneObject boardPrefab, ballPrefab, spawnerPrefab;

    /// <summary>The counts. They appear when the game begins.</summary>
    public AlphaGroup uiCanvasGroup;
    public Label yellowCount, redCount, greenCount, blueCount;
    public int numBalls = 30;

    /// <summary>The pause after each ball.</summary>
    public float burstWaitTime = 0.1f;
    public float revealTime = 0.5f;

    /// <summary>What the player reads: during the play, after the last ball, and with the result.</summary>
    [Authored, ChartDef("Localization")] private string _dropText = "", _waitText = "", _wonText = "", _lostText = "";
    [Authored] private TamselAudioInfo _drop = new();
    [Authored] private TamselAudioInfo _count = new();

    [Runtime] public List<BallFallBallController> balls = [];
    [Runtime] public int ballsUsed, ballsCounted;
    [Runtime] public TriggerColor targetColor;

    private readonly Dictionary<TriggerColor, int> _colorCount = [];
    private BallFallSpawnerController _spawnerController = null!;
    private Transform _spawnLocator = null!;
    private BallFallTriggerController[] _bins = [];
    private bool _isBurstDropping;

    protected override void MStart()
    {
        ResetGame(true);
        base.MStart();
    }

    public void ResetGame(bool newGame)
    {
        if (newGame)
        {
            _spawnerController = spawnerPrefab.Copy(SceneObject, active: true).Get<BallFallSpawnerController>()!;
            _spawnerController.SetUp();
            _spawnLocator = _spawnerController.GetSpawnLocator();
            _bins = [.. boardPrefab.Copy(SceneObject, active: true).GetAllInChildren<BallFallTriggerController>()];
        }
        else
        {
            balls.ForEach(static ball => ball.OrNull()?.SceneObject.Destroy());
            _spawnerController.StopMoving();
        }
        foreach (var color in _order)
            _colorCount[color] = 0;
        UpdateScoreUI();
        (balls, ballsUsed, ballsCounted, gamesState) = ([], 0, 0, EGamesState.INITIALIZED);
    }

    public void UpdateScoreUI()
    {
        yellowCount.Text = $"{_colorCount[TriggerColor.YELLOW]}";
        redCount.Text = $"{_colorCount[TriggerColor.RED]}";
        greenCount.Text = $"{_colorCount[TriggerColor.GREEN]}";
        blueCount.Text = $"{_colorCount[TriggerColor.BLUE]}";
    }

    public override void Intro()
    {
        base.Intro();
        targetColor = Enum.IsDefined((TriggerColor)parlorTable.wagerIndex) ? (TriggerColor)parlorTable.wagerIndex : TriggerColor.YELLOW;
        foreach (var (color, count) in new[]
            { (TriggerColor.YELLOW, yellowCount), (TriggerColor.RED, redCount), (TriggerColor.GREEN, greenCount), (TriggerColor.BLUE, blueCount) })
            count.SceneObject.Parent!.Transform.LocalScale = new Vector3(color == targetColor ? ChosenSize : 1);
        hud.OrNull()?.Say(_dropText);
        StartRoutine(StartGame());
    }

    private IEnumerator StartGame()
    {
        _spawnerController.StartMoving();
        yield return CountDown(revealTime, left => uiCanvasGroup.Alpha = 1 - left / revealTime);
        uiCanvasGroup.Alpha = 1;
        yield return Wait.Seconds(0.1f);
        gamesState = EGamesState.PLAYING;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        // Many players go on pressing after the last ball. They must still read whether they have won.
        if (gamesState == EGamesState.PLAYING && !_isBurstDropping && ballsUsed < numBalls && (GameKeys.WasMousePressed || GameKeys.Act.WasPressed))
            StartRoutine(BurstDrop());
    }

    private IEnumerator BurstDrop()
    {
        _isBurstDropping = true;
        for (int i = 0; i < BallsPerPress; i++)
        {
            DropBall();
            yield return Wait.Seconds(burstWaitTime);
        }
        _isBurstDropping = false;
        if (ballsUsed >= numBalls)
            hud.OrNull()?.Say(_waitText);
    }

    public void DropBall()
    {
        if (ballsUsed >= numBalls)
            return;
        _drop.Play(SceneObject);
        var ball = ballPrefab.Copy(SceneObject, active: false).Get<BallFallBallController>()!;
        ball.Transform.Position = _spawnLocator.Position;
        ball.ParentController = this;
        ball.SceneObject.SetActive(true);
        balls.Add(ball);
        ballsUsed++;
    }

    /// <summary>Called once for each ball.</summary>
    public void BallEnteredTrigger(TriggerColor color)
    {
        _count.Play(SceneObject);
        _colorCount[color]++;
        ballsCounted++;
        UpdateScoreUI();
        if (ballsCounted == numBalls)
            StartRoutine(FinishGame());
    }

    /// <summary>Whether a ball is between the walls of the bins. Fast balls can pass a trigger between two physics steps.</summary>
    public bool IsInBin(Vector3 place) =>
        Transform.ToLocal(place).Y < Transform.ToLocal(_bins[0].Transform.Position).Y - DepthOfBin;

    /// <summary>The bin that is nearest to a ball.</summary>
    public BallFallTriggerController BinBelow(Vector3 place) =>
        _bins.MinBy(bin => MathF.Abs(Transform.ToLocal(bin.Transform.Position).X - Transform.ToLocal(place).X))!;

    /// <summary>The colour with the most balls.</summary>
    public static TriggerColor Leading(IReadOnlyDictionary<TriggerColor, int> counts) => _order.MaxBy(color => counts[color]);

    private IEnumerator FinishGame()
    {
        gamesResults = Leading(_colorCount) == targetColor ? EGamesResults.WIN : EGamesResults.LOSE;
        hud.OrNull()?.Say(gamesResults == EGamesResults.WIN ? _wonText : _lostText);
        yield return Wait.Seconds(1);
        GameResults();
    }

    public override void ResultsDone()
    {
        base.ResultsDone();
        ResetGame(false);
    }
}
