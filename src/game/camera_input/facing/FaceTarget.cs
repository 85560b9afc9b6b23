/// <summary>Turns the head of a character in a cutscene, which talks to two others. Events of the scene choose the target.</summary>
public class FaceTarget : ManagedBehaviour
{
    [Authored] private float _rotationSpeed = 2;
    [Authored] private Transform _headNode;
    public Transform? initialTarget;
    public Transform? dovudiTarget, dazuzodTarget;
    public Transform? wideCameraTarget, dovudiCameraTarget, dazuzodCameraTarget;

    private Transform? _target;
    /// <summary>
    /// The turn runs from the first rotation to the second one, both in world space.
    /// </summary>
    private Quaternion _initialHeadRotation = Quaternion.Identity, _desiredHeadRotation = Quaternion.Identity;

    /// <summary>The progress of the turn, from 0 to 1.</summary>
    [Runtime] public float time;

    protected override void MStart()
    {
        base.MStart();
        if (initialTarget.Exists())
            _target = initialTarget;
        // Both begin as the head's own rotation, so that the head keeps still if there is no
        // target.
        _initialHeadRotation = _desiredHeadRotation = _headNode.Rotation;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        // The goal is computed anew each frame, so the head follows a target that moves, also
        // during the turn.
        if (_target.Exists() && _headNode.Exists())
            _desiredHeadRotation = Rotations.Look(_target.Position - _headNode.Position);
    }

    protected override void OnLateUpdate()
    {
        // Before MStart has run, both rotations are still the identity and would twist the head.
        if (!managedStarted || !_headNode.Exists())
            return;
        if (time >= 1)
        {
            // After the turn, the head follows the goal directly. Saving it as the start as well
            // lets the next turn begin where the head is now.
            _headNode.Rotation = _initialHeadRotation = _desiredHeadRotation;
            return;
        }
        // SmoothStep starts and ends the turn gently: at a time of 0.25 the head has done about
        // 0.16 of the way, at 0.5 half of it.
        _headNode.Rotation = Rotations.Slerp(_initialHeadRotation, _desiredHeadRotation, Maths.SmoothStep(0, 1, time));
        // The speed is in turns per second, so the default of 2 makes a turn last half a second.
        time += Clock.DeltaTime * _rotationSpeed;
    }

    [Callable]
    public void SetNewTarget(string newTarget)
    {
        time = 0;
        // An unknown name and a known one whose target isn't assigned both end in the error below,
        // and the old target stays.
        Transform? found = newTarget switch
        {
            "Dovudi" => dovudiTarget,
            "Dazuzod" => dazuzodTarget,
            "Wide Camera" => wideCameraTarget,
            "Dovudi Camera" => dovudiCameraTarget,
            "Dazuzod Camera" => dazuzodCameraTarget,
            _ => null,
        };
        if (found.Exists())
            _target = found;
        else
            Dbg.LogError("Incorrect target for FaceTarget script", this);
    }

    [Callable] public void LookAtDovudi() => LookAt(dovudiTarget);
    [Callable] public void LookAtDazuzod() => LookAt(dazuzodTarget);
    [Callable] public void LookAtWideCamera() => LookAt(wideCameraTarget);
    [Callable] public void LookAtDovudiCamera() => LookAt(dovudiCameraTarget);
    [Callable] public void LookAtDazuzodCamera() => LookAt(dazuzodCameraTarget);

    /// <summary>
    /// Unlike SetNewTarget, this accepts a missing target without an error. MUpdate then leaves the
    /// goal alone, and the head keeps its last direction.
    /// </summary>
    private void LookAt(Transform? target) => (_target, time) = (target, 0);
}
