/// <summary>Turns an object while the player drags over its picture. Released in motion, the object keeps turning for a moment.</summary>
public class UI_SpinWithMouse : BehaviourBase, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>If the pointer has rested for this number of seconds, the object stops when it is released.</summary>
    private const double Rest = 0.05;

    /// <summary>The velocity and its loss are given for frames of this length.</summary>
    private const float FrameSeconds = 1 / 60f;

    public PointerButton inputButton = PointerButton.Primary;
    public Transform? target;

    /// <summary>The angle in degrees for a drag over the whole width or height of the screen.</summary>
    public float rotationSpeed = 360;

    /// <summary>The share of its speed that a released object loses in each frame.</summary>
    public float decelerationRate = 0.135f;

    /// <summary>Whether drags up and down tilt the object.</summary>
    [Authored] private bool _useX;

    /// <summary>Whether drags to the sides turn the object.</summary>
    [Authored] private bool _useY = true;

    /// <summary>Drags that start on an object of these layers don't turn anything: they are meant for that object.</summary>
    [Authored] private LayerMask _deferCheckRaycastLayerMask;

    /// <summary>The speed of the turn, in degrees per frame of <see cref="FrameSeconds"/>.</summary>
    private Vector2 _velocity;
    private bool _isDragging;
    private double _lastDragged;

    private static float PassedFrames => Clock.DeltaTime / FrameSeconds;

    public void OnInitializePotentialDrag(PointerEvent pointer)
    {
        if (IsForTarget(pointer) && !IsOverDeferred(pointer))
            _velocity = Vector2.Zero;
    }

    public void OnBeginDrag(PointerEvent pointer) =>
        (_isDragging, _lastDragged) = (IsForTarget(pointer) && !IsOverDeferred(pointer), Clock.UnscaledTime);

    public void OnDrag(PointerEvent pointer)
    {
        if (!IsForTarget(pointer) || !_isDragging)
            return;
        // Fast screens have frames in which the mouse reports nothing.
        double seconds = Math.Clamp(Clock.UnscaledTime - _lastDragged, Clock.UnscaledDeltaTime, Math.Max(Rest, Clock.UnscaledDeltaTime));
        _lastDragged = Clock.UnscaledTime;
        var turned = new Vector2(
            _useX ? -rotationSpeed * pointer.Delta.Y / Screen.Height : 0,
            _useY ? -rotationSpeed * pointer.Delta.X / Screen.Width : 0);
        _velocity = turned * FrameSeconds / MathF.Max((float)seconds, 1e-3f);
        Turn(turned);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (!IsForTarget(pointer) || !_isDragging)
            return;
        _isDragging = false;
        if (Clock.UnscaledTime - _lastDragged > Math.Max(Rest, Clock.UnscaledDeltaTime))
            _velocity = Vector2.Zero;
    }

    private bool IsForTarget(PointerEvent pointer) => pointer.Button == inputButton && target.Exists();

    private bool IsOverDeferred(PointerEvent pointer) => _deferCheckRaycastLayerMask != LayerMask.None && Camera.Main.OrNull() is { } camera
        && Physics.Cast(camera.ScreenToRay(pointer.Position), out _, mask: _deferCheckRaycastLayerMask);

    protected override void OnUpdate()
    {
        if (_isDragging)
            return;
        Turn(_velocity * PassedFrames);
        _velocity *= MathF.Pow(1 - decelerationRate, PassedFrames);
    }

    private void Turn(Vector2 degrees)
    {
        if (degrees.LengthSquared() < 1e-10f || !target.Exists())
            return;
        target.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(degrees.X)) * target.Rotation
            * Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(degrees.Y));
    }

    /// <summary>Turns the object to these angles, as far as the player could turn it too.</summary>
    /// <param name="inRotation">The angles in degrees.</param>
    /// <param name="inDuration">The seconds that it takes; 0 for at once.</param>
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
