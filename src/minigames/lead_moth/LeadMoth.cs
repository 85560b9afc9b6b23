/// <summary>A moth follows the player's torch through the night and picks up the embers that it comes near, until the torch has burnt down.</summary>
public class LeadMoth : QuickGamesBase
{
    private const int MostTries = 10;

    public Transform torch = null!, spotLight = null!, moth = null!, mothWingLeft = null!, mothWingRight = null!;

    /// <summary>The ember that is copied.</summary>
    public Transform ember = null!;

    /// <summary>How near an ember has to be to draw the moth away from the torch, and to be picked up.</summary>
    public float mothNoticeEmberDistance = 100, mothPickupEmberDistance = 50;

    /// <summary>The moth keeps between the first two distances from the torch. From the third on it flies at full speed.</summary>
    public float mothMinCursorDistance = 120, mothMidCursorDistance = 125, mothMaxCursorDistance = 150;

    /// <summary>The way of the moth in one step.</summary>
    public float mothMoveSpeed = 2;

    /// <summary>Seconds of one stroke of the wings, and its angle.</summary>
    public float flapRate = 0.5f, flapRange = 20;

    /// <summary>The embers' distance from each other, in sizes of an ember.</summary>
    public float placementBuffer = 3;

    /// <summary>Half the size of the area with the embers.</summary>
    public float screenLimitX = 400, screenLimitY = 350;
    public float emberScaleTime = 0.2f;
    public int numEmbers = 5;
    public float spotlightSmooth = 5, maxSpotliteRotate = 25, maxSpotlightSpeed = 5;

    /// <summary>The embers appear during the first half of this time.</summary>
    public float timeForIntro = 1.5f;

    /// <summary>The torch's flame. It gets smaller all the time.</summary>
    [Authored] private Transform _flame;
    [Authored] private TamselAudioInfo? _pickSound, _outSound;

    private readonly List<Vector3> _placedPositions = [];
    private readonly List<Transform> _placedEmbers = [];
    private QuickGamesMoveCursor _cursorMover = null!;
    private Vector3 _emberScale;
    private float _flapTime;
    private bool _mothToEmber, _isClicking;
    private int _mothEmberIndex;

    /// <summary>The embers that still lie there.</summary>
    public IReadOnlyList<Transform> PlacedEmbers => _placedEmbers;

    protected override void MStart()
    {
        _cursorMover = Get<QuickGamesMoveCursor>()!;
        _emberScale = ember.LocalScale;
        ember.SceneObject.SetActive(false);
        ShowCount();
        base.MStart();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        float pause = timeForIntro * 0.5f / numEmbers;
        for (int i = 0; i < numEmbers; i++)
        {
            yield return Wait.Seconds(pause);
            var copy = ember.SceneObject.Copy(ember.SceneObject.Parent, active: true).Transform;
            copy.LocalPosition = GetPlacmentPos(MostTries);
            copy.LocalScale = Vector3.Zero;
            copy.TweenScale(_emberScale, emberScaleTime);
            // All embers lie below the moth.
            copy.SceneObject.SiblingIndex = ember.SceneObject.SiblingIndex;
            _placedEmbers.Add(copy);
        }
        yield return Wait.Seconds(pause);
        yield return base.ShowIntro();
    }

    /// <summary>Finds a place for an ember, and notes it. After some tries, places near other embers are good enough.</summary>
    private Vector3 GetPlacmentPos(int tries)
    {
        float gap = placementBuffer * 30;
        Vector3 place;
        do
        {
            float y = Draw(screenLimitY, moth.LocalPosition.Y), x = Draw(screenLimitX, moth.LocalPosition.X);
            place = new Vector3(x, y, 0);
        }
        while (tries-- > 0 && _placedPositions.Exists(other => Vector3.Distance(other, place) < gap));
        _placedPositions.Add(place);
        return place;

        float Draw(float limit, float middle) =>
            Rng.Range(0, 2) == 1 ? Rng.Range(middle + gap, limit - gap) : Rng.Range(gap - limit, middle - gap);
    }

    private void ShowCount() =>
        _quickGamesHUD!.SetScore(LocalizationChartData.GetString(LocalizationDefDefines.GAMES_EMBERS), $"{GameReward.embers} / {numEmbers}");

    protected override void MUpdate()
    {
        base.MUpdate();
        FlapWings();
    }

    private void FlapWings()
    {
        _flapTime = (_flapTime + Clock.DeltaTime) % (flapRate * 2);
        float angle = flapRange * (1 - MathF.Abs(_flapTime / flapRate - 1));
        (mothWingLeft.LocalAngles, mothWingRight.LocalAngles) = (new Vector3(0, angle, 0), new Vector3(0, -angle, 0));
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        MoveMoth();
        MoveTorch();
        TurnSpotlight();
        _currentTimeToComplete -= GameSteps.Seconds;
        _flame.LocalScale = new Vector3(0.35f + 0.65f * Math.Max(_currentTimeToComplete, 0) / timeToComplete);
        if (_placedEmbers.Count == 0)
            EndWith(EQuickGamesResults.WIN);
        else if (_currentTimeToComplete <= 0)
        {
            _outSound?.Play(SceneObject);
            _flame.SceneObject.SetActive(false);
            EndWith(EQuickGamesResults.LOSE);
        }
    }

    private void MoveMoth()
    {
        if (_mothToEmber)
        {
            var way = _placedPositions[_mothEmberIndex] - moth.LocalPosition;
            if (way.Length() <= mothPickupEmberDistance)
                PickUp();
            else
                Fly(way, 1);
            return;
        }
        // If several embers are near, the moth wants the last one.
        _mothEmberIndex = _placedPositions.FindLastIndex(place => Vector3.Distance(place, moth.LocalPosition) <= mothNoticeEmberDistance);
        _mothToEmber = _mothEmberIndex >= 0;
        if (!_mothToEmber)
            KeepToTorch();
    }

    private void PickUp()
    {
        var picked = _placedEmbers[_mothEmberIndex];
        picked.TweenScale(0, emberScaleTime).OnComplete(picked.SceneObject.Destroy);
        _placedEmbers.RemoveAt(_mothEmberIndex);
        _placedPositions.RemoveAt(_mothEmberIndex);
        _mothToEmber = false;
        GameReward.embers++;
        _pickSound?.Play(SceneObject);
        moth.PunchScale(new Vector3(0.25f), 0.3f);
        ShowCount();
    }

    private void KeepToTorch()
    {
        var way = torch.LocalPosition - moth.LocalPosition;
        float distance = way.Length();
        if (distance > mothMidCursorDistance)
            Fly(way, Math.Min(1, (distance - mothMidCursorDistance) / (mothMaxCursorDistance - mothMidCursorDistance)));
        else if (distance < mothMinCursorDistance)
            Fly(distance > 0 ? -way : Vector3.UnitY, (mothMinCursorDistance - distance) / (mothMidCursorDistance - mothMinCursorDistance));
    }

    /// <param name="share">The share of the full speed.</param>
    private void Fly(Vector3 way, float share) => moth.LocalPosition += Vector3.Normalize(way) * share * mothMoveSpeed;

    private void MoveTorch()
    {
        _isClicking = Mouse.IsHeld(MouseButton.Left);
        if (_isClicking)
            _cursorMover.MoveCursor();
    }

    /// <summary>The light leans the way the torch moves.</summary>
    private void TurnSpotlight()
    {
        var way = _isClicking ? _cursorMover.moveDir : Vector2.Zero;
        var target = Quaternion.Identity;
        if (way != Vector2.Zero)
        {
            float angle = maxSpotliteRotate * Math.Min(way.Length() / maxSpotlightSpeed, 1) * Maths.ToRadians;
            var direction = Vector2.Normalize(way);
            target = Quaternion.CreateFromYawPitchRoll(-angle * direction.X, angle * direction.Y, 0);
        }
        spotLight.LocalRotation = Quaternion.Slerp(spotLight.LocalRotation, target, Math.Min(spotlightSmooth / 60, 1));
    }

    protected override IEnumerator ShowResults()
    {
        spotLight.TweenLocalRotation(Vector3.Zero, 0.25f);
        foreach (var left in Enumerable.Reverse(_placedEmbers))
        {
            left.TweenScale(0, emberScaleTime);
            yield return null;
        }
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
