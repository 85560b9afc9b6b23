/// <summary>The player leads scissors over a woolly sheep and holds the button. The sheep is glad when the last tuft is off.</summary>
public class ShearSheep : QuickGamesBase
{
    private const float SecondsForGold = 12, SecondsForSilver = 20, LowestTuft = -900;
    private const int WoolFind = 1;

    private static readonly Color _glad = new(0.72f, 1, 0.7f), _cross = new(1, 0.62f, 0.58f);

    /// <summary>The parent of all tufts.</summary>
    [Authored] private SceneObject _woolHolder;
    [Authored] private Picture _sheepImage;
    [Authored] private Sprite _scissors_open, _scissors_closed;

    /// <summary>Shown instead of the sheep's picture once it is shorn.</summary>
    [Authored] private Sprite? _shornSprite;
    [Authored] private TamselAudioInfo? _snipSound, _tuftSound, _endSound;

    /// <summary>How long the scissors stay open or closed while they cut, in seconds.</summary>
    public float scissorSpeed = 0.25f;

    /// <summary>How hard a tuft is pushed off, how heavy it is, and how fast it then falls.</summary>
    public float woolMultiplier = 10, woolMass = 5, woolGravity = 5;

    /// <summary>The square of the distance at which the scissors reach a tuft.</summary>
    public float clickDistance = 100;

    /// <summary>The name of the score.</summary>
    public LocalizedText woolText;

    private readonly List<(Transform Tuft, Vector2 Speed)> _falling = [];
    private readonly List<Transform> _wools = [];
    private QuickGamesMoveCursor _cursorMover = null!;
    private Picture _scissors_image = null!;
    private float _seconds;
    private bool _isClicking;
    private Routine? _shearing;

    /// <summary>The tufts that are still on the sheep.</summary>
    public IReadOnlyList<Transform> Wools => _wools;

    protected override void MStart()
    {
        _cursorMover = Get<QuickGamesMoveCursor>()!;
        _scissors_image = _cursorMover.cursorObject.Get<Picture>()!;
        foreach (var tuft in _woolHolder.Children)
        {
            tuft.Transform.LocalScale *= Rng.Range(0.9f, 1.2f);
            _wools.Add(tuft.Transform);
        }
        base.MStart();
        ShowScore();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    private void ShowScore() => _quickGamesHUD!.SetScore(woolText.ToString(), $"{_wools.Count}");

    protected override void MUpdate()
    {
        base.MUpdate();
        // Tufts go on falling when the game is decided.
        float seconds = Clock.DeltaTime;
        for (int i = _falling.Count - 1; i >= 0; i--)
        {
            var (tuft, speed) = _falling[i];
            speed.Y -= woolGravity * 200 * seconds;
            tuft.LocalPosition += new Vector3(speed * seconds, 0);
            tuft.LocalAngles += new Vector3(0, 0, -speed.X * seconds);
            _falling[i] = (tuft, speed);
            if (tuft.LocalPosition.Y > LowestTuft)
                continue;
            tuft.SceneObject.SetActive(false);
            _falling.RemoveAt(i);
        }
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        _seconds += GameSteps.Seconds;
        _cursorMover.MoveCursor();
        // On slow frames, the button can be pressed and let go before the game looks at it.
        bool isHeld = Mouse.IsHeld(MouseButton.Left) || GameKeys.WasMousePressed || GameKeys.Act.IsHeld;
        if (isHeld && !_isClicking)
        {
            _isClicking = true;
            // After a quick second click, the scissors of the first one would still go on.
            StopRoutine(_shearing);
            _shearing = StartRoutine(ScissorShear());
        }
        _isClicking = isHeld;
        if (!_isClicking)
            return;
        var cursor = _cursorMover.cursorObject.Position;
        int next = _wools.FindLastIndex(tuft => Vector3.DistanceSquared(tuft.Position with { Z = cursor.Z }, cursor) < clickDistance);
        if (next >= 0)
            Shear(next);
        if (_wools.Count > 0)
            return;
        QuickGamesResults = EQuickGamesResults.WIN;
        QuickGameResults();
    }

    private void Shear(int index)
    {
        var tuft = _wools[index];
        _wools.RemoveAt(index);
        tuft.SceneObject.MoveLast();
        _falling.Add((tuft, new Vector2(Rng.Range(-0.5f, 0.5f), 1) * woolMultiplier / woolMass * 175));
        _tuftSound?.Play(SceneObject);
        ShowScore();
    }

    private IEnumerator ScissorShear()
    {
        for (bool closes = true; _isClicking && QuickGamesState == EQuickGamesState.PLAYING; closes = !closes)
        {
            _scissors_image.Sprite = closes ? _scissors_closed : _scissors_open;
            if (closes)
                _snipSound?.Play(SceneObject);
            yield return Wait.Seconds(scissorSpeed);
        }
        _scissors_image.Sprite = _scissors_open;
    }

    protected override IEnumerator ShowResults()
    {
        _cursorMover.ShowCursor(false);
        bool isShorn = QuickGamesResults == EQuickGamesResults.WIN;
        if (isShorn && _shornSprite.Exists())
            _sheepImage.Sprite = _shornSprite;
        _sheepImage.Color = isShorn ? _glad : _cross;
        _endSound?.Play(SceneObject);
        Finds = WoolFind;
        QuickGameRewardTier = _seconds <= SecondsForGold ? EQuickGameRewardTier.GOLD
            : _seconds <= SecondsForSilver ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        if (isShorn)
            yield return Wait.Seconds(0.9f);
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
