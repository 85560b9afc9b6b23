/*
 * Finds the point of the path closest to the target, moves a path parameter towards a place
 * derived from it, and builds the pose from there. Along handles open paths and AroundLoop closed
 * ones; both continue from _currentSplineT. The final position may leave the path, because it is
 * shifted along the line of sight. Cleanup forgets the parameter, so the next use starts at a
 * fresh place.
 */
namespace Ardmoth;

/// <summary>Moves along a path while looking at the target. On an open path it stays near the target, on a loop opposite to it.</summary>
public class SplineCamera(ICameraStateSettings settings) : CameraState<SplineCameraStateSettings>(settings)
{
    private const float Unplaced = -1;

    /// <summary>
    /// Kept as long as it exists. A different CameraSystem.Target is picked up only after this one
    /// is gone.
    /// </summary>
    private Transform? _cameraLookAtTransform;
    private float _currentSplineT = Unplaced;

    public override CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.Spline;

    public override void UpdateCamera(float deltaTime)
    {
        if (!_cameraLookAtTransform.Exists())
            _cameraLookAtTransform = CameraSystem.Target;
        if (!_cameraLookAtTransform.Exists() || _stateSettings is null || _stateSettings.Spline.OrNull() is not { } spline)
            return;
        var target = _cameraLookAtTransform.Position;
        // Scans the whole path in steps of 0.01, then refines five times around the best point, at
        // first in steps of 0.001.
        float closest = spline.GetClosestPointParam(target, 5, 0, 1, 0.01f);
        _currentSplineT = spline.Loop ? AroundLoop(spline, closest, target, deltaTime) : Along(spline, closest, deltaTime);

        var place = spline.GetPosition(_currentSplineT);
        Rotation = Rotations.Look(target - place);
        var sight = Vector3.Transform(Vector3.UnitZ, Rotation);
        Position = place + sight * _stateSettings.CameraLineOfSightOffset;
        // With a limit of 5, a camera 8 units away moves 3 units closer. The shift doesn't add up,
        // because each update starts from the path again.
        float excess = Vector3.Distance(Position, target) - _stateSettings.CameraMaxDistance;
        if (excess > 0)
            Position += sight * excess;
    }

    private float Along(BezierSpline spline, float closest, float deltaTime)
    {
        float from = _currentSplineT < 0 ? closest : _currentSplineT;
        // Divides a distance by the length to get a parameter: 2 units on a path of 20 are 0.1.
        // The lower bound avoids a division by zero.
        float aim = closest + _stateSettings!.SplinePositionOffset / MathF.Max(spline.Length, 1e-4f);
        // The speed is a share of the remaining way per second, so the camera slows down as it
        // gets near.
        return Maths.Lerp(from, aim, _stateSettings.SplineTravelMaxSpeed * deltaTime);
    }

    /// <summary>Moves towards the opposite side of the loop. Faster if the target is far from the middle.</summary>
    private float AroundLoop(BezierSpline spline, float closest, Vector3 target, float deltaTime)
    {
        // Half a loop further, wrapped at the end: 0.7 becomes 0.2.
        float opposite = Maths.Repeat(closest + 0.5f, 1);
        float from = _currentSplineT < 0 ? opposite : _currentSplineT;
        var scale = spline.Transform.WorldScale;
        // Horizontal distance from the middle, in units of the spline's larger horizontal scale.
        // The fourth power below keeps the camera calm near the middle: 0.5 gives 0.0625, and 1 or
        // more gives full speed.
        float away = ((target - spline.Transform.Position) with { Y = 0 }).Length() / MathF.Max(MathF.Max(scale.X, scale.Z), 1e-4f);
        float hurry = Maths.Clamp01(away * away * away * away);
        // As angles, the parameters take the shorter way across the seam: from 0.95 to 0.05 is 36
        // degrees forward, not 324 back.
        return Maths.Repeat(Maths.LerpAngle(from * 360, opposite * 360, _stateSettings!.SplineTravelMaxSpeed * hurry * deltaTime) / 360, 1);
    }

    public override void Cleanup() => _currentSplineT = Unplaced;
}

[Authored]
public class SplineCameraStateSettings : ICameraStateSettings
{
    [Authored] private BezierSpline? _spline;

    /// <summary>The distance ahead of the point that is closest to the target.</summary>
    [Authored] private float _splinePositionOffset;

    /// <summary>The distance of the camera from the path, towards the target.</summary>
    [Authored] private float _cameraLineOfSightOffset;
    [Authored] private float _cameraMaxDistance = 5;
    [Authored] private float _splineTravelMaxSpeed = 0.1f;
    [Authored] private bool _useCameraCollision;

    public SplineCameraStateSettings() { }

    public SplineCameraStateSettings(BezierSpline spline, float splinePositionOffset, float cameraLineOfSightOffset, float cameraMaxDistance,
        float splineTravelMaxSpeed)
    {
        (_spline, _splinePositionOffset, _cameraLineOfSightOffset) = (spline, splinePositionOffset, cameraLineOfSightOffset);
        (_cameraMaxDistance, _splineTravelMaxSpeed) = (cameraMaxDistance, splineTravelMaxSpeed);
    }

    public BezierSpline? Spline => _spline.OrNull();
    public float SplinePositionOffset => _splinePositionOffset;
    public float CameraLineOfSightOffset => _cameraLineOfSightOffset;
    public float CameraMaxDistance => _cameraMaxDistance;
    public float SplineTravelMaxSpeed => _splineTravelMaxSpeed;
    public bool UseCameraCollision => _useCameraCollision;
    public CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.Spline;
}
