namespace Ardmoth;

/// <summary>Keeps the camera on this side of what stands between it and its target.</summary>
public class CameraCollision : SceneSingleton<CameraCollision>
{
    public enum CollisionTestType { SphereCast = 0, RayCast = 1 }

    /// <summary>A ray touches: the camera stays this far before it.</summary>
    private const float RayMargin = 0.1f;

    /// <summary>Share of the smoothing time in which the camera comes nearer.</summary>
    private const float HurryIn = 0.08f;

    /// <summary>Degrees to each side in which it sees things coming, and how many rays look there.</summary>
    private const float Foresight = 36;
    private const int ForesightRays = 6;

    /// <summary>Nearer than this it would soon be inside its target: it rises and looks down on it.</summary>
    private const float LeastDistance = 1.9f;
    private const float HighestRise = 1.4f, SteepestLook = 73, RiseTime = 0.08f;

    [Authored] private bool _useCameraCollision;
    [Authored] private CollisionTestType _testType = CollisionTestType.RayCast;
    [Authored] private float _sphereRadius = 0.5f;
    [Authored] private float _smoothingTime = 0.5f;
    [Authored] private LayerMask _collisionLayerMask;

    private float? _lastDistance;
    private float _currentSmoothDampVelocity;
    private float _rise, _riseVelocity;

    // The last result: further calls in the same frame find the camera where it belongs.
    private int _lastFrame = -1;
    private Camera? _lastCamera;
    private Vector3 _lastPosition;

    public bool UseCameraCollision
    {
        get => _useCameraCollision;
        set => _useCameraCollision = value;
    }

    public CollisionTestType TestType => _testType;
    public float SphereRadius => _sphereRadius;
    public LayerMask CollisionLayerMask => _collisionLayerMask;

    /// <summary>
    /// Moves the camera along the line to its target. It slides both ways, and begins before something comes between, but it
    /// is never left behind a wall.
    /// </summary>
    public void PreventCameraCollision(Camera camera)
    {
        if (!_useCameraCollision || CameraSystem.Target.OrNull() is not { } target)
            return;
        var place = camera.Transform.Position;
        if (_lastFrame == Clock.FrameCount && ReferenceEquals(_lastCamera, camera) && place == _lastPosition)
            return;
        var origin = target.Position;
        var way = place - origin;
        var direction = way.Normalized();
        float length = way.Length(), free = FreeDistance(origin, direction, length);
        float last = _lastDistance ?? length, wanted = MathF.Min(free, Foresee(origin, direction, length));
        float time = wanted < last ? _smoothingTime * HurryIn : _smoothingTime;
        float distance = MathF.Min(free, Maths.SmoothDamp(last, wanted, ref _currentSmoothDampVelocity, time, Clock.DeltaTime));
        camera.Transform.Position = origin + direction * distance;
        Rise(camera.Transform, distance, length);
        (_lastDistance, _lastFrame, _lastCamera, _lastPosition) = (distance, Clock.FrameCount, camera, camera.Transform.Position);
    }

    private void Rise(Transform camera, float distance, float length)
    {
        float missing = length < LeastDistance / 2 ? 0 : 1 - distance / MathF.Min(length, LeastDistance);
        float rise = Maths.SmoothDamp(_rise, HighestRise * Maths.SmoothStep(0, 1, missing), ref _riseVelocity, RiseTime, Clock.DeltaTime);
        _rise = rise < 0.001f ? 0 : MathF.Max(0, Cast(camera.Position, Vector3.UnitY, rise + _sphereRadius) - _sphereRadius);
        if (_rise == 0)
            return;
        camera.Position += Vector3.UnitY * _rise;
        var angles = camera.Angles;
        float pitch = Maths.DeltaAngle(0, angles.X);
        camera.Rotation = Rotations.FromAngles(Maths.Lerp(pitch, MathF.Max(pitch, SteepestLook), _rise / HighestRise), angles.Y, 0);
    }

    /// <summary>The camera is put somewhere else: from the next time on it stands where it can, without sliding there.</summary>
    public void Forget()
    {
        _lastDistance = null;
        _currentSmoothDampVelocity = _rise = _riseVelocity = 0;
    }

    private float FreeDistance(Vector3 origin, Vector3 direction, float length)
    {
        float free = Cast(origin, direction, length);
        // The ray finds what the sphere does not, because it touches it from the start.
        if (_testType == CollisionTestType.SphereCast && Physics.Cast(Probe.Sphere(origin, _sphereRadius), direction, out var hit, length, _collisionLayerMask, TriggerRule.Ignore))
            free = MathF.Min(free, hit.Distance);
        return free;
    }

    private float Cast(Vector3 origin, Vector3 direction, float length) =>
        Physics.Cast(new Ray(origin, direction), out var hit, length, _collisionLayerMask, TriggerRule.Ignore) ? MathF.Max(0, hit.Distance - RayMargin) : length;

    /// <summary>What stands beside the line counts the more, the nearer it is to it.</summary>
    private float Foresee(Vector3 origin, Vector3 direction, float length)
    {
        float wanted = length;
        for (int i = -ForesightRays; i <= ForesightRays; i++)
        {
            if (i == 0)
                continue;
            float share = i * i / ((ForesightRays + 1f) * (ForesightRays + 1f));
            float free = Cast(origin, Vector3.Transform(direction, Rotations.FromAngles(0, i * Foresight / (ForesightRays + 1), 0)), length);
            wanted = MathF.Min(wanted, Maths.Lerp(free, length, share));
        }
        return wanted;
    }
}
