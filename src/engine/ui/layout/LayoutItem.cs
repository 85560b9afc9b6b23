/*
 * Lets an element state its own size requests, or take itself out of the layout that places it.
 * While switched on, the component is linked as Item of its Rect, where a LayoutGroup looks up
 * Ignore when it collects children. Measure hands out the stored values per axis, and a setter
 * that changes one marks the Rect so that the layout is updated.
 */
namespace Tamsel.Engine;

/// <summary>
/// Sets the size that its element requests from the layout. For values below 0, the element's other components decide.
/// </summary>
public class LayoutItem : Behaviour, IMeasured, IFieldHooks
{
    [Authored] private bool _ignore;
    [Authored] private float _minWidth = -1;
    [Authored] private float _minHeight = -1;
    [Authored] private float _preferredWidth = -1;
    [Authored] private float _preferredHeight = -1;
    [Authored] private float _flexibleWidth = -1;
    [Authored] private float _flexibleHeight = -1;
    /// <summary>
    /// One above the 0 of a LayoutGroup, so by default these requests win over those of a group on
    /// the same element.
    /// </summary>
    [Authored] private int _priority = 1;

    /// <summary>The layout above doesn't place or size the element.</summary>
    public bool Ignore { get => _ignore; set => Change(ref _ignore, value); }

    public float MinWidth { get => _minWidth; set => Change(ref _minWidth, value); }
    public float MinHeight { get => _minHeight; set => Change(ref _minHeight, value); }
    public float PreferredWidth { get => _preferredWidth; set => Change(ref _preferredWidth, value); }
    public float PreferredHeight { get => _preferredHeight; set => Change(ref _preferredHeight, value); }
    public float FlexibleWidth { get => _flexibleWidth; set => Change(ref _flexibleWidth, value); }
    public float FlexibleHeight { get => _flexibleHeight; set => Change(ref _flexibleHeight, value); }
    public int LayoutPriority { get => _priority; set => Change(ref _priority, value); }

    public virtual LayoutSize Measure(int axis) => axis == 0
        ? new LayoutSize(_minWidth, _preferredWidth, _flexibleWidth)
        : new LayoutSize(_minHeight, _preferredHeight, _flexibleHeight);

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Layout.Mark(Rect);
    }

    void IFieldHooks.AfterRead() => Layout.Mark(Rect);

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        // Without this link, LayoutGroup.Items would include the element even if Ignore is set.
        Rect.Item = this;
        Layout.Mark(Rect);
    }

    private protected override void SwitchedOff()
    {
        base.SwitchedOff();
        // From here on Ignore has no effect, and a group places the element again while its object
        // is active.
        Rect.Item = null;
        Layout.Mark(Rect);
    }
}
