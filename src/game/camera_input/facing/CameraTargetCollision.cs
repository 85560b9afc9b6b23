using Ardmoth;

/// <summary>Keeps what a camera looks at out of walls: it does not move where something is.</summary>
public class CameraTargetCollision : BehaviourBase
{
    public CameraCollision cameraCollision;

    private Vector3? _previousPosition;

    protected override void OnUpdate()
    {
        if (!cameraCollision.Exists())
            return;
        if (_previousPosition is { } before && Transform.Position != before)
        {
            var way = Transform.Position - before;
            if (Physics.Cast(Probe.Sphere(before, cameraCollision.SphereRadius), way.Normalized(), out _, way.Length(), cameraCollision.CollisionLayerMask, TriggerRule.Ignore))
                Transform.Position = before;
        }
        _previousPosition = Transform.Position;
    }
}
