/// <summary>
/// Reports which entries of a long list come into view and which leave it. The visible area is extended by half its size at
/// both ends. In lists that scroll sideways, an entry must be completely inside that area.
/// </summary>
public sealed class VisibilityCalculator : IDisposable
{
    private readonly LazyLayoutGroup _layoutGroup;
    private readonly ScrollView? _scrollRect;
    private readonly Action<int, bool> _itemVisibilityCallback;
    private readonly int _maskingAxis;

    /// <param name="inLayout">The list's layout.</param>
    /// <param name="inScrollRect">The scroll view around the list. If null, all active entries count as visible.</param>
    /// <param name="inItemVisibilityCallback">Gets an entry's index and whether it is visible. Must not add or remove entries.</param>
    /// <param name="inMaskingAxis">0 if the list scrolls sideways, 1 if it scrolls up and down.</param>
    public VisibilityCalculator(LazyLayoutGroup inLayout, ScrollView? inScrollRect, Action<int, bool> inItemVisibilityCallback, int inMaskingAxis)
    {
        _layoutGroup = inLayout;
        _scrollRect = inScrollRect;
        _itemVisibilityCallback = inItemVisibilityCallback;
        _maskingAxis = inMaskingAxis;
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
            float viewSize = view.Viewport.Size[_maskingAxis];
            float start = _maskingAxis == 0 ? -content.AnchoredPosition.X : content.AnchoredPosition.Y;
            from = start - viewSize / 2;
            to = start + 1.5f * viewSize;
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
