using Ardmoth;

/// <summary>Keeps the target of a camera out of walls. Moves it back if something is in its way.</summary>
public class CameraTargetCollision : BehaviourBase
{
    /// <summary>Longer moves in one frame begin anew at another place.</summary>
    private const float LongestStep = 1;

    public CameraCollision cameraCollision;

    private Vector3? _previousPosition;

    protected override void OnUpdate()
    {
        if (!cameraCollision.Exists())
            return;
        if (_previousPosition is { } before && Transform.Position != before && Vector3.Distance(Transform.Position, before) < LongestStep)
        {
            var way = Transform.Position - before;
            var probe = Probe.Sphere(before, cameraCollision.SphereRadius);
            if (Physics.Cast(probe, way.Normalized(), out _, way.Length(), cameraCollision.CollisionLayerMask, TriggerRule.Ignore))
                Transform.Position = before;
        }
        _previousPosition = Transform.Position;
    }
}
