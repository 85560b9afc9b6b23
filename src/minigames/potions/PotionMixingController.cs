/// <summary>
/// Four bottles pour through crossing tubes into four bowls. The player changes the places of the bottles, until each bowl gets its own
/// colour and is full. The game is lost when the guests have waited too long.
/// </summary>
public class PotionMixingController : QuickGamesBase
{
    /// <summary>The way from one of the bottles to one of the bowls.</summary>
    /// <param name="TubeIndices">The columns: first the bottle's, then where the tube leaves each tile.</param>
    public record Track(int[] TubeIndices)
    {
        public int Top => TubeIndices[0];
        public int Bottom => TubeIndices[^1];
    }

    private const int SwapsForGold = 3, SwapsForSilver = 5;
    private const float SelectedScale = 1.15f, SwapSeconds = 0.25f;

    /// <summary>Until the player finds the right places, wrong balls arrive all the time. In seconds.</summary>
    private const float BetweenWrongSounds = 3;

    /// <summary>Where tubes leave the three tiles. All four cross each other, and none goes straight down.</summary>
    private static readonly int[][] _routes = [[3, 1, 2], [0, 2, 3], [1, 3, 0], [2, 0, 1]];

    /// <summary>Tubes that lead one, two or three columns to the left or right.</summary>
    [Authored] private SceneObject _tubePrefab_1L, _tubePrefab_1R, _tubePrefab_2L, _tubePrefab_2R, _tubePrefab_3L, _tubePrefab_3R;
    [Authored] private PotionMixingBall _testBallPrefab;

    /// <summary>Stands behind the bottle that the player has taken.</summary>
    [Authored] private SceneObject _chosen;

    /// <summary>The bottles and the bowls, from left to right.</summary>
    [Authored] private List<PotionMixingBottleController> _topBottles = [], _bottomBottles = [];

    /// <summary>The tiles from top to bottom.</summary>
    [Authored] private SceneObject _tileA, _tileB, _tileC;
    [Authored] private TamselAudioInfo? _selectSound, _swapSound, _fullSound, _wrongSound;
    public List<Color> bottleColors = [];

    /// <summary>Each colour has a sign of its own, for players who can't tell colours apart.</summary>
    [Authored] private List<Sprite> _bottleSigns = [];

    /// <summary>How near to a bottle a tap counts.</summary>
    public float tapRange = 100;

    /// <summary>The name of the time that is left.</summary>
    public LocalizedText timeText;

    private readonly List<PotionMixingBall> _balls = [], _freeBalls = [];
    private PotionMixingBottleController? _selected;
    private double _lastWrongSound;
    private int _swaps;

    public List<Track> tracks { get; } = [];
    public IReadOnlyList<PotionMixingBottleController> TopBottles => _topBottles;
    public IReadOnlyList<PotionMixingBottleController> BottomBottles => _bottomBottles;

    /// <summary>The tiles from top to bottom.</summary>
    internal SceneObject[] Tiles => [_tileA, _tileB, _tileC];

    protected override void MStart()
    {
        base.MStart();
        Initialize();
        ShowTime();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    private void ShowTime()
    {
        DisplayTime = (int)MathF.Ceiling(_currentTimeToComplete);
        _quickGamesHUD!.SetScore(timeText.ToString(), $"{DisplayTime}");
    }

    private void Initialize()
    {
        SetUpTracks();
        foreach (var track in tracks)
        {
            for (int tile = 0; tile < Tiles.Length; tile++)
            {
                int from = track.TubeIndices[tile], to = track.TubeIndices[tile + 1];
                var tube = GetPrefab(from, to).Copy(Tiles[tile], active: true).Transform;
                tube.LocalPosition = new Vector3((_topBottles[from].Column + _topBottles[to].Column) / 2, 0, 0);
            }
        }
        SetUpBottles();
    }

    /// <summary>The four ways always cross alike, but their columns change from game to game.</summary>
    private void SetUpTracks()
    {
        var columns = Enumerable.Range(0, _routes.Length).ToList();
        columns.Shuffle();
        for (int i = 0; i < _routes.Length; i++)
            tracks.Add(new Track([columns[i], .. _routes[i].Select(column => columns[column])]));
    }

    /// <summary>Each bowl gets a colour, and none of the bottles stands where it should.</summary>
    private void SetUpBottles()
    {
        var colors = Enumerable.Range(0, bottleColors.Count).ToList();
        colors.Shuffle();
        int shift = Rng.Range(1, colors.Count);
        for (int i = 0; i < tracks.Count; i++)
        {
            int wanted = colors[i], poured = colors[(i + shift) % colors.Count];
            _bottomBottles[tracks[i].Bottom].SetUp(this, wanted, bottleColors[wanted], _bottleSigns[wanted]);
            _topBottles[tracks[i].Top].SetUp(this, poured, bottleColors[poured], _bottleSigns[poured]);
        }
    }

    private SceneObject GetPrefab(int from, int to) => (to - from) switch
    {
        -3 => _tubePrefab_3L,
        -2 => _tubePrefab_2L,
        -1 => _tubePrefab_1L,
        1 => _tubePrefab_1R,
        2 => _tubePrefab_2R,
        _ => _tubePrefab_3R,
    };

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        if (WasTapped)
            Tap(PointerOn((Rect)_topBottles[0].SceneObject.Parent!.Transform));
        MoveOn();
        _currentTimeToComplete -= GameSteps.Seconds;
        ShowTime();
        bool areAllFull = _bottomBottles.TrueForAll(static bowl => bowl.IsFull);
        if (!areAllFull && _currentTimeToComplete > 0)
            return;
        QuickGamesResults = areAllFull ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
        QuickGameResults();
    }

    protected override void MoveOn()
    {
        foreach (var bottle in _topBottles)
            bottle.Pour();
        for (int i = _balls.Count - 1; i >= 0; i--)
        {
            if (_balls[i].Fall())
                Arrive(i);
        }
    }

    /// <summary>The first tap takes a bottle, and the second one says with which it changes places.</summary>
    private void Tap(Vector2 pointer)
    {
        var tapped = _topBottles.Find(bottle => Vector2.Distance(pointer, bottle.Place) <= tapRange);
        var before = _selected;
        _selected = tapped == before || before.Exists() ? null : tapped;
        before.OrNull()?.Transform.TweenScale(1, SwapSeconds);
        _selected.OrNull()?.Transform.TweenScale(SelectedScale, SwapSeconds);
        _chosen.SetActive(_selected.Exists());
        if (_selected.Exists())
            _chosen.Transform.LocalPosition = new Vector3(_selected.Place, 0);
        if (!tapped.Exists())
            return;
        if (!before.Exists() || before == tapped)
        {
            _selectSound?.Play(SceneObject);
            return;
        }
        _swaps++;
        _swapSound?.Play(SceneObject);
        int one = _topBottles.IndexOf(before), other = _topBottles.IndexOf(tapped);
        (_topBottles[one], _topBottles[other]) = (tapped, before);
        (before.Column, tapped.Column) = (tapped.Column, before.Column);
        foreach (var bottle in new[] { before, tapped })
            bottle.Transform.TweenLocalPosition(bottle.Transform.LocalPosition with { X = bottle.Column }, SwapSeconds);
    }

    /// <summary>Lets a ball fall out of a bottle.</summary>
    internal void MakeBall(PotionMixingBottleController bottle)
    {
        PotionMixingBall ball;
        if (_freeBalls.Count > 0)
        {
            ball = _freeBalls[^1];
            _freeBalls.RemoveAt(_freeBalls.Count - 1);
        }
        else
        {
            ball = _testBallPrefab.SceneObject.Copy(_testBallPrefab.SceneObject.Parent).Get<PotionMixingBall>()!;
        }
        int column = _topBottles.IndexOf(bottle);
        ball.Begin(this, tracks.Find(track => track.Top == column)!, bottle);
        _balls.Add(ball);
    }

    private void Arrive(int index)
    {
        var ball = _balls[index];
        _balls.RemoveAt(index);
        _freeBalls.Add(ball);
        ball.SceneObject.SetActive(false);
        var bowl = _bottomBottles[ball.Track.Bottom];
        if (bowl.IsFull || QuickGamesState != EQuickGamesState.PLAYING)
            return;
        bool isRight = bowl.Receive(ball.ColorIndex);
        if (bowl.IsFull)
            _fullSound?.Play(SceneObject);
        if (isRight || Clock.Time - _lastWrongSound < BetweenWrongSounds)
            return;
        _lastWrongSound = Clock.Time;
        _wrongSound?.Play(SceneObject);
    }

    protected override IEnumerator ShowResults()
    {
        Finds = 1;
        QuickGameRewardTier = _swaps <= SwapsForGold ? EQuickGameRewardTier.GOLD
            : _swaps <= SwapsForSilver ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
