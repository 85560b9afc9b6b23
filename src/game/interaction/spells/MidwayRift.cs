/// <summary>
/// A tear in the air. It drifts around the place where it has opened until a player has closed it. Each time it opens, it moves in another
/// way.
/// </summary>
public class MidwayRift : Interactable
{
    /// <summary>
    /// MAX is the upper bound of the draw in MOnEnable and has to stay last, with new movements
    /// before it. NONE is among the values drawn, so a tear can also stand still.
    /// </summary>
    public enum EMovement { NONE = 0, LEFRIGHT = 1, UPDOWN = 2, FORWARDBACK = 3, CIRCLE = 4, MAX = 5 }

    /// <summary>
    /// The direction of the current stretch. Straight movements swap between two of these, such as
    /// LEFT and RIGHT, while CIRCLE stays as it is.
    /// </summary>
    public enum EMoveDirection { NONE = 0, LEFT = 1, RIGHT = 2, UP = 3, DOWN = 4, FORWARD = 5, BACK = 6, CIRCLE = 7 }

    /// <summary>
    /// CircleSpeed is in degrees per second, so a round takes 360 / 25 = 14.4 seconds.
    /// StraightSpeed scales a step of one unit, which makes about 5 units per second.
    /// </summary>
    private const float CircleSpeed = 25, StraightSpeed = 5;

    /// <summary>The width of the area in which the tear moves.</summary>
    [Authored] private float _moveRange = 10;

    /// <summary>Whether the tear turns in the direction in which it moves.</summary>
    [Authored] private bool _rotateToFacing;
    [Authored] private float _rotationSpeed = 5;
    [Authored] private TamselAudioInfo? _audioHit;
    [Authored] private TamselAudioInfo? _audioDestroyed;

    /// <summary>
    /// A parent that stays where the tear first opened. The tear moves in its space, and for a
    /// circle the root itself turns.
    /// </summary>
    private SceneObject? _root;
    private Quaternion _initialRotationRift = Quaternion.Identity;
    private EMovement _movement = EMovement.NONE;
    private EMoveDirection _moveDirection = EMoveDirection.NONE;

    private float moveSpeed => _movement == EMovement.CIRCLE ? CircleSpeed : StraightSpeed;

    protected override void MOnEnable()
    {
        base.MOnEnable();
        // The root is made once. Later openings reuse it, so the tear starts again from the same
        // place and not from where it drifted to.
        if (!_root.Exists())
        {
            _initialRotationRift = Transform.Rotation;
            _root = new SceneObject("MidwayRiftRoot", SceneObject.Parent);
            _root.Transform.Position = Transform.Position;
            SceneObject.SetParent(_root);
        }
        // Circling has turned the root and facing has turned the tear, so both go back before a
        // new movement is drawn.
        Transform.LocalRotation = Quaternion.Identity;
        _root.Transform.Rotation = _initialRotationRift;
        _movement = (EMovement)Rng.Range(0, (int)EMovement.MAX);
        _moveDirection = _movement switch
        {
            EMovement.LEFRIGHT => EMoveDirection.LEFT,
            EMovement.UPDOWN => EMoveDirection.UP,
            EMovement.FORWARDBACK => EMoveDirection.FORWARD,
            EMovement.CIRCLE => EMoveDirection.CIRCLE,
            _ => EMoveDirection.NONE,
        };
        // For a circle, the tear sits half the range away from the root. A range of 10 gives a
        // radius of 5. Straight movements start in the middle.
        Transform.LocalPosition = _movement == EMovement.CIRCLE ? new Vector3(0, 0, _moveRange / 2) : Vector3.Zero;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (_moveDirection == EMoveDirection.NONE || !_root.Exists())
            return;
        var before = Transform.LocalPosition;
        // With the new turn on the left, the root turns around the vertical axis of the world,
        // even if the tear was placed at a slant.
        if (_moveDirection == EMoveDirection.CIRCLE)
            _root.Transform.Rotation = Rotations.FromAngles(0, moveSpeed * Clock.DeltaTime, 0) * _root.Transform.Rotation;
        else
        {
            float most = _moveRange / 2;
            var target = Vector3.Clamp(before + Step(before, most), new Vector3(-most), new Vector3(most));
            // The target is at most one unit away, so at 60 frames per second the tear moves 5 /
            // 60, or about 0.08 units, in a frame.
            Transform.LocalPosition = Vector3.Lerp(before, target, Maths.Clamp01(moveSpeed * Clock.DeltaTime));
        }
        if (_rotateToFacing)
        {
            var way = Transform.LocalPosition - before;
            // On a circle just the root turns and the local position stays the same. The way is
            // then zero, and the tear settles to the rotation of its root.
            var facing = way == Vector3.Zero ? Quaternion.Identity : Rotations.Look(way);
            Transform.LocalRotation = Quaternion.Slerp(Transform.LocalRotation, facing, Maths.Clamp01(_rotationSpeed * Clock.DeltaTime));
        }
    }

    /// <summary>Returns the tear's next position. At the border of its area, the tear turns back.</summary>
    private Vector3 Step(Vector3 place, float most)
    {
        // The result is a step of one unit to add to the place. The second value is how far the
        // tear already is towards the side it is heading for, negative on the other side.
        var (step, at, back) = _moveDirection switch
        {
            EMoveDirection.LEFT => (-Vector3.UnitX, -place.X, EMoveDirection.RIGHT),
            EMoveDirection.RIGHT => (Vector3.UnitX, place.X, EMoveDirection.LEFT),
            EMoveDirection.UP => (Vector3.UnitY, place.Y, EMoveDirection.DOWN),
            EMoveDirection.DOWN => (-Vector3.UnitY, -place.Y, EMoveDirection.UP),
            EMoveDirection.FORWARD => (Vector3.UnitZ, place.Z, EMoveDirection.BACK),
            _ => (-Vector3.UnitZ, -place.Z, EMoveDirection.FORWARD),
        };
        // The turn comes one unit before the border and counts from the next frame. With a range
        // of 10, most is 5, so the tear turns once it has passed 4.
        if (at + 1 > most)
            _moveDirection = back;
        return step;
    }

    public override void RequestInteraction(EInteractableMessage inInteractableMessage)
    {
        base.RequestInteraction(inInteractableMessage);
        if (inInteractableMessage != EInteractableMessage.Finish)
            return;
        _audioHit?.Play(SceneObject);
        _audioDestroyed?.Play(SceneObject);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        // The tear is a child of the root, so the root would stay behind as an empty object.
        _root.OrNull()?.Destroy();
    }
}
