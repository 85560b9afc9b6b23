namespace Tamsel.Engine;

/// <summary>Does something when it is clicked.</summary>
public class Button : Widget, IPointerClick, ISubmit
{
    public WiredEvent onClick = new();

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            Click();
    }

    public virtual void OnSubmit() => Click();

    /// <summary>As if a person had clicked it; nothing while it cannot be used.</summary>
    [Callable]
    public void Click()
    {
        if (IsOn && CanBeUsed)
            onClick.Invoke();
    }
}
