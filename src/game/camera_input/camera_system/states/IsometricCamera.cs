/*
 * Computes the whole pose anew in each update from the target's position and two fixed settings,
 * without smoothing. The target's own rotation has no influence. Without a target or settings, the
 * last pose stays.
 */
namespace Ardmoth;

/// <summary>Looks at the target from a fixed direction and distance.</summary>
public class IsometricCamera(ICameraStateSettings settings) : CameraState<IsometricCameraStateSettings>(settings)
{
    public override CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.Isometric;

    public override void UpdateCamera(float deltaTime)
    {
        if (CameraSystem.Target.OrNull() is not { } target || _stateSettings is null)
            return;
        // The angles give the viewing direction, and the camera steps back along it. With zero
        // angles, a distance of 5 and a target at the origin, it stands at (0, 0, -5).
        Position = target.Position - Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(_stateSettings.Rotation)) * _stateSettings.Distance;
        Rotation = Rotations.Look(target.Position - Position);
    }
}

[Authored]
public class IsometricCameraStateSettings : ICameraStateSettings
{
    [Authored] private Vector3 _rotation = new(45, 90, 0);
    [Authored] private float _distance = 5;
    [Authored] private bool _useCameraCollision;

    public IsometricCameraStateSettings() { }
    public IsometricCameraStateSettings(Vector3 rotation, float distance) => (_rotation, _distance) = (rotation, distance);

    public Vector3 Rotation => _rotation;
    public float Distance => _distance;
    public bool UseCameraCollision => _useCameraCollision;
    public CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.Isometric;
}
