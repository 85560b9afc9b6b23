/// <summary>
/// Points at a part of the creature's body. It sits on the edge of a rectangle around the creature, where the line from the middle in its
/// direction crosses the edge.
/// </summary>
public class UI_CharmSlotCallout : BehaviourBase
{
    private enum Side { Left = 0, Top = 1, Right = 2, Bottom = 3 }

    /// <summary>The distance of the callout's middle from the edges, for both sides together.</summary>
    private const float Inset = 70;

    /// <summary>How much higher the rectangle is than the part of its left and right edges that callouts use.</summary>
    private const float CornerInset = 120;

    [Authored] private Rect _boundingRect;
    [Authored] private UI_CalloutTail _calloutTail;
    [Authored] private KxImage _charmSlotA;
    [Authored] private KxImage _charmSlotB;

    /// <summary>How fast the direction changes, in lengths of the direction per second.</summary>
    [Authored] private float _moveSpeed = 10;

    private Transform? _target;
    private Camera? _uiCamera;
    private Vector2 _targetDirection, _smoothedDirection;

    public Transform? Target => _target.OrNull();

    /// <param name="target">The place on the creature's body.</param>
    /// <param name="targetCamera">The camera that shows the creature.</param>
    public void SetTarget(Transform target, Camera targetCamera)
    {
        _target = target;
        _uiCamera = _charmSlotA.Canvas.OrNull()?.Outermost.Camera;
        _calloutTail.SetTarget(target, targetCamera, _uiCamera);
        _smoothedDirection = CoreSharedUtils.WorldToElementPosition(_boundingRect, targetCamera, target.Position, _uiCamera).Normalized();
        Place();
    }

    public void SetTargetDirection(Vector2 direction) => _targetDirection = direction;

    protected override void OnUpdate()
    {
        if (!_target.Exists())
            return;
        _smoothedDirection = Maths.MoveTowards(_smoothedDirection, _targetDirection, Clock.DeltaTime * _moveSpeed);
        Place();
    }

    private void Place()
    {
        // Without a direction, the callout stays where it was.
        if (_smoothedDirection == Vector2.Zero)
            return;
        var (place, side) = FindPlace(_smoothedDirection, _boundingRect.Size);
        Transform.LocalPosition = new Vector3(place, 0);
        bool isUpright = side is Side.Top or Side.Bottom;
        var scale = new Vector3(1, side is Side.Left or Side.Bottom ? -1 : 1, 1);
        Transform.LocalAngles = new Vector3(0, 0, isUpright ? 0 : -90);
        Transform.LocalScale = _charmSlotA.Transform.LocalScale = _charmSlotB.Transform.LocalScale = scale;
        _charmSlotA.Transform.Rotation = _charmSlotB.Transform.Rotation = Quaternion.Identity;
    }

    /// <summary>Finds the nearest edge in a direction. Both edges across a direction are equally far, so the direction itself decides.</summary>
    private static (Vector2 Place, Side Side) FindPlace(Vector2 direction, Vector2 size)
    {
        var (best, side) = (new Vector2(float.PositiveInfinity), Side.Left);
        var half = (size - new Vector2(Inset)) / 2;
        float highest = (size.Y - CornerInset) / 2;
        if (direction.X != 0)
            Try(new Vector2(-half.X, Math.Clamp(-half.X * direction.Y / direction.X, -highest, highest)), Side.Left);
        if (direction.Y != 0)
            Try(new Vector2(half.Y * direction.X / direction.Y, half.Y), Side.Top);
        if (direction.X != 0)
            Try(new Vector2(half.X, Math.Clamp(half.X * direction.Y / direction.X, -highest, highest)), Side.Right);
        if (direction.Y != 0)
            Try(new Vector2(-half.Y * direction.X / direction.Y, -half.Y), Side.Bottom);
        return (best, side);

        void Try(Vector2 edge, Side at)
        {
            if ((edge - direction).LengthSquared() < best.LengthSquared())
                (best, side) = (edge - direction, at);
        }
    }
}
