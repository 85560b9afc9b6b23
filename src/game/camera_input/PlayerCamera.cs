using Ardmoth;

/// <summary>
/// The camera that shows the world to the player. Each mode can have a virtual camera and a state of the camera system.
/// </summary>
[LateOrder(CameraOrder.Rig)]
public partial class PlayerCamera : SingletonManagedBehaviour<PlayerCamera>
{
    // Both lists have one entry for each mode.
    [EnumList(typeof(PlayerCameraMode))] public List<VirtualCamera?> virtualCameras = [];
    [EnumList(typeof(PlayerCameraMode))] public List<CameraStateDefinition?> cameraStates = [];

    /// <summary>An object at the position of <see cref="targetTransform"/>. Virtual cameras follow it.</summary>
    public Transform? targetPlayerTransform;
    public Transform? targetPlayerCameraPositionTransform;

    private Camera? _camera;
    private CameraSystem? _cachedCameraSystem;
    private CameraBrain? _cachedBrain;
    private Transform? _targetTransform;
    private PlayerCameraMode _mode = PlayerCameraMode.Off;

    /// <summary>The state of the last mode that had one. Null if it must be registered again.</summary>
    private CameraStateDefinition? _modeState;

    public List<VirtualCamera?> VirtualCameras => virtualCameras;

    public Camera? CachedCamera => Cached(ref _camera);
    public CameraSystem? CachedCameraSystem => Cached(ref _cachedCameraSystem);
    public CameraBrain? CachedBrain => Cached(ref _cachedBrain);

    private T? Cached<T>(ref T? found) where T : Component => found.Exists() ? found : found = GetInChildren<T>(inactive: true);

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<PlayerCameraMessage>(OnPlayerCamera);
        this.Listen<SanctuaryCameraMessage>(OnSanctuaryCamera);
        this.Listen<LandmarkMessage>(OnLandmark);
        // The camera is active from the start. Mode Off switches it off until another mode is set.
        if (_mode == PlayerCameraMode.Off)
            Switch();
    }

    private void OnPlayerCamera(PlayerCameraMessage message) => Mode = message.mode;

    private void OnSanctuaryCamera(SanctuaryCameraMessage message) => CachedCamera.OrNull()?.Layers = message.cullingMask;

    protected override void OnLateUpdate()
    {
        if (Avatar_Local.instance.Exists())
            UpdateTargetPlayerTransform();
        if (CachedCamera.OrNull() is { } camera)
        {
            camera.Enabled = DisableGameCameraController.instance.IsEnabled;
            // Weak devices don't draw distant objects, and the fog must hide where they end. Films have cameras that see farther.
            Atmosphere.FarthestFog = camera.Enabled && CorePlatformManager.DeviceQuality <= DeviceQualityLevel.Medium
                ? camera.Far : float.PositiveInfinity;
        }
        if (CachedCameraSystem.OrNull() is not { Enabled: true, ShouldUpdate: true })
            LetGo();
        // During films, the camera system doesn't update. Films show things from near, which would otherwise fade away.
        if (CachedCameraSystem.OrNull() is { ShouldUpdate: false })
            TamselCamera.KeepNearThings();
    }

    private static void LetGo()
    {
        TamselCamera.ReleaseCursor();
        TamselCamera.ForgetCreature();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Atmosphere.FarthestFog = float.PositiveInfinity;
        LetGo();
    }

    /// <summary>Changes the view. The camera is active in all modes except <see cref="PlayerCameraMode.Off"/>.</summary>
    public virtual PlayerCameraMode Mode
    {
        get => _mode;
        set
        {
            _mode = value;
            Switch();
        }
    }

    /// <summary>
    /// Changes to the view of the current mode, if that was impossible before: while a cutscene plays, the camera system ignores requests.
    /// </summary>
    public void CatchUp()
    {
        if (CachedCameraSystem.OrNull() is { } system && GetCameraStateByMode(_mode).OrNull() is { } state
            && !ReferenceEquals(system.CurrentCameraStateDefinition, state))
        {
            _modeState = null;
            Switch();
        }
    }

    private void Switch()
    {
        foreach (var other in virtualCameras)
            other.OrNull()?.SceneObject.SetActive(false);
        int index = GetVirtualCameraIndex(_mode);
        if (index < 0 || index >= virtualCameras.Count)
            index = 0;
        var shown = index < virtualCameras.Count ? virtualCameras[index].OrNull() : null;
        var state = index < cameraStates.Count ? cameraStates[index].OrNull() : null;
        if (CachedCameraSystem.OrNull() is { } system)
        {
            system.Enabled = !shown.Exists() && state.Exists();
            // After a stage, the mode's state is still there. Registered again, it would replace the view of the place where the player is.
            if (system.Enabled && !ReferenceEquals(state, _modeState))
                system.RegisterCameraState(state!);
            if (system.Enabled || _mode == PlayerCameraMode.Off)
                _modeState = state;
        }
        shown.OrNull()?.SceneObject.SetActive(true);
        SceneObject.SetActive(_mode != PlayerCameraMode.Off);
    }

    public static int GetVirtualCameraIndex(PlayerCameraMode mode) => EnumListAttribute.EnumValueToIndex(mode);

    public CameraStateDefinition? GetCameraStateByMode(PlayerCameraMode mode) =>
        GetVirtualCameraIndex(mode) is >= 0 and var index && index < virtualCameras.Count && index < cameraStates.Count
            ? cameraStates[index].OrNull()
            : null;

    [NotYetUsed("For scenes that change a camera of the player. The game only chooses one.")]
    public T? GetVirtualCameraByMode<T>(PlayerCameraMode mode) where T : class =>
        GetVirtualCameraIndex(mode) is >= 0 and var index && index < virtualCameras.Count ? virtualCameras[index].OrNull() as T : null;

    /// <summary>The object that the camera follows. If nothing else is set, this is the player's creature.</summary>
    public Transform? targetTransform
    {
        get => _targetTransform.Exists() ? _targetTransform : _targetTransform = Avatar_Local.instance.OrNull()?.Transform;
        set => _targetTransform = value;
    }

    /// <summary>Moves <see cref="targetPlayerTransform"/> to the followed object at once, for example after a teleport.</summary>
    public void UpdateTargetPlayerTransform()
    {
        if (targetPlayerTransform.Exists() && targetTransform.OrNull() is { } target)
            targetPlayerTransform.Pose = target.Pose;
    }

    /// <summary>
    /// The direction in which the camera looks, without its pitch. If it looks almost straight down, this is the direction of the picture's
    /// upper edge.
    /// </summary>
    [NotYetUsed("For things that turn towards where the player looks.")]
    public Quaternion GetLevelCameraForwardRotation()
    {
        if (CachedCamera.OrNull() is not { } camera)
            return Quaternion.Identity;
        var forward = camera.Transform.Forward with { Y = 0 };
        var up = camera.Transform.Up with { Y = 0 };
        return Rotations.Look(forward.LengthSquared() < up.LengthSquared() ? up : forward);
    }

    /// <summary>The angle between two vectors in degrees. Positive for a positive rotation around the axis.</summary>
    public static float SignedAngle(Vector3 from, Vector3 to, Vector3 axis) =>
        MathF.Atan2(Vector3.Dot(axis, Vector3.Cross(from, to)), Vector3.Dot(from, to)) * Maths.ToDegrees;
}
