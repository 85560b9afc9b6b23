namespace Ardmoth;

/// <summary>Activates a camera state while the player is inside.</summary>
public class CameraStateTransitionTrigger : CameraSystemTriggerBase
{
    [Authored] private CameraStateDefinition _targetCameraStateDefinition;

    public CameraStateDefinition TargetCameraStateDefinition
    {
        get => _targetCameraStateDefinition;
        set => _targetCameraStateDefinition = value;
    }

    protected override void TriggerEntered() => CameraSystem.Instance.OrNull()?.RegisterCameraState(_targetCameraStateDefinition);
    protected override void TriggerExited() => CameraSystem.Instance.OrNull()?.UnregisterCameraState(_targetCameraStateDefinition);
}
