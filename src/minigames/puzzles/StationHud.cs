/// <summary>What players read while they play something in the middle of a level. The close button and the back button end it.</summary>
public class StationHud : BehaviourBase
{
    public WiredEvent onClose = new();

    protected override void OnEnable() => BackButtonHandler.Push(Close);
    protected override void OnDisable() => BackButtonHandler.Pop(Close);

    [Callable]
    public void Close() => onClose.Invoke();
}
