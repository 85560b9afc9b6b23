/// <summary>Tells whether an element is pressed, for code that asks in each frame.</summary>
[NotYetUsed("For code that asks in each frame. Widgets hear of a press through IPointerDown.")]
public class ButtonState : BehaviourBase, IPointerDown, IPointerUp
{
    private bool _isPressed, _isDown, _isUp;

    public bool isPressed => _isPressed;

    /// <summary>True once after each press.</summary>
    public bool isDown => TakeFlag(ref _isDown);

    /// <summary>True once after each release.</summary>
    public bool isUp => TakeFlag(ref _isUp);

    private static bool TakeFlag(ref bool flag)
    {
        bool wasSet = flag;
        flag = false;
        return wasSet;
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        _isPressed = _isDown = true;
        _isUp = false;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        _isPressed = _isDown = false;
        _isUp = true;
    }
}
