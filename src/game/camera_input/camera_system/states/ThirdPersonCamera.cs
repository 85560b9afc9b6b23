/*
 * Has two modes, chosen by the settings. Orbit adds mouse input to a pitch, a yaw and a distance,
 * and derives position and rotation from them. Follow ignores the mouse and moves towards an
 * offset in the target's space. The constructor prepares the orbit values from the current camera
 * and then runs one long update, so the fields must be set before that call.
 */
namespace Ardmoth;

/// <summary>Follows the target from behind. Alternatively, the mouse moves the camera around the target.</summary>
public class ThirdPersonCamera : CameraState<ThirdPersonCameraStateSettings>
{
    private const float OrbitScale = 0.02f, ZoomScale = 5;

    /// <summary>
    /// Taken once in the constructor. The state doesn't notice a later change of the system's
    /// target.
    /// </summary>
    private readonly Transform? _cameraLookAtTransform;
    private float _orbitDistance = 1;
    /// <summary>
    /// Named after the axes of rotation, not those of the mouse: X is the pitch and Y the yaw, in
    /// degrees. Horizontal mouse movement therefore changes _mouseOrbitY.
    /// </summary>
    private float _mouseOrbitX, _mouseOrbitY;
    private Quaternion _currentOrbitRotation = Quaternion.Identity;

    public ThirdPersonCamera(ICameraStateSettings settings) : base(settings)
    {
        var system = CameraSystem.Instance;
        _cameraLookAtTransform = system.OrNull()?.CameraTarget;
        if (_stateSettings is null)
            return;
        // Starts halfway between the limits: 1 and 5 give 3.
        _orbitDistance = (_stateSettings.MouseOrbitDistance.X + _stateSettings.MouseOrbitDistance.Y) / 2;
        // Starting from the present line of sight keeps the camera on the side of the target where
        // it already is.
        if (_stateSettings.MouseOrbit && _cameraLookAtTransform.Exists() && system.OrNull()?.CurrentCamera.OrNull() is { } camera)
        {
            var angles = Rotations.ToAngles(Rotations.Look(_cameraLookAtTransform.Position - camera.Transform.Position));
            // The limits of the pitch are relative to 0 degrees, so 350 degrees must become -10.
            (_mouseOrbitX, _mouseOrbitY) = (Maths.DeltaAngle(0, angles.X), angles.Y);
        }
        // A very long time step makes all smoothed values reach their targets at once.
        UpdateCamera(100);
    }

    public override CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.ThirdPerson;

    public override void UpdateCamera(float deltaTime)
    {
        if (!_cameraLookAtTransform.Exists() || _stateSettings is null)
            return;
        if (_stateSettings.MouseOrbit)
            Orbit(deltaTime);
        else
            Follow(deltaTime);
    }

    private void Orbit(float deltaTime)
    {
        var range = _stateSettings!.MousePitchRange;
        // The distance is a factor, so the yaw turns faster from further away. With a sensitivity
        // of 2, a mouse value of 1 turns 0.12 degrees at distance 3. The pitch has no such factor.
        _mouseOrbitY += Mouse.Axes.X * _stateSettings.MouseSensitivity.X * _orbitDistance * OrbitScale;
        _mouseOrbitX = TamselCamera.ClampAngle(
            _mouseOrbitX - (_stateSettings.MouseInvertY ? -1 : 1) * Mouse.Axes.Y * _stateSettings.MouseSensitivity.Y * OrbitScale, range.X, range.Y);
        // Only this rotation is smoothed. Position and Rotation both come from it, so the target
        // stays in the middle of the view while the camera lags behind the mouse.
        _currentOrbitRotation = Rotations.Slerp(_currentOrbitRotation, Rotations.FromAngles(_mouseOrbitX, _mouseOrbitY, 0),
            _stateSettings.MotionSmoothing * deltaTime);
        var distances = _stateSettings.MouseOrbitDistance;
        // A wheel value of 0.1 brings the camera 0.5 units closer, at once. Math.Clamp throws if
        // the shortest distance is greater than the longest.
        _orbitDistance = Math.Clamp(_orbitDistance - Mouse.WheelAxis * ZoomScale, distances.X, distances.Y);
        Position = _cameraLookAtTransform!.Position - Vector3.Transform(Vector3.UnitZ, _currentOrbitRotation) * _orbitDistance;
        Rotation = _currentOrbitRotation;
    }

    private void Follow(float deltaTime)
    {
        var goal = _cameraLookAtTransform!.Pose.Apply(_stateSettings!.TargetOffset);
        // Uses the position from before this update's move.
        Rotation = Rotations.Look(_cameraLookAtTransform.Position - Position);
        // The share of the way made in this update: 6 * 0.02 s = 0.12. The constructor's step of
        // 100 gives 600, which is limited to 1 and lands on the goal.
        Position = Vector3.Lerp(Position, goal, Maths.Clamp01(_stateSettings.MotionSmoothing * deltaTime));
    }
}

[Authored]
public class ThirdPersonCameraStateSettings : ICameraStateSettings
{
    [Authored] private bool _mouseOrbit;

    /// <summary>Relative to the target.</summary>
    [Authored] private Vector3 _targetOffset = new(0, 6, -5);

    /// <summary>The shortest and the longest distance.</summary>
    [Authored] private Vector2 _mouseOrbitDistance = new(1, 5);
    [Authored] private Vector2 _mousePitchRange = new(-90, 90);
    [Authored] private Vector2 _mouseSensitivity = new(2, 2);
    [Authored] private bool _mouseInvertY;
    /// <summary>
    /// A rate per second for both modes. Higher values follow more tightly, and 0 stops the
    /// movement.
    /// </summary>
    [Authored] private float _motionSmoothing = 6;
    [Authored] private bool _useCameraCollision;

    public ThirdPersonCameraStateSettings() { }

    public ThirdPersonCameraStateSettings(bool mouseOrbit, Vector3 targetOffset, Vector2 mouseOrbitDistance, Vector2 mousePitchRange,
        Vector2 mouseSensitivity, bool mouseInvertY, float motionSmoothing)
    {
        (_mouseOrbit, _targetOffset, _mouseOrbitDistance, _mousePitchRange) = (mouseOrbit, targetOffset, mouseOrbitDistance, mousePitchRange);
        (_mouseSensitivity, _mouseInvertY, _motionSmoothing) = (mouseSensitivity, mouseInvertY, motionSmoothing);
    }

    public bool MouseOrbit => _mouseOrbit;
    public Vector3 TargetOffset => _targetOffset;
    public Vector2 MouseOrbitDistance => _mouseOrbitDistance;
    public Vector2 MousePitchRange => _mousePitchRange;
    public Vector2 MouseSensitivity => _mouseSensitivity;
    public bool MouseInvertY => _mouseInvertY;
    public float MotionSmoothing => _motionSmoothing;
    public bool UseCameraCollision => _useCameraCollision;
    public CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.ThirdPerson;
}
