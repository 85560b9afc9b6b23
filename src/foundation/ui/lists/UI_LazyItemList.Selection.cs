using Kx.Waiters;

// Selects entries. One entry can be selected at a time. Its details open in the list, in a row below the entry, or elsewhere
// on the screen.
public abstract partial class UI_LazyItemList<T>
{
    private const float ScrollSeconds = 0.25f;
    private const float TopGap = 2.5f;

    /// <summary>Whether the details open outside of the list.</summary>
    [Authored] private bool _detailPanelIsExternal;
    [Authored] private bool _scrollToClickedItem = true;

    private T? _currentlySelectedData;
    private Tween? _scrollTween;

    /// <summary>Raised when the selection has changed. Null if nothing is selected.</summary>
    public event Action<T?>? OnItemSelected;

    public event Action<T>? OnItemClicked;

    public T? CurrentlySelectedData => _currentlySelectedData;

    /// <summary>The element of the selected entry; null while it is out of view.</summary>
    public UI_LazyListItem<T>? CurrentlySelectedItem => RowOf(_currentlySelectedData);

    /// <summary>The layout of the details if they open in the list; else null.</summary>
    private LazyLayoutElement? InlinePanel =>
        !_detailPanelIsExternal && DetailPanel.OrNull() is { } panel && IsAmongEntries(panel) ? _layout.GetChild(panel.Transform) : null;

    /// <summary>
    /// Selects an entry as if it was clicked: if it is selected already, it gets deselected. Null clears the selection.
    /// </summary>
    public void SelectItem(T? inItem)
    {
        if (inItem is null)
            DeselectCurrentItem();
        else if (_itemsByData.ContainsKey(inItem))
            Click(inItem);
    }

    public void DeselectCurrentItem()
    {
        if (_currentlySelectedData is not null)
            Select(null);
        else
            DetailPanel.OrNull()?.Show(null, this);
    }

    private void ItemClicked(UI_LazyListItem<T> inItem)
    {
        var data = inItem.Data!;
        bool isByKeys = Focus.IsMarked && ReferenceEquals(Focus.Selected, inItem.SceneObject);
        var button = isByKeys && _detailPanelIsExternal ? UI_Panel.FindMainButton(DetailPanel!.SceneObject) : null;
        if (!button.Exists() || data != _currentlySelectedData)
            Click(data);
        inItem.OrNull()?.PlaySelection(data == _currentlySelectedData);
        if (button.OrNull()?.Get<Widget>() is not { CanBeUsed: true })
            return;
        // Players who use keys go on with the details. A hasty second press must not buy the thing.
        Focus.Select(button);
        KxButton.IgnoreHastyKeys(isMessage: false);
        BackButtonHandler.Push(LeaveDetails);
    }

    /// <summary>The back button leads from the details to their entry. If the player has scrolled on, it leads to what is in view.</summary>
    private void LeaveDetails()
    {
        if (Focus.IsMarked && Focus.Selected.OrNull()?.IsBelowOrSame(DetailPanel!.SceneObject) == true
            && UI_Panel.FindFirstControl(_layout.SceneObject).OrNull() is { } entry)
            Focus.Select(entry);
        else
            BackButtonHandler.PassOn(LeaveDetails);
    }

    private void Click(T data)
    {
        Select(data == _currentlySelectedData ? null : data);
        OnItemClicked?.Invoke(data);
    }

    private void Select(T? data)
    {
        bool opensDetails = _currentlySelectedData is null;
        CurrentlySelectedItem.OrNull()?.MarkAsSelected(false);
        _currentlySelectedData = data;
        CurrentlySelectedItem.OrNull()?.MarkAsSelected(true);
        PlaceInlinePanel();
        DetailPanel.OrNull()?.Show(data, this);
        if (opensDetails && data is not null && InlinePanel is not null)
            DetailPanel!.FadeIn();
        OnItemSelected?.Invoke(data);
        if (_scrollToClickedItem && data is not null)
            WaitController.DoAfterFrames(3, ScrollToSelectedItem).SetID(this);
        SelectionChanged();
    }

    /// <summary>Shows the details below the selected entry, wherever that is now. Hides them if nothing is selected.</summary>
    private void PlaceInlinePanel()
    {
        if (InlinePanel is not { } panel)
            return;
        if (_currentlySelectedData is { } data)
            _layout.SetSiblingIndex(panel, CalcDesiredDetailIndex(_itemsByData[data]));
        else
            _layout.SetAsLastSibling(panel);
        panel.SetActive(_currentlySelectedData is not null);
        foreach (var element in _extraBottomElements)
            _layout.SetAsLastSibling(element);
    }

    private void SelectionChanged()
    {
        _layout.SetDirty();
        WaitController.DoAfterFrames(2, CalculateUINavigation).SetID(this);
    }

    /// <summary>The index for the details: the start of the row below the entry.</summary>
    protected virtual int CalcDesiredDetailIndex(LazyListItem inItemToDetail)
    {
        int index = inItemToDetail.layoutElement.siblingIndex;
        if (InlinePanel is { } panel && panel.siblingIndex < index)
            index--;
        return Math.Clamp((index / _itemsPerRow + 1) * _itemsPerRow, 0, _layout.childrenElements.Count - 1);
    }

    /// <summary>Lets lists define where arrow keys and gamepads move, if the engine's own choice isn't good enough.</summary>
    protected virtual void CalculateUINavigation() { }

    /// <summary>Scrolls to the entry selected by keyboard or gamepad.</summary>
    private void ItemSelected(UI_LazyListItem<T> inItem) => ScrollRect.OrNull()?.Reveal(inItem.Rect, 0);

    public void ScrollToSelectedItem()
    {
        if (_currentlySelectedData is { } data)
            ScrollToItem(_itemsByData[data]);
    }

    /// <summary>Scrolls so that an entry is at the top of the view, or as far as the list can scroll.</summary>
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
        {
            _scrollTween = Tweens.To(
                content, static c => c.AnchoredPosition, static (c, position) => c.AnchoredPosition = position, target, ScrollSeconds);
        }
    }

    public void ScrollToTop()
    {
        _scrollTween?.Kill();
        ScrollRect.OrNull()?.ScrollToTop();
    }
}
