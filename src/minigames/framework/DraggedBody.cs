/// <summary>
/// Something in a small game that the player drags. It hangs on the pointer by the point where it was grabbed. So it lags, swings, and moves on
/// for a moment after the release.
/// </summary>
[Requires(typeof(TargetJoint))]
public class DraggedBody : BehaviourBase
{
    /// <summary>How hard the thing turns back upright, and how soon it stops swinging.</summary>
    private const float Righting = 400, Calming = 20;

    /// <summary>How fast the grabbed point goes to the pointer, in the field's units per second.</summary>
    public float maxSpeed = float.PositiveInfinity;

    private RigidBody _body = null!;
    private TargetJoint _joint = null!;

    /// <summary>The grabbed point, seen from this object, and where it is pulled to, in the field.</summary>
    private Vector2 _grabPoint, _target;
    private bool _wasHeld;

    public bool IsDragged { get; private set; }

    /// <summary>In the field's units per second.</summary>
    public Vector2 Speed => new Vector2(_body.Velocity.X, _body.Velocity.Y) / Field.WorldScale.X;

    /// <summary>In radians per second.</summary>
    public float Spin => _body.Spin.Z;

    /// <summary>How far the thing still is from where the player wants it.</summary>
    public Vector2 Rest => _target - _grabPoint - Place;

    private Vector2 Place => new(Transform.LocalPosition.X, Transform.LocalPosition.Y);
    private Transform Field => SceneObject.Parent!.Transform;

    protected override void OnCreate()
    {
        base.OnCreate();
        (_body, _joint) = (Get<RigidBody>()!, Get<TargetJoint>()!);
        _target = Place;
    }

    /// <summary>Follows the pointer while the player holds the thing. Games call it in each step.</summary>
    /// <param name="pointer">The pointer in the field.</param>
    /// <param name="isOnGrip">Whether the pointer is where the player can take hold of the thing.</param>
    /// <param name="min">How far the thing goes to the left and down.</param>
    /// <param name="max">How far it goes to the right and up.</param>
    public void Drag(Vector2 pointer, bool isOnGrip, Vector2 min, Vector2 max)
    {
        bool isHeld = Mouse.IsHeld(MouseButton.Left);
        if (isHeld && !_wasHeld && isOnGrip)
        {
            IsDragged = true;
            _joint.Anchor = Transform.ToLocal(Field.ToWorld(new Vector3(pointer, 0))) with { Z = 0 };
            _grabPoint = new Vector2(_joint.Anchor.X, _joint.Anchor.Y);
        }
        IsDragged &= isHeld;
        _wasHeld = isHeld;
        if (IsDragged)
            _target = Vector2.Clamp(pointer - _grabPoint, min, max) + _grabPoint;
    }

    protected override void OnFixedUpdate()
    {
        // The field moves and grows with the window.
        Vector3 target = Field.ToWorld(new Vector3(_target, 0)), way = target - Transform.ToWorld(_joint.Anchor);
        // The joint is the faster, the further it has to go.
        float excess = way.Length() / (maxSpeed * Field.WorldScale.X * _joint.Softness);
        _joint.Target = excess > 1 ? target - way * (1 - 1 / excess) : target;
        float angle = Maths.DeltaAngle(0, Transform.LocalAngles.Z) * Maths.ToRadians;
        if (angle != 0 || Spin != 0)
            _body.Spin = new Vector3(0, 0, Spin - (angle * Righting + Spin * Calming) * Clock.FixedDeltaTime);
    }
}
