/*
 * Copies the parent's pose in each update and adds a fixed offset to both parts, without
 * smoothing. If the parent or the settings are missing, the last pose stays.
 */
namespace Ardmoth;

/// <summary>Moves and turns with an object.</summary>
public class ParentedCamera(ICameraStateSettings settings) : CameraState<ParentedCameraStateSettings>(settings)
{
    public override CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.Parented;

    public override void UpdateCamera(float deltaTime)
    {
        if (_stateSettings is null || !_stateSettings.Parent.Exists())
            return;
        var parent = _stateSettings.Parent.Transform;
        // The offset goes through the parent's pose, so it swings around as the parent turns.
        Position = parent.Pose.Apply(_stateSettings.PositionOffset);
        // The offset is the left factor, so it turns about the world's axes after the parent's
        // rotation. With zero offsets, the camera faces as the parent does.
        Rotation = Rotations.FromAngles(_stateSettings.RotationOffset) * parent.Rotation;
    }
}

[Authored]
public class ParentedCameraStateSettings : ICameraStateSettings
{
    [Authored] private SceneObject? _parent;

    /// <summary>Relative to the parent.</summary>
    [Authored] private Vector3 _positionOffset;
    [Authored] private Vector3 _rotationOffset;
    [Authored] private bool _useCameraCollision;

    public ParentedCameraStateSettings() { }

    public ParentedCameraStateSettings(SceneObject parent, Vector3 positionOffset, Vector3 rotationOffset) =>
        (_parent, _positionOffset, _rotationOffset) = (parent, positionOffset, rotationOffset);

    public SceneObject? Parent => _parent.OrNull();
    public Vector3 PositionOffset => _positionOffset;
    public Vector3 RotationOffset => _rotationOffset;
    public bool UseCameraCollision => _useCameraCollision;
    public CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.Parented;
}
