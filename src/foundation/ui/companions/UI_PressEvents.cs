/// <summary>Tells content when an element is pressed and when it is let go.</summary>
public class UI_PressEvents : BehaviourBase, IPointerDown, IPointerUp
{
    public WiredEvent onPressed = new();
    public WiredEvent onReleased = new();

    public void OnPointerDown(PointerEvent pointer) => onPressed.Invoke();

    public void OnPointerUp(PointerEvent pointer) => onReleased.Invoke();
}
