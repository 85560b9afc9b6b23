/// <summary>A bird flies between obstacles, and each tap lets it flap its wings. Behind the last obstacle it is at home.</summary>
public class Flappy : QuickGamesBase
{
    [Authored] private FlappyPlayerController _player;

    /// <summary>The obstacle that is copied. Its gap is in its middle.</summary>
    [Authored] private Rect _obstacle;

    /// <summary>Carries the obstacles and the bird's home past the bird.</summary>
    [Authored] private Rect _obstacleHolder;
    [Authored] private Rect _home;
    [Authored] private LocalizedText _passedText;
    [Authored] private TamselAudioInfo? _flapSound, _passedSound, _hitSound, _homeSound;

    /// <summary>Units per step.</summary>
    public float movementSpeed = 4.5f;

    /// <summary>The upward speed after a tap, in units per second.</summary>
    public float flapForce = 620;
    public float gravity = 1900;
    public int numObstacles = 10;
    public float firstObstacleX = 250, obstacleSpacing = 250;

    /// <summary>How far the gaps lie above or below the middle.</summary>
    public float mostOffset = 200;
    public float obstacleGap = 280;

    private readonly List<Rect> _obstacles = [];
    private int _shown = -1;

    public FlappyPlayerController player => _player;

    /// <summary>The bird waits in the air for the first tap.</summary>
    public bool HasFlapped { get; private set; }

    protected override void MStart()
    {
        base.MStart();
        for (int i = 0; i < numObstacles; i++)
        {
            var obstacle = (Rect)_obstacle.SceneObject.Copy(_obstacle.SceneObject.Parent, active: true).Transform;
            float y = Rng.Range(0, mostOffset);
            obstacle.AnchoredPosition = new Vector2(firstObstacleX + i * obstacleSpacing, Rng.Value < 0.5f ? -y : y);
            _obstacles.Add(obstacle);
        }
        _obstacle.SceneObject.SetActive(false);
        _home.AnchoredPosition = _home.AnchoredPosition with { X = firstObstacleX + numObstacles * obstacleSpacing };
        ShowProgress();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    /// <summary>The next obstacle that the bird has not passed yet. Null behind the last one.</summary>
    public Rect? Next => _obstacles.Find(obstacle => WayTo(obstacle) > -(obstacle.Width / 2 + _player.Radius));

    private float WayTo(Rect thing) => _obstacleHolder.AnchoredPosition.X + thing.AnchoredPosition.X - _player.Place.AnchoredPosition.X;

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        HasFlapped |= WasTapped;
        if (!HasFlapped)
            return;
        _obstacleHolder.AnchoredPosition -= new Vector2(movementSpeed, 0);
        if (WasTapped)
        {
            _player.Flap(flapForce);
            _flapSound?.Play(SceneObject);
        }
        _player.Fall(gravity * GameSteps.Seconds, GameSteps.Seconds);
        ShowProgress();
        if (WayTo(_home) <= 0)
            End(EQuickGamesResults.WIN, _homeSound);
        else if (Collides())
            End(EQuickGamesResults.LOSE, _hitSound);
    }

    private bool Collides()
    {
        var place = _player.Place.AnchoredPosition;
        float radius = _player.Radius;
        if (place.Y < radius - _player.Place.ParentRect!.Height / 2)
            return true;
        return Next.OrNull() is { } next && MathF.Abs(WayTo(next)) < next.Width / 2 + radius
            && MathF.Abs(place.Y - next.AnchoredPosition.Y) > obstacleGap / 2 - radius;
    }

    private void ShowProgress()
    {
        int passed = Next.OrNull() is { } next ? _obstacles.IndexOf(next) : _obstacles.Count;
        if (passed == _shown)
            return;
        _shown = passed;
        if (passed > 0)
            _passedSound?.Play(SceneObject);
        _quickGamesHUD!.SetScore(_passedText.ToString(), $"{passed} / {numObstacles}");
    }

    private void End(EQuickGamesResults result, TamselAudioInfo? sound)
    {
        sound?.Play(SceneObject);
        EndWith(result);
    }

    protected override IEnumerator ShowResults()
    {
        if (!IsClosed)
            _player.ShowEnd(QuickGamesResults == EQuickGamesResults.WIN, _home);
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
