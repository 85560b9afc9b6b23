/// <summary>
/// Base of short lists whose rows move smoothly when others are added or removed. A click selects a row. A long press starts
/// the selection of several rows.
/// </summary>
public abstract class UI_SelectableList<T> : BehaviourBase where T : class
{
    [Authored] private KxSmoothLayout _layout;
    [Authored] private bool _allowMultiSelect = true;

    private readonly List<UI_SelectableListItem<T>> _listItems = [];

    /// <summary>The selected rows, in the order of their selection.</summary>
    private readonly List<UI_SelectableListItem<T>> _multiSelectedItems = [];
    /// <summary>
    /// The one row selected outside multi-select mode. ItemLongPressed clears it before that mode
    /// starts, and while the mode is on, clicks change only _multiSelectedItems.
    /// </summary>
    private UI_SelectableListItem<T>? _currentlySelectedItem;
    private bool _multiSelectMode;

    /// <summary>Raised when the selection has changed. Null if nothing is selected.</summary>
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
            // ItemLongPressed sets true for further rows too, but listeners hear only of real
            // changes.
            if (_multiSelectMode == value)
                return;
            _multiSelectMode = value;
            OnMultiSelectModeChanged?.Invoke(value);
        }
    }

    /// <summary>Adds a row, unless the list has one for this data.</summary>
    /// <param name="inItemData">The data to show.</param>
    /// <param name="inDesiredIndex">Where to insert the row. Below 0 adds it at the end.</param>
    public void AddItem(T inItemData, int inDesiredIndex = -1)
    {
        if (Find(inItemData).Exists())
            return;
        // With 3 rows, -1 and 7 both give 3, the end, while 1 stays 1.
        int index = inDesiredIndex < 0 ? _listItems.Count : Math.Min(inDesiredIndex, _listItems.Count);
        var row = ListItemPrefab.SceneObject.Copy(null, active: true).Get<UI_SelectableListItem<T>>()!;
        row.Setup(inItemData, ItemClicked, ItemLongPressed);
        _layout.AddChild(row.Rect);
        // The layout and _listItems get the same index, so that the rows on screen keep the order
        // of the list.
        _layout.SetSiblingIndex(row.Rect, index);
        _listItems.Insert(index, row);
    }

    /// <summary>
    /// Uses the data's own equality, so two equal strings are the same entry even if they are
    /// different objects.
    /// </summary>
    private UI_SelectableListItem<T>? Find(T data) => _listItems.Find(row => EqualityComparer<T>.Default.Equals(row.Data, data));

    [NotYetUsed("For lists from which players remove entries.")]
    public T? RemoveItem(T inItemData) => Find(inItemData).OrNull() is { } row ? RemoveItem(row) : null;

    public T RemoveItem(UI_SelectableListItem<T> inItem)
    {
        // Taking out the last selected row also ends multi-select mode, through
        // ReportMultiSelection.
        if (_multiSelectMode && _multiSelectedItems.Remove(inItem))
            ReportMultiSelection();
        if (inItem == _currentlySelectedItem)
        {
            _currentlySelectedItem = null;
            // Listeners run before the row leaves _listItems, so Count still includes it here.
            OnItemSelected?.Invoke(null);
        }
        _listItems.Remove(inItem);
        _layout.RemoveChild(inItem.Rect);
        return inItem.Data;
    }

    protected void RemoveAt(int index)
    {
        // An index past the end, such as 0 in an empty list, is ignored. Callers must not pass a
        // negative one.
        if (index < _listItems.Count)
            RemoveItem(_listItems[index]);
    }

    [NotYetUsed("For lists from which players remove entries.")]
    public T? RemoveSelected() => _currentlySelectedItem.Exists() ? RemoveItem(_currentlySelectedItem) : null;

    /// <summary>
    /// Works on a copy, because RemoveItem takes each row out of _multiSelectedItems. With 3 rows
    /// selected, listeners get lists of 2, 1 and 0 entries, and then the mode ends.
    /// </summary>
    [NotYetUsed("For lists from which players remove entries.")]
    public List<T> RemoveMultiSelected() => _multiSelectMode ? [.. _multiSelectedItems.ToArray().Select(RemoveItem)] : [];

    [NotYetUsed("For lists from which players remove entries.")]
    public List<T> RemoveAll() => [.. _listItems.ToArray().Select(RemoveItem)];

    private void ItemClicked(UI_SelectableListItem<T> inItem)
    {
        if (_multiSelectMode)
        {
            // Remove returns true if the row was selected, so one call both tests and deselects
            // it.
            bool isSelected = !_multiSelectedItems.Remove(inItem);
            if (isSelected)
                _multiSelectedItems.Add(inItem);
            inItem.MarkAsSelected(isSelected, true);
            ReportMultiSelection();
        }
        else if (inItem != _currentlySelectedItem)
        {
            // A second click on the selected row does not get here, so clicks can replace a single
            // selection but not clear it.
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
        // The single selection is not carried over. If A is selected and B is pressed long,
        // listeners get null, and only B is in the new selection.
        if (!_multiSelectMode && _currentlySelectedItem.Exists())
        {
            _currentlySelectedItem.MarkAsSelected(false, false);
            _currentlySelectedItem = null;
            OnItemSelected?.Invoke(null);
        }
        MultiSelectMode = true;
        _multiSelectedItems.Add(inItem);
        inItem.MarkAsSelected(true, true);
        ReportMultiSelection();
    }

    private void ReportMultiSelection()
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
        // If ReportMultiSelection called this, the list is empty and listeners have been told so
        // already.
        if (_multiSelectedItems.Count == 0)
            return;
        foreach (var row in _multiSelectedItems)
            row.MarkAsSelected(false, false);
        _multiSelectedItems.Clear();
        OnMultiSelectedItemsChanged?.Invoke([]);
    }
}
