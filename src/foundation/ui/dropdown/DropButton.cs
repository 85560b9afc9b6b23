/// <summary>A thing in the world that answers as soon as the pointer is pressed on it.</summary>
public class DropButton : BehaviourBase, IPointerDown
{
    public WiredEvent onDropEvent = new();

    public void OnPointerDown(PointerEvent pointer) => onDropEvent.Invoke();
}
