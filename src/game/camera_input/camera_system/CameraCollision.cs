namespace Ardmoth;

/// <summary>Moves the camera nearer to its target while something large stands between them.</summary>
public class CameraCollision : SceneSingleton<CameraCollision>
{
    public enum CollisionTestType { SphereCast = 0, RayCast = 1 }

    /// <summary>The distance that the camera keeps from obstacles if it uses a ray. The sphere keeps its own radius.</summary>
    private const float RayMargin = 0.1f;

    /// <summary>Longer moves of the target in one frame are teleports.</summary>
    private const float LongestStep = 2;

    [Authored] private bool _useCameraCollision;
    [Authored] private CollisionTestType _testType = CollisionTestType.RayCast;
    [Authored] private float _sphereRadius = 0.5f;
    [Authored] private float _smoothingTime = 0.5f;
    [Authored] private LayerMask _collisionLayerMask;

    /// <summary>The smoothing time when the camera moves nearer. If 0, <see cref="_smoothingTime"/> is used for both ways.</summary>
    [Authored] private float _approachTime;

    /// <summary>While the target moves, the camera reacts to obstacles this many seconds ahead.</summary>
    [Authored] private float _lookAheadTime;

    /// <summary>Walls don't push the camera nearer than this: they are drawn transparent instead. The ground always pushes it.</summary>
    [Authored] private float _leastDistance;

    /// <summary>The layers that stop the camera in rooms: walls, and the invisible objects in doorways.</summary>
    [Authored] private LayerMask _roomLayerMask;

    /// <summary>Half the width of the target. Poles and corners that hide less than half of the target are ignored.</summary>
    [Authored] private float _targetRadius;

    private float? _lastDistance;
    private float _currentSmoothDampVelocity;
    private Vector3 _lastOrigin;

    // The last result. The method is called several times per frame, but must move the camera only once.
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
    public float TargetRadius => _targetRadius;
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
        if (TamselCamera.StaysInRoom
            && Physics.Cast(Probe.Sphere(origin, _sphereRadius), direction, out var wall, length, _roomLayerMask, TriggerRule.Ignore))
            length = wall.Distance;
        float free = FreeDistance(origin, direction, length, out bool isGround);
        float wanted = free;
        var step = origin - _lastOrigin;
        if (_lookAheadTime > 0 && Clock.DeltaTime > 0 && _lastDistance is not null && step.LengthSquared() is > 1e-6f and < LongestStep * LongestStep)
            wanted = MathF.Min(wanted, FreeDistance(origin + step * (_lookAheadTime / Clock.DeltaTime), direction, length, out _));
        wanted = MathF.Max(wanted, MathF.Min(length, _leastDistance));

        float last = _lastDistance ?? wanted;
        float time = wanted < last && _approachTime > 0 ? _approachTime : _smoothingTime;
        float distance = Maths.SmoothDamp(last, wanted, ref _currentSmoothDampVelocity, time, Clock.DeltaTime);
        // Nothing has looked for obstacles farther away than this. Lagging behind there could end inside a wall.
        distance = MathF.Min(distance, isGround ? free : length);
        camera.Transform.Position = origin + direction * distance;
        (_lastDistance, _lastOrigin) = (distance, origin);
        (_lastFrame, _lastCamera, _lastPosition) = (Clock.FrameCount, camera, camera.Transform.Position);
    }

    /// <summary>Call this after a teleport. The camera then has its new distance at once.</summary>
    public void Forget()
    {
        _lastDistance = null;
        _currentSmoothDampVelocity = 0;
    }

    /// <summary>Measures how far the camera can be away from a place without a large obstacle between them.</summary>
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
