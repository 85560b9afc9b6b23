namespace Tamsel.Engine;

/// <summary>A control that runs an action when it is clicked.</summary>
public class Button : Widget, IPointerClick, ISubmit
{
    public WiredEvent onClick = new();

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            Click();
    }

    public virtual void OnSubmit() => Click();

    /// <summary>Runs the same action as a click of the user. Does nothing while the button is disabled.</summary>
    [Callable]
    public void Click()
    {
        if (IsOn && CanBeUsed)
            onClick.Invoke();
    }
}
