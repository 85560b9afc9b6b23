/// <summary>Tells which entries of a group come into view and which leave it. Half a view around it counts as seen.</summary>
public sealed class VisibilityCalculator : IDisposable
{
    private readonly LazyLayoutGroup _layoutGroup;
    private readonly ScrollView? _scrollRect;
    private readonly Action<LazyLayoutElement, bool> _itemVisibilityCallback;

    public VisibilityCalculator(LazyLayoutGroup inLayout, ScrollView? inScrollRect, Action<LazyLayoutElement, bool> inItemVisibilityCallback)
    {
        (_layoutGroup, _scrollRect, _itemVisibilityCallback) = (inLayout, inScrollRect, inItemVisibilityCallback);
        _scrollRect.OrNull()?.onScroll.Add(OnScroll);
        // Both subscriptions last until Dispose; without it the layout and the scroll view would
        // go on calling this object.
        _layoutGroup.OnLayoutRecalculated += CalculateVisibility;
    }

    public void Dispose()
    {
        _scrollRect.OrNull()?.onScroll.Remove(OnScroll);
        _layoutGroup.OnLayoutRecalculated -= CalculateVisibility;
    }

    private void OnScroll(Vector2 position) => CalculateVisibility();

    public void CalculateVisibility()
    {
        // Without a scroll view the range stays endless, and every active entry counts as visible.
        var (from, to) = (float.NegativeInfinity, float.PositiveInfinity);
        int axis = _scrollRect.OrNull()?.Horizontal == true ? 0 : 1;
        if (_scrollRect.OrNull() is { Content: var content } view && content.Exists())
        {
            float seen = view.Viewport.Size[axis];
            // Content moves left (negative X) or up (positive Y) as one scrolls on, hence the
            // sign. Scrolled by 1000 in a view of 400, the range is 800 to 1600.
            float start = axis == 0 ? -content.AnchoredPosition.X : content.AnchoredPosition.Y;
            (from, to) = (start - seen / 2, start + 1.5f * seen);
        }
        // Callbacks only bind elements: the list of entries stays as it is.
        foreach (var element in _layoutGroup.childrenElements)
        {
            // Judged by the target place, so a gliding entry counts where it will end. One from
            // 750 to 810 touches a range that starts at 800 and is visible.
            bool isVisible = element.isActive && element.targetPos[axis] <= to && element.targetPos[axis] + element.targetSize[axis] >= from;
            if (isVisible == element.isVisible)
                continue;
            // Set before the callback, so only changes are reported.
            element.isVisible = isVisible;
            _itemVisibilityCallback(element, isVisible);
        }
    }
}
