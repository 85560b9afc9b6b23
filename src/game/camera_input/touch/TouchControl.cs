/// <summary>Base of the controls for touch screens. They steer the game through axes and buttons, like a gamepad.</summary>
public abstract class TouchControl : BehaviourBase
{
    [Authored] private int _playerId;

    private CustomController? _controller;
    private bool _initialized;

    protected override void OnCreate() => Initialize();

    protected override void OnUpdate() => Initialize();

    /// <summary>Connects the control as soon as the input system is ready.</summary>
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
        if (IsOn)
            Feed(_controller!);
    }

    protected abstract void Feed(CustomController controller);
}

/// <summary>A button that counts as pressed as long as a finger is on it.</summary>
public class TouchButton : TouchControl, IPointerDown, IPointerUp
{
    /// <summary>The numbers of the controller's buttons that it presses.</summary>
    public List<int> elements = [];

    private PointerEvent? _finger;

    /// <summary>On slow devices, a tap begins and ends within one frame. It counts in the next one.</summary>
    private bool _isTapped;

    public void OnPointerDown(PointerEvent pointer)
    {
        _finger ??= pointer;
        _isTapped = true;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (ReferenceEquals(_finger, pointer))
            _finger = null;
    }

    protected override void OnDisable() => (_finger, _isTapped) = (null, false);

    protected override void Feed(CustomController controller)
    {
        foreach (int element in elements)
            controller.SetButton(element, _finger is not null || _isTapped);
        _isTapped = false;
    }
}

/// <summary>A stick for walking. Its middle is where the finger comes down.</summary>
public class TouchStick : TouchControl, IPointerDown, IPointerUp, IPointerEnter
{
    /// <summary>The part that follows the finger.</summary>
    public Rect knob;

    /// <summary>How far the finger must be from the middle of the stick to tilt it fully, in points of the interface.</summary>
    public float reach = 70;

    private PointerEvent? _finger;

    public void OnPointerDown(PointerEvent pointer) => _finger ??= pointer;

    /// <summary>Takes over a finger that has come down while a closing window still lay over the stick, but none that drags a list.</summary>
    public void OnPointerEnter(PointerEvent pointer)
    {
        if (_finger is not null || Pointers.Find(pointer.Id) is null
            || (pointer.Pressed.OrNull() ?? pointer.Dragged.OrNull()) is { Active: true } other && !AlphaGroup.Hides(other))
            return;
        _finger = pointer;
        // Otherwise the stick wouldn't be told when the finger is lifted.
        pointer.Pressed = SceneObject;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (ReferenceEquals(_finger, pointer))
            LetGo();
    }

    protected override void OnDisable() => LetGo();

    private void LetGo()
    {
        _finger = null;
        knob.AnchoredPosition = Vector2.Zero;
    }

    protected override void Feed(CustomController controller)
    {
        if (_finger is null)
            return;
        var tilt = (_finger.Position - _finger.PressPosition) / (reach * MathF.Max(Transform.WorldScale.X, 0.01f));
        if (tilt.Length() > 1)
            tilt = tilt.Normalized();
        knob.AnchoredPosition = tilt * reach;
        controller.SetAxis(InputMapConsts.CustomController.VirtualControls.Movement_Horizontal, tilt.X);
        controller.SetAxis(InputMapConsts.CustomController.VirtualControls.Movement_Vertical, tilt.Y);
    }
}
