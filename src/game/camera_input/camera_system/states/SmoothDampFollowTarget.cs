/*
 * Moves its own object towards a point fixed in the target's space, and starts at that point. Only
 * the position goes through SmoothDamp; the rotation is copied at once. If the target disappears,
 * the object stays where it is.
 */
namespace Ardmoth;

/// <summary>Follows another object smoothly.</summary>
public class SmoothDampFollowTarget : BehaviourBase
{
    [Authored] private Transform _followTarget;

    /// <summary>Relative to the target.</summary>
    [Authored] private Vector3 _targetOffset;
    [Authored] private float _smoothTime = 0.25f;
    /// <summary>
    /// Chooses which of the two update callbacks moves the object. The other does nothing, so the
    /// velocity advances with one clock only.
    /// </summary>
    [Authored] private bool _useFixedUpdate;

    /// <summary>
    /// SmoothDamp reads and writes this for each axis, so it must survive between updates.
    /// </summary>
    private Vector3 _velocity;

    private Vector3 Goal => _followTarget.Pose.Apply(_targetOffset);

    protected override void OnCreate() => Transform.Position = Goal;

    protected override void OnUpdate()
    {
        if (!_useFixedUpdate)
            Follow(Clock.DeltaTime);
    }

    protected override void OnFixedUpdate()
    {
        if (_useFixedUpdate)
            Follow(Clock.FixedDeltaTime);
    }

    private void Follow(float deltaTime)
    {
        if (!_followTarget.Exists())
            return;
        var (from, goal) = (Transform.Position, Goal);
        float time = _smoothTime * deltaTime;
        Transform.Position = new Vector3(
            Maths.SmoothDamp(from.X, goal.X, ref _velocity.X, time, deltaTime),
            Maths.SmoothDamp(from.Y, goal.Y, ref _velocity.Y, time, deltaTime),
            Maths.SmoothDamp(from.Z, goal.Z, ref _velocity.Z, time, deltaTime));
        Transform.Rotation = _followTarget.Rotation;
    }
}
