/// <summary>Lays out entries in rows or columns. An entry that doesn't fit any more starts the next row or column.</summary>
public class FlowLazyLayoutGroup : LazyLayoutGroup
{
    /// <summary>Horizontal fills rows, Vertical fills columns.</summary>
    public enum Axis { Horizontal = 0, Vertical = 1 }

    // The gaps between entries.
    public float SpacingX;
    public float SpacingY;

    /// <summary>Whether free space is added to the gaps, so that a row or column is always full.</summary>
    public bool ExpandHorizontalSpacing;

    /// <summary>Whether rows are indented so that full rows are centred.</summary>
    public bool ExpandPadding;

    // In a row, "width" makes entries share the free space, and "height" makes all as high as the highest. In a column, it is
    // the other way round.
    public bool ChildForceExpandWidth;
    public bool ChildForceExpandHeight;

    /// <summary>Whether the order is reversed if the entries are aligned to the end.</summary>
    public bool invertOrder;

    [Authored] private Axis _startAxis;

    private readonly List<LazyLayoutElement> _itemList = [];
    private float _layoutHeight;
    private float _layoutWidth;
    private float _extraPadding;

    // The alignment's number is 3 * row + column: from the upper left (0) to the lower right (8).

    public Axis startAxis { get => _startAxis; set => SetProperty(ref _startAxis, value); }

    private bool FillsRows => _startAxis == Axis.Horizontal;
    private bool IsCenterAlign => (int)childAlignment % 3 == 1;
    private bool IsRightAlign => (int)childAlignment % 3 == 2;
    private bool IsMiddleAlign => (int)childAlignment / 3 == 1;
    private bool IsLowerAlign => (int)childAlignment / 3 == 2;

    public override void CalculateLayoutInputHorizontal()
    {
        base.CalculateLayoutInputHorizontal();
        if (FillsRows)
            SetLayoutInputForAxis(GetGreatestMinimumChildWidth() + padding.Horizontal, -1, -1, 0);
        else
            _layoutWidth = SetLayout(0, layoutInput: true);
    }

    public override void CalculateLayoutInputVertical()
    {
        if (FillsRows)
            _layoutHeight = SetLayout(1, layoutInput: true);
        else
            SetLayoutInputForAxis(GetGreatestMinimumChildHeight() + padding.Vertical, -1, -1, 1);
    }

    public float GetGreatestMinimumChildWidth() => GreatestMinimum(0);
    public float GetGreatestMinimumChildHeight() => GreatestMinimum(1);

    private float GreatestMinimum(int axis)
    {
        float greatest = 0;
        foreach (var element in trackedChildrenElements)
            greatest = Math.Max(greatest, LazyLayoutUtility.GetMinSize(element, axis));
        return greatest;
    }

    public override void SetLayoutHorizontal()
    {
        if (IsDirty)
            SetLayout(0, layoutInput: false);
    }

    public override void SetLayoutVertical()
    {
        if (IsDirty)
            SetLayout(1, layoutInput: false);
    }

    /// <summary>Arranges the entries, or only measures them.</summary>
    /// <param name="axis">0 sets positions and widths, 1 sets positions and heights.</param>
    /// <param name="layoutInput">True to measure only.</param>
    /// <returns>The size of all rows or columns together, including padding.</returns>
    public float SetLayout(int axis, bool layoutInput)
    {
        _extraPadding = float.PositiveInfinity;
        int along = FillsRows ? 0 : 1;
        bool fromEnd = FillsRows ? IsLowerAlign : IsRightAlign;
        float workingSize = Rect.Size[along] - padding.Sum(along);
        var (offset, counterOffset) = FillsRows ? (padding.Top, padding.Bottom) : (padding.Left, padding.Right);
        if (fromEnd)
            (offset, counterOffset) = (counterOffset, offset);
        var (spacing, barSpacing) = FillsRows ? (SpacingX, SpacingY) : (SpacingY, SpacingX);
        var (barSize, barSpace) = (0f, 0f);
        int count = trackedChildrenElements.Count;
        for (int i = 0; i < count; i++)
        {
            var element = trackedChildrenElements[invertOrder && fromEnd ? count - 1 - i : i];
            float size = Math.Min(element.GetPreferredSize(along), workingSize);
            if (_itemList.Count > 0 && barSize + size > workingSize + 0.01f)
            {
                if (!layoutInput)
                    PlaceBar(axis, barSize - spacing, barSpace, workingSize, offset);
                _itemList.Clear();
                offset += barSpace + barSpacing;
                (barSize, barSpace) = (0, 0);
            }
            _itemList.Add(element);
            barSize += size + (i < count - 1 ? spacing : 0);
            barSpace = Math.Max(barSpace, element.GetPreferredSize(1 - along));
        }
        if (!layoutInput && _itemList.Count > 0)
            PlaceBar(axis, barSize, barSpace, workingSize, offset);
        _itemList.Clear();
        offset += barSpace + counterOffset;
        if (layoutInput)
            SetLayoutInputForAxis(offset, offset, -1, axis);
        return offset;
    }

    private void PlaceBar(int axis, float barSize, float barSpace, float workingSize, float offset)
    {
        if (FillsRows)
        {
            float y = CalculateRowVerticalOffset(Rect.Height, offset, barSpace);
            LayoutRow(_itemList, barSize, barSpace, workingSize, padding.Left, y, axis);
        }
        else
        {
            float x = CalculateColHorizontalOffset(Rect.Width, offset, barSpace);
            LayoutCol(_itemList, barSpace, barSize, workingSize, x, padding.Top, axis);
        }
    }

    public float CalculateRowVerticalOffset(float groupHeight, float yOffset, float currentRowHeight) =>
        IsLowerAlign ? groupHeight - yOffset - currentRowHeight : IsMiddleAlign ? yOffset + (groupHeight - _layoutHeight) / 2 : yOffset;

    public float CalculateColHorizontalOffset(float groupWidth, float xOffset, float currentColWidth) =>
        IsCenterAlign ? xOffset + (groupWidth - _layoutWidth) / 2 : IsRightAlign ? groupWidth - xOffset - currentColWidth : xOffset;

    /// <summary>Places the entries of one row.</summary>
    public void LayoutRow(List<LazyLayoutElement> contents, float rowWidth, float rowHeight, float maxWidth, float xOffset, float yOffset, int axis)
    {
        float share = IsRightAlign ? 1 : IsCenterAlign ? 0.5f : 0;
        var (x, extraWidth, extraSpacing) = DistributeFreeSpace(contents.Count, maxWidth - rowWidth, share, ChildForceExpandWidth, xOffset);
        if (!ChildForceExpandWidth && !ExpandHorizontalSpacing && ExpandPadding && !IsCenterAlign && rowWidth < maxWidth)
        {
            _extraPadding = Math.Min(_extraPadding, maxWidth - FullRow(LazyLayoutUtility.GetPreferredWidth(contents[0]), maxWidth));
            x += IsRightAlign ? -_extraPadding / 2 : _extraPadding / 2;
        }
        for (int i = 0; i < contents.Count; i++)
        {
            var element = contents[IsLowerAlign ? contents.Count - 1 - i : i];
            float width = Math.Min(LazyLayoutUtility.GetPreferredWidth(element) + extraWidth, maxWidth);
            float height = ChildForceExpandHeight ? rowHeight : LazyLayoutUtility.GetPreferredHeight(element);
            if (axis == 0)
                SetChildAlongAxis(element, 0, x, width);
            else
                SetChildAlongAxis(element, 1, yOffset + (rowHeight - height) * (IsLowerAlign ? 1 : IsMiddleAlign ? 0.5f : 0), height);
            x += width + SpacingX + extraSpacing;
        }
    }

    /// <summary>Places the entries of one column.</summary>
    public void LayoutCol(List<LazyLayoutElement> contents, float colWidth, float colHeight, float maxHeight, float xOffset, float yOffset, int axis)
    {
        float share = IsLowerAlign ? 1 : IsMiddleAlign ? 0.5f : 0;
        var (y, extraHeight, extraSpacing) = DistributeFreeSpace(contents.Count, maxHeight - colHeight, share, ChildForceExpandHeight, yOffset);
        for (int i = 0; i < contents.Count; i++)
        {
            var element = contents[IsRightAlign ? contents.Count - 1 - i : i];
            float width = ChildForceExpandWidth ? colWidth : LazyLayoutUtility.GetPreferredWidth(element);
            float height = Math.Min(LazyLayoutUtility.GetPreferredHeight(element) + extraHeight, maxHeight);
            if (axis == 1)
                SetChildAlongAxis(element, 1, y, height);
            else
                SetChildAlongAxis(element, 0, xOffset + (colWidth - width) * (IsRightAlign ? 1 : IsCenterAlign ? 0.5f : 0), width);
            y += height + SpacingY + extraSpacing;
        }
    }

    /// <summary>Distributes the free space of a row or column.</summary>
    /// <returns>The position of the first entry, the extra size of each entry and the extra width of each gap.</returns>
    private (float Start, float ExtraSize, float ExtraSpacing) DistributeFreeSpace(
        int count, float free, float alignShare, bool expandsSizes, float offset)
    {
        if (expandsSizes)
            return (offset, free / count, 0);
        return ExpandHorizontalSpacing && count > 1 ? (offset, 0, free / (count - 1)) : (offset + free * alignShare, 0, 0);
    }

    /// <summary>The width of a full row of entries that all have this width.</summary>
    private float FullRow(float width, float maxWidth)
    {
        float step = width + SpacingX;
        return step <= 0 || width > maxWidth ? 0 : MathF.Floor((maxWidth + SpacingX) / step) * step - SpacingX;
    }
}
