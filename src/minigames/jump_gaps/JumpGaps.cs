/// <summary>
/// A course of planks moves past below a ball, and the player makes the ball jump over the gaps. Whoever reaches the last plank
/// has won.
/// </summary>
public partial class JumpGaps : QuickGamesBase
{
    /// <summary>How far below the ball a plank still carries it.</summary>
    private const float Reach = 6;

    /// <summary>How fast the ball rolls back to its place after a plank has pushed it: the share of the way in a second.</summary>
    private const float Return = 3;

    [Authored] private RigidBody _plank;
    [Authored] private Transform _ball;
    [Authored] private SceneObject _failZone;

    /// <summary>Planks and ball are drawn at its place among the parts of the field.</summary>
    [Authored] private Transform _midFrame;

    /// <summary>Stands on the last plank.</summary>
    [Authored] private SceneObject _flag;
    [Authored] private float _ballStartPositionX = -200;
    [Authored] private float _plankStartPositionX = -400;
    [Authored] private float _gapWidth = 50;
    [Authored] private float _plankSpacing = 150;
    [Authored] private float _plankSpeed = 5;
    [Authored] private float _plankCycles = 10;
    [Authored] private float _jumpForce = 100;
    [Authored] private float _ballGravity = 250;
    [Authored] private int _numStartingPlanks = 3;

    /// <summary>The colours of the ball at the end.</summary>
    [Authored] private Color _wonColor = Color.Green;
    [Authored] private Color _lostColor = Color.Red;
    [Authored] private TamselAudioInfo? _jumpSound;
    [Authored] private TamselAudioInfo? _landSound;
    [Authored] private TamselAudioInfo? _splashSound;

    private readonly List<RigidBody> _planks = [];
    private readonly Collider[] _below = new Collider[4];
    private RigidBody _ballRB = null!;
    private Vector3 _positionHolder;
    private int _plankSiblingIndex, _passed = -1;
    private bool _isJumping;

    /// <summary>The area below the course. It reports the first thing that falls into it.</summary>
    public class FailZone : BehaviourBase
    {
        [Runtime] public JumpGaps? Game;

        protected override void OnTriggerEnter(Collider other)
        {
            Get<BoxCollider>()!.Enabled = false;
            Game!.MissedJump();
        }
    }

    protected override void MStart()
    {
        base.MStart();
        QuickGamesResults = EQuickGamesResults.SURVIVING;
        _plankSiblingIndex = _midFrame.SceneObject.SiblingIndex;
        _positionHolder = _plank.Transform.LocalPosition with { X = _plankStartPositionX };
        LayCourse();
        _ball.LocalPosition = _ball.LocalPosition with { X = _ballStartPositionX };
        _ball.SceneObject.SiblingIndex = _midFrame.SceneObject.SiblingIndex;
        _ballRB = _ball.Get<RigidBody>()!;
        _ballRB.GravityScale = _ballGravity;
        _failZone.Add<FailZone>().Game = this;
        ShowProgress();
    }

    private void LayCourse()
    {
        for (int i = 0; i < _numStartingPlanks; i++)
            MakePlank();
        for (int cycle = 0; cycle < _plankCycles; cycle++)
        {
            _positionHolder.X += _gapWidth;
            MakePlank();
            if (Rng.Value < 0.5f)
                MakePlank();
        }
        _plank.SceneObject.Destroy();
        _flag.SetParent(_planks[^1].SceneObject, keepWorld: false);
        _flag.SetActive(true);
    }

    public void MakePlank()
    {
        var plank = _plank.SceneObject.Copy(_plank.SceneObject.Parent, active: true);
        plank.Transform.LocalPosition = _positionHolder;
        plank.SiblingIndex = _plankSiblingIndex;
        _positionHolder.X += _plankSpacing;
        var own = plank.Get<Collider>()!;
        foreach (var other in _planks)
            own.Ignore(other.Get<Collider>()!);
        _planks.Add(plank.Get<RigidBody>()!);
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        SetPlankSpeed(_plankSpeed);
        yield return base.ShowIntro();
    }

    private void SetPlankSpeed(float speed)
    {
        foreach (var plank in _planks)
            plank.Velocity = new Vector3(speed, 0, 0);
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        ShowProgress();
        var carrier = Carrier();
        if (_isJumping && carrier.Exists() && _ballRB.Velocity.Y <= 1)
        {
            _isJumping = false;
            _landSound?.Play(_ball.SceneObject);
        }
        if (_isJumping)
            return;
        if (carrier.Exists() && ReferenceEquals(carrier, _planks[^1]))
            EndWith(EQuickGamesResults.WIN);
        // A jump that comes a moment too late still counts: the ball has only begun to fall.
        else if (WasTapped)
            Jump();
        else if (carrier.Exists())
            _ballRB.Velocity = _ballRB.Velocity with { X = (_ballStartPositionX - _ball.LocalPosition.X) * Return };
    }

    private void Jump()
    {
        _isJumping = true;
        // A jump is as high in the moment of landing, and when the ball has begun to fall.
        _ballRB.Velocity = _ballRB.Velocity with { Y = 0 };
        _ballRB.Kick(new Vector3(0, _jumpForce, 0));
        _jumpSound?.Play(_ball.SceneObject);
    }

    /// <summary>The plank that the ball lies on.</summary>
    private RigidBody? Carrier()
    {
        var ball = _ball.Get<SphereCollider>()!.Bounds;
        int count = Physics.At(new Vector2(ball.Center.X, ball.Min.Y - Reach), _below);
        for (int i = 0; i < count; i++)
        {
            if (_below[i].Body.OrNull() is { } body && _planks.Contains(body))
                return body;
        }
        return null;
    }

    /// <param name="isWon">The ball is on the last plank. All count then, although the ball isn't over the middle of the last one yet.</param>
    private void ShowProgress(bool isWon = false)
    {
        int passed = Math.Max(_passed, 0);
        while (passed < _planks.Count && (isWon || _planks[passed].Transform.LocalPosition.X < _ball.LocalPosition.X))
            passed++;
        if (_passed == passed)
            return;
        _passed = passed;
        _quickGamesHUD!.SetScore(LocalizationChartData.GetString(LocalizationDefDefines.JUMPGAPS_PLANKS), $"{passed} / {_planks.Count}");
    }

    public void MissedJump()
    {
        if (QuickGamesState != EQuickGamesState.PLAYING || QuickGamesResults == EQuickGamesResults.WIN)
            return;
        QuickGamesResults = EQuickGamesResults.LOSE;
        QuickGameResults();
    }

    protected override IEnumerator ShowResults()
    {
        bool isWon = QuickGamesResults == EQuickGamesResults.WIN;
        SetPlankSpeed(0);
        _ball.Get<Graphic>()!.Color = isWon ? _wonColor : _lostColor;
        if (isWon)
        {
            ShowProgress(isWon);
            _ballRB.GravityScale = 0;
            _ballRB.Halt();
        }
        if (!IsClosed && !isWon)
            _splashSound?.Play(SceneObject);
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
