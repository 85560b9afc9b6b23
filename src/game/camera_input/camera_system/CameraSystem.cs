namespace Ardmoth;

/// <summary>
/// Runs one camera state at a time and moves the camera from one to the next. Active states form a history: the latest one moves the
/// camera, and when it is removed, the previous one does so again.
/// </summary>
[LateOrder(CameraOrder.System)]
public partial class CameraSystem : SceneSingleton<CameraSystem>
{
    public enum CameraStateEnum { Isometric = 0, Spline = 1, FirstPerson = 2, ThirdPerson = 3, Animated = 4, Pivot = 5, Parented = 6, Tamsel = 7 }

    public enum StateTransitionType { Interpolation = 0, Crossfade = 1, Instant = 2 }

    private enum StateTransitionTypeInternal { Interpolation = 0, Crossfade = 1, Instant = 2, InterpolatedCrossfade = 3 }

    public enum CameraSystemStatus { Active = 0, Transitioning = 1, Inactive = 2 }

    /// <summary>A named flag that triggers can check.</summary>
    [Authored]
    public class UserDefinedFlag
    {
        [Authored] private string _name = "";
        [Authored] private bool _value;

        public string Name { get => _name; set => _name = value; }
        public bool Value { get => _value; set => _value = value; }
    }

    /// <summary>The object that most states follow or look at.</summary>
    [Authored] private Transform? _cameraTarget;
    [Authored] private CameraStateDefinition? _defaultCameraState;

    /// <summary>Whether the camera moves in physics steps. Needed for targets that do so.</summary>
    [Authored] private bool _useFixedUpdate;
    [Authored] private List<UserDefinedFlag> _userDefinedFlags = [];

    private readonly Dictionary<string, bool> _userDefinedFlagsLookup = [];
    private Camera? _defaultCamera, _currentCamera, _nextCamera;
    private CrossfadePostProcess? _crossfadePostProcess;
    private List<CameraStateModifierBase> _cameraModifiers = [];
    private Vector3 _cameraTargetLastPosition;

    public Transform? CameraTarget
    {
        get => _cameraTarget.OrNull();
        set => _cameraTarget = value;
    }

    /// <summary>The target of the current camera system, or null.</summary>
    internal static Transform? Target => Instance.OrNull()?.CameraTarget;

    public Camera? CurrentCamera => _currentCamera.OrNull();
    public CameraSystemStatus SystemStatus { get; private set; } = CameraSystemStatus.Inactive;

    /// <summary>If false, the system ignores requests and doesn't move the camera. Another component controls it then.</summary>
    public bool ShouldUpdate { get; set; } = true;

    /// <summary>How far the target moved in the last frame.</summary>
    public float CameraTargetVelocity { get; private set; }

    /// <summary>The picture of the next state during a crossfade.</summary>
    public RenderTarget? CameraRenderTexture { get; private set; }

    public Curve CameraInterpolationCurve { get; } = Curve.Smooth();
    public IReadOnlyList<CameraStateModifierBase> CameraStateModifiers => _cameraModifiers;

    protected override void OnCreate()
    {
        base.OnCreate();
        if (!ReferenceEquals(Instance, this))
            return;
        _defaultCamera = _currentCamera = GetInChildren<Camera>(inactive: true);
        if (_currentCamera.Exists())
            _crossfadePostProcess = AddEffect(_currentCamera);
        CameraRenderTexture = new RenderTarget(Math.Max(Screen.PixelWidth, 1), Math.Max(Screen.PixelHeight, 1), TargetFormat.Light);
        foreach (var flag in _userDefinedFlags)
            _userDefinedFlagsLookup[flag.Name] = flag.Value;
        if (_defaultCameraState.Exists())
            RegisterCameraState(_defaultCameraState);
    }

    protected override void OnEnable() => CoreMessageManager.SendMessage(new HideNamebarsCommand(false));
    protected override void OnDisable() => CoreMessageManager.SendMessage(new HideNamebarsCommand(true));

    protected override void OnDestroy()
    {
        base.OnDestroy();
        CameraRenderTexture.OrNull()?.Destroy();
    }

    private static CrossfadePostProcess AddEffect(Camera camera)
    {
        var effect = camera.SceneObject.AddOrGetComponent<CrossfadePostProcess>();
        effect.Enabled = false;
        return effect;
    }

    protected override void OnFixedUpdate()
    {
        if (_useFixedUpdate)
            DoCameraUpdate(Clock.FixedDeltaTime);
    }

    protected override void OnLateUpdate()
    {
        if (!_useFixedUpdate)
            DoCameraUpdate(Clock.DeltaTime);
        FinishFrame();
    }

    private void DoCameraUpdate(float deltaTime)
    {
        if (!ShouldUpdate || CurrentCameraStateDefinition.OrNull()?.State is null)
            return;
        ManageQueuedTransitions();
        var state = Advance(CurrentCameraStateDefinition, deltaTime);
        if (SystemStatus == CameraSystemStatus.Transitioning)
            Advance(NextCameraStateDefinition, deltaTime);
        else if (state is not null && _currentCamera.Exists())
        {
            Place(_currentCamera, state);
            AvoidCollision(_currentCamera, state);
        }
    }

    private ICameraState? Advance(CameraStateDefinition? definition, float deltaTime)
    {
        if (definition.OrNull()?.State is not { } state)
            return null;
        state.UpdateCamera(deltaTime);
        for (int i = 0; state.AllowsModifiers && i < _cameraModifiers.Count; i++)
            _cameraModifiers[i].ModifiyCamera(state, deltaTime);
        return state;
    }

    private void FinishFrame()
    {
        if (!ShouldUpdate)
            return;
        if (SystemStatus == CameraSystemStatus.Transitioning)
            AdvanceTransition();
        if (CameraTarget.OrNull() is { } target)
        {
            CameraTargetVelocity = Vector3.Distance(target.Position, _cameraTargetLastPosition);
            _cameraTargetLastPosition = target.Position;
        }
        if (CameraCollision.Instance.OrNull() is not { } collision)
            return;
        if (_nextCamera.Exists())
            collision.PreventCameraCollision(_nextCamera);
        if (_currentCamera.Exists())
            collision.PreventCameraCollision(_currentCamera);
    }

    private static void Place(Camera camera, ICameraState state) => camera.Transform.Pose = new Pose(state.Position, state.Rotation);

    private static void AvoidCollision(Camera camera, ICameraState? state)
    {
        if (state?.StateSettings is { UseCameraCollision: true })
            CameraCollision.Instance.OrNull()?.PreventCameraCollision(camera);
    }

    public void ChangeCameraFOV(float fov) => _currentCamera.OrNull()?.FieldOfView = fov;

    /// <param name="inClipping">The shortest and the longest distance that the camera draws.</param>
    public void ChangeCameraClipping(Vector2 inClipping)
    {
        if (_currentCamera.Exists())
            (_currentCamera.Near, _currentCamera.Far) = (inClipping.X, inClipping.Y);
    }

    /// <summary>Adds a modifier. Modifiers with lower priorities change the camera first.</summary>
    public void AddModifier(CameraStateModifierBase modifier)
    {
        if (_cameraModifiers.Contains(modifier))
        {
            Log.Info($"Modifier already in use: {modifier}", modifier);
            return;
        }
        modifier.Initialize();
        // Create a new list, because the old one may be in use at the moment.
        _cameraModifiers = [.. _cameraModifiers.Append(modifier).OrderBy(static one => one.Priority)];
    }

    public void RemoveModifier(CameraStateModifierBase modifier)
    {
        if (_cameraModifiers.Contains(modifier))
            _cameraModifiers = [.. _cameraModifiers.Where(one => !ReferenceEquals(one, modifier))];
    }

    /// <returns>The value of the flag. False if it was never set.</returns>
    public bool GetUserDefinedFlagValue(string flagName) => _userDefinedFlagsLookup.GetValueOrDefault(flagName);

    public void SetUserDefinedFlagValue(string flagName, bool flagValue)
    {
        if (!_userDefinedFlagsLookup.ContainsKey(flagName))
            _userDefinedFlags.Add(new UserDefinedFlag { Name = flagName, Value = flagValue });
        _userDefinedFlagsLookup[flagName] = flagValue;
    }
}
