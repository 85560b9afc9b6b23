/// <summary>
/// Something flies to one of several places, and the player has to be there before it arrives. The places lie in a line, or in a circle
/// around the catcher or around what is caught.
/// </summary>
public class CatchObject : QuickGamesBase
{
    public enum ECatchDirection { DOWN = 0, UP = 1, LEFT = 2, RIGHT = 3, OUT = 4, IN = 5 }

    public Transform objectToCatch = null!;
    public Transform catcher = null!;
    public int numberOfCatchSlots = 5;

    /// <summary>The first and the last place, if they lie in a line.</summary>
    public float slotBorderMinDist = -2, slotBorderMaxDist = 2;

    /// <summary>In units per second.</summary>
    public float objectToCatchMoveSpeed = 1;

    /// <summary>The square of the distance at which the object has arrived.</summary>
    public float catcherOffsetForWinLoss = 0.5f;
    public ECatchDirection catchDirection;

    /// <summary>How many the player must catch, and how many may be missed.</summary>
    public int numberToCatch = 1, missesAllowed;

    /// <summary>How much faster each object is than the one before it.</summary>
    public float speedUp = 1;

    /// <summary>The colours of the object on its way, and when it has arrived.</summary>
    [Authored] private Color _flyingColor = Color.Blue, _caughtColor = Color.Green, _missedColor = Color.Red;
    [Authored] private TamselAudioInfo? _catchSound, _missSound;

    private readonly List<Vector3> _places = [];
    private Vector3 _start, _from, _to;
    private int _catcherSlotIndex, _objectToCatchSlotIndex = -1, _caught, _missed;
    private float _speed;
    private Vector2 _lastPointer;

    private bool IsCircle => catchDirection is ECatchDirection.OUT or ECatchDirection.IN;
    private bool IsUpright => catchDirection is ECatchDirection.LEFT or ECatchDirection.RIGHT;

    protected override void MStart()
    {
        _start = objectToCatch.LocalPosition;
        _speed = objectToCatchMoveSpeed;
        FindPlaces();
        Launch();
        // The player begins neither at the right place nor at the first of the others.
        int[] others = [.. Enumerable.Range(0, numberOfCatchSlots).Where(slot => slot != _objectToCatchSlotIndex)];
        _catcherSlotIndex = others[Rng.Range(Math.Min(1, others.Length - 1), others.Length)];
        PlaceCatcher();
        ShowCaught();
        base.MStart();
    }

    private void FindPlaces()
    {
        float step = (slotBorderMaxDist - slotBorderMinDist) / (numberOfCatchSlots - 1);
        var (middle, edge) = catchDirection == ECatchDirection.IN ? (catcher.LocalPosition, _start) : (_start, catcher.LocalPosition);
        for (int i = 0; i < numberOfCatchSlots; i++)
        {
            float at = slotBorderMinDist + i * step;
            _places.Add(IsCircle ? middle + Vector3.Transform(edge - middle, TurnOf(i))
                : IsUpright ? new Vector3(catcher.LocalPosition.X, at, 0) : new Vector3(at, catcher.LocalPosition.Y, 0));
        }
    }

    private Quaternion TurnOf(int slot) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, (numberOfCatchSlots - slot) * MathF.Tau / numberOfCatchSlots);

    /// <summary>Sends the object to a new place.</summary>
    private void Launch()
    {
        _objectToCatchSlotIndex = _objectToCatchSlotIndex < 0 ? Rng.Range(0, numberOfCatchSlots)
            : (_objectToCatchSlotIndex + Rng.Range(1, numberOfCatchSlots)) % numberOfCatchSlots;
        var place = _places[_objectToCatchSlotIndex];
        (_from, _to) = catchDirection switch
        {
            ECatchDirection.IN => (place, catcher.LocalPosition),
            ECatchDirection.OUT => (_start, place),
            ECatchDirection.LEFT or ECatchDirection.RIGHT => (_start with { Y = place.Y }, place),
            _ => (_start with { X = place.X }, place),
        };
        objectToCatch.LocalPosition = _from;
        objectToCatch.Get<Graphic>()!.Color = _flyingColor;
    }

    private void PlaceCatcher()
    {
        if (catchDirection != ECatchDirection.IN)
            catcher.LocalPosition = _places[_catcherSlotIndex];
        if (IsCircle)
            catcher.LocalAngles = new Vector3(0, 0, (numberOfCatchSlots - _catcherSlotIndex) * 360f / numberOfCatchSlots);
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        _lastPointer = Mouse.Position;
        yield return base.ShowIntro();
    }

    private void ShowCaught() =>
        _quickGamesHUD!.SetScore(LocalizationChartData.GetString(LocalizationDefDefines.SPARKS_CAUGHT), $"{_caught} / {numberToCatch}");

    protected override void MUpdate()
    {
        base.MUpdate();
        if (QuickGamesState == EQuickGamesState.PLAYING)
            MoveCatcher();
    }

    private void MoveCatcher()
    {
        int way = (IsUpright ? GameKeys.Down : GameKeys.Left).WasPressed ? -1 : (IsUpright ? GameKeys.Up : GameKeys.Right).WasPressed ? 1 : 0;
        if (way != 0)
        {
            int slot = _catcherSlotIndex + way;
            _catcherSlotIndex = IsCircle ? (slot + numberOfCatchSlots) % numberOfCatchSlots : Math.Clamp(slot, 0, numberOfCatchSlots - 1);
        }
        else if (Mouse.Position != _lastPointer)
        {
            _lastPointer = Mouse.Position;
            var pointer = new Vector3(_lastPointer - HUDElements!.Get<Canvas>()!.DisplaySize / 2, 0);
            // In a line, only the direction of the line counts.
            if (!IsCircle)
                pointer = IsUpright ? pointer with { X = _places[0].X } : pointer with { Y = _places[0].Y };
            _catcherSlotIndex = _places.IndexOf(_places.MinBy(place => Vector3.DistanceSquared(place, pointer)));
        }
        PlaceCatcher();
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        objectToCatch.LocalPosition += Vector3.Normalize(_to - _from) * _speed / 60;
        bool hasArrived = Vector3.DistanceSquared(objectToCatch.LocalPosition, _to) <= catcherOffsetForWinLoss
            || Vector3.DistanceSquared(objectToCatch.LocalPosition, _from) >= Vector3.DistanceSquared(_from, _to);
        if (hasArrived)
            Arrive(_catcherSlotIndex == _objectToCatchSlotIndex);
    }

    private void Arrive(bool isCaught)
    {
        if (isCaught)
            _caught++;
        else
            _missed++;
        (isCaught ? _catchSound : _missSound)?.Play(SceneObject);
        catcher.PunchScale(new Vector3(isCaught ? 0.25f : -0.15f), 0.25f);
        ShowCaught();
        LeaveMark(isCaught ? _caughtColor : _missedColor);
        if (_caught < numberToCatch && _missed <= missesAllowed)
        {
            _speed *= speedUp;
            Launch();
            return;
        }
        objectToCatch.SceneObject.SetActive(false);
        QuickGamesResults = _caught >= numberToCatch ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
        QuickGameRewardTier = _missed == 0 ? EQuickGameRewardTier.GOLD : _missed == 1 ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        QuickGameResults();
    }

    /// <summary>Shows for a moment where the object has arrived, and whether it was caught.</summary>
    private void LeaveMark(Color color)
    {
        var mark = objectToCatch.SceneObject.Copy(objectToCatch.SceneObject.Parent, active: true);
        mark.Transform.LocalPosition = _to;
        var picture = mark.Get<Graphic>()!;
        picture.Color = color;
        mark.Transform.TweenScale(1.8f, 0.35f);
        picture.TweenAlpha(0, 0.35f).OnComplete(mark.Destroy);
    }

    protected override IEnumerator ShowResults()
    {
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
