/// <summary>Base of the gestures on the free part of the screen.</summary>
public abstract class TouchGesture : TouchControl
{
    [Authored] protected UI_PinchPanel _pinchPanel;
    [Authored] protected float _sensitivity = 1;
}

/// <summary>Zooms the camera when two fingers move apart or together.</summary>
public class PinchToCameraZoom : TouchGesture
{
    protected override void Feed(CustomController controller)
    {
        if (!_pinchPanel.Exists())
            return;
        _pinchPanel.GetPinchValues(out float spread, out _);
        controller.SetAxis(InputMapConsts.CustomController.VirtualControls.Zoom, _sensitivity * spread);
    }
}

/// <summary>Moves the camera when two fingers move in the same direction.</summary>
public class TwoFingerCameraPan : TouchGesture
{
    protected override void Feed(CustomController controller)
    {
        if (!_pinchPanel.Exists())
            return;
        bool drags = _pinchPanel.GetTwoFingerDragValues(out var by, out _);
        controller.SetButton(InputMapConsts.CustomController.VirtualControls.Pan_Button, drags);
        controller.SetAxis(InputMapConsts.CustomController.VirtualControls.Pan_Horizontal, _sensitivity * by.X);
        controller.SetAxis(InputMapConsts.CustomController.VirtualControls.Pan_Vertical, _sensitivity * by.Y);
    }
}

/// <summary>Turns the camera when one finger drags.</summary>
public class DragToCameraTurn : TouchGesture, IPointerDown, IPointerUp
{
    /// <summary>A finger that moves this many points in a second turns the camera as fast as a fully tilted stick.</summary>
    private const float FullTilt = 600;

    private PointerEvent? _finger;

    public void OnPointerDown(PointerEvent pointer) => _finger ??= pointer;

    public void OnPointerUp(PointerEvent pointer)
    {
        if (ReferenceEquals(_finger, pointer))
            _finger = null;
    }

    protected override void OnDisable() => _finger = null;

    protected override void Feed(CustomController controller)
    {
        if (_finger is null || _pinchPanel.OrNull() is not { IsMultitouching: false })
            return;
        var turn = _finger.Delta * (_sensitivity / (FullTilt * MathF.Max(Clock.DeltaTime, 0.001f)));
        controller.SetAxis(InputMapConsts.CustomController.VirtualControls.Rotate_Horizontal, turn.X);
        controller.SetAxis(InputMapConsts.CustomController.VirtualControls.Rotate_Vertical, turn.Y);
    }
}
