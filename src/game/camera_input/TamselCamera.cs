using Ardmoth;

/// <summary>
/// The camera of the open world. It circles the player's creature. All instances share the direction of the view, so that it
/// stays the same when other settings take over.
/// </summary>
public partial class TamselCamera : ICameraState
{
    private const float ZoomPerAxis = 0.5f, ZoomSpeed = 5;
    private const float SteepestPitch = 89;
    private const float LeastRotation = 0.05f;

    /// <summary>Places in the lands change the view only while this flag of the camera system is set.</summary>
    private const string ViewsFlag = "Views";

    /// <summary>Places that also move or turn the camera change the view only while this flag is set.</summary>
    private const string TurnedViewsFlag = "TurnedViews";

    /// <summary>Other creatures are whole from this share of the way to the player's own, and gone from this share of that distance.</summary>
    private const float WholeFrom = 0.55f, GoneFrom = 0.8f;

    /// <summary>Creatures further away than this hide little, and are always whole.</summary>
    private const float FarthestFade = 2.4f;

    /// <summary>
    /// Creatures nearer to the camera than this always fade, even the player's own. In a room, a wall behind the creature pushes the camera so
    /// close to it that its ears would fill the picture.
    /// </summary>
    private const float NearestFade = 0.2f, NearestRoomFade = 0.9f;

    /// <summary>
    /// On its way to the creature's eyes, the camera flies into the head. The creature fades between these distances, since its head is hollow.
    /// </summary>
    private const float HeadFade = 1, HeadGone = 0.6f;

    /// <summary>In rooms, only what is very near fades away. Otherwise the player would see through the walls.</summary>
    private const float RoomFade = 0.6f;

    /// <summary>The height of a creature's middle above the ground.</summary>
    private const float CreatureMiddle = 0.45f;

    /// <summary>From further away, the view is wide enough without help.</summary>
    private const float FarthestSight = 6;

    private static readonly int _ditherStart = Names.Id("_DitherFade_StartDistance"), _ditherScale = Names.Id("_DitherFade_TransparentScale"),
        _creatureFade = Names.Id("_CreatureFade_Distances"), _creatureSight = Names.Id("_CreatureSight"),
        _wallsStayWhole = Names.Id("_WallsStayWhole"), _roomLight = Names.Id("_Vk_Global_Ambient_Mult_Color");

    private static TamselCameraStateSettings? _stateSettings;
    private static float _orbitDistance = 1;
    private static float _lastTamselCameraMouseZoomingValue = 0.5f;

    /// <summary>
    /// The distance that the player had before a view that doesn't allow it, such as that of the photo mode. Null once they have chosen another.
    /// </summary>
    private static float? _distanceElsewhere;

    private static Quaternion _currentOrbitRotation = Quaternion.Identity;

    // Pitch (X) and yaw (Y) in degrees: the current ones, and the ones that the camera turns to.
    private static float _mouseOrbitingX, _mouseOrbitingY, _mouseOrbitingDestX, _mouseOrbitingDestY;

    // The automatic parts of the pitch.
    private static float _zoomPitch, _lookAheadPitch, _lookAheadVelocity;
    private static bool _forceSnapRecenter = true;

    /// <summary>Other creatures fade when they are nearer to the camera than this.</summary>
    private static float _wholeDistance;

    private readonly Transform? _cameraLookAtTransform;
    private readonly TamselCameraStateSettings? _ownSettings;
    private float _mouseZoomingValue;

    public TamselCamera(ICameraStateSettings settings)
    {
        float? distance = _stateSettings?.MouseZoomingDistance is { } old
            ? _distanceElsewhere ?? Maths.Lerp(old.X, old.Y, _lastTamselCameraMouseZoomingValue) : null;
        _stateSettings = _ownSettings = settings as TamselCameraStateSettings;
        _cameraLookAtTransform = CameraSystem.Instance.OrNull()?.CameraTarget;
        var range = _stateSettings?.MouseZoomingDistance ?? Vector2.One;
        // Keep the distance, as far as the new range allows.
        _mouseZoomingValue = distance is { } before
            ? Maths.Clamp01(Maths.InverseLerp(range.X, range.Y, before))
            : _stateSettings?.MouseZoomingInitialPercentage ?? 0.5f;
        _distanceElsewhere = distance < range.X || distance > range.Y ? distance : null;
        // Later states begin where the camera is. Otherwise it would jump when the player comes to a place with a view of its own.
        if (distance is null)
            _orbitDistance = (range.X + range.Y) / 2;
    }

    public ICameraStateSettings? StateSettings => _stateSettings;
    public Vector3 Position { get; set; }
    public Quaternion Rotation { get; set; } = Quaternion.Identity;
    public CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.Tamsel;
    public bool AllowsModifiers => true;

    /// <summary>The distance from the creature to the camera if nothing is in the way.</summary>
    public static float OrbitDistance => _orbitDistance;

    /// <summary>True while the creature is in a room of a home. The home sets it.</summary>
    public static bool IsIndoors { get; set; }

    /// <summary>Whether the camera never looks from outside into the room in which the creature is.</summary>
    public static bool StaysInRoom => _stateSettings is { StaysInRoom: true } || IsIndoors && _stateSettings is { UseCameraCollision: true };

    /// <summary>Puts the camera behind the creature in the next frame.</summary>
    public static void ForceSnapRecenter() => _forceSnapRecenter = true;

    public void Cleanup() { }

    public void UpdateCamera(float deltaTime)
    {
        if (!_cameraLookAtTransform.Exists() || !Avatar_Local.instance.Exists())
            return;
        if (CameraSystem.Instance.OrNull() is not { } system)
            return;
        // After a state that has ended, an older one goes on. It needs its own settings again.
        if (system.SystemStatus == CameraSystem.CameraSystemStatus.Active)
            _stateSettings = _ownSettings;
        if (_stateSettings is not { } settings)
            return;
        system.ChangeCameraFOV(settings.CameraFov);
        system.ChangeCameraClipping(settings.CameraClipping);
        // Players who don't want the camera to turn by itself don't want other views either.
        bool allowsViews = GameSettingsManager.instance.OrNull()?.CameraFollowSetting != false;
        system.SetUserDefinedFlagValue(ViewsFlag, allowsViews);
        // In first person, the camera would leave the creature's eyes, and the mouse couldn't turn it.
        system.SetUserDefinedFlagValue(TurnedViewsFlag, allowsViews
            && GameSettingsManager.instance.OrNull()?.ChosenControlMode != GameSettingsManager.ControlSetting.FirstPerson);
        // While the view flies back from another camera, the cursor must not be locked yet.
        if (system.Enabled)
        {
            ToggleCursor();
            ShowCursor();
        }
        if (_forceSnapRecenter)
        {
            _forceSnapRecenter = false;
            SnapToCenter();
            KeepWay();
            CameraCollision.Instance.OrNull()?.Forget();
            CameraClearance.Instance.OrNull()?.Forget();
        }
        _ = CurrentCameraMode;
        FollowTalk(deltaTime);
        UpdateDistance(deltaTime);
        float pitch = ClearView(UpdateAngles(settings, deltaTime), deltaTime);
        _currentOrbitRotation = Rotations.FromAngles(pitch, _mouseOrbitingY, 0);

        float far = UseMouseZooming ? Maths.Map(_orbitDistance, settings.MouseZoomingDistance.X, settings.MouseZoomingDistance.Y, 0, 1) : 0;
        var offset = Maths.Lerp(settings.MouseZoomingOffsetMin, settings.MouseZoomingOffsetMax, Maths.Clamp01(far));
        Shader.SetGlobal(_ditherStart, FirstPersonModeOrForcedAndDoneTransitioning ? 0.1f : IsIndoors ? RoomFade : 2.5f);
        Shader.SetGlobal(_ditherScale, 1);
        Shader.SetGlobal(_wallsStayWhole, StaysInRoom ? 1 : 0);
        ShowOwnCreature(system);
        var ahead = Vector3.Transform(Vector3.UnitZ, _currentOrbitRotation);
        Position = new Vector3(offset, 0) + _cameraLookAtTransform.Position + _talkShift - ahead * _orbitDistance;
        Rotation = _currentOrbitRotation;
    }

    /// <summary>
    /// Lets whatever would hide the player's creature disappear: posts and leaves around it, and other players' creatures in the nearer half
    /// of the way to it. Friends who pose beside it stay.
    /// </summary>
    private void ShowOwnCreature(CameraSystem system)
    {
        if (system.CurrentCamera.OrNull() is not { } camera)
            return;
        float way = LevelDistance(_cameraLookAtTransform!.Position, camera.Transform.Position);
        _wholeDistance = Math.Clamp(way * WholeFrom, IsIndoors ? NearestRoomFade : NearestFade, FarthestFade);
        float hidden = Maths.InverseLerp(HeadFade, HeadGone, _orbitDistance);
        Shader.SetGlobal(_creatureFade, new Vector4(_wholeDistance * GoneFrom, _wholeDistance, hidden, 0));
        var sight = Avatar_Local.instance!.Transform.Position + Vector3.UnitY * CreatureMiddle - camera.Transform.Position;
        float distance = FirstPersonModeOrForcedAndDoneTransitioning ? 0 : MathF.Min(sight.Length(), FarthestSight);
        Shader.SetGlobal(_creatureSight, new Vector4(sight.Normalized(), distance));
    }

    /// <summary>Windows with stages of their own draw with the same shaders, and nothing may disappear there.</summary>
    internal static void ForgetCreature()
    {
        Shader.SetGlobal(_creatureSight, Vector4.UnitZ);
        Shader.SetGlobal(_creatureFade, new Vector4(0.01f, 0.02f, 0, 0)); // nothing is that near
    }

    /// <summary>Keeps things near the camera whole in the next picture.</summary>
    internal static void KeepNearThings() => Shader.SetGlobal(_ditherStart, 0.1f);

    /// <summary>
    /// Renders a picture in which nothing fades away, however close to the camera it is, and which the light of a room at home doesn't tint.
    /// </summary>
    internal static void RenderWhole(Camera camera)
    {
        var (start, sight, fade) = (Shader.GetGlobal(_ditherStart), Shader.GetGlobal(_creatureSight), Shader.GetGlobal(_creatureFade));
        var roomLight = Shader.GetGlobal(_roomLight);
        Shader.SetGlobal(_roomLight, Vector4.One);
        // Not zero: creatures and clothes measure their own fade in this distance.
        Shader.SetGlobal(_ditherStart, 0.01f);
        ForgetCreature();
        camera.Render();
        Shader.SetGlobal(_roomLight, roomLight);
        Shader.SetGlobal(_ditherStart, start);
        Shader.SetGlobal(_creatureSight, sight);
        Shader.SetGlobal(_creatureFade, fade);
    }

    /// <summary>Whether another player's creature is at least partly transparent there, because it would hide the player's own.</summary>
    public static bool IsSeeThrough(Vector3 place) => PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is { } camera
        && LevelDistance(place, camera.Transform.Position) < _wholeDistance;

    private static float LevelDistance(Vector3 a, Vector3 b) => Vector2.Distance(new(a.X, a.Z), new(b.X, b.Z));

    /// <summary>Puts the camera behind the creature, at the initial distance.</summary>
    public void SnapToCenter()
    {
        if (!_cameraLookAtTransform.Exists() || _stateSettings is not { } settings)
            return;
        var angles = _cameraLookAtTransform.Angles;
        _mouseOrbitingX = _mouseOrbitingDestX = Maths.DeltaAngle(0, angles.X);
        _mouseOrbitingY = _mouseOrbitingDestY = angles.Y + (settings.RecenterReversed ? 180 : 0);
        _mouseZoomingValue = settings.MouseZoomingInitialPercentage;
        // Players who look at the creature's face want to see all of it.
        if (settings.RecenterReversed && CameraClearance.Instance.OrNull() is { } clearance)
        {
            float distance = Maths.Lerp(settings.MouseZoomingDistance.X, settings.MouseZoomingDistance.Y, _mouseZoomingValue);
            _mouseOrbitingY = clearance.FindOpenSide(_cameraLookAtTransform.Position, _mouseOrbitingX, _mouseOrbitingY, distance);
            _mouseOrbitingDestY = _mouseOrbitingY;
        }
        // The slope ahead is measured in the direction of this object.
        CameraSystem.Instance.OrNull()?.Transform.Rotation = Rotations.FromAngles(0, _mouseOrbitingY, 0);
        _zoomPitch = CurrentZoomPitch;
        _lookAheadPitch = CurrentLookAheadPitch;
        _lookAheadVelocity = 0;
    }

    public bool UseMouseZooming => _stateSettings is { UseMouseZooming: true };

    public float MouseOrbitingDistance => FirstPersonModeOrForced ? 0 : _stateSettings?.MouseOrbitingDistance ?? 0;

    private void UpdateDistance(float deltaTime)
    {
        if (!UseMouseZooming)
        {
            _orbitDistance = MouseOrbitingDistance;
            return;
        }
        float axis = ZoomAxis(deltaTime);
        if (axis != 0)
            _distanceElsewhere = null;
        _mouseZoomingValue = _lastTamselCameraMouseZoomingValue = Maths.Clamp01(_mouseZoomingValue - ZoomPerAxis * axis);
        var range = _stateSettings!.MouseZoomingDistance;
        float target = FirstPersonModeOrForced ? 0 : Maths.Lerp(range.X, range.Y, _mouseZoomingValue);
        _orbitDistance = Maths.Lerp(_orbitDistance, target, Share(ZoomSpeed, deltaTime));
    }

    private static float ZoomAxis(float deltaTime)
    {
        if (TamselInputManager.instance.OrNull() is not { } input)
            return 0;
        float axis = CorePlatformManager.IsMobilePlatform() ? input.GetZoomAxis() : Mouse.WheelAxis;
        // If there is a list under the pointer, the wheel scrolls it. Beside the list, the window still hides the world.
        if (axis != 0)
            return input.HasScrollCandidate || input.IsBehindWindow && input.IsTouchingUI ? 0 : axis;
        // The triggers of a gamepad zoom as long as they are held.
        return input.IsUsingJoystick ? input.GetZoomAxis() * deltaTime : 0;
    }

    public static float CurrentZoomPitch
    {
        get
        {
            if (_stateSettings is not { UseMouseZooming: true } settings)
                return 0;
            var (distances, pitches) = (settings.MouseZoomingDistance, settings.MouseZoomingPitch);
            return Maths.Map(_orbitDistance, distances.X, distances.Y, pitches.X, pitches.Y);
        }
    }

    /// <summary>Pitch and yaw in degrees that the camera turns to in place of the player's. Null lets the player turn the camera.</summary>
    public static Vector2? MouseOrbitingOverride { get; set; }

    /// <returns>The pitch, including the automatic parts.</returns>
    private float UpdateAngles(TamselCameraStateSettings settings, float deltaTime)
    {
        bool pans = AllowPanning && UpdateMousePanning();
        bool isMobile = CorePlatformManager.IsMobilePlatform();
        bool holdsButton = TurnsByMouse;
        var input = TamselInputManager.instance.OrNull();
        input.OrNull()?.SetMouseAxisRotationMapping(holdsButton || isMobile);
        bool rotates = input.OrNull()?.GetRotationVector().Length() > LeastRotation;

        float speed = settings.RecenterSmoothingSpeed;
        if (!pans && (MouseOrbitingActive || rotates && (isMobile || !holdsButton)))
        {
            UpdateMouseOrbit(deltaTime);
            speed = settings.MouseOrbitingSmoothingSpeed;
        }
        if (MouseOrbitingOverride is { } scripted)
            (_mouseOrbitingDestX, _mouseOrbitingDestY) = (scripted.X, scripted.Y);
        var range = settings.MouseOrbitingPitchRange;
        _mouseOrbitingDestX = ClampAngle(_mouseOrbitingDestX, MathF.Max(-SteepestPitch, range.X), MathF.Min(SteepestPitch, range.Y));

        if (!pans && (MouseOrbitingActive || isMobile && rotates && ControlMode == GameSettingsManager.ControlSetting.Simplified))
        {
            (_mouseOrbitingX, _mouseOrbitingY) = (_mouseOrbitingDestX, _mouseOrbitingDestY);
            _zoomPitch = _lookAheadPitch = _lookAheadVelocity = 0;
            return _mouseOrbitingX;
        }
        bool turnsByKeys = MouseOrbitingOverride is null && UpdateKeyboardOrbit(deltaTime);
        float share = Share(speed, deltaTime);
        if (turnsByKeys)
            _mouseOrbitingY = _mouseOrbitingDestY;
        else
        {
            _mouseOrbitingY += share * Maths.DeltaAngle(_mouseOrbitingY, _mouseOrbitingDestY);
            _mouseOrbitingX += share * Maths.DeltaAngle(_mouseOrbitingX, _mouseOrbitingDestX);
        }
        _zoomPitch += Share(settings.PitchAdjustmentSmoothingSpeed, deltaTime) * (CurrentZoomPitch - _zoomPitch);
        // Steps and stones ahead change the slope suddenly. So the speed is smoothed, too.
        float time = 1 / MathF.Max(settings.PitchAdjustmentSmoothingSpeed, 0.01f);
        _lookAheadPitch = Maths.SmoothDamp(_lookAheadPitch, CurrentLookAheadPitch, ref _lookAheadVelocity, time, deltaTime);
        return _mouseOrbitingX + _zoomPitch + _lookAheadPitch;
    }

    /// <summary>Which part of the remaining way to move in this frame. The result per second doesn't depend on the frame rate.</summary>
    private static float Share(float speed, float deltaTime) => 1 - MathF.Exp(-speed * deltaTime);

    public static float ClampAngle(float angle, float min, float max)
    {
        if (angle < -360)
            angle += 360;
        else if (angle > 360)
            angle -= 360;
        return Math.Clamp(angle, min, max);
    }
}
