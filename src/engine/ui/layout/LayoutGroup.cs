using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>Places the active children of its element, and requests the size that they need.</summary>
public abstract class LayoutGroup : LayoutBehaviour, IMeasured, IArranger
{
    [Authored] private Padding _padding;
    [Authored] private Alignment _align;

    private readonly List<Rect> _items = [];

    public Padding Padding { get => _padding; set => Change(ref _padding, value); }

    /// <summary>Where the children are placed if there is more room than they need.</summary>
    public Alignment Align { get => _align; set => Change(ref _align, value); }

    public abstract LayoutSize Measure(int axis);
    public abstract void Arrange(int axis);

    /// <summary>Lower than that of a <see cref="LayoutItem"/>, which can override the group.</summary>
    public virtual int LayoutPriority => 0;

    /// <summary>The children that the layout places, in order. The result is only valid until the next call.</summary>
    protected ReadOnlySpan<Rect> Items
    {
        get
        {
            _items.Clear();
            foreach (var child in SceneObject.ChildList)
            {
                if (child.ActiveSelf && child.Transform is Rect { Item: not { Ignore: true } } item)
                    _items.Add(item);
            }
            return CollectionsMarshal.AsSpan(_items);
        }
    }

    /// <summary>The alignment along an axis: 0 at its start (left or top), 1 at its end.</summary>
    protected float AlignShare(int axis) => (axis == 0 ? (int)_align % 3 : (int)_align / 3) * 0.5f;

    /// <summary>Where contents of this size begin, measured from the left or the top.</summary>
    protected float StartOf(int axis, float extent) =>
        _padding.Start(axis) + (Rect.Size[axis] - _padding.Sum(axis) - extent) * AlignShare(axis);

    /// <summary>Places a child by its distance from the left or the top.</summary>
    protected static void Put(Rect item, int axis, float from, float extent) => item.SetInset(axis == 0 ? Edge.Left : Edge.Top, from, extent);

    private protected override void SwitchedOff()
    {
        base.SwitchedOff();
        Layout.Mark(Rect);
    }
}
