/// <summary>The player and a cat hit a ball back and forth. Whoever is the first to have <see cref="pointsToWin"/> goals has won.</summary>
public class PongPongController : QuickGamesBase
{
    [Authored] private PongPongBallController _ball;
    [Authored] private PongPongPaddleController _playerPaddle, _enemyPaddle;
    /// <summary>Where the player can take hold of the paddle.</summary>
    [Authored] private Rect _playerGrip;
    [Authored] private Label _playerScoreText, _enemyScoreText;
    [Authored] private TamselAudioInfo? _hitSound, _wallSound, _pointSound, _lostPointSound;

    /// <summary>How fast the paddles move, in units per second. Only the pointer moves the player's paddle at once.</summary>
    public float playerPaddleSpeed = 700, enemyPaddleSpeed = 300;
    public int pointsToWin = 3;

    private bool _needsReset, _wasHeld, _isDragged;

    public int playerScore { get; private set; }
    public int enemyScore { get; private set; }
    public PongPongBallController ball => _ball;
    public PongPongPaddleController playerPaddle => _playerPaddle;

    protected override void MStart()
    {
        base.MStart();
        var board = _ball.Place.ParentRect!.Size;
        float side = board.X / 2 - _playerPaddle.Place.Width / 2 - _ball.Place.Width;
        _ball.SetUp(this, board);
        _playerPaddle.SetUp(new Vector2(-side, 0), playerPaddleSpeed, isEnemy: false, _ball);
        _enemyPaddle.SetUp(new Vector2(side, 0), enemyPaddleSpeed, isEnemy: true, _ball);
        StartRound();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    private void StartRound()
    {
        if (_needsReset)
        {
            _enemyPaddle.Reset();
            _needsReset = false;
        }
        _ball.Serve(0.5f);
        (_playerScoreText.Text, _enemyScoreText.Text) = ($"{playerScore}", $"{enemyScore}");
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        bool isHeld = Mouse.IsHeld(MouseButton.Left);
        _isDragged = isHeld && (_isDragged || !_wasHeld && _playerGrip.Area.Contains(PointerOn(_playerGrip)));
        _wasHeld = isHeld;
        _playerPaddle.HandleMovement(_isDragged ? PointerOn(_ball.Place.ParentRect!).Y : null);
        _enemyPaddle.HandleMovement(null);
        _ball.QuickGameUpdate();
    }

    /// <summary>Lets the ball bounce off a paddle that it touches. A paddle in motion takes the ball along.</summary>
    public void CheckForPaddles()
    {
        if (_ball.BounceOff(_playerPaddle.Place, _playerPaddle.GetStrikeForce())
            || _ball.BounceOff(_enemyPaddle.Place, _enemyPaddle.GetStrikeForce()))
            _hitSound?.Play(SceneObject);
    }

    public void HitWall() => _wallSound?.Play(SceneObject);

    /// <param name="isPlayerGoal">True for the goal behind the player.</param>
    public void BallEnteredGoal(bool isPlayerGoal)
    {
        if (isPlayerGoal)
            enemyScore++;
        else
            playerScore++;
        (isPlayerGoal ? _lostPointSound : _pointSound)?.Play(SceneObject);
        _needsReset = true;
        StartRound();
        (isPlayerGoal ? _enemyScoreText : _playerScoreText).Transform.PunchScale(new Vector3(0.5f), 0.4f);
        if (Math.Max(playerScore, enemyScore) == pointsToWin)
            EndWith(playerScore > enemyScore ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE);
    }

    protected override IEnumerator ShowResults()
    {
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
