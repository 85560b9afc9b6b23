/// <summary>
/// A creature or statue that turns to the player: with its head as long as the neck allows, with its whole body when the
/// player has left what it faces.
/// </summary>
public class FaceLocalPlayer : ManagedBehaviour
{
    public bool UseHeadOnly;

    /// <summary>However far away the target is.</summary>
    [Authored] private bool _ignoreRange;
    [Authored] private float _bodyFacePlayerRange = 10, _bodyRotationSpeed = 2;
    [Authored] private bool _allowBodyPitch;

    // Degrees, half of them to each side.
    [Authored] private float _bodyPitchDegreeLimit = 30, _facingAngleLimit = 90;

    /// <summary>Looks into the player's camera instead of at their creature.</summary>
    [Authored] private bool _facePlayerCamera;
    [Authored] private string _neckNodeName = "Neck";
    [Authored] private float _neckRotationSpeed = 2;
    [Authored] private bool _allowNeckPitch;
    [Authored] private float _neckPitchDegreeLimit = 30, _neckFacingAngleLimit = 100;

    private Transform? _headNode, _target;

    public Transform? Target
    {
        get => _target.OrNull();
        set
        {
            _target = value;
            _ignoreRange = value.Exists() && !ReferenceEquals(value, Avatar_Local.instance.OrNull()?.Transform);
        }
    }

    protected override void MStart()
    {
        base.MStart();
        _headNode = SceneObject.FindBelow(_neckNodeName)?.Transform;
        if (!_target.Exists())
            StartRoutine(FindPlayer());
    }

    private IEnumerator FindPlayer()
    {
        while (!_target.Exists())
        {
            _target = _facePlayerCamera ? PlayerCamera.instance.OrNull()?.CachedCamera.OrNull()?.Transform : Avatar_Local.instance.OrNull()?.Transform;
            yield return null;
        }
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (!_target.Exists())
            return;
        var way = _target.Position - transform.Position;
        if (!_ignoreRange && way.Length() > _bodyFacePlayerRange)
            return;
        var body = _allowBodyPitch ? way : way with { Y = 0 };
        var neck = _allowNeckPitch ? way : way with { Y = 0 };
        if (!UseHeadOnly && Maths.Angle(transform.Forward, body) > _facingAngleLimit / 2)
            Turn(transform, body, _bodyRotationSpeed, _allowBodyPitch ? _bodyPitchDegreeLimit : null);
        if (_headNode.Exists() && Maths.Angle(transform.Forward, neck) < _neckFacingAngleLimit / 2)
            Turn(_headNode, neck, _neckRotationSpeed, _allowNeckPitch ? _neckPitchDegreeLimit : null);
    }

    private static void Turn(Transform what, Vector3 towards, float speed, float? pitchLimit)
    {
        var rotation = Rotations.Slerp(what.Rotation, Rotations.Look(towards), Clock.DeltaTime * speed);
        if (pitchLimit is { } limit)
        {
            // 350 degrees are 10 upwards.
            var angles = Rotations.ToAngles(rotation);
            rotation = Rotations.FromAngles(Math.Clamp(Maths.DeltaAngle(0, angles.X), -limit / 2, limit / 2), angles.Y, angles.Z);
        }
        what.Rotation = rotation;
    }
}
