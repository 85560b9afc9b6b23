using Tamsel.Engine;

/// <summary>Keeps a control in one state, so that a gallery can show all states next to each other.</summary>
public sealed class ShownState : Behaviour
{
    [Authored] private WidgetState _state;

    protected override void OnEnable()
    {
        if (GetInChildren<Widget>() is not { } widget)
            return;
        var pointer = new PointerEvent();
        if (_state == WidgetState.Disabled)
            widget.Interactable = false;
        if (_state is WidgetState.Highlighted or WidgetState.Pressed)
            widget.OnPointerEnter(pointer);
        if (_state == WidgetState.Pressed)
            Pointers.Send<IPointerDown>(widget.SceneObject, pointer, static (to, e) => to.OnPointerDown(e));
        if (_state == WidgetState.Selected)
        {
            widget.OnSelect();
            widget.FocusMark.OrNull()?.FadeTo(1);
        }
    }
}
