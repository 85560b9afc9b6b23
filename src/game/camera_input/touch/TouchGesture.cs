/// <summary>Base of gestures with two fingers. They control the game through axes and buttons, like a gamepad.</summary>
public abstract class TouchGesture : BehaviourBase
{
    [Authored] protected UI_PinchPanel _pinchPanel;
    [Authored] private int _playerId;
    [Authored] protected float _sensitivity = 1;

    private CustomController? _controller;
    private bool _initialized;

    protected override void OnCreate() => Initialize();

    protected override void OnUpdate() => Initialize();

    /// <summary>Connects the gesture as soon as the input system is ready.</summary>
    private void Initialize()
    {
        if (_initialized || Core.IsResetting || !ActionInput.IsReady)
            return;
        _initialized = true;
        _controller = ActionInput.Player(_playerId).CustomController(InputMapConsts.CustomController.VirtualControls.SourceId);
        if (_controller is null)
            Dbg.LogError("A matching controller was not found with id \"0\"", this);
        else
            ActionInput.ReadingSources += Read;
    }

    protected override void OnDestroy() => ActionInput.ReadingSources -= Read;

    private void Read()
    {
        if (IsOn && _pinchPanel.Exists())
            Feed(_controller!);
    }

    protected abstract void Feed(CustomController controller);
}

/// <summary>Zooms the camera when two fingers move apart or together.</summary>
public class PinchToCameraZoom : TouchGesture
{
    protected override void Feed(CustomController controller)
    {
        _pinchPanel.GetPinchValues(out float spread, out _);
        controller.SetAxis(InputMapConsts.CustomController.VirtualControls.Zoom, _sensitivity * spread);
    }
}

/// <summary>Moves the camera when two fingers move in the same direction.</summary>
public class TwoFingerCameraPan : TouchGesture
{
    protected override void Feed(CustomController controller)
    {
        bool drags = _pinchPanel.GetTwoFingerDragValues(out var by, out _);
        controller.SetButton(InputMapConsts.CustomController.VirtualControls.Pan_Button, drags);
        controller.SetAxis(InputMapConsts.CustomController.VirtualControls.Pan_Horizontal, _sensitivity * by.X);
        controller.SetAxis(InputMapConsts.CustomController.VirtualControls.Pan_Vertical, _sensitivity * by.Y);
    }
}
