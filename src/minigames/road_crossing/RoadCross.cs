/// <summary>The player leads a figure through rows of traffic to the other side of the road.</summary>
public class RoadCross : SteppingGame
{
    [Authored] private RoadCrossPlayerController _player;

    /// <summary>The enemy that is copied.</summary>
    [Authored] private RoadCrossEnemyController _enemy;
    [Authored] private TamselAudioInfo? _stepSound, _hitSound, _gladSound;

    public int numEnemyRows = 5;

    /// <summary>Units per step.</summary>
    public float enemySpeed = 3;

    /// <summary>The gap between two enemies, and between two rows.</summary>
    public float enemyPadding = 10;

    /// <summary>The player has won above this height.</summary>
    public float finishLineY = -100;

    /// <summary>
    /// Index 0 is the row at the finish line, and higher indexes lie further down. A row may be
    /// empty.
    /// </summary>
    private readonly List<List<RoadCrossEnemyController>> _enemyRows = [];
    /// <summary>
    /// 1 or -1, drawn once in MStart. DirectionOf derives the way of each row from it.
    /// </summary>
    private int _enemyStartDirection;

    public IReadOnlyList<IReadOnlyList<RoadCrossEnemyController>> enemyRows => _enemyRows;
    public RoadCrossPlayerController player => _player;
    protected override Rect Figure => (Rect)_player.Transform;
    private Rect Board => Figure.ParentRect!;

    protected override void MStart()
    {
        base.MStart();
        var size = ((Rect)_enemy.Transform).Size;
        // Set before the loop, because the places of the rows and of the figure are measured in
        // it.
        movementAmount = size.Y + enemyPadding;
        _enemyStartDirection = Rng.Value > 0.5f ? -1 : 1;
        // The cast drops the rest: a board 850 wide with enemies of 90 and a padding of 10 has 8
        // places per row.
        int perRow = (int)(Board.Width / (size.X + enemyPadding));
        for (int row = 0; row < numEnemyRows; row++)
        {
            List<RoadCrossEnemyController> enemies = [];
            for (int i = 0; i < perRow; i++)
            {
                // A draw of 0.5 or more leaves the place empty, which makes the gaps to slip
                // through.
                if (Rng.Value >= 0.5f)
                    continue;
                var enemy = _enemy.SceneObject.Copy(_enemy.SceneObject.Parent, active: true).Get<RoadCrossEnemyController>()!;
                // This only picks the sprite. The movement takes its sign from DirectionOf as
                // well, so both agree.
                enemy.SetDirection(DirectionOf(row));
                ((Rect)enemy.Transform).AnchoredPosition = new(i * (size.X + enemyPadding), finishLineY - row * movementAmount);
                enemies.Add(enemy);
            }
            _enemyRows.Add(enemies);
        }
        _enemy.SceneObject.SetActive(false);
        // One step below the last row. With 5 rows, steps of 60 and a finish line at -100, the
        // last row is at -340 and the figure at -400.
        Figure.AnchoredPosition = new(Board.Width * 0.5f, finishLineY - numEnemyRows * movementAmount);
    }

    public int DirectionOf(int row) => row % 2 == 0 ? _enemyStartDirection : -_enemyStartDirection;

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        for (int row = 0; row < _enemyRows.Count; row++)
        {
            foreach (var enemy in _enemyRows[row])
            {
                enemy.Drive(enemySpeed * DirectionOf(row), Board.Width);
                // Tested after the enemy has moved. Several enemies may touch the figure in one
                // pass, so the handler checks the state itself.
                if (_player.Touches((Rect)enemy.Transform))
                    HandlePlayerEnemyCollision();
            }
        }
    }

    protected override void OnStep(int x, int y)
    {
        _player.Face(x);
        _stepSound?.Play(SceneObject);
    }

    /// <summary>Nobody can walk around the traffic: the figure stays between the edges of the road. At the goal, all of it can be seen.</summary>
    protected override void OnStepped()
    {
        // Kept as it was before clamping, since the test for the goal below uses this value.
        var place = Figure.AnchoredPosition;
        float half = Figure.Width / 2, lowest = finishLineY - numEnemyRows * movementAmount;
        // Math.Clamp throws if the lower bound exceeds the upper, so the board must be at least as
        // wide as the figure.
        Figure.AnchoredPosition = new(Math.Clamp(place.X, half, Board.Width - half), Math.Clamp(place.Y, lowest, 0));
        // Row 0 lies exactly on the line and doesn't count as the goal: from -400 in steps of 60,
        // the fifth reaches -100 and the sixth, at -40, wins.
        if (place.Y <= finishLineY)
            return;
        _gladSound?.Play(SceneObject);
        EndWith(EQuickGamesResults.WIN);
    }

    private void HandlePlayerEnemyCollision()
    {
        // A touch outside of play must not replace a result or repeat the sound.
        if (QuickGamesState != EQuickGamesState.PLAYING)
            return;
        _hitSound?.Play(SceneObject);
        _player.ShowHit();
        EndWith(EQuickGamesResults.LOSE);
    }

    protected override IEnumerator ShowResults()
    {
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
