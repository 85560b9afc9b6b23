/// <summary>Turns the wheel: by dragging it, or by tapping a compartment, which then comes to the bottom.</summary>
[Requires(typeof(RigidBody))]
public class TouchDrag : BehaviourBase
{
    private const float HalfTurn = 180, WholeTurn = 360;

    private static readonly CastHit[] _hits = new CastHit[64];

    public IngredientWheel? wheel;
    public Camera raycastCamera;

    /// <summary>Degrees per second while the player drags the wheel.</summary>
    public float rotateSpeed = 720;

    /// <summary>Degrees per second on the way to the next compartment.</summary>
    public float snapSpeed = 90;

    /// <summary>A tap is not longer than this.</summary>
    public float clickTimeThreshold = 0.25f;

    /// <summary>A tap doesn't move further than this.</summary>
    public float clickDragThreshold = 0.2f;

    /// <summary>Taps in the middle of the wheel mean no compartment.</summary>
    public float clickCenterRadius = 1.75f;

    private RigidBody _connectedBody = null!;
    private float _startRotation, _startTouchAngle, _touchAngle, _holdingTimer, _targetSnapAngle, _snapAngle;
    private Vector3 _initialTouchWorldPos, _currentTouchWorldPos;
    private int _pausedCount;
    private bool _holding;

    private bool Paused => _pausedCount > 0;

    private float Angle => Rotations.ToAngles(_connectedBody.Pose.Rotation).Z;

    /// <summary>Where the player drags the wheel. It follows more slowly than a quick hand.</summary>
    private float DraggedAngle => _startRotation + _touchAngle - _startTouchAngle;

    protected override void OnCreate()
    {
        base.OnCreate();
        _connectedBody = Get<RigidBody>()!;
        this.Listen<CodeBreakerGamePausedMessage>(message => _pausedCount = message.Count(_pausedCount));
    }

    /// <summary>Sets how many compartments the wheel has. It always stops with one of them at the bottom.</summary>
    public void SetSnapAngle(int bins)
    {
        _snapAngle = bins > 0 ? WholeTurn / bins : 0;
        _targetSnapAngle = GetNearestSnapAngle(_connectedBody.Exists() ? Angle : 0);
    }

    public float GetNearestSnapAngle(float angle) => _snapAngle == 0 ? angle : MathF.Round(angle / _snapAngle, MidpointRounding.ToEven) * _snapAngle;

    /// <summary>Lets the wheel turn to an angle, the shorter way round.</summary>
    public void TurnTo(float angle) => _targetSnapAngle = angle;

    /// <summary>Lets the wheel turn until this compartment is at the bottom.</summary>
    public void TurnTo(CodeColorSpawner spawner)
    {
        float own = spawner.Transform.LocalAngles.Z;
        TurnTo(own <= HalfTurn ? HalfTurn - own : WholeTurn + HalfTurn - own);
    }

    protected override void OnUpdate()
    {
        if (CodeBreakerGame.GetMouseButtonDown(0) && !Paused && IsOnWheel())
            Grab();
        if (!_holding)
            return;
        // On slow frames, the pointer moves far in the frame in which the player lets go.
        if (!Paused)
            Touching(Mouse.Position);
        if (Mouse.IsHeld(MouseButton.Left))
            _holdingTimer += Clock.DeltaTime;
        else
            LetGo();
    }

    private bool IsOnWheel()
    {
        int count = Physics.CastAll(raycastCamera.ScreenToRay(Mouse.PressPlace(MouseButton.Left)), _hits);
        return _hits.AsSpan(0, count).ToArray().Any(hit => ReferenceEquals(hit.Collider.Body, _connectedBody));
    }

    private void Grab()
    {
        (_holding, _holdingTimer) = (true, 0);
        if (Touching(Mouse.PressPlace(MouseButton.Left)))
            (_startRotation, _startTouchAngle, _initialTouchWorldPos) = (Angle, _touchAngle, _currentTouchWorldPos);
        CodeBreakerAudio.PlayIngredientWheelDragLP();
    }

    /// <summary>Finds the point of the wheel's plane under the pointer, and its direction from the middle.</summary>
    private bool Touching(Vector2 pointer)
    {
        var ray = raycastCamera.ScreenToRay(pointer);
        var center = _connectedBody.Pose.Position;
        if (!ray.Hits(center, Vector3.UnitZ, out float distance))
            return false;
        _currentTouchWorldPos = ray.At(distance);
        var arm = _currentTouchWorldPos - center;
        _touchAngle = MathF.Atan2(arm.Y, arm.X) * Maths.ToDegrees;
        return true;
    }

    private void LetGo()
    {
        _holding = false;
        CodeBreakerAudio.StopIngredientWheelDragLP();
        bool isTap = _holdingTimer <= clickTimeThreshold && Vector3.Distance(_initialTouchWorldPos, _currentTouchWorldPos) <= clickDragThreshold;
        if (!isTap)
        {
            TurnTo(GetNearestSnapAngle(DraggedAngle));
            // The wheel still turns to its next stop, so the compartment that will be at the bottom counts.
            Select(SpawnerAtBottom());
        }
        else if (wheel.Exists() && Vector3.Distance(_initialTouchWorldPos, _connectedBody.Pose.Position) > clickCenterRadius
            && wheel.FindNearestSpawner(_initialTouchWorldPos).OrNull() is { } spawner)
        {
            TurnTo(spawner);
            Select(spawner);
            CodeBreakerAudio.PlayIngredientWheelTap();
        }
    }

    private CodeColorSpawner? SpawnerAtBottom() => wheel.OrNull()?.ActiveSpawners
        .MinBy(spawner => MathF.Abs(Maths.DeltaAngle(spawner.Transform.LocalAngles.Z + _targetSnapAngle, HalfTurn)));

    private static void Select(CodeColorSpawner? spawner)
    {
        if (spawner.Exists() && spawner.ingredientPrefab.OrNull() is { } template)
            CoreMessageManager.SendMessage(new IngredientSelectedMessage(template));
    }

    protected override void OnFixedUpdate()
    {
        float now = Angle;
        float target = _holding ? DraggedAngle : _targetSnapAngle;
        float next = Maths.MoveTowardsAngle(now, target, (_holding ? rotateSpeed : snapSpeed) * Clock.FixedDeltaTime);
        if (MathF.Abs(Maths.DeltaAngle(now, next)) > 0.001f)
            _connectedBody.TurnTo(Rotations.FromAngles(0, 0, next));
    }
}
