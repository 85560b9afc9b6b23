/// <summary>Lays out entries in a single row or column.</summary>
public abstract class HorizontalOrVerticalLazyLayoutGroup : LazyLayoutGroup
{
    [Authored] private float _spacing;

    // Whether all entries share the free space. If false, only those with a flexible size do.
    [Authored] private bool _childForceExpandWidth = true;
    [Authored] private bool _childForceExpandHeight = true;

    // Whether the layout sets the size of entries. If false, they keep their preferred size and are only moved.
    [Authored] private bool _childControlWidth = true;
    [Authored] private bool _childControlHeight = true;

    public float spacing { get => _spacing; set => SetProperty(ref _spacing, value); }
    public bool childForceExpandWidth { get => _childForceExpandWidth; set => SetProperty(ref _childForceExpandWidth, value); }
    public bool childForceExpandHeight { get => _childForceExpandHeight; set => SetProperty(ref _childForceExpandHeight, value); }
    public bool childControlWidth { get => _childControlWidth; set => SetProperty(ref _childControlWidth, value); }
    public bool childControlHeight { get => _childControlHeight; set => SetProperty(ref _childControlHeight, value); }

    private bool Controls(int axis) => axis == 0 ? _childControlWidth : _childControlHeight;
    private bool Expands(int axis) => axis == 0 ? _childForceExpandWidth : _childForceExpandHeight;

    /// <summary>Whether entries get a part of the free space.</summary>
    protected virtual bool SharesSpace(int axis) => Expands(axis);

    /// <summary>
    /// An entry whose size the layout doesn't control has the same minimum and preferred size, so
    /// it can't be squeezed.
    /// </summary>
    private (float Min, float Preferred, float Flexible) GetChildSizes(LazyLayoutElement child, int axis)
    {
        float wanted = axis == 0 ? child.layoutInfo.preferredWidth : child.layoutInfo.preferredHeight;
        var (min, preferred, flexible) = (wanted, wanted, 0f);
        if (Controls(axis))
        {
            min = LazyLayoutUtility.GetMinSize(child, axis);
            preferred = LazyLayoutUtility.GetPreferredSize(child, axis);
            flexible = LazyLayoutUtility.GetFlexibleSize(child, axis);
        }
        // Expanding raises the weight to at least 1, so entries without a flexible size also get a
        // share. One with a weight of 3 still gets three times as much.
        return (min, preferred, Expands(axis) ? Math.Max(flexible, 1) : flexible);
    }

    /// <summary>
    /// Along the group's own direction the sizes of the entries and the gaps add up. Across it, the
    /// largest entry decides.
    /// </summary>
    protected void CalcAlongAxis(int axis, bool isVertical)
    {
        float around = padding.Sum(axis);
        var (min, preferred, flexible) = (around, around, 0f);
        // True for widths in a vertical group and for heights in a horizontal one.
        bool alongOtherAxis = isVertical != (axis == 1);
        foreach (var child in trackedChildrenElements)
        {
            var size = GetChildSizes(child, axis);
            if (alongOtherAxis)
            {
                min = Math.Max(size.Min + around, min);
                preferred = Math.Max(size.Preferred + around, preferred);
                flexible = Math.Max(size.Flexible, flexible);
            }
            else
            {
                min += size.Min + _spacing;
                preferred += size.Preferred + _spacing;
                flexible += size.Flexible;
            }
        }
        if (!alongOtherAxis && trackedChildrenElements.Count > 0)
        {
            // The loop adds a gap after the last entry too. Three entries of 20 with gaps of 5 and
            // a total padding of 10 give 85, and 80 without that gap.
            min -= _spacing;
            preferred -= _spacing;
        }
        // Entries may prefer less than their minimum, so the preferred total is raised to the
        // minimum total.
        SetLayoutInputForAxis(min, Math.Max(min, preferred), flexible, axis);
    }

    protected void SetChildrenAlongAxis(int axis, bool isVertical)
    {
        if (!IsDirty)
            return;
        if (isVertical != (axis == 1))
            PlaceAcross(axis);
        else
            PlaceAlong(axis);
    }

    private void PlaceAcross(int axis)
    {
        float size = Rect.Size[axis];
        float inner = size - padding.Sum(axis);
        foreach (var child in trackedChildrenElements)
        {
            var (min, preferred, flexible) = GetChildSizes(child, axis);
            // A flexible entry fills the inner size, another one takes its preferred size up to
            // that limit. The minimum wins over both: with 100 inside, a preferred size of 140 and
            // a minimum of 120, the entry gets 120 and sticks out.
            float required = Math.Max(min, Math.Min(inner, flexible > 0 ? size : preferred));
            Put(child, axis, GetStartOffset(axis, required), required);
        }
    }

    /// <summary>
    /// Works with the totals that CalcAlongAxis reports, so these must be calculated before entries
    /// are placed.
    /// </summary>
    private void PlaceAlong(int axis)
    {
        float size = Rect.Size[axis];
        var (min, preferred, flexible) = (GetTotalMinSize(axis), GetTotalPreferredSize(axis), GetTotalFlexibleSize(axis));
        // Only when space is left and no entry is flexible is there anything to align, and then
        // the entries move as one block. Otherwise they start right after the padding.
        float pos = flexible == 0 && preferred < size ? GetStartOffset(axis, preferred - padding.Sum(axis)) : padding.Start(axis);
        // 0 gives all entries their minimum, 1 their preferred size. With totals of 100 and 200
        // and a size of 150 it is 0.5, so each entry lies halfway. Equal totals would divide by
        // zero.
        float between = min == preferred ? 0 : Maths.Clamp01((size - min) / (preferred - min));
        // Free space for each unit of flexible size. With a size of 300, a preferred total of 200
        // and a flexible total of 4 it is 25, so an entry with a weight of 3 grows by 75.
        float spare = size > preferred && flexible > 0 ? (size - preferred) / flexible : 0;
        foreach (var child in trackedChildrenElements)
        {
            var wanted = GetChildSizes(child, axis);
            // Without sharing, entries keep their preferred size even if the group is too small,
            // and then run past its end.
            float childSize = SharesSpace(axis) ? Maths.Lerp(wanted.Min, wanted.Preferred, between) + wanted.Flexible * spare : wanted.Preferred;
            Put(child, axis, pos, childSize);
            pos += childSize + _spacing;
        }
    }

    private void Put(LazyLayoutElement child, int axis, float start, float size)
    {
        if (Controls(axis))
        {
            SetChildAlongAxis(child, axis, start, size);
            return;
        }
        float ownSize = axis == 0 ? child.layoutInfo.preferredWidth : child.layoutInfo.preferredHeight;
        // The entry keeps its own size and is only aligned within the room it was given. With 100
        // of room, an own size of 60 and an alignment of 0.5, it moves by 20.
        SetChildAlongAxis(child, axis, start + (size - ownSize) * GetAlignmentOnAxis(axis));
    }
}

/// <summary>Lays out entries side by side.</summary>
public class HorizontalLazyLayoutGroup : HorizontalOrVerticalLazyLayoutGroup
{
    public override void CalculateLayoutInputHorizontal()
    {
        base.CalculateLayoutInputHorizontal();
        // Entries lie along axis 0 here, so their widths add up, while the height comes from the
        // highest one.
        CalcAlongAxis(0, false);
    }

    public override void CalculateLayoutInputVertical() => CalcAlongAxis(1, false);
    public override void SetLayoutHorizontal() => SetChildrenAlongAxis(0, false);
    public override void SetLayoutVertical() => SetChildrenAlongAxis(1, false);
}

/// <summary>Lays out entries below each other.</summary>
public class VerticalLazyLayoutGroup : HorizontalOrVerticalLazyLayoutGroup
{
    public override void CalculateLayoutInputHorizontal()
    {
        base.CalculateLayoutInputHorizontal();
        // Here the widest entry sets the width, and the heights add up in the vertical pass.
        CalcAlongAxis(0, true);
    }

    public override void CalculateLayoutInputVertical() => CalcAlongAxis(1, true);
    public override void SetLayoutHorizontal() => SetChildrenAlongAxis(0, true);
    public override void SetLayoutVertical() => SetChildrenAlongAxis(1, true);
}
