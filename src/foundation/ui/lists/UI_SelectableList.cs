/// <summary>
/// A short list whose rows glide as others come and go. One can be selected; a long press begins to gather several.
/// </summary>
public abstract class UI_SelectableList<T> : BehaviourBase where T : class
{
    [Authored] private KxSmoothLayout _layout;
    [Authored] private bool _allowMultiSelect = true;

    private readonly List<UI_SelectableListItem<T>> _listItems = [];

    /// <summary>In the order in which they were gathered.</summary>
    private readonly List<UI_SelectableListItem<T>> _multiSelectedItems = [];
    private UI_SelectableListItem<T>? _currentlySelectedItem;
    private bool _multiSelectMode;

    /// <summary>None if nothing is selected any more.</summary>
    public event Action<T?>? OnItemSelected;

    public event Action<List<T>>? OnMultiSelectedItemsChanged;
    public event Action<bool>? OnMultiSelectModeChanged;

    protected abstract UI_SelectableListItem<T> ListItemPrefab { get; }

    public int Count => _listItems.Count;

    public bool MultiSelectMode
    {
        get => _multiSelectMode;
        private set
        {
            if (_multiSelectMode == value)
                return;
            _multiSelectMode = value;
            OnMultiSelectModeChanged?.Invoke(value);
        }
    }

    /// <summary>Nothing happens for what is in the list already.</summary>
    /// <param name="inDesiredIndex">Below 0 for the end.</param>
    public void AddItem(T inItemData, int inDesiredIndex = -1)
    {
        if (Find(inItemData).Exists())
            return;
        int index = inDesiredIndex < 0 ? _listItems.Count : Math.Min(inDesiredIndex, _listItems.Count);
        var row = ListItemPrefab.SceneObject.Copy(null, active: true).Get<UI_SelectableListItem<T>>()!;
        row.Setup(inItemData, ItemClicked, ItemLongPressed);
        _layout.AddChild(row.Rect);
        _layout.SetSiblingIndex(row.Rect, index);
        _listItems.Insert(index, row);
    }

    private UI_SelectableListItem<T>? Find(T data) => _listItems.Find(row => EqualityComparer<T>.Default.Equals(row.Data, data));

    public T? RemoveItem(T inItemData) => Find(inItemData).OrNull() is { } row ? RemoveItem(row) : null;

    public T RemoveItem(UI_SelectableListItem<T> inItem)
    {
        if (_multiSelectMode && _multiSelectedItems.Remove(inItem))
            TellOfMultiSelection();
        if (inItem == _currentlySelectedItem)
        {
            _currentlySelectedItem = null;
            OnItemSelected?.Invoke(null);
        }
        _listItems.Remove(inItem);
        _layout.RemoveChild(inItem.Rect);
        return inItem.Data;
    }

    protected void RemoveAt(int index)
    {
        if (index < _listItems.Count)
            RemoveItem(_listItems[index]);
    }

    public T? RemoveSelected() => _currentlySelectedItem.Exists() ? RemoveItem(_currentlySelectedItem) : null;

    public List<T> RemoveMultiSelected() => _multiSelectMode ? [.. _multiSelectedItems.ToArray().Select(RemoveItem)] : [];

    public List<T> RemoveAll() => [.. _listItems.ToArray().Select(RemoveItem)];

    private void ItemClicked(UI_SelectableListItem<T> inItem)
    {
        if (_multiSelectMode)
        {
            bool isIn = !_multiSelectedItems.Remove(inItem);
            if (isIn)
                _multiSelectedItems.Add(inItem);
            inItem.MarkAsSelected(isIn, true);
            TellOfMultiSelection();
        }
        else if (inItem != _currentlySelectedItem)
        {
            _currentlySelectedItem.OrNull()?.MarkAsSelected(false, false);
            _currentlySelectedItem = inItem;
            inItem.MarkAsSelected(true, false);
            OnItemSelected?.Invoke(inItem.Data);
        }
    }

    private void ItemLongPressed(UI_SelectableListItem<T> inItem)
    {
        if (!_allowMultiSelect || _multiSelectedItems.Contains(inItem))
            return;
        if (!_multiSelectMode && _currentlySelectedItem.Exists())
        {
            _currentlySelectedItem.MarkAsSelected(false, false);
            _currentlySelectedItem = null;
            OnItemSelected?.Invoke(null);
        }
        MultiSelectMode = true;
        _multiSelectedItems.Add(inItem);
        inItem.MarkAsSelected(true, true);
        TellOfMultiSelection();
    }

    private void TellOfMultiSelection()
    {
        OnMultiSelectedItemsChanged?.Invoke([.. _multiSelectedItems.Select(row => row.Data)]);
        if (_multiSelectedItems.Count == 0)
            CancelMultiSelect();
    }

    public void CancelMultiSelect()
    {
        if (!_multiSelectMode)
            return;
        MultiSelectMode = false;
        if (_multiSelectedItems.Count == 0)
            return;
        foreach (var row in _multiSelectedItems)
            row.MarkAsSelected(false, false);
        _multiSelectedItems.Clear();
        OnMultiSelectedItemsChanged?.Invoke([]);
    }
}

/// <summary>A row of it.</summary>
public abstract class UI_SelectableListItem<T> : BehaviourBase where T : class
{
    /// <summary>Seen while the row is selected.</summary>
    [Authored] private SceneObject? _groupSelected;

    private T _data = null!;
    private Action<UI_SelectableListItem<T>>? _onClicked;
    private Action<UI_SelectableListItem<T>>? _onLongPressed;

    public T Data => _data;
    public bool IsSelected { get; private set; }

    public virtual void Setup(T inData, Action<UI_SelectableListItem<T>> inOnClicked, Action<UI_SelectableListItem<T>> inOnLongPressed)
    {
        (_data, _onClicked, _onLongPressed) = (inData, inOnClicked, inOnLongPressed);
        MarkAsSelected(false, false);
    }

    /// <param name="inMultiSelectMode">For rows that look different while several are gathered.</param>
    public virtual void MarkAsSelected(bool inSelected, bool inMultiSelectMode)
    {
        IsSelected = inSelected;
        _groupSelected.OrNull()?.SetActive(inSelected);
    }

    [Callable]
    public void BtnClicked_Select() => _onClicked?.Invoke(this);

    [Callable]
    public void BtnLongClicked_Select() => _onLongPressed?.Invoke(this);
}
