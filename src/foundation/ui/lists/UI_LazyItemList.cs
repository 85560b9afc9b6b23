using Kx.Waiters;

/// <summary>What all long lists share, whatever they hold.</summary>
public static class UI_LazyItemList
{
    /// <summary>Orders that lists offer; each list says which of them it knows.</summary>
    public enum SortMethod { AToZ = 0, ZToA = 1, CommonToRare = 2, RareToCommon = 3, FavToNot = 4, NotToFav = 5 }

    /// <summary>When a list fills itself.</summary>
    public enum AutoSetupMethod { None = 0, Start = 1, Enable = 2 }
}

/// <summary>
/// Base of long lists and grids: search, category, filters, order, one selected entry and its details. Only entries in or near
/// the view have an element.
/// </summary>
public abstract partial class UI_LazyItemList<T> : BehaviourBase, IFilterable where T : class
{
    private const float FadeSeconds = 0.25f;

    [Authored] private LazyLayoutGroup _layout;
    [Authored] private bool _allowLayoutAnimation = true;
    [Authored] private ScrollView? _scrollRect;

    /// <summary>Says behind which entry the details of one have a row of their own.</summary>
    [Authored] protected int _itemsPerRow = 4;
    [Authored] private Vector2 _cellSize;
    [Authored] private UI_LazyItemList.AutoSetupMethod _autoSetupMethod = UI_LazyItemList.AutoSetupMethod.Start;

    private readonly List<LazyListItem> _items = [];
    private readonly Dictionary<T, LazyListItem> _itemsByData = [];
    private readonly Dictionary<LazyLayoutElement, LazyListItem> _itemsByLayoutElement = [];
    private VisibilityCalculator? _visibilityCalculator;
    private ItemPool? _itemPool;

    /// <summary>Places before the entries that a list keeps for a header.</summary>
    protected int _firstItemSiblingIndexOffset;

    /// <summary>What stays at the end, whatever opens before it.</summary>
    protected readonly List<LazyLayoutElement> _extraBottomElements = [];

    /// <summary>An entry with what is looked for in it.</summary>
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

    /// <summary>In the present order, hidden ones too.</summary>
    protected List<LazyListItem> Items => _items;
    protected ItemPool? Pool => _itemPool;

    protected abstract UI_LazyListItem<T> GetListItemPrefab();
    protected virtual UI_LazyListItemDetailPanel<T>? GetDetailPanelReference() => null;

    /// <summary>The list that entries are added to and removed from.</summary>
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
        WaitController.CancelWaitersWithID(this);
    }

    /// <summary>Takes in what is new among its contents, and orders all of it.</summary>
    public virtual void Setup()
    {
        _visibilityCalculator ??= new VisibilityCalculator(_layout, _scrollRect.OrNull(), (at, isVisible) => SetItemVisible(_layout.childrenElements[at], isVisible),
            _scrollRect.OrNull()?.Horizontal == true ? 0 : 1);
        _itemPool ??= new ItemPool(_layout.SceneObject, GetListItemPrefab());
        SetupSupportedFilters();
        GetDataItems().RemoveAll(data => !_itemsByData.ContainsKey(data) && !AddItem(data, inFromSetup: true));
        SetupGuest(DetailPanel, startsActive: false);
        SetupGuest(_noItemsGroup.OrNull(), startsActive: false);
        FilterList(inInstant: true);
    }

    /// <summary>Something that stands among the entries without being one.</summary>
    private void SetupGuest(Component? guest, bool startsActive)
    {
        if (!IsAmongEntries(guest) || _layout.GetChild(guest!.Transform) is not null)
            return;
        _layout.AddChild((Rect)guest.Transform).SetActive(startsActive);
    }

    private bool IsAmongEntries(Component? guest) => guest.Exists() && ReferenceEquals(guest.SceneObject.Parent, _layout.SceneObject);

    public bool AddItem(T inItem) => AddItem(inItem, inFromSetup: false);

    /// <returns>False for what is in the list already.</returns>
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
            layoutElement = element, data = inItem,
            Name = GetDataItemName(inItem), Filters = GetDataItemFilters(inItem), Tags = GetDataItemTags(inItem),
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
        if (CurrentlySelectedData == inItem)
            DeselectCurrentItem();
        Forget(item);
        _items.Remove(item);
        _itemsByData.Remove(inItem);
        _itemsByLayoutElement.Remove(item.layoutElement);
        _layout.SetDirty();
    }

    /// <summary>The list is empty then; what it is filled from stays as it is.</summary>
    public void ClearAllData()
    {
        DeselectCurrentItem();
        foreach (var item in _items)
            Forget(item);
        _items.Clear();
        _itemsByData.Clear();
        _itemsByLayoutElement.Clear();
        _layout.SetDirty();
    }

    private void Forget(LazyListItem item)
    {
        Unbind(item);
        _layout.RemoveChild(item.layoutElement);
    }

    private void SetItemVisible(LazyLayoutElement inLayoutElement, bool inIsVisible)
    {
        if (!_itemsByLayoutElement.TryGetValue(inLayoutElement, out var item))
            return;
        if (!inIsVisible)
        {
            Unbind(item);
            return;
        }
        if (item.uiItem.Exists())
            return;
        var row = item.uiItem = _itemPool!.GetItemFromPool();
        SetupItem(row, ItemClicked, ItemSelected, item);
        inLayoutElement.SetTransform(row.Rect);
        row.MarkAsSelected(item.data == CurrentlySelectedData);
    }

    protected virtual void SetupItem(UI_LazyListItem<T> inUIItem, Action<UI_LazyListItem<T>> inOnClicked, Action<UI_LazyListItem<T>> inOnSelected, LazyListItem inListItem)
    {
        inUIItem.SetOnSelected(inOnSelected);
        inUIItem.Setup(inOnClicked, inListItem.data, this);
        inUIItem.SetSearchMode(inListItem.IsSearchMode);
    }

    private void Unbind(LazyListItem item)
    {
        if (item.uiItem.OrNull() is not { } row)
            return;
        item.uiItem = null;
        item.layoutElement.SetTransform(null);
        item.layoutElement.isVisible = false;
        _itemPool!.ReturnItemToPool(row);
    }

    /// <summary>The element of an entry; none while it is out of view.</summary>
    protected UI_LazyListItem<T>? RowOf(T? data) => data is not null && _itemsByData.TryGetValue(data, out var item) ? item.uiItem.OrNull() : null;

    /// <summary>Elements go from one entry to the next; none is destroyed while the list lives.</summary>
    protected sealed class ItemPool(SceneObject _itemParent, UI_LazyListItem<T> _itemPrefab)
    {
        private const int UsualSize = 50;

        private readonly List<UI_LazyListItem<T>> _availableItems = new(UsualSize);
        private readonly List<UI_LazyListItem<T>> _itemsInUse = new(UsualSize);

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
