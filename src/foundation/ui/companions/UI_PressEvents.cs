/// <summary>Raises events when the element is pressed and released.</summary>
public class UI_PressEvents : BehaviourBase, IPointerDown, IPointerUp
{
    public WiredEvent onPressed = new();
    public WiredEvent onReleased = new();

    public void OnPointerDown(PointerEvent pointer) => onPressed.Invoke();

    public void OnPointerUp(PointerEvent pointer) => onReleased.Invoke();
}
