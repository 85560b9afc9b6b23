/*
 * Adds random offsets to the pose of the camera state, scaled by a curve over time. Enable
 * restarts the Shake routine, which samples the curve in each frame into _shakeLerpT, and
 * CalculateModification applies that strength to the offsets. When the curve ends, the routine
 * calls Disable, and the base class fades the modifier out and then calls Cleanup.
 */
namespace Ardmoth;

/// <summary>Shakes the camera. Ends by itself when its curve ends.</summary>
public class CameraShakeModifier : CameraStateModifierBase
{
    /// <summary>The strength over time, in seconds.</summary>
    [Authored] private Curve _shakeIntensityMultiplierCurve = new(new CurveKey(0, 1), new CurveKey(1, 0));
    [Authored] private float _shakeIntensity = 3;

    private Vector3 _positionOffset;
    private Quaternion _rotationOffset = Quaternion.Identity;
    private float _shakeDuration, _shakeLerpT;
    private Routine? _shaking;

    public override string Name => "Camera Shake Modifier";

    public override bool Enable()
    {
        _shakeDuration = _shakeIntensityMultiplierCurve.Length;
        // An older routine would go on writing _shakeLerpT and end the new shake too early.
        _shaking?.Stop();
        _shaking = StartRoutine(Shake());
        return base.Enable();
    }

    private IEnumerator Shake()
    {
        for (float elapsed = 0; elapsed <= _shakeDuration;)
        {
            elapsed += Clock.DeltaTime;
            _shakeLerpT = _shakeIntensityMultiplierCurve.Evaluate(elapsed);
            yield return null;
        }
        Disable();
    }

    public override void CalculateModification(ICameraState cameraState, float deltaTime)
    {
        // The offsets add up from call to call, so the camera wanders instead of jumping to an
        // unrelated point each time.
        _positionOffset += Rng.InUnitSphere() * _shakeIntensity * deltaTime;
        _rotationOffset *= Rotations.Around(Rng.InUnitSphere(), _shakeIntensity * 10 * deltaTime);
        _cameraTargetPosition = cameraState.Position + _positionOffset * Maths.Clamp01(_shakeLerpT);
        _cameraTargetRotation = Rotations.Slerp(cameraState.Rotation, cameraState.Rotation * _rotationOffset, _shakeLerpT);
    }

    /// <summary>The next shake starts from the middle. Otherwise each one would move the camera further away.</summary>
    public override void Cleanup() => (_positionOffset, _rotationOffset) = (Vector3.Zero, Quaternion.Identity);
}
