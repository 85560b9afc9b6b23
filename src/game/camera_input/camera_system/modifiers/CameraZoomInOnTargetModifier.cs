/*
 * Puts the camera on the line from the anchor through its current position and turns it to face
 * the anchor. Without a target, the result of KeepPose stands.
 */
namespace Ardmoth;

/// <summary>Moves the camera towards an object, up to a fixed distance.</summary>
public class CameraZoomInOnTargetModifier : CameraStateModifierBase
{
    [Authored] private Transform _target;
    [Authored] private Vector3 _targetOffset;
    [Authored] private float _distanceFromTarget = 8;

    public override string Name => "Camera Zoom In On Target Modifier";

    public override void CalculateModification(ICameraState cameraState, float deltaTime)
    {
        KeepPose(cameraState);
        if (!_target.Exists())
            return;
        var anchor = _target.Position + _targetOffset;
        var away = (cameraState.Position - anchor).Normalized();
        // The distance is exact, not a limit: with 8, a camera 3 units away is moved out to 8.
        _cameraTargetPosition = anchor + away * _distanceFromTarget;
        _cameraTargetRotation = Rotations.Look(-away);
    }
}
