/// <summary>
/// Raises an event as soon as the pointer is pressed on an object in the world, without waiting for the release.
/// </summary>
public class DropButton : BehaviourBase, IPointerDown
{
    public WiredEvent onDropEvent = new();

    public void OnPointerDown(PointerEvent pointer) => onDropEvent.Invoke();
}
