/// <summary>A snake crawls on and on, and turns towards each tap. It has to reach its target before it leaves the field.</summary>
public partial class GuideSnake : QuickGamesBase
{
    /// <summary>The last turning point lies so far ahead that the snake never gets there.</summary>
    private const float FarAhead = 5000;
    private const int MostTries = 10;

    /// <summary>How long things take to shrink away when the snake has touched them, in seconds.</summary>
    private const float ShrinkSeconds = 0.5f;

    [Authored] private Rect _snakeHead;

    /// <summary>The segment that is copied.</summary>
    [Authored] private Rect _snakeBodyPart;
    [Authored] private Rect _target;
    [Authored] private Transform _snakeEyesRotator;

    /// <summary>The ember that is copied.</summary>
    [Authored] private Rect _ember;
    [Authored] private TamselAudioInfo? _turnSound, _emberSound, _targetSound, _fallSound;

    /// <summary>The head must stay within these distances from the middle.</summary>
    public float screenLimitX = 200, screenLimitY = 200;
    public int numSegments = 10;

    /// <summary>How long the snake takes to grow by a segment, in seconds. The distance between two segments depends on it.</summary>
    public float timeBetweenSegments = 0.5f;

    /// <summary>In units per second.</summary>
    public float snakeSpeed = 50;

    /// <summary>The number of segments at the end that get smaller and smaller.</summary>
    public int tailLength = 10;
    public int numEmbers = 5;
    public float pulseTime = 0.5f, pulseScale = 2, eyeRotateSpeed = 0.5f;

    /// <summary>The distance between things in the field, in lengths of a segment.</summary>
    public float placementBuffer = 4;

    [Authored] private Color _wonColor = Color.Green, _lostColor = Color.Red;

    private readonly List<SnakeMover> _allParts = [];
    private readonly List<Vector2> _movePositions = [];
    private readonly List<Rect> _embers = [];
    private Vector2 _moveDir = new(0, -1);

    /// <summary>The distance between two segments.</summary>
    private float _minMoveDist;

    public Vector2 MoveDir => _moveDir;
    public Vector2 HeadPosition => _snakeHead.AnchoredPosition;
    public Rect Target => _target;

    protected override void MStart()
    {
        base.MStart();
        _minMoveDist = snakeSpeed * timeBetweenSegments;
        _movePositions.AddRange([HeadPosition, HeadPosition + _moveDir * FarAhead]);
        _allParts.Add(_snakeHead.SceneObject.Add<SnakeMover>());
        foreach (var template in new[] { _target, _ember, _snakeBodyPart })
            template.SceneObject.SetActive(false);
        ShowCount();
    }

    /// <summary>
    /// The snake comes out of its hole and grows. Meanwhile the things appear in the field. If the player taps already, the snake looks there, and
    /// turns as soon as it is out.
    /// </summary>
    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        var steps = default(GameSteps);
        Vector2? lastTap = null;
        float timeForIntro = timeBetweenSegments * numSegments;
        for (float passed = 0; passed < timeForIntro && QuickGamesState == EQuickGamesState.INTRO;)
        {
            steps.AddFrame();
            while (steps.Next())
            {
                MoveParts();
                passed += GameSteps.Seconds;
                if (passed >= timeBetweenSegments * _allParts.Count)
                    MakeBodyPart();
            }
            if (passed >= timeForIntro / 2 && !_target.SceneObject.ActiveSelf)
                StartRoutine(PlaceObjects(HeadPosition + _moveDir * snakeSpeed * (timeForIntro - passed), timeForIntro / 2 / numEmbers));
            yield return null;
            if (!IsTapping())
                continue;
            lastTap = PointerOn(_snakeHead.ParentRect!);
            TurnEyes(DirectionTo(lastTap.Value));
        }
        if (lastTap is { } point)
            TurnTowards(point);
        yield return base.ShowIntro();
    }

    public void MakeBodyPart()
    {
        var part = _snakeBodyPart.SceneObject.Copy(_snakeBodyPart.SceneObject.Parent, active: true);
        // New segments lie below the older ones.
        part.SiblingIndex = _snakeBodyPart.SceneObject.SiblingIndex + 1;
        ((Rect)part.Transform).AnchoredPosition = _movePositions[0];
        float left = Math.Clamp((numSegments - _allParts.Count) / (float)tailLength, 0, 1);
        var mover = part.Add<SnakeMover>();
        mover.scale = new Vector3(0.25f + 0.75f * left);
        part.Transform.LocalScale = mover.scale;
        _allParts.Add(mover);
    }

    private void MoveParts()
    {
        bool hasTurned = false;
        for (int i = _allParts.Count - 1; i >= 0; i--)
            hasTurned = _allParts[i].Move(_movePositions, snakeSpeed * GameSteps.Seconds);
        // The head is the last one to move.
        if (hasTurned)
            TurnEyes(_allParts[0].Direction);
    }

    /// <summary>Lets the target appear, and then one ember after another.</summary>
    /// <param name="head">Where the head will be when the play begins.</param>
    private IEnumerator PlaceObjects(Vector2 head, float pause)
    {
        List<Vector2> placed = [];
        _target.AnchoredPosition = GetPlacmentPos(placed, head, isTarget: true, MostTries);
        Show(_target);
        for (int i = 0; i < numEmbers; i++)
        {
            yield return Wait.Seconds(pause);
            var ember = (Rect)_ember.SceneObject.Copy(_ember.SceneObject.Parent, active: true).Transform;
            ember.AnchoredPosition = GetPlacmentPos(placed, head, isTarget: false, MostTries);
            _embers.Add(ember);
            Show(ember);
        }
    }

    private static void Show(Rect thing)
    {
        thing.SceneObject.SetActive(true);
        thing.PunchScale(new Vector3(0.3f), 0.4f);
    }

    /// <summary>Finds a place beside the head's way. After some tries, places near other things are good enough.</summary>
    private Vector2 GetPlacmentPos(List<Vector2> placed, Vector2 head, bool isTarget, int tries)
    {
        float gap = _minMoveDist * placementBuffer;
        Vector2 place;
        do
        {
            float y = isTarget ? Rng.Range(head.Y, screenLimitY - gap) : Draw(head.Y, screenLimitY);
            place = new Vector2(Draw(head.X, screenLimitX), y);
        }
        while (tries-- > 0 && placed.Exists(other => Vector2.Distance(other, place) < gap));
        placed.Add(place);
        return place;

        float Draw(float from, float limit) =>
            Rng.Value < 0.5f ? Rng.Range(from + gap, limit - gap) : Rng.Range(gap - limit, from - gap);
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        if (WasTapped)
            TurnTowards(PointerOn(_snakeHead.ParentRect!));
        MoveParts();
        if (MathF.Abs(HeadPosition.X) >= screenLimitX || MathF.Abs(HeadPosition.Y) >= screenLimitY)
        {
            _fallSound?.Play(SceneObject);
            EndWith(EQuickGamesResults.LOSE);
        }
        else if (Touches(_target))
        {
            _targetSound?.Play(SceneObject);
            Swallow(_target);
            EndWith(EQuickGamesResults.WIN);
        }
        else if (_embers.Find(Touches).OrNull() is { } ember)
            Collect(ember);
    }

    /// <summary>
    /// The snake always turns by a right angle, to the side where the point lies. Its way between two turns is a whole number of segments, so
    /// that one segment fills each corner.
    /// </summary>
    private void TurnTowards(Vector2 point)
    {
        var last = _movePositions[^2];
        float segments = MathF.Max(MathF.Ceiling(Vector2.Dot(HeadPosition - last, _moveDir) / _minMoveDist), 1);
        var corner = last + _moveDir * segments * _minMoveDist;
        _moveDir = DirectionTo(point);
        _movePositions[^1] = corner;
        _movePositions.Add(corner + _moveDir * FarAhead);
        _turnSound?.Play(SceneObject);
    }

    private Vector2 DirectionTo(Vector2 point) =>
        _moveDir.X != 0 ? new Vector2(0, point.Y >= HeadPosition.Y ? 1 : -1) : new Vector2(point.X >= HeadPosition.X ? 1 : -1, 0);

    /// <summary>The head is drawn as it looks down.</summary>
    private void TurnEyes(Vector2 direction)
    {
        float angle = direction.X > 0 ? 90 : direction.Y > 0 ? 180 : direction.X < 0 ? -90 : 0;
        _snakeEyesRotator.TweenLocalRotation(new Vector3(0, 0, angle), eyeRotateSpeed).Eased(Ease.Linear);
    }

    private bool Touches(Rect thing) => _allParts.Exists(part =>
        Vector2.Distance(part.Place.AnchoredPosition, thing.AnchoredPosition) < (part.Place.Width * part.scale.X + thing.Width) * 0.42f);

    private void Collect(Rect ember)
    {
        _embers.Remove(ember);
        Swallow(ember);
        _emberSound?.Play(SceneObject);
        GameReward.embers++;
        ShowCount();
    }

    private void Swallow(Rect thing)
    {
        thing.TweenScale(0, ShrinkSeconds).Eased(Ease.Linear).OnComplete(thing.SceneObject.Destroy);
        StartRoutine(ScaleAll());
    }

    private void ShowCount() =>
        _quickGamesHUD!.SetScore(LocalizationChartData.GetString(LocalizationDefDefines.GAMES_EMBERS), $"{GameReward.embers} / {numEmbers}");

    /// <summary>A swelling runs from the head to the tail, one part in each frame. At its top, all parts have the same scale.</summary>
    private IEnumerator ScaleAll()
    {
        foreach (var part in _allParts)
        {
            Tweens.Kill(part.Transform);
            part.Transform.LocalScale = part.scale;
            part.Transform.TweenScale(pulseScale, pulseTime / 2).Eased(Ease.Linear).Looped(2, LoopKind.BackAndForth);
            yield return null;
        }
    }

    protected override IEnumerator ShowResults()
    {
        var color = QuickGamesResults == EQuickGamesResults.WIN ? _wonColor : _lostColor;
        foreach (var part in _allParts)
        {
            part.image.TweenColor(color, pulseTime / 2);
            yield return null;
        }
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
