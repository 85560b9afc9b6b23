/// <summary>
/// Tells which entries of a group come into view and which leave it. Half a view around it counts as seen; where one scrolls
/// to the side, only entries that lie in that room whole.
/// </summary>
public sealed class VisibilityCalculator : IDisposable
{
    private readonly LazyLayoutGroup _layoutGroup;
    private readonly ScrollView? _scrollRect;
    private readonly Action<int, bool> _itemVisibilityCallback;
    private readonly int _maskingAxis;

    /// <param name="inItemVisibilityCallback">Gets the place of an entry in the group's list. It may bind elements, but leaves the list as it is.</param>
    /// <param name="inMaskingAxis">0 if the view scrolls to the side, 1 if it scrolls up and down.</param>
    public VisibilityCalculator(LazyLayoutGroup inLayout, ScrollView? inScrollRect, Action<int, bool> inItemVisibilityCallback, int inMaskingAxis)
    {
        (_layoutGroup, _scrollRect, _itemVisibilityCallback, _maskingAxis) = (inLayout, inScrollRect, inItemVisibilityCallback, inMaskingAxis);
        _scrollRect.OrNull()?.onScroll.Add(OnScroll);
        _layoutGroup.OnLayoutRecalculated += OnLayoutChanged;
    }

    public void Dispose()
    {
        _scrollRect.OrNull()?.onScroll.Remove(OnScroll);
        _layoutGroup.OnLayoutRecalculated -= OnLayoutChanged;
    }

    public void OnScroll(Vector2 inScrollPosition) => CalculateVisibility();

    public void OnLayoutChanged() => CalculateVisibility();

    public void CalculateVisibility()
    {
        var (from, to) = (float.NegativeInfinity, float.PositiveInfinity);
        if (_scrollRect.OrNull() is { Content: var content } view && content.Exists())
        {
            float seen = view.Viewport.Size[_maskingAxis];
            float start = _maskingAxis == 0 ? -content.AnchoredPosition.X : content.AnchoredPosition.Y;
            (from, to) = (start - seen / 2, start + 1.5f * seen);
        }
        for (int i = 0; i < _layoutGroup.childrenElements.Count; i++)
        {
            var element = _layoutGroup.childrenElements[i];
            float pos = element.targetPos[_maskingAxis];
            float end = pos + element.CurrentSize[_maskingAxis];
            bool isVisible = element.isActive && (_maskingAxis == 0 ? pos >= from && end <= to : pos <= to && end >= from);
            if (isVisible == element.isVisible)
                continue;
            element.isVisible = isVisible;
            _itemVisibilityCallback(i, isVisible);
        }
    }
}
