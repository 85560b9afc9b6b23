/// <summary>Turns something in the world by dragging over its picture; let go of in motion, it runs out.</summary>
public class UI_SpinWithMouse : BehaviourBase, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
{
    private const int FramesOfRest = 3;

    public PointerButton inputButton = PointerButton.Primary;
    public Transform? target;

    /// <summary>Degrees for a drag over the whole width or height of the screen.</summary>
    public float rotationSpeed = 360;

    /// <summary>The share of its speed that it loses in a frame.</summary>
    public float decelerationRate = 0.135f;

    /// <summary>Drags up and down tilt.</summary>
    [Authored] private bool _useX;

    /// <summary>Drags to the sides turn.</summary>
    [Authored] private bool _useY = true;

    /// <summary>Whoever begins on something of these layers means that, not a turn.</summary>
    [Authored] private LayerMask _deferCheckRaycastLayerMask;

    /// <summary>Degrees a frame.</summary>
    private Vector2 _velocity;
    private bool _isDragging;
    private int _lastDraggedFrame;

    public void OnInitializePotentialDrag(PointerEvent pointer)
    {
        if (Concerns(pointer) && !IsOverOther(pointer))
            _velocity = Vector2.Zero;
    }

    public void OnBeginDrag(PointerEvent pointer) => _isDragging = Concerns(pointer) && !IsOverOther(pointer);

    public void OnDrag(PointerEvent pointer)
    {
        if (!Concerns(pointer) || !_isDragging)
            return;
        _lastDraggedFrame = Clock.FrameCount;
        _velocity = new Vector2(
            _useX ? -rotationSpeed * pointer.Delta.Y / Screen.Height : 0,
            _useY ? -rotationSpeed * pointer.Delta.X / Screen.Width : 0);
        Turn();
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (!Concerns(pointer) || !_isDragging)
            return;
        _isDragging = false;
        if (Clock.FrameCount - _lastDraggedFrame >= FramesOfRest)
            _velocity = Vector2.Zero;
    }

    private bool Concerns(PointerEvent pointer) => pointer.Button == inputButton && target.Exists();

    private bool IsOverOther(PointerEvent pointer) => _deferCheckRaycastLayerMask != LayerMask.None && Camera.Main.OrNull() is { } camera
        && Physics.Cast(camera.ScreenToRay(pointer.Position), out _, mask: _deferCheckRaycastLayerMask);

    protected override void OnUpdate()
    {
        if (_isDragging)
            return;
        Turn();
        _velocity *= 1 - decelerationRate;
    }

    private void Turn()
    {
        if (_velocity.LengthSquared() < 1e-10f || !target.Exists())
            return;
        target.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(_velocity.X)) * target.Rotation
            * Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(_velocity.Y));
    }

    /// <summary>To these angles, as far as it turns about their axes.</summary>
    public void SetRotation(Vector2 inRotation, float inDuration)
    {
        _velocity = Vector2.Zero;
        if (!target.Exists())
            return;
        var angles = target.LocalAngles;
        angles = new Vector3(_useX ? inRotation.X : angles.X, _useY ? inRotation.Y : angles.Y, angles.Z);
        if (inDuration > 0)
            target.TweenLocalRotation(angles, inDuration);
        else
            target.LocalAngles = angles;
    }
}
