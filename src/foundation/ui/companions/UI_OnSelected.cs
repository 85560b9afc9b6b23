/// <summary>Raises events when the element is selected or deselected.</summary>
[NotYetUsed("For content that reacts to a selection. The theme already shows what is selected.")]
public class UI_OnSelected : BehaviourBase, ISelect, IDeselect
{
    public WiredEvent onSelectedEvent = new();
    public WiredEvent onDeselectedEvent = new();

    public void OnSelect() => onSelectedEvent.Invoke();

    public void OnDeselect() => onDeselectedEvent.Invoke();
}
