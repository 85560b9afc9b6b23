/// <summary>Whether an element is pressed, for code that asks each frame. Each press and each release is told once.</summary>
public class ButtonState : BehaviourBase, IPointerDown, IPointerUp
{
    private bool _isPressed, _isDown, _isUp;

    public bool isPressed => _isPressed;
    public bool isDown => Take(ref _isDown);
    public bool isUp => Take(ref _isUp);

    private static bool Take(ref bool edge)
    {
        bool was = edge;
        edge = false;
        return was;
    }

    public void OnPointerDown(PointerEvent pointer) => (_isPressed, _isDown, _isUp) = (true, true, false);

    public void OnPointerUp(PointerEvent pointer) => (_isPressed, _isDown, _isUp) = (false, false, true);
}
