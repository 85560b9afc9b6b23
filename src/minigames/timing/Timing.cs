/// <summary>
/// A strongman's tower. Cursors run along bars, and each tap stops one. The nearer to the middle, the higher the weight flies.
/// </summary>
public class Timing : QuickGamesBase
{
    private const float FlightSeconds = 0.7f;

    [Authored] private List<TimingCursorController> _cursors = [];

    /// <summary>The weight in the tower, and how far below the bell it lies. With enough points for a win, it gets there.</summary>
    [Authored] private Rect _weight;
    [Authored] private float _towerHeight = 500;
    [Authored] private SceneObject _bell;

    /// <summary>The points for a win, and for the better tiers.</summary>
    public int pointsToWin = 5, pointsForSilver = 7, pointsForGold = 9;

    [Authored] private TamselAudioInfo? _hitSound, _missSound, _bellSound;

    private int _current, _points;

    public override bool HasReachedGoal => _points >= pointsToWin;

    protected override void MStart()
    {
        base.MStart();
        ShowPoints();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    private void ShowPoints() =>
        _quickGamesHUD!.SetPoints(
            LocalizationChartData.GetString(LocalizationDefDefines.STRENGTH_POINTS), _points, pointsToWin, pointsForSilver, pointsForGold);

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        foreach (var cursor in _cursors)
            cursor.QuickGameUpdate();
        if (!WasTapped || _current == _cursors.Count)
            return;
        var stopped = _cursors[_current++];
        stopped.Stop();
        int points = stopped.CountPoints();
        _points += points;
        (points > 0 ? _hitSound : _missSound)?.Play(SceneObject);
        ShowPoints();
        float height = _towerHeight * MathF.Min(1, (float)_points / pointsToWin);
        _weight.TweenAnchoredPosition(new Vector2(0, height), FlightSeconds).Eased(Ease.OutBack);
        if (_current == _cursors.Count)
            StartRoutine(Decide());
    }

    /// <summary>Waits until the weight has arrived.</summary>
    private IEnumerator Decide()
    {
        yield return Wait.Seconds(FlightSeconds);
        if (QuickGamesState != EQuickGamesState.PLAYING)
            yield break;
        QuickGamesResults = HasReachedGoal ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
        if (QuickGamesResults == EQuickGamesResults.WIN)
        {
            _bellSound?.Play(SceneObject);
            _bell.Transform.PunchRotation(new Vector3(0, 0, 24), 1);
        }
        QuickGameResults();
    }

    protected override IEnumerator ShowResults()
    {
        QuickGameRewardTier = _points >= pointsForGold ? EQuickGameRewardTier.GOLD
            : _points >= pointsForSilver ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
