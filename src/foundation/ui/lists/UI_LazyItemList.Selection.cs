using Kx.Waiters;

// One entry can be selected. Its details open in the list, in a row of their own, or elsewhere on the screen.
public abstract partial class UI_LazyItemList<T>
{
    private const float ScrollSeconds = 0.25f;
    private const float TopGap = 2.5f;

    /// <summary>The details have their place outside the list.</summary>
    [Authored] private bool _detailPanelIsExternal;
    [Authored] private bool _scrollToClickedItem = true;

    private T? _currentlySelectedData;
    private Tween? _scrollTween;

    /// <summary>The selection has changed; none if there is none any more.</summary>
    public event Action<T?>? OnItemSelected;

    public event Action<T>? OnItemClicked;

    public T? CurrentlySelectedData => _currentlySelectedData;

    /// <summary>None while the selected entry is out of view.</summary>
    public UI_LazyListItem<T>? CurrentlySelectedItem => RowOf(_currentlySelectedData);

    /// <summary>Where the details stand among the entries.</summary>
    private LazyLayoutElement? InlinePanel => !_detailPanelIsExternal && DetailPanel.OrNull() is { } panel && IsAmongEntries(panel) ? _layout.GetChild(panel.Transform) : null;

    /// <summary>As if it had been clicked: the selected one is let go. None lets go of any.</summary>
    public void SelectItem(T? inItem)
    {
        if (inItem is null)
            DeselectCurrentItem();
        else if (RowOf(inItem).OrNull() is { } row)
            ItemClicked(row);
        else if (_itemsByData.ContainsKey(inItem))
            _currentlySelectedData = inItem;
    }

    public void DeselectCurrentItem()
    {
        if (CurrentlySelectedItem.OrNull() is { } row)
            ItemClicked(row);
        else if (_currentlySelectedData is not null)
            LetGo();
        else if (InlinePanel is null)
            DetailPanel.OrNull()?.Setup(null);
    }

    private void ItemClicked(UI_LazyListItem<T> inItem)
    {
        var data = inItem.Data!;
        var before = _currentlySelectedData;
        CurrentlySelectedItem.OrNull()?.MarkAsSelected(false);
        if (before == data)
            LetGo();
        else
            Select(inItem, data);
        OnItemClicked?.Invoke(data);
    }

    private void LetGo()
    {
        _currentlySelectedData = null;
        if (InlinePanel is { } panel)
        {
            panel.SetActive(false);
            _layout.SetAsLastSibling(panel);
        }
        else
            DetailPanel.OrNull()?.Setup(null);
        OnItemSelected?.Invoke(null);
        SelectionChanged();
    }

    private void Select(UI_LazyListItem<T> row, T data)
    {
        _currentlySelectedData = data;
        row.MarkAsSelected(true);
        if (InlinePanel is { } panel)
        {
            _layout.SetSiblingIndex(panel, CalcDesiredDetailIndex(row));
            panel.SetActive(true);
            DetailPanel!.FadeIn();
            foreach (var element in _extraBottomElements)
                _layout.SetAsLastSibling(element);
        }
        DetailPanel.OrNull()?.Setup(row);
        OnItemSelected?.Invoke(data);
        if (_scrollToClickedItem)
            WaitController.DoAfterFrames(3, ScrollToSelectedItem).SetID(this);
        SelectionChanged();
    }

    private void SelectionChanged()
    {
        _layout.SetDirty();
        WaitController.DoAfterFrames(2, CalculateUINavigation).SetID(this);
    }

    /// <summary>The first place of the next row.</summary>
    protected virtual int CalcDesiredDetailIndex(UI_LazyListItem<T> inItemToDetail)
    {
        int at = _itemsByData[inItemToDetail.Data!].layoutElement.siblingIndex;
        if (InlinePanel is { } panel && panel.siblingIndex < at)
            at--;
        return Math.Clamp((at / _itemsPerRow + 1) * _itemsPerRow, 0, _layout.childrenElements.Count - 1);
    }

    /// <summary>Ways for keys and gamepads that the toolkit does not find by itself.</summary>
    protected virtual void CalculateUINavigation() { }

    /// <summary>Keys have reached an entry: it is brought into view.</summary>
    private void ItemSelected(UI_LazyListItem<T> inItem) => ScrollRect.OrNull()?.Reveal(inItem.Rect, 0);

    public void ScrollToSelectedItem()
    {
        if (CurrentlySelectedItem.OrNull() is { Data: { } data })
            ScrollToItem(_itemsByData[data]);
    }

    /// <summary>Brings an entry to the beginning of the view, as far as there is enough below it.</summary>
    protected void ScrollToItem(LazyListItem? inItem, bool inInstant = false, float inOffset = 0)
    {
        _scrollTween?.Kill();
        if (inItem is null || ScrollRect.OrNull() is not { } view || view.Content.OrNull() is not { } content)
            return;
        view.Velocity = Vector2.Zero;
        var hidden = Vector2.Max(content.Size - view.Viewport.Size, Vector2.Zero);
        var target = view.Horizontal
            ? new Vector2(Math.Max(TopGap - inItem.layoutElement.targetPos.X + inOffset, -hidden.X), 0)
            : new Vector2(0, Math.Min(inItem.layoutElement.targetPos.Y - TopGap + inOffset, hidden.Y));
        if (inInstant)
            content.AnchoredPosition = target;
        else
            _scrollTween = Tweens.To(content, static c => c.AnchoredPosition, static (c, place) => c.AnchoredPosition = place, target, ScrollSeconds);
    }

    public void ScrollToTop() => ScrollRect.OrNull()?.ScrollToTop();
}
