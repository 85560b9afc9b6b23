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

    /// <summary>
    /// Where the entries were after the last update of the layout. Scrolling looks only here: to touch thousands of entries in each frame
    /// would be slow.
    /// </summary>
    private readonly List<Place> _places = [];

    /// <param name="Start">NaN if the entry takes no part in the layout.</param>
    private readonly record struct Place(LazyLayoutElement Entry, float Start, float End, bool IsVisible)
    {
        public bool IsIn(float from, float to, int axis) => axis == 0 ? Start >= from && End <= to : Start <= to && End >= from;
    }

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

    public void OnScroll(Vector2 inScrollPosition)
    {
        var (from, to) = FindView();
        for (int i = 0; i < _places.Count; i++)
        {
            var place = _places[i];
            bool isVisible = place.IsIn(from, to, _maskingAxis);
            if (isVisible == place.IsVisible)
                continue;
            // Entries have been added or removed, and the layout has not been updated yet.
            if (_places.Count != _layoutGroup.childrenElements.Count || !ReferenceEquals(_layoutGroup.childrenElements[i], place.Entry))
            {
                CalculateVisibility();
                return;
            }
            _places[i] = place with { IsVisible = isVisible };
            Show(i, isVisible);
        }
    }

    public void OnLayoutChanged()
    {
        KeepView();
        CalculateVisibility();
    }

    /// <summary>
    /// Scrolls along if entries have come or gone before the visible ones. Otherwise, these would move, and a click would hit another one.
    /// At the start of the list, new entries come into view.
    /// </summary>
    private void KeepView()
    {
        if (_scrollRect.OrNull() is not { } view)
            return;
        float start = StartOf(view), end = start + view.Viewport.Size[_maskingAxis];
        if (start < 1)
            return;
        float? least = null;
        foreach (var place in _places)
        {
            // Some of the visible entries can have moved for another reason, for example to the front, or because the details of one have opened.
            if (place.End > start + 1 && place.Start < end && IsListed(place.Entry)
                && place.Entry.targetPos[_maskingAxis] - place.Start is var moved && !(MathF.Abs(moved) >= MathF.Abs(least ?? float.MaxValue)))
                least = moved;
        }
        if (least is not { } by || MathF.Abs(by) < 0.01f)
            return;
        view.Compensate(_maskingAxis == 0 ? new Vector2(-by, 0) : new Vector2(0, by));
        foreach (var element in _layoutGroup.childrenElements)
        {
            // Ends its movement to the new place.
            if (element.rectTransform.OrNull() is { } shown)
                element.SetTransform(shown);
        }
    }

    private bool IsListed(LazyLayoutElement entry) => entry.isActive && entry.siblingIndex < _layoutGroup.childrenElements.Count
        && ReferenceEquals(_layoutGroup.childrenElements[entry.siblingIndex], entry);

    /// <summary>Looks at all entries again, and remembers where they are.</summary>
    public void CalculateVisibility()
    {
        var (from, to) = FindView();
        _places.Clear();
        foreach (var element in _layoutGroup.childrenElements)
        {
            float start = element.isActive ? element.targetPos[_maskingAxis] : float.NaN;
            var place = new Place(element, start, start + element.CurrentSize[_maskingAxis], false);
            _places.Add(place with { IsVisible = place.IsIn(from, to, _maskingAxis) });
        }
        for (int i = 0; i < _places.Count; i++)
            Show(i, _places[i].IsVisible);
    }

    private (float From, float To) FindView()
    {
        if (_scrollRect.OrNull() is not { Content: var content } view || !content.Exists())
            return (float.NegativeInfinity, float.PositiveInfinity);
        float viewSize = view.Viewport.Size[_maskingAxis];
        float start = StartOf(view);
        return (start - viewSize / 2, start + 1.5f * viewSize);
    }

    /// <summary>How far the view is scrolled.</summary>
    private float StartOf(ScrollView view) =>
        view.Content.OrNull() is not { } content ? 0 : _maskingAxis == 0 ? -content.AnchoredPosition.X : content.AnchoredPosition.Y;

    private void Show(int index, bool isVisible)
    {
        var element = _layoutGroup.childrenElements[index];
        if (isVisible == element.isVisible)
            return;
        element.isVisible = isVisible;
        _itemVisibilityCallback(index, isVisible);
    }
}
