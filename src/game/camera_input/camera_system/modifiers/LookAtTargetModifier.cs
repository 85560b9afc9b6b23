namespace Ardmoth;

/// <summary>Turns the camera to something, from where it stands.</summary>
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
