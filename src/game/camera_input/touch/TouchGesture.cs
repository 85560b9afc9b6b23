/// <summary>Hands a gesture of two fingers to the game as movements of the touch controller.</summary>
public abstract class TouchGesture : BehaviourBase
{
    [Authored] protected UI_PinchPanel _pinchPanel;
    [Authored] private int _playerId;
    [Authored] protected float _sensitivity = 1;

    private CustomController? _controller;
    private bool _initialized;

    protected override void OnCreate() => Initialize();

    protected override void OnUpdate() => Initialize();

    /// <summary>As soon as there are controls.</summary>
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

/// <summary>Two fingers that spread bring the camera nearer.</summary>
public class PinchToCameraZoom : TouchGesture
{
    protected override void Feed(CustomController controller)
    {
        _pinchPanel.GetPinchValues(out float spread, out _);
        controller.SetAxis(InputMapConsts.CustomController.VirtualControls.Zoom, _sensitivity * spread);
    }
}

/// <summary>Two fingers that move together move the camera along.</summary>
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
