namespace Tamsel.Engine;

/// <summary>Places children in a row or a column.</summary>
public abstract class LinearLayout : LayoutGroup
{
    [Authored] private float _spacing;
    [Authored] private bool _controlWidth = true;
    [Authored] private bool _controlHeight = true;
    [Authored] private bool _expandWidth;
    [Authored] private bool _expandHeight;

    private LayoutSize _width, _height; // the requested sizes of all children together

    /// <summary>By default, children fill the layout across its direction.</summary>
    private protected LinearLayout(int direction)
    {
        Direction = direction;
        (_expandWidth, _expandHeight) = (direction == 1, direction == 0);
    }

    /// <summary>The axis along which the children are lined up.</summary>
    private int Direction { get; }

    public float Spacing { get => _spacing; set => Change(ref _spacing, value); }

    /// <summary>Whether the layout sets the width of the children. Otherwise it only places them.</summary>
    public bool ControlWidth { get => _controlWidth; set => Change(ref _controlWidth, value); }
    public bool ControlHeight { get => _controlHeight; set => Change(ref _controlHeight, value); }

    /// <summary>Shares spare width among all children, even those that request none.</summary>
    public bool ExpandWidth { get => _expandWidth; set => Change(ref _expandWidth, value); }
    public bool ExpandHeight { get => _expandHeight; set => Change(ref _expandHeight, value); }

    private bool Controls(int axis) => axis == 0 ? _controlWidth : _controlHeight;
    private bool Expands(int axis) => axis == 0 ? _expandWidth : _expandHeight;

    private LayoutSize SizeOf(Rect item, int axis) =>
        Controls(axis) ? Layout.SizeOf(item, axis) : new LayoutSize(item.Size[axis], item.Size[axis], 0);

    /// <summary>
    /// A child's share of spare room. If the layout expands its children, each gets at least one share. This isn't part of the size
    /// that the layout requests for itself.
    /// </summary>
    private float ShareOf(LayoutSize size, int axis) => Expands(axis) ? MathF.Max(size.Flexible, 1) : size.Flexible;

    public override LayoutSize Measure(int axis)
    {
        var items = Items;
        float padding = Padding.Sum(axis);
        var (min, preferred, flexible) = (0f, 0f, 0f);
        foreach (var item in items)
        {
            var size = SizeOf(item, axis);
            if (axis == Direction)
                (min, preferred, flexible) = (min + size.Min, preferred + size.Preferred, flexible + size.Flexible);
            else
                (min, preferred, flexible) = (MathF.Max(min, size.Min), MathF.Max(preferred, size.Preferred), MathF.Max(flexible, size.Flexible));
        }
        if (axis == Direction && items.Length > 1)
            padding += _spacing * (items.Length - 1);
        var total = new LayoutSize(min + padding, MathF.Max(min, preferred) + padding, flexible);
        if (axis == 0)
            _width = total;
        else
            _height = total;
        return total;
    }

    public override void Arrange(int axis)
    {
        Layout.SizeOf(Rect, axis); // measures the children if anything has changed
        if (axis == Direction)
            ArrangeAlong(axis, axis == 0 ? _width : _height);
        else
            ArrangeAcross(axis);
    }

    private void ArrangeAcross(int axis)
    {
        float size = Rect.Size[axis], inner = size - Padding.Sum(axis);
        foreach (var item in Items)
        {
            var asked = SizeOf(item, axis);
            float extent = Math.Clamp(inner, asked.Min, MathF.Max(asked.Min, ShareOf(asked, axis) > 0 ? size : asked.Preferred));
            PutInto(item, axis, StartOf(axis, extent), extent);
        }
    }

    private void ArrangeAlong(int axis, LayoutSize total)
    {
        float size = Rect.Size[axis];
        float at = Padding.Start(axis), surplus = size - total.Preferred, perShare = 0, shares = 0;
        foreach (var item in Items)
            shares += ShareOf(SizeOf(item, axis), axis);
        if (surplus > 0 && shares > 0)
            perShare = surplus / shares;
        else if (surplus > 0)
            at = StartOf(axis, total.Preferred - Padding.Sum(axis));
        // If there is less room than preferred, all children shrink towards their minimum by the same share.
        float share = total.Preferred <= total.Min ? 1 : Maths.Clamp01((size - total.Min) / (total.Preferred - total.Min));
        foreach (var item in Items)
        {
            var asked = SizeOf(item, axis);
            float extent = asked.Min + (asked.Preferred - asked.Min) * share + ShareOf(asked, axis) * perShare;
            PutInto(item, axis, at, extent);
            at += extent + _spacing;
        }
    }

    /// <summary>Places a child in its part of the layout. If the layout doesn't control the child's size, the child is aligned there.</summary>
    private void PutInto(Rect item, int axis, float from, float extent)
    {
        if (Controls(axis))
            Put(item, axis, from, extent);
        else
            Put(item, axis, from + (extent - item.Size[axis]) * AlignShare(axis), item.Size[axis]);
    }
}

/// <summary>Places children side by side, from the left.</summary>
public class HorizontalLayout() : LinearLayout(0);

/// <summary>Places children below each other, from the top.</summary>
public class VerticalLayout() : LinearLayout(1);
