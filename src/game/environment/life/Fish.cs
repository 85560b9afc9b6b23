/// <summary>A school of fish. They rest at their places, and swim away when the player comes near, or they roam around.</summary>
public class Fish : ManagedBehaviour
{
    /// <summary>
    /// After fleeing, SCATTER fish rest and then swim back to their places. ROAM fish pick a new
    /// goal after each rest.
    /// </summary>
    public enum EPathType { SCATTER = 0, ROAM = 1 }

    /// <summary>One of the fish. Places and angles are relative to the parent of its object.</summary>
    [Authored]
    public class FishInfo
    {
        public SceneObject gameObject;
        public Vector3 spawnPosition;
        public Vector3 spawnRotation;
        /// <summary>
        /// The current goal. MUpdate makes the fish swim while it is farther from it than the
        /// stopping distance, and rest otherwise.
        /// </summary>
        public Vector3 moveTo;
        internal float idleTimer;
        /// <summary>
        /// Set by Scatter and cleared when the following rest is over. It keeps a near player from
        /// giving the fish a new goal each frame.
        /// </summary>
        internal bool scattering;
        internal Animator? animator;
        internal bool hasBlend;
    }

    private const string Blend = "Blend";

    // Read once a frame for all schools.
    private static int _lastFramePlayerPositionUpdated;
    private static bool _playerIsNull = true;
    private static Vector3 _playerPosition;

    /// <summary>Names the interaction of these fish. Without it, players can only look at them.</summary>
    [Authored] private Interactable? _model;
    [Authored] private float _moveSpeed = 15;
    [Authored] private float _turnSpeed = 30;
    /// <summary>
    /// How far from its place a fish may be sent. How near the player must come is
    /// _scatterDistance.
    /// </summary>
    [Authored] private float _runAwayRadius = 10;
    [Authored] private float _stoppingDistance = 1;
    private float _stoppingDistanceSqr;
    [Authored] private float _scatterDistance = 4;
    [Authored] private float _idleTimerMin = 3;
    [Authored] private float _idleTimerMax = 7;
    public EPathType pathType = EPathType.SCATTER;
    public List<FishInfo> fishInfos = [];
    private InteractableDefComponent? _interactableDefComponent;

    public float runAwayRadius => _runAwayRadius;

    /// <summary>
    /// Looked up on first use and then kept. A null result is not kept, so the next call looks
    /// again.
    /// </summary>
    public InteractableDefComponent? interactableDefComponent => _interactableDefComponent ??= _model.Exists()
        ? InteractableChartData.GetDefComponentWithDefID<InteractableDefComponent>(_model.interactableDefId) : null;

    protected override void MOnEnable()
    {
        base.MOnEnable();
        _stoppingDistanceSqr = _stoppingDistance * _stoppingDistance;
    }

    protected override void MStartAfterLocal()
    {
        base.MStartAfterLocal();
        // A fish at the edge of its radius must still be usable for a player interactRange away.
        // If the server allows 12 and interactRange is 3, a radius of 10 becomes 9.
        if (interactableDefComponent is { } def && def.serverAllowedInteractRange < _runAwayRadius + def.interactRange)
            _runAwayRadius = def.serverAllowedInteractRange - def.interactRange;
        foreach (var fish in fishInfos)
        {
            // Random times keep the fish of a school from moving off all at once.
            fish.idleTimer = Rng.Range(_idleTimerMin, _idleTimerMax);
            fish.animator = fish.gameObject.GetInChildren<Animator>();
            fish.hasBlend = fish.animator.HasParamater(Blend);
        }
    }

    public static void UpdatePlayerPosition()
    {
        _playerIsNull = !Avatar_Local.instance.Exists();
        if (!_playerIsNull)
            _playerPosition = Avatar_Local.instance!.Transform.Position;
        // Noted even without a player, so that the other schools do not look again in this frame.
        _lastFramePlayerPositionUpdated = Clock.FrameCount;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        // The first school to update in a frame reads the position, and the others reuse it.
        if (_lastFramePlayerPositionUpdated != Clock.FrameCount)
            UpdatePlayerPosition();
        if (_playerIsNull)
            return;
        // Measured from the school's own position, not from single fish, so they take fright
        // together. Doing it before the loop lets them flee in the same frame.
        if (Vector3.DistanceSquared(_playerPosition, Transform.Position) < _scatterDistance * _scatterDistance)
            Scatter();
        foreach (var fish in fishInfos)
        {
            if (!fish.gameObject.Exists() || !fish.gameObject.Active)
                continue;
            if (Vector3.DistanceSquared(fish.gameObject.Transform.LocalPosition, fish.moveTo) > _stoppingDistanceSqr)
                Swim(fish, fish.gameObject.Transform);
            else
                Rest(fish, fish.gameObject.Transform);
        }
    }

    /// <summary>Frightens all fish that are not fleeing already.</summary>
    [Callable]
    public void Scatter()
    {
        foreach (var fish in fishInfos)
        {
            if (fish.scattering || !fish.gameObject.Exists() || !fish.gameObject.Active)
                continue;
            (fish.moveTo, fish.scattering) = (TargetOf(fish), true);
        }
    }

    private Vector3 TargetOf(FishInfo fish)
    {
        // Without a definition the server sets no limit, and float.MaxValue leaves _runAwayRadius
        // in force.
        float radius = MathF.Min(interactableDefComponent?.serverAllowedInteractRange ?? float.MaxValue, _runAwayRadius);
        // A random point around the fish's own place and at its height. The direction does not
        // depend on where the player is.
        return fish.spawnPosition + Rng.InUnitSphere() with { Y = 0 } * radius;
    }

    private void Swim(FishInfo fish, Transform place)
    {
        var way = (fish.moveTo - place.LocalPosition) with { Y = 0 };
        // If only a difference in height is left, there is no direction to turn or swim in, so the
        // fish is set on its goal directly.
        if (way.LengthSquared() > 1e-8f)
        {
            place.LocalRotation = Quaternion.Lerp(place.LocalRotation, Rotations.Look(way), Maths.Clamp01(_turnSpeed * Clock.DeltaTime));
            // A long frame must not carry the fish past its goal.
            place.LocalPosition += way.Normalized() * MathF.Min(Maths.Clamp01(_moveSpeed * Clock.DeltaTime), way.Length());
        }
        else
            place.LocalPosition = fish.moveTo;
        ShowSpeed(fish, 1);
    }

    private void Rest(FishInfo fish, Transform place)
    {
        ShowSpeed(fish, 0);
        // Counts down only while the fish rests, and goes on in the frame in which the time runs
        // out. A timer that is already 0 or less stays there, and the fish just rests.
        if (fish.idleTimer <= 0 || (fish.idleTimer -= Clock.DeltaTime) > 0)
            return;
        // A ROAM fish gets a new goal, and a SCATTER fish that fled is sent home. One resting at
        // home is set exactly on its place and angle, because swimming ends up to
        // _stoppingDistance short of it.
        if (pathType == EPathType.ROAM)
            (fish.moveTo, fish.scattering) = (TargetOf(fish), false);
        else if (fish.scattering)
            (fish.moveTo, fish.scattering) = (fish.spawnPosition, false);
        else
            (place.LocalPosition, place.LocalRotation) = (fish.spawnPosition, Rotations.FromAngles(fish.spawnRotation));
        fish.idleTimer = Rng.Range(_idleTimerMin, _idleTimerMax);
    }

    /// <summary>
    /// 1 stands for swimming and 0 for resting. Models whose animator lacks the parameter are left
    /// alone.
    /// </summary>
    private static void ShowSpeed(FishInfo fish, float blend)
    {
        if (fish.hasBlend)
            fish.animator.OrNull()?.SetFloat(Blend, blend);
    }
}
