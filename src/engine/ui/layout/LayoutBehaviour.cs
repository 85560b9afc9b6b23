namespace Tamsel.Engine;

/// <summary>Base of components that decide about sizes and positions. The layout is updated after a change of their settings.</summary>
public abstract class LayoutBehaviour : Behaviour, IFieldHooks
{
    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkLayout();
    }

    /// <summary>Updates the layout after a setting of the component has changed.</summary>
    protected void MarkLayout()
    {
        if (IsOn)
            Layout.Mark(Rect);
    }

    void IFieldHooks.AfterRead() => MarkLayout();

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        Layout.Mark(Rect);
    }
}
