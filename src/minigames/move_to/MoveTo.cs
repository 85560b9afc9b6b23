/// <summary>
/// The player leads something with the pointer to targets that may run away, until none is left or the time is up. Or, in the other kind of
/// this game, keeps away from them for as long as that.
/// </summary>
public partial class MoveTo : QuickGamesBase
{
    public enum ETargetMoveType { STRAIGHT = 0, PLAYER_BASED = 1 }

    private const int MostTries = 499;

    public Transform thingToMove = null!;

    /// <summary>Half the size of the play area.</summary>
    public float moveDistnceMaxX = 350, moveDistnceMaxY = 250;

    /// <summary>The picture of a target that was touched: in the first kind of the game, and in the second.</summary>
    public Sprite? targetHitIMG_WIN, targetHitIMG_LOSE;

    /// <summary>The square of the distance at which a target is touched.</summary>
    public float targetHitDistance = 150;

    /// <summary>True if the player has to touch all targets, false if none.</summary>
    public bool hitTargetsToWin = true;
    public List<Transform> targetLocators = [];

    /// <summary>Other things in the field, which do nothing.</summary>
    public List<Transform> nonTargetLocators = [];

    /// <summary>Whether the player has to click on a target as well.</summary>
    public bool clickTargetToHit;

    /// <summary>How the player's thing looks over a target that waits for a click.</summary>
    public Sprite? targetOverIMG;
    public bool randomizeLocatorsPositions;

    /// <summary>The distance from the middle at which targets are placed at random.</summary>
    public float minRndTargetDist = 150, maxRndTargetDist = 250;
    public bool targetsMove;

    /// <summary>In units per second.</summary>
    public float targetMoveSpeedMin = 100, targetMoveSpeedMax = 300;
    public ETargetMoveType targetMoveType;

    /// <summary>The water. It comes nearer as the time runs out, and has gone its whole way at the end.</summary>
    [Authored] private Rect? _tide;
    [Authored] private Vector2 _tideWay;

    /// <summary>The name of the time that is left.</summary>
    public LocalizedText timeText;
    [Authored] private TamselAudioInfo? _hitSound;

    private readonly List<Transform> _found = [];
    private Sprite? _targetNotOverIMG;
    private Vector2 _lastMousePosition;
    private Vector2 _tideStart;
    private int _targetsToHit;

    protected override void MStart()
    {
        (_targetsToHit, DisplayTime) = (targetLocators.Count, -1);
        if (randomizeLocatorsPositions)
            PlaceTargets();
        if (targetsMove)
            SetupMovingTargets();
        _targetNotOverIMG = thingToMove.Get<Picture>()!.Sprite;
        _tideStart = _tide.OrNull()?.AnchoredPosition ?? default;
        ShowTime();
        base.MStart();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        _lastMousePosition = PointerPlace;
        if (!hitTargetsToWin)
            QuickGamesResults = EQuickGamesResults.SURVIVING;
        yield return base.ShowIntro();
    }

    /// <summary>The pointer's place in the field, at its edge if the pointer is outside.</summary>
    private Vector2 PointerPlace
    {
        get
        {
            var reach = new Vector2(moveDistnceMaxX, moveDistnceMaxY);
            return Vector2.Clamp(Mouse.Position - HUDElements!.Get<Canvas>()!.DisplaySize / 2, -reach, reach);
        }
    }

    private static Vector2 PlaceOf(Transform thing) => new(thing.LocalPosition.X, thing.LocalPosition.Y);

    public void PlaceTargets()
    {
        List<Transform> placed = [];
        foreach (var thing in Enumerable.Reverse(targetLocators).Concat(Enumerable.Reverse(nonTargetLocators)))
        {
            thing.LocalPosition = new Vector3(GetRndPosition(placed), 0);
            placed.Add(thing);
        }
    }

    /// <summary>Finds a place that is free, and clear of the middle, where the player begins.</summary>
    private Vector2 GetRndPosition(List<Transform> placed)
    {
        var (size, cursor) = (((Rect)targetLocators[0]).Size, ((Rect)thingToMove).Size * 1.5f);
        var place = Vector2.Zero;
        for (int i = 0; i < MostTries; i++)
        {
            var way = new Vector2(Rng.Range(-1f, 1f), Rng.Range(-1f, 1f));
            place = way / MathF.Max(way.Length(), 0.001f) * Rng.Range(minRndTargetDist, maxRndTargetDist);
            bool isFree = placed.TrueForAll(other => Vector2.Abs(PlaceOf(other) - place) is var gap && (gap.X >= size.X || gap.Y >= size.Y));
            if (isFree && MathF.Abs(place.X) >= cursor.X && MathF.Abs(place.Y) >= cursor.Y)
                return place;
        }
        Dbg.LogError($"bad: {SceneObject.Name} has no free place for a target. Make {nameof(maxRndTargetDist)} larger.");
        return place;
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        MoveThingToMove();
        Follow();
        if (targetsMove)
            MoveTargets();
        int over = FindTarget();
        if (clickTargetToHit && targetOverIMG.Exists())
            thingToMove.Get<Picture>()!.Sprite = over >= 0 ? targetOverIMG : _targetNotOverIMG;
        if (over >= 0 && (!clickTargetToHit || WasTapped))
            TargetHit(over);
        _currentTimeToComplete -= GameSteps.Seconds;
        ShowTime();
        if (QuickGamesState == EQuickGamesState.PLAYING && _currentTimeToComplete <= 0)
            End(hitTargetsToWin ? EQuickGamesResults.LOSE : EQuickGamesResults.WIN);
    }

    private void ShowTime()
    {
        if (_tide.Exists())
            _tide.AnchoredPosition = _tideStart + _tideWay * (1 - Math.Max(_currentTimeToComplete, 0) / timeToComplete);
        int seconds = Math.Max((int)MathF.Ceiling(_currentTimeToComplete), 0);
        if (seconds == DisplayTime)
            return;
        DisplayTime = seconds;
        _quickGamesHUD!.SetScore(timeText.ToString(), $"{seconds}");
    }

    /// <summary>Moves the player's thing as far as the pointer has moved inside the play area.</summary>
    public void MoveThingToMove()
    {
        var pointer = PointerPlace;
        var (way, reach) = (pointer - _lastMousePosition, new Vector2(moveDistnceMaxX, moveDistnceMaxY));
        // The thing also closes a part of its distance to the pointer. Otherwise the pointer could leave the area before the thing is at its edge.
        var place = PlaceOf(thingToMove);
        thingToMove.LocalPosition = new Vector3(Vector2.Clamp(place + way + (pointer - place) * 0.08f, -reach, reach), 0);
        _lastMousePosition = pointer;
        if (MathF.Abs(way.X) > 1)
            thingToMove.LocalScale = thingToMove.LocalScale with { X = MathF.Abs(thingToMove.LocalScale.X) * MathF.Sign(way.X) };
    }

    /// <summary>The target below the player's thing. -1 if there is none.</summary>
    private int FindTarget() => targetLocators.FindLastIndex(target =>
        Vector2.DistanceSquared(PlaceOf(target), PlaceOf(thingToMove)) <= targetHitDistance);

    private void TargetHit(int index)
    {
        var target = targetLocators[index];
        targetLocators.RemoveAt(index);
        if (targetsMove)
            ForgetTarget(index);
        _hitSound?.Play(SceneObject);
        if ((hitTargetsToWin ? targetHitIMG_WIN : targetHitIMG_LOSE).OrNull() is { } picture)
            target.Get<Picture>()!.Sprite = picture;
        target.PunchScale(new Vector3(0.3f), 0.3f);
        if (!hitTargetsToWin)
            End(EQuickGamesResults.LOSE);
        else
        {
            _found.Add(target);
            if (--_targetsToHit == 0)
                End(EQuickGamesResults.WIN);
        }
    }

    /// <summary>Lets the targets that the player has found walk behind the player, one after another.</summary>
    private void Follow()
    {
        var before = thingToMove;
        foreach (var follower in _found)
        {
            var way = PlaceOf(before) - PlaceOf(follower);
            float gap = ((Rect)follower).Width * 0.8f;
            if (way.Length() > gap)
                follower.LocalPosition += new Vector3(way * (1 - gap / way.Length()) * 0.25f, 0);
            before = follower;
        }
    }

    private void End(EQuickGamesResults result)
    {
        QuickGamesResults = result;
        float left = _currentTimeToComplete / timeToComplete;
        QuickGameRewardTier = left > 0.5f ? EQuickGameRewardTier.GOLD : left > 0.25f ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        QuickGameResults();
    }

    protected override IEnumerator ShowResults()
    {
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
