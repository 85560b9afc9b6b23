namespace Ardmoth;

/// <summary>Changes the camera's field of view.</summary>
public class CameraFOVModifier : CameraStateModifierBase
{
    [Authored] private float _fieldOfView = 60;

    private float? _cachedFoV;

    public override string Name => "Camera FOV Modifier";

    /// <summary>The vertical angle that the camera sees, in degrees.</summary>
    public float FieldOfView
    {
        get => _fieldOfView;
        set => _fieldOfView = value;
    }

    public override bool Enable()
    {
        // If the modifier is still active, the camera has its value. Remember only the original one.
        _cachedFoV ??= CameraSystem.Instance.OrNull()?.CurrentCamera.OrNull()?.FieldOfView;
        return base.Enable();
    }

    public override void CalculateModification(ICameraState cameraState, float deltaTime)
    {
        KeepPose(cameraState);
        // The player's camera sets its own value in each frame. A modifier that was active before, such as the photo mode's zoom, may have
        // changed it, and fades out or in at the same time.
        float? value = cameraState is TamselCamera ? CameraSystem.Instance.OrNull()?.CurrentCamera.OrNull()?.FieldOfView : _cachedFoV;
        if (value is { } before)
            CameraSystem.Instance.OrNull()?.ChangeCameraFOV(Maths.Lerp(before, _fieldOfView, TransitionLerpT));
    }

    public override void Cleanup()
    {
        if (_cachedFoV is { } before)
            CameraSystem.Instance.OrNull()?.ChangeCameraFOV(before);
        _cachedFoV = null;
    }
}
