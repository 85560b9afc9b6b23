/// <summary>Moles look out of four holes. The player taps them before they go down again. One of them is rare.</summary>
public class WhackAMole : QuickGamesBase
{
    private const int OrderLength = 20, TogglesBeforeRare = 4;
    private const int ScoreForSilver = 16, ScoreForGold = 22;

    /// <summary>A tap on an empty hole costs as much as a mole brings. Otherwise players could win by tapping all holes in turn.</summary>
    private const int MissCost = 1;

    /// <summary>The hole that is copied for all four. It stands in the board.</summary>
    [Authored] private WhackAMoleHoleController _holePrefab;

    /// <summary>The time between two moles, in seconds.</summary>
    public float toggleTime = 0.5f;

    /// <summary>How often the holes go through their order before the game is over.</summary>
    public int rounds = 2;

    /// <summary>The points for a win. The rare mole alone brings enough for it.</summary>
    public int scoreToWin = 10;
    public override bool HasReachedGoal => score >= scoreToWin;

    [Authored] private TamselAudioInfo? _popSound, _hitSound, _rareSound;

    private readonly WhackAMoleHoleController[] _holes = new WhackAMoleHoleController[4];
    private readonly int[] _holeOrder = new int[OrderLength];
    private float _sinceToggle;
    private int _currentOrder, _round;
    private bool _madeRare, _needRare;

    public int score { get; private set; }

    protected override void MStart()
    {
        base.MStart();
        var board = (Rect)_holePrefab.SceneObject.Parent!.Transform;
        var size = ((Rect)_holePrefab.Transform).Area.Size;
        var step = (board.Area.Size - 3 * size) / 4 + size;
        // The holes form a plus: above, right, below, left. So the arrow keys can stand for them.
        Vector2[] ways = [new(1, 0), new(2, 1), new(1, 2), new(0, 1)];
        for (int i = 0; i < _holes.Length; i++)
        {
            _holes[i] = _holePrefab.SceneObject.Copy(board.SceneObject, active: true).Get<WhackAMoleHoleController>()!;
            _holes[i].SceneObject.Name = $"Hole{i}";
            var place = step - size + ways[i] * step;
            ((Rect)_holes[i].Transform).AnchoredPosition = place with { Y = -place.Y };
            _holes[i].SetUp(this);
        }
        _holePrefab.SceneObject.Destroy();
        for (int i = 0; i < OrderLength; i++)
            _holeOrder[i] = Rng.Value switch { > 0.75f => 0, > 0.5f => 1, > 0.25f => 2, _ => 3 };
        ShowScore();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    private void ShowScore() =>
        _quickGamesHUD!.SetPoints(
            LocalizationChartData.GetString(LocalizationDefDefines.GAMES_POINTS), score, scoreToWin, ScoreForSilver, ScoreForGold);

    protected override void MUpdate()
    {
        base.MUpdate();
        if (QuickGamesState != EQuickGamesState.PLAYING)
            return;
        GameKey[] keys = [GameKeys.Up, GameKeys.Right, GameKeys.Down, GameKeys.Left];
        for (int i = 0; i < keys.Length; i++)
        {
            if (!keys[i].WasPressed && !IsClicked((Rect)_holes[i].Transform))
                continue;
            if (_holes[i].IsEmpty)
                Miss(_holes[i]);
            else if (keys[i].WasPressed)
                _holes[i].ContentsClicked();
        }
    }

    private bool IsClicked(Rect hole) => GameKeys.WasMousePressed && hole.Area.Contains(PointerOn(hole));

    private void Miss(WhackAMoleHoleController hole)
    {
        score = Math.Max(score - MissCost, 0);
        hole.Transform.PunchRotation(new Vector3(0, 0, 8), 0.3f);
        _popSound?.Play(SceneObject);
        ShowScore();
        _quickGamesHUD!.ShowLoss();
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        _sinceToggle += GameSteps.Seconds;
        if (_sinceToggle <= toggleTime)
            return;
        _sinceToggle = 0;
        if (_round == rounds)
        {
            QuickGamesResults = HasReachedGoal ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
            QuickGameResults();
            return;
        }
        var hole = _holes[_holeOrder[_currentOrder++]];
        if (_needRare && !_madeRare && hole.IsDown && !hole.IsMoving)
        {
            hole.MakeRare();
            _madeRare = true;
        }
        if (hole.IsDown)
            _popSound?.Play(SceneObject);
        StartRoutine(hole.MoveContents());
        _needRare |= _currentOrder >= TogglesBeforeRare;
        if (_currentOrder < OrderLength)
            return;
        _currentOrder = 0;
        _round++;
    }

    /// <summary>Counts a mole that the player has tapped.</summary>
    public void MoleWhacked(WhackAMoleHoleController hole)
    {
        score += hole.IsRare ? 10 : 1;
        (hole.IsRare ? _rareSound : _hitSound)?.Play(SceneObject);
        ShowScore();
    }

    protected override IEnumerator ShowResults()
    {
        GameReward.embers = score;
        QuickGameRewardTier = score >= ScoreForGold ? EQuickGameRewardTier.GOLD
            : score >= ScoreForSilver ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
