/// <summary>
/// The player hops over floating logs to the other bank. The result is a world event too, so that a bridge in the level can react to it.
/// </summary>
public class RiverCrossController : SteppingGame
{
    private const int LogsPerRow = 10;
    private const float FirstBank = 125, FirstRow = -100, RowGap = 100, LongLogs = 300, ShortLogs = 200;

    /// <summary>A figure this far beside a log still holds on to it.</summary>
    private const float Grip = 14;

    [Authored] private RiverCrossPlayerController _player;

    /// <summary>The log that is copied.</summary>
    [Authored] private RiverCrossLogController _log;
    [Authored] private TamselAudioInfo? _hopSound, _splashSound, _gladSound;

    public int numLogRows = 4;

    /// <summary>In units per second.</summary>
    public float logSpeed = 75;

    private readonly List<List<RiverCrossLogController>> _logRows = [];
    private RiverCrossLogController? _currentLog;
    private int _verticalDir;

    /// <summary>The row in which the player stands: 0 is the far bank, then come the rows of logs, then the bank where the player begins.</summary>
    public int playerRow { get; private set; }
    public IReadOnlyList<IReadOnlyList<RiverCrossLogController>> logRows => _logRows;
    public RiverCrossPlayerController player => _player;
    protected override Rect Figure => (Rect)_player.Transform;

    protected override void MStart()
    {
        base.MStart();
        CreateLogs();
        Figure.AnchoredPosition = new Vector2(Figure.ParentRect!.Width / 2, -FirstBank - RowGap * numLogRows);
        playerRow = numLogRows + 1;
    }

    private void CreateLogs()
    {
        for (int row = 0; row < numLogRows; row++)
        {
            bool isLong = row % 2 == 0;
            float spacing = isLong ? LongLogs : ShortLogs;
            List<RiverCrossLogController> logs = [];
            for (int i = 0; i < LogsPerRow; i++)
            {
                var log = _log.SceneObject.Copy(_log.SceneObject.Parent, active: true).Get<RiverCrossLogController>()!;
                log.SetUp(isLong ? 1 : -1, isLong, new Vector2(spacing * i, FirstRow - RowGap * row), spacing * LogsPerRow);
                logs.Add(log);
            }
            _logRows.Add(logs);
        }
        _log.SceneObject.SetActive(false);
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    protected override void MUpdate()
    {
        float way = logSpeed * Clock.DeltaTime;
        foreach (var row in _logRows)
        {
            foreach (var log in row)
                log.UpdatePosition(way);
        }
        if (_player.state == RiverCrossPlayerController.EPlayerState.ON_LOG && !IsMoving)
            Ride(way);
        base.MUpdate();
    }

    /// <summary>The log carries the figure, and at the end out of sight.</summary>
    private void Ride(float way)
    {
        Figure.AnchoredPosition += new Vector2(way * _currentLog!.Direction, 0);
        if (Figure.AnchoredPosition.X < 0 || Figure.AnchoredPosition.X > Figure.ParentRect!.Width)
            FallInWater();
    }

    /// <summary>Sideways, the bank where the figure begins ends at the edge of the picture. Whoever hops away from the river has lost.</summary>
    protected override bool CanStep(int x, int y)
    {
        float next = Figure.AnchoredPosition.X + x * movementAmount / 2;
        return playerRow <= numLogRows || next > 0 && next < Figure.ParentRect!.Width;
    }

    protected override void OnStep(int x, int y)
    {
        _verticalDir = y;
        _player.StartMove(x, y);
        _hopSound?.Play(SceneObject);
    }

    protected override void OnStepped()
    {
        playerRow -= _verticalDir;
        float x = Figure.AnchoredPosition.X;
        _currentLog = playerRow >= 1 && playerRow <= numLogRows ? _logRows[playerRow - 1].Find(log => log.Carries(x, Grip)) : null;
        if (playerRow == 0)
        {
            _player.Land(RiverCrossPlayerController.EPlayerState.ON_GROUND);
            _gladSound?.Play(SceneObject);
            EndWith(EQuickGamesResults.WIN);
        }
        else if (playerRow == numLogRows + 1)
            _player.Land(RiverCrossPlayerController.EPlayerState.ON_GROUND);
        else if (_currentLog.Exists())
            _player.Land(RiverCrossPlayerController.EPlayerState.ON_LOG);
        else if (playerRow > numLogRows)
            EndWith(EQuickGamesResults.LOSE);
        else
            FallInWater();
    }

    private void FallInWater()
    {
        _player.Land(RiverCrossPlayerController.EPlayerState.IN_WATER);
        _splashSound?.Play(SceneObject);
        EndWith(EQuickGamesResults.LOSE);
    }

    protected override IEnumerator ShowResults()
    {
        TempWorldEvent.SendEvent(worldEventId, this, QuickGamesResults == EQuickGamesResults.WIN ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE);
        GameReward.ClearRewards();
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
