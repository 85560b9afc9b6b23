/// <summary>Sets how long the trails behind a creature stay, by its speed.</summary>
public class FX_VelocityTrailRenderer : ManagedBehaviour
{
    /// <summary>Longer moves in one frame are teleports. They leave no trail.</summary>
    private const float LongestMove = 3;

    /// <summary>Seconds while it stands still.</summary>
    public float minSpeedTime = 2;

    /// <summary>Seconds at its usual highest speed.</summary>
    public float maxSpeedTime = 0.5f;

    private List<TrailVisual> _trails = [];
    private ActorBase? _actor;
    private Vector3 _lastPosition;

    protected override void MStart()
    {
        base.MStart();
        _trails = Transform.GetAllComponentsOfType<TrailVisual>();
        _actor = SceneObject.GetInParents<ActorBase>();
        if (_trails.Count > 0 && _actor.Exists())
            return;
        Dbg.LogError($"FX_VelocityTrailRenderer on {SceneObject.Name} is missing TrailRenderer or ActorBase");
        SceneObject.Destroy();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (!_actor.Exists() || _actor.MoverMaxSpeed <= 0)
            return;
        float seconds = minSpeedTime + _actor.MoverVelocityMagnitude / _actor.MoverMaxSpeed * (maxSpeedTime - minSpeedTime);
        bool hasJumped = Vector3.Distance(Transform.Position, _lastPosition) > LongestMove;
        _lastPosition = Transform.Position;
        foreach (var trail in _trails)
        {
            trail.Seconds = MathF.Max(seconds, 0);
            if (hasJumped)
                trail.Clear();
        }
    }
}
