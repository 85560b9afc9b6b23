/// <summary>Raises events when the element is pressed and released. Like a button, it ignores the other buttons of the mouse.</summary>
public class UI_PressEvents : BehaviourBase, IPointerDown, IPointerUp
{
    public WiredEvent onPressed = new();
    public WiredEvent onReleased = new();

    public void OnPointerDown(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            onPressed.Invoke();
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            onReleased.Invoke();
    }
}
