/// <summary>Raises events when the element is selected or deselected.</summary>
public class UI_OnSelected : BehaviourBase, ISelect, IDeselect
{
    public WiredEvent onSelectedEvent = new();
    public WiredEvent onDeselectedEvent = new();

    public void OnSelect() => onSelectedEvent.Invoke();

    public void OnDeselect() => onDeselectedEvent.Invoke();
}
