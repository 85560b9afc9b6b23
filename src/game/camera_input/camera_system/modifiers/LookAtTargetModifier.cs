/*
 * Sets only a target rotation, taken from the line between the state's position and the object.
 * Without an object, the result of KeepPose stands.
 */
namespace Ardmoth;

/// <summary>Turns the camera towards an object, without moving it.</summary>
public class LookAtTargetModifier : CameraStateModifierBase
{
    [Authored] private Transform? _lookAtTarget;

    public override string Name => "Look At Target Modifier";

    public override void CalculateModification(ICameraState cameraState, float deltaTime)
    {
        KeepPose(cameraState);
        if (_lookAtTarget.Exists())
            _cameraTargetRotation = Rotations.Look(_lookAtTarget.Position - cameraState.Position);
    }
}
