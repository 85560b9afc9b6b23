/// <summary>
/// Turns a character towards the player. First only the head turns; if the player goes too far to the side, the whole body does.
/// </summary>
public class FaceLocalPlayer : ManagedBehaviour
{
    /// <summary>In a talk, characters this near turn until they look at the player, give or take some degrees.</summary>
    private const float TalkRange = 5, TalkAngle = 5, TalkSpeed = 5;

    /// <summary>In a talk, the head turns to a place this far on the way from the player to the camera, so that players see the face.</summary>
    private const float TalkToCamera = 0.2f;

    public bool UseHeadOnly;

    /// <summary>Turns towards the player at any distance.</summary>
    [Authored] private bool _ignoreRange;
    [Authored] private float _bodyFacePlayerRange = 10, _bodyRotationSpeed = 2;
    [Authored] private bool _allowBodyPitch;

    // How far the body and the head turn, in degrees. Half of the range is to each side.
    [Authored] private float _bodyPitchDegreeLimit = 30, _facingAngleLimit = 90;

    /// <summary>Looks at the player's camera instead of their creature.</summary>
    [Authored] private bool _facePlayerCamera;
    [Authored] private string _neckNodeName = "Neck";
    [Authored] private float _neckRotationSpeed = 2;
    [Authored] private bool _allowNeckPitch;
    [Authored] private float _neckPitchDegreeLimit = 30, _neckFacingAngleLimit = 100;

    private Transform? _headNode, _target;
    private bool _hasHead;

    /// <summary>How far the head is turned now, up and to the side, in degrees.</summary>
    private Vector2 _headTurn;

    /// <summary>The head's rotation as the animation has set it, and the same rotation after the turn towards the player.</summary>
    private Quaternion _animated, _turned;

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
        FindHead();
        if (!_target.Exists())
            StartRoutine(FindPlayer());
    }

    /// <summary>Bodies of different origin spell the name of the joint differently.</summary>
    private void FindHead()
    {
        _headNode = SceneObject.GetAllInChildren<Transform>(inactive: true)
            .Find(node => node.Name.Equals(_neckNodeName, StringComparison.OrdinalIgnoreCase));
        _hasHead = _headNode.Exists();
    }

    private IEnumerator FindPlayer()
    {
        while (!_target.Exists())
        {
            _target = _facePlayerCamera
                ? PlayerCamera.instance.OrNull()?.CachedCamera.OrNull()?.Transform
                : Avatar_Local.instance.OrNull()?.Transform;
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
        bool talks = Talks(way);
        if (!UseHeadOnly && Maths.Angle(transform.Forward, body) > (talks ? TalkAngle : _facingAngleLimit / 2))
            Turn(transform, body, talks ? TalkSpeed : _bodyRotationSpeed, _allowBodyPitch ? _bodyPitchDegreeLimit : null);
    }

    private static bool Talks(Vector3 way) => UI_Window_Dialog.IsInstantiatedAndOpen && way.Length() < TalkRange;

    /// <summary>Turns the head after the animation, which would turn it back.</summary>
    protected override void OnLateUpdate()
    {
        if (!managedStarted)
            return;
        if (_hasHead && !_headNode.Exists())
            FindHead();
        if (!_headNode.Exists())
            return;
        _headTurn = Vector2.Lerp(_headTurn, HeadGoal(), Math.Min(Clock.DeltaTime * _neckRotationSpeed, 1));
        // Without an animation in this frame, the head still has the last turn.
        if (_headNode.LocalRotation != _turned)
            _animated = _headNode.LocalRotation;
        _headNode.LocalRotation = _animated;
        var own = transform.Rotation;
        _headNode.Rotation = own * Rotations.FromAngles(_headTurn.X, _headTurn.Y, 0) * Quaternion.Conjugate(own) * _headNode.Rotation;
        _turned = _headNode.LocalRotation;
    }

    private Vector2 HeadGoal()
    {
        if (!_target.Exists())
            return default;
        var way = _target.Position - transform.Position;
        if (Talks(way) && PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is { } camera)
            way += (camera.Transform.Position - _target.Position) * TalkToCamera;
        var neck = _allowNeckPitch ? way : way with { Y = 0 };
        if (!_ignoreRange && way.Length() > _bodyFacePlayerRange || Maths.Angle(transform.Forward, neck) >= _neckFacingAngleLimit / 2)
            return default;
        var angles = Rotations.ToAngles(Quaternion.Conjugate(transform.Rotation) * Rotations.Look(neck));
        float pitch = Math.Clamp(Maths.DeltaAngle(0, angles.X), -_neckPitchDegreeLimit / 2, _neckPitchDegreeLimit / 2);
        return new Vector2(pitch, Maths.DeltaAngle(0, angles.Y));
    }

    private static void Turn(Transform what, Vector3 towards, float speed, float? pitchLimit)
    {
        var rotation = Rotations.Slerp(what.Rotation, Rotations.Look(towards), Clock.DeltaTime * speed);
        if (pitchLimit is { } limit)
        {
            // The limits are relative to 0 degrees, so 350 degrees must become -10.
            var angles = Rotations.ToAngles(rotation);
            rotation = Rotations.FromAngles(Math.Clamp(Maths.DeltaAngle(0, angles.X), -limit / 2, limit / 2), angles.Y, angles.Z);
        }
        what.Rotation = rotation;
    }
}
