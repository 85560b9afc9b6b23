/*
 * Keeps one light entry per piece of data and lends a row only to those in or near the view. Setup
 * takes in new data and calls FilterList, which refills the layout; after its pass the layout
 * raises an event, on which the visibility calculator calls SetItemVisible for each entry that has
 * come or gone. That binds a row from the pool, or a new copy of the prefab, and Unbind gives it
 * back. Clicks on rows and calls from outside both reach Select, which keeps the marks, the
 * details and the listeners in step.
 */
using Kx.Waiters;

/// <summary>Something whose contents can be narrowed by words of the form "Colour/Red".</summary>
public interface IFilterable : IComponent
{
    List<string> SupportedFilters { get; }
    void AddFilter(string inFilter);
    void RemoveFilter(string inFilter);
}

/// <summary>When a list fills itself.</summary>
public enum AutoSetupMethod { None = 0, Start = 1, Enable = 2 }

/// <summary>
/// Base of long lists and grids: search, category, filters, order, one selected entry and its details. Only entries in or near
/// the view have an element.
/// </summary>
public abstract partial class UI_LazyItemList<T> : BehaviourBase, IFilterable where T : class
{
    private const int FewItems = 11;
    private const float SearchPause = 0.25f;
    private const float FadeSeconds = 0.25f;

    [Authored] private LazyLayoutGroup _layout;
    [Authored] private ScrollView? _scrollRect;
    [Authored] protected int _itemsPerRow = 4;
    [Authored] private Vector2 _cellSize;

    /// <summary>Seen while nothing matches.</summary>
    [Authored] private AlphaGroup? _noItemsGroup;
    [Authored] private AutoSetupMethod _autoSetupMethod = AutoSetupMethod.Start;
    [Authored] private string _supportedFiltersListDefId = "";

    /// <summary>
    /// This list and the two dictionaries hold the same entries, by order, by data and by layout
    /// element. Whatever adds or removes an entry has to change all three.
    /// </summary>
    private readonly List<LazyListItem> _items = [];
    private readonly Dictionary<T, LazyListItem> _itemsByData = [];
    private readonly Dictionary<LazyLayoutElement, LazyListItem> _itemsByLayoutElement = [];
    /// <summary>
    /// Rows without an entry, switched off and reset. They are used again before the prefab is
    /// copied.
    /// </summary>
    private readonly Stack<UI_LazyListItem<T>> _availableItems = new();
    private VisibilityCalculator? _visibilityCalculator;

    /// <summary>The selection has changed; none if there is none any more.</summary>
    public event Action<T?>? OnItemSelected;

    /// <summary>An entry with what is looked for in it.</summary>
    protected sealed class LazyListItem
    {
        public required LazyLayoutElement layoutElement;
        public required T data;
        public UI_LazyListItem<T>? uiItem;
        public string Name = "";
        public List<string> Filters = [];
        public List<string> Tags = [];
    }

    protected ScrollView? ScrollRect => _scrollRect.OrNull();
    public T? CurrentlySelectedData { get; private set; }

    /// <summary>In the present order, those that do not match last.</summary>
    protected List<LazyListItem> Items => _items;

    /// <summary>How many are shown.</summary>
    public int ShownCount { get; private set; }

    // --- What a list says about its contents --------------------------------------------------------------------

    protected abstract UI_LazyListItem<T> GetListItemPrefab();
    protected virtual UI_LazyListItemDetailPanel<T>? GetDetailPanelReference() => null;
    protected abstract List<T> GetDataItems();
    protected virtual string GetDataItemName(T inData) => inData.ToString() ?? "";
    protected virtual List<string> GetDataItemFilters(T inData) => [];
    protected virtual List<string> GetDataItemTags(T inData) => [];
    protected virtual int GetDataItemRarity(T inData) => 0;
    protected virtual long GetDataItemAge(T inData) => 0;
    protected virtual string GetDataItemId(T inData) => "";
    /// <summary>
    /// A list with categories overrides this and compares with CategoryIndex; without that, the
    /// index changes nothing.
    /// </summary>
    protected virtual bool ItemMatchesCategory(LazyListItem inItem) => true;

    // --- Filling ------------------------------------------------------------------------------------------------

    protected override void OnStart()
    {
        if (_autoSetupMethod == AutoSetupMethod.Start)
            Setup();
    }

    protected override void OnEnable()
    {
        // Runs at each enabling, so new data is picked up then; the FilterList in Setup also drops
        // the selection.
        if (_autoSetupMethod == AutoSetupMethod.Enable)
            Setup();
    }

    protected override void OnDestroy()
    {
        _visibilityCalculator?.Dispose();
        WaitController.CancelWaitersWithID(this);
    }

    /// <summary>Takes in what is new among its contents, and orders all of it.</summary>
    public virtual void Setup()
    {
        // Made once only: a second calculator would subscribe to the same layout and scroll view
        // again.
        _visibilityCalculator ??= new VisibilityCalculator(_layout, _scrollRect.OrNull(), SetItemVisible);
        SetupSupportedFilters();
        // What is known already is skipped before TryAdd, so a repeated Setup logs no duplicates.
        // Entries whose data has left GetDataItems stay until RemoveItem or ClearAllData. Data
        // must not be null, as it serves as a dictionary key.
        GetDataItems().RemoveAll(data => !_itemsByData.ContainsKey(data) && !TryAdd(data));
        FilterList();
    }

    private bool TryAdd(T data)
    {
        if (_itemsByData.ContainsKey(data))
        {
            Dbg.LogError("Cannot add element with duplicate data to lazy item list!");
            return false;
        }
        var element = new LazyLayoutElement { layoutInfo = { preferredSize = _cellSize } };
        // Name, filters and tags are read once, here: later changes in the data do not reach
        // search or filters. Rarity, age and ID are asked for at each sort.
        var item = new LazyListItem
        {
            layoutElement = element, data = data,
            Name = GetDataItemName(data), Filters = GetDataItemFilters(data), Tags = GetDataItemTags(data),
        };
        _items.Add(item);
        _itemsByData.Add(data, item);
        _itemsByLayoutElement.Add(element, item);
        return true;
    }

    public bool AddItem(T inItem)
    {
        if (!TryAdd(inItem))
            return false;
        // Lasts only if GetDataItems returns the list itself and not a copy. Each call then sorts
        // and filters everything again.
        GetDataItems().Add(inItem);
        FilterList();
        return true;
    }

    public void RemoveItem(T inItem)
    {
        GetDataItems().Remove(inItem);
        if (!_itemsByData.Remove(inItem, out var item))
            return;
        // The entry has left _itemsByData by now, so Select does not find its row to unmark it.
        // That does no harm, as SetItemVisible sets the mark anew when the row is used again.
        if (CurrentlySelectedData == inItem)
            DeselectCurrentItem();
        _items.Remove(item);
        _itemsByLayoutElement.Remove(item.layoutElement);
        _layout.childrenElements.Remove(item.layoutElement);
        Unbind(item);
        _layout.SetDirty();
    }

    public void ClearAllData()
    {
        // Comes first, while the row of the selected entry can still be found. The list from
        // GetDataItems is left alone, so a later Setup takes its contents in again.
        DeselectCurrentItem();
        _items.ForEach(Unbind);
        _items.Clear();
        _itemsByData.Clear();
        _itemsByLayoutElement.Clear();
        _layout.childrenElements.Clear();
        _layout.SetDirty();
    }

    // --- Elements -----------------------------------------------------------------------------------------------

    private void SetItemVisible(LazyLayoutElement element, bool isVisible)
    {
        if (!_itemsByLayoutElement.TryGetValue(element, out var item))
            return;
        if (!isVisible)
        {
            Unbind(item);
            return;
        }
        if (!_availableItems.TryPop(out var row))
            row = GetListItemPrefab().SceneObject.Copy(_layout.SceneObject, active: false).Get<UI_LazyListItem<T>>()!;
        item.uiItem = row;
        // The row gets its data while it is still switched off; SetTransform then activates it at
        // the place of the entry.
        row.Setup(ItemClicked, item.data, this);
        element.SetTransform(row.Rect);
        row.MarkAsSelected(item.data == CurrentlySelectedData);
    }

    private void Unbind(LazyListItem item)
    {
        if (item.uiItem.OrNull() is not { } row)
            return;
        item.uiItem = null;
        item.layoutElement.SetTransform(null);
        // The calculator has cleared this already when the call comes from it, but RemoveItem and
        // ClearAllData come here directly.
        item.layoutElement.isVisible = false;
        row.SceneObject.SetActive(false);
        row.ResetData();
        _availableItems.Push(row);
    }

    /// <summary>The element of an entry; none while it is out of view.</summary>
    protected UI_LazyListItem<T>? RowOf(T? data) => data is not null && _itemsByData.TryGetValue(data, out var item) ? item.uiItem.OrNull() : null;

    // --- Selection ----------------------------------------------------------------------------------------------

    /// <summary>A click on the selected entry takes the selection back.</summary>
    private void ItemClicked(UI_LazyListItem<T> row) => Select(row.Data == CurrentlySelectedData ? null : row.Data);

    /// <summary>
    /// Data that is not in the list clears the selection.
    /// </summary>
    public void SelectItem(T? inItem) => Select(inItem is not null && _itemsByData.ContainsKey(inItem) ? inItem : null);

    public void DeselectCurrentItem()
    {
        if (CurrentlySelectedData is not null)
            Select(null);
    }

    private void Select(T? data)
    {
        // Has to run before the property changes, since the old row is looked up by the old data.
        RowOf(CurrentlySelectedData).OrNull()?.MarkAsSelected(false);
        CurrentlySelectedData = data;
        var row = RowOf(data);
        row.OrNull()?.MarkAsSelected(true);
        GetDetailPanelReference().OrNull()?.Setup(row);
        // Listeners already find the new value in CurrentlySelectedData.
        OnItemSelected?.Invoke(data);
        if (row.Exists())
            _scrollRect.OrNull()?.Reveal(row.Rect);
    }

    public void ScrollToTop() => _scrollRect.OrNull()?.ScrollToTop();
}
