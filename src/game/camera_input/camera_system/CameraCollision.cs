namespace Ardmoth;

/// <summary>Moves the camera nearer to its target while something big stands between them.</summary>
public class CameraCollision : SceneSingleton<CameraCollision>
{
    public enum CollisionTestType { SphereCast = 0, RayCast = 1 }

    /// <summary>A ray has no thickness: the camera stays this far in front of what it hits.</summary>
    private const float RayMargin = 0.1f;

    /// <summary>Longer moves of the target in one frame are teleports.</summary>
    private const float LongestStep = 2;

    [Authored] private bool _useCameraCollision;
    [Authored] private CollisionTestType _testType = CollisionTestType.RayCast;
    [Authored] private float _sphereRadius = 0.5f;
    [Authored] private float _smoothingTime = 0.5f;
    [Authored] private LayerMask _collisionLayerMask;

    /// <summary>Smoothing time on the way in. With 0, it is the same as on the way out.</summary>
    [Authored] private float _approachTime;

    /// <summary>While the target moves, the camera reacts to what will stand between them after this many seconds.</summary>
    [Authored] private float _lookAheadTime;

    /// <summary>The camera comes no nearer for walls: it shows the target through them. The ground always stops it.</summary>
    [Authored] private float _leastDistance;

    /// <summary>Half the target's width. Poles and corners don't count while they hide only a narrow strip of it.</summary>
    [Authored] private float _targetRadius;

    private float? _lastDistance;
    private float _currentSmoothDampVelocity;
    private Vector3 _lastOrigin;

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

    /// <summary>Moves the camera along the line to its target. The distance changes smoothly in both directions.</summary>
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
        float length = way.Length();
        float free = FreeDistance(origin, direction, length, out bool isGround);
        float wanted = free;
        var step = origin - _lastOrigin;
        if (_lookAheadTime > 0 && Clock.DeltaTime > 0 && _lastDistance is not null && step.LengthSquared() is > 1e-6f and < LongestStep * LongestStep)
            wanted = MathF.Min(wanted, FreeDistance(origin + step * (_lookAheadTime / Clock.DeltaTime), direction, length, out _));
        wanted = MathF.Max(wanted, MathF.Min(length, _leastDistance));

        float last = _lastDistance ?? wanted;
        float time = wanted < last && _approachTime > 0 ? _approachTime : _smoothingTime;
        float distance = Maths.SmoothDamp(last, wanted, ref _currentSmoothDampVelocity, time, Clock.DeltaTime);
        if (isGround)
            distance = MathF.Min(distance, free);
        camera.Transform.Position = origin + direction * distance;
        (_lastDistance, _lastOrigin) = (distance, origin);
        (_lastFrame, _lastCamera, _lastPosition) = (Clock.FrameCount, camera, camera.Transform.Position);
    }

    /// <summary>The camera or its target was put somewhere else: next time, the camera doesn't slide there.</summary>
    public void Forget()
    {
        _lastDistance = null;
        _currentSmoothDampVelocity = 0;
    }

    /// <summary>How far the camera can be from a place in a direction without anything big between them.</summary>
    public float FreeDistance(Vector3 origin, Vector3 direction, float length) => FreeDistance(origin, direction, length, out _);

    private float FreeDistance(Vector3 origin, Vector3 direction, float length, out bool isGround)
    {
        isGround = false;
        bool isSphere = _testType == CollisionTestType.SphereCast;
        bool isHit = isSphere
            ? Physics.Cast(Probe.Sphere(origin, _sphereRadius), direction, out var hit, length, _collisionLayerMask, TriggerRule.Ignore)
            : Physics.Cast(new Ray(origin, direction), out hit, length, _collisionLayerMask, TriggerRule.Ignore);
        if (!isHit)
            return length;
        isGround = SurfaceProbe.TerrainOf(hit.Collider).Exists();
        if (!isGround && _targetRadius > 0 && IsMostlySeen(origin, origin + direction * length))
            return length;
        return isSphere ? hit.Distance : MathF.Max(0, hit.Distance - RayMargin);
    }

    /// <summary>Whether more than half of five points from left to right is seen.</summary>
    private bool IsMostlySeen(Vector3 target, Vector3 camera)
    {
        var right = Vector3.Cross(camera - target, Vector3.UnitY).Normalized() * (_targetRadius / 2);
        int hidden = 0;
        for (int side = -2; side <= 2; side++)
            hidden += Physics.Line(target + side * right, camera, out _, _collisionLayerMask, TriggerRule.Ignore) ? 1 : 0;
        return hidden <= 2;
    }
}
