/*
 * Needs both a target and a pivot host, and keeps the last pose if either is missing. The position
 * depends on the target's direction but not on its distance, and the rotation is then taken from
 * the finished position.
 */
namespace Ardmoth;

/// <summary>Circles around a fixed point, on the side of the target, and looks at the target.</summary>
public class PivotCamera(ICameraStateSettings settings) : CameraState<PivotCameraStateSettings>(settings)
{
    public override CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.Pivot;

    public override void UpdateCamera(float deltaTime)
    {
        if (CameraSystem.Target.OrNull() is not { } target || _stateSettings is null || _stateSettings.PivotHost.OrNull() is not { } host)
            return;
        // Without the height, the offset turns only about the vertical axis. With the host at the
        // origin, a target at (0, 3, 10) and an offset of (0, 0, 0.1), the camera stands at (0, 0,
        // 0.1) and looks up.
        var towards = (target.Position - host.Position) with { Y = 0 };
        Position = host.Position + Vector3.Transform(_stateSettings.PivotHostOffset, Rotations.Look(towards));
        Rotation = Rotations.Look(target.Position - Position);
    }
}

[Authored]
public class PivotCameraStateSettings : ICameraStateSettings
{
    [Authored] private Transform? _pivotHost;
    [Authored] private Vector3 _pivotHostOffset = new(0, 0, 0.1f);
    [Authored] private bool _useCameraCollision;

    public PivotCameraStateSettings() { }
    public PivotCameraStateSettings(Transform pivotHost, Vector3 pivotHostOffset) => (_pivotHost, _pivotHostOffset) = (pivotHost, pivotHostOffset);

    public Transform? PivotHost => _pivotHost.OrNull();
    public Vector3 PivotHostOffset => _pivotHostOffset;
    public bool UseCameraCollision => _useCameraCollision;
    public CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.Pivot;
}
