using Kx.Waiters;

/// <summary>Settings of long lists that don't depend on the class of their entries.</summary>
public static class UI_LazyItemList
{
    /// <summary>Ways to sort a list. Each list offers some of them.</summary>
    public enum SortMethod { AToZ = 0, ZToA = 1, CommonToRare = 2, RareToCommon = 3, FavToNot = 4, NotToFav = 5 }

    /// <summary>When a list calls its <c>Setup</c> by itself.</summary>
    public enum AutoSetupMethod { None = 0, Start = 1, Enable = 2 }

    /// <summary>Takes the keys from a part that disappears or shows something else now. They must not act on that.</summary>
    internal static void ReleaseKeys(SceneObject part)
    {
        if (!Focus.IsChanging && Focus.Selected.OrNull()?.IsBelowOrSame(part) == true)
            Focus.Select(null);
    }
}

/// <summary>
/// Base of long lists and grids, with search, categories, filters, sorting and details for the selected entry. Only entries in
/// view or close to it have an element of the interface.
/// </summary>
public abstract partial class UI_LazyItemList<T> : BehaviourBase, IFilterable where T : class
{
    private const float FadeSeconds = 0.25f;

    [Authored] private LazyLayoutGroup _layout;
    [Authored] private bool _allowLayoutAnimation = true;
    [Authored] private ScrollView? _scrollRect;

    /// <summary>The number of entries in a row. Tells where the next row starts, because the details open there.</summary>
    [Authored] protected int _itemsPerRow = 4;
    [Authored] private Vector2 _cellSize;
    [Authored] private UI_LazyItemList.AutoSetupMethod _autoSetupMethod = UI_LazyItemList.AutoSetupMethod.Start;

    private readonly List<LazyListItem> _items = [];
    private readonly Dictionary<T, LazyListItem> _itemsByData = [];
    private readonly Dictionary<LazyLayoutElement, LazyListItem> _itemsByLayoutElement = [];
    private VisibilityCalculator? _visibilityCalculator;
    private ItemPool? _itemPool;

    /// <summary>The number of elements before the first entry, such as a header.</summary>
    protected int _firstItemSiblingIndexOffset;

    /// <summary>Elements that always stay at the end of the list.</summary>
    protected readonly List<LazyLayoutElement> _extraBottomElements = [];

    /// <summary>An entry of the list, with the texts that search and filters use.</summary>
    protected sealed class LazyListItem
    {
        public required LazyLayoutElement layoutElement;
        public required T data;
        public UI_LazyListItem<T>? uiItem;
        public string Name = "";
        public List<string> Filters = [];
        public List<string> Tags = [];

        public bool IsSearchMode { get; private set; }

        public void SetSearchMode(bool inIsSearchMode)
        {
            IsSearchMode = inIsSearchMode;
            uiItem.OrNull()?.SetSearchMode(inIsSearchMode);
        }
    }

    public LazyLayoutGroup Layout => _layout;
    public ScrollView? ScrollRect => _scrollRect.OrNull();
    public int ItemsPerRow => _itemsPerRow;
    public List<T> DataItems => GetDataItems();
    public UI_LazyListItem<T> ItemPrefab => GetListItemPrefab();
    public UI_LazyListItemDetailPanel<T>? DetailPanel => GetDetailPanelReference().OrNull();

    /// <summary>All entries in their current order, including hidden ones.</summary>
    protected List<LazyListItem> Items => _items;
    protected ItemPool? Pool => _itemPool;

    // Derived classes describe their entries with these methods.
    protected abstract UI_LazyListItem<T> GetListItemPrefab();
    protected virtual UI_LazyListItemDetailPanel<T>? GetDetailPanelReference() => null;

    /// <summary>The data of the entries. <see cref="AddItem(T)"/> and <see cref="RemoveItem"/> change this list.</summary>
    protected abstract List<T> GetDataItems();
    protected virtual string GetDataItemName(T inData) => inData.ToString() ?? "";
    protected virtual List<string> GetDataItemFilters(T inData) => [];
    protected virtual List<string> GetDataItemTags(T inData) => [];
    protected virtual int GetDataItemRarity(T inData) => 0;
    protected virtual bool GetDataItemFav(T inData) => false;
    protected virtual long GetDataItemAge(T inData) => 0;
    protected virtual string GetDataItemId(T inData) => "";
    protected virtual LazyLayoutInfo CreateLayoutInfo(T inItem) => new() { preferredWidth = _cellSize.X, preferredHeight = _cellSize.Y };

    protected override void OnStart()
    {
        if (_autoSetupMethod == UI_LazyItemList.AutoSetupMethod.Start)
            Setup();
    }

    protected override void OnEnable()
    {
        if (_autoSetupMethod == UI_LazyItemList.AutoSetupMethod.Enable)
            Setup();
    }

    protected override void OnDestroy()
    {
        _visibilityCalculator?.Dispose();
        _scrollTween?.Kill();
        BackButtonHandler.Pop(LeaveDetails);
        WaitController.CancelWaitersWithID(this);
    }

    /// <summary>Creates entries for new data and removes those whose data is gone, then sorts and filters the list.</summary>
    public virtual void Setup()
    {
        _visibilityCalculator ??= new VisibilityCalculator(
            _layout,
            _scrollRect.OrNull(),
            (index, isVisible) => SetItemVisible(_layout.childrenElements[index], isVisible),
            _scrollRect.OrNull()?.Horizontal == true ? 0 : 1);
        _itemPool ??= new ItemPool(_layout.SceneObject, GetListItemPrefab());
        SetupSupportedFilters();
        // An entry of an earlier Setup is known already. One that stands twice in the data is reported and removed.
        var seen = new HashSet<T>();
        GetDataItems().RemoveAll(data => (!seen.Add(data) || !_itemsByData.ContainsKey(data)) && !AddItem(data, inFromSetup: true));
        foreach (var gone in _items.FindAll(item => !seen.Contains(item.data)))
            Remove(gone);
        AddExtraElement(DetailPanel, startsActive: false);
        AddExtraElement(_noItemsGroup.OrNull(), startsActive: false);
        FilterList(inInstant: true);
    }

    /// <summary>Adds an element that stands among the entries but isn't one, such as the details.</summary>
    private void AddExtraElement(Component? element, bool startsActive)
    {
        if (!IsAmongEntries(element) || _layout.GetChild(element!.Transform) is not null)
            return;
        _layout.AddChild((Rect)element.Transform).SetActive(startsActive);
    }

    private bool IsAmongEntries(Component? element) => element.Exists() && ReferenceEquals(element.SceneObject.Parent, _layout.SceneObject);

    public bool AddItem(T inItem) => AddItem(inItem, inFromSetup: false);

    /// <returns>False if the list has an entry for this data already.</returns>
    public bool AddItem(T inItem, bool inFromSetup, int inSiblingIndex = -1)
    {
        if (_itemsByData.ContainsKey(inItem))
        {
            Dbg.LogError("Cannot add element with duplicate data to lazy item list!");
            return false;
        }
        if (!inFromSetup)
            GetDataItems().Add(inItem);
        var element = new LazyLayoutElement { isVisible = false, layoutInfo = CreateLayoutInfo(inItem), allowAnimation = _allowLayoutAnimation };
        _layout.AddChild(element);
        if (inSiblingIndex >= 0)
            _layout.SetSiblingIndex(element, inSiblingIndex);
        _layout.SetDirty();
        var item = new LazyListItem
        {
            layoutElement = element,
            data = inItem,
            Name = GetDataItemName(inItem),
            Filters = GetDataItemFilters(inItem),
            Tags = GetDataItemTags(inItem),
        };
        _items.Add(item);
        _itemsByData.Add(inItem, item);
        _itemsByLayoutElement.Add(element, item);
        if (!inFromSetup)
            FilterList(inInstant: true);
        return true;
    }

    public void RemoveItem(T inItem)
    {
        GetDataItems().Remove(inItem);
        if (!_itemsByData.TryGetValue(inItem, out var item))
            return;
        Remove(item);
        FilterList(inInstant: false, inSkipSort: true);
    }

    private void Remove(LazyListItem item)
    {
        if (_currentlySelectedData == item.data)
            DeselectCurrentItem();
        RemoveFromLayout(item);
        _items.Remove(item);
        _itemsByData.Remove(item.data);
        _itemsByLayoutElement.Remove(item.layoutElement);
    }

    /// <summary>Shows an entry, and its details if it is selected, after its data has changed.</summary>
    protected void ShowAgain(T data)
    {
        if (RowOf(data).OrNull() is { } row)
            SetupItem(row, ItemClicked, ItemSelected, _itemsByData[data]);
        if (data == _currentlySelectedData)
            DetailPanel.OrNull()?.Show(data, this);
    }

    /// <summary>Removes all entries. The data itself is kept.</summary>
    public void ClearAllData()
    {
        DeselectCurrentItem();
        // In this order, the same data gets the same elements again. Keys that were at one of them still mean that entry.
        foreach (var item in Enumerable.Reverse(_items))
            RemoveFromLayout(item);
        _items.Clear();
        _itemsByData.Clear();
        _itemsByLayoutElement.Clear();
        _layout.SetDirty();
    }

    private void RemoveFromLayout(LazyListItem item)
    {
        ReleaseElement(item);
        _layout.RemoveChild(item.layoutElement);
    }

    private void SetItemVisible(LazyLayoutElement inLayoutElement, bool inIsVisible)
    {
        if (!_itemsByLayoutElement.TryGetValue(inLayoutElement, out var item))
            return;
        if (!inIsVisible)
        {
            ReleaseElement(item);
            return;
        }
        if (item.uiItem.Exists())
            return;
        var row = item.uiItem = _itemPool!.GetItemFromPool();
        SetupItem(row, ItemClicked, ItemSelected, item);
        inLayoutElement.SetTransform(row.Rect);
        row.MarkAsSelected(item.data == CurrentlySelectedData);
    }

    protected virtual void SetupItem(
        UI_LazyListItem<T> inUIItem, Action<UI_LazyListItem<T>> inOnClicked, Action<UI_LazyListItem<T>> inOnSelected, LazyListItem inListItem)
    {
        inUIItem.SetOnSelected(inOnSelected);
        inUIItem.Setup(inOnClicked, inListItem.data, this);
        inUIItem.SetSearchMode(inListItem.IsSearchMode);
    }

    private void ReleaseElement(LazyListItem item)
    {
        if (item.uiItem.OrNull() is not { } row)
            return;
        // The element will soon show another entry.
        UI_LazyItemList.ReleaseKeys(row.SceneObject);
        item.uiItem = null;
        item.layoutElement.SetTransform(null);
        item.layoutElement.isVisible = false;
        _itemPool!.ReturnItemToPool(row);
    }

    /// <summary>The element that shows an entry; null while it is out of view.</summary>
    protected internal UI_LazyListItem<T>? RowOf(T? data) =>
        data is not null && _itemsByData.TryGetValue(data, out var item) ? item.uiItem.OrNull() : null;

    /// <summary>Reuses the elements of entries that have scrolled out of view.</summary>
    protected sealed class ItemPool(SceneObject _itemParent, UI_LazyListItem<T> _itemPrefab)
    {
        private const int InitialCapacity = 50;

        private readonly List<UI_LazyListItem<T>> _availableItems = new(InitialCapacity);
        private readonly List<UI_LazyListItem<T>> _itemsInUse = new(InitialCapacity);

        public UI_LazyListItem<T> GetItemFromPool()
        {
            if (_availableItems.Count == 0)
                _availableItems.Add(_itemPrefab.SceneObject.Copy(_itemParent, active: false).Get<UI_LazyListItem<T>>()!);
            var item = _availableItems[^1];
            _availableItems.RemoveAt(_availableItems.Count - 1);
            _itemsInUse.Add(item);
            return item;
        }

        public void ReturnItemToPool(UI_LazyListItem<T> inItem)
        {
            inItem.SceneObject.SetActive(false);
            _itemsInUse.Remove(inItem);
            inItem.ResetData();
            _availableItems.Add(inItem);
        }

        public IEnumerable<UI_LazyListItem<T>> GetAllLivingItems() => _availableItems.Concat(_itemsInUse);
    }
}
