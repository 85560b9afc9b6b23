/// <summary>The pick. It moves from ring to ring, and breaks at a ring whose opening is elsewhere.</summary>
public class LockPickingLockPickController : BehaviourBase
{
    private const string BrokenTweens = "LockPickBroken";
    private const float SecondsUntilNext = 1;

    /// <summary>Where the pick waits before each of the rings, from the outermost to the innermost.</summary>
    public List<int> lockpickRingPositions = [];
    public int lockpickOffscreenPosition;

    /// <summary>The position of the pick behind the innermost ring.</summary>
    public int lockpickSuccessPosition;

    /// <summary>The speed of the pick, in units per second.</summary>
    public float lockPickSpeed = 400;
    public SceneObject pickImage = null!;
    public SceneObject brokenPick = null!;

    private int _currentRingIndex = -1;
    private float _targetPosition;
    private bool _moving, _pickBreakWaiting;

    [Runtime] public LockPickingController? parentController;

    public void Setup(LockPickingController game)
    {
        parentController = game;
        (_currentRingIndex, _moving) = (-1, false);
        SetPickPosition(_targetPosition = lockpickOffscreenPosition);
    }

    /// <summary>Sends the pick to the first ring that takes part.</summary>
    public IEnumerator Reset(int numRingsInLevel)
    {
        yield return null;
        _moving = false;
        _currentRingIndex = lockpickRingPositions.Count - numRingsInLevel + 1;
        Move(forward: false);
        while (_moving)
            yield return null;
    }

    public bool CanMove() => !_moving && !_pickBreakWaiting;

    public void Move(bool forward)
    {
        if (!CanMove())
            return;
        _moving = true;
        _currentRingIndex += forward ? 1 : -1;
        _targetPosition = _currentRingIndex < 0 ? lockpickOffscreenPosition
            : _currentRingIndex < lockpickRingPositions.Count ? lockpickRingPositions[_currentRingIndex] : lockpickSuccessPosition;
    }

    public void SetPickPosition(float x) => Transform.LocalPosition = Transform.LocalPosition with { X = x };

    protected override void OnUpdate()
    {
        if (!_moving)
            return;
        float x = Maths.MoveTowards(Transform.LocalPosition.X, _targetPosition, lockPickSpeed * Clock.DeltaTime);
        SetPickPosition(x);
        _moving = MathF.Abs(x - _targetPosition) > 0.01f;
    }

    /// <summary>Breaks the pick, and after a moment sends the next one to the same ring.</summary>
    public IEnumerator DoBreakPickFx(float delay)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        ShowBroken(true);
        foreach (var tween in SceneObject.GetAllInChildren<PropertyTweenAnimator>().Where(static tween => tween.ID == BrokenTweens))
            tween.PlayTweenForward();
        if (parentController!.PickHitRing() <= 0)
            yield break;
        yield return Wait.Seconds(SecondsUntilNext);
        ShowBroken(false);
        _moving = false;
        Move(forward: false);
        SetPickPosition(lockpickOffscreenPosition);
    }

    private void ShowBroken(bool isBroken)
    {
        pickImage.SetActive(!isBroken);
        brokenPick.SetActive(isBroken);
        _pickBreakWaiting = isBroken;
    }
}
