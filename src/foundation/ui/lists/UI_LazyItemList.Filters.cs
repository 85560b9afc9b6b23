using Kx.Waiters;

// What of a list is shown, and in which order.
public abstract partial class UI_LazyItemList<T>
{
    private const int FewItems = 11;
    private const float SearchPause = 0.25f;

    /// <summary>Seen while nothing matches.</summary>
    [Authored] private AlphaGroup? _noItemsGroup;

    /// <summary>The list def that names the filters which this list knows.</summary>
    [Authored, ChartDef("List")] private string _supportedFiltersListDefId = "";

    private readonly Dictionary<string, HashSet<string>> _currentFilters = [];
    private int _currentCategoryIndex = -1;
    private int _currentSortMethod;
    private string _currentSearchString = "";
    private Waiter? _searchWaiter;

    /// <summary>Which kind is shown; -1 for all.</summary>
    public int CategoryIndex
    {
        get => _currentCategoryIndex;
        set
        {
            if (_currentCategoryIndex == value)
                return;
            _currentCategoryIndex = value;
            FilterList();
        }
    }

    /// <summary>Each list says what its numbers mean.</summary>
    public int CurrentSortMethod
    {
        get => _currentSortMethod;
        set
        {
            if (_currentSortMethod == value)
                return;
            _currentSortMethod = value;
            FilterList();
            ScrollToTop();
        }
    }

    /// <summary>A long list waits until the player has stopped typing.</summary>
    public string CurrentSearchString
    {
        get => _currentSearchString;
        set
        {
            if (_currentSearchString == value)
                return;
            _currentSearchString = value;
            _searchWaiter?.Cancel();
            if (_items.Count < FewItems)
                FilterList();
            else
                _searchWaiter = WaitController.DoAfterWait(SearchPause, FilterList).SetID(this);
        }
    }

    /// <summary>How many are shown.</summary>
    public int ShownCount { get; private set; }

    public virtual List<string> SupportedFilters { get; } = [];

    protected virtual List<string> CreateCategoryNames() => [];

    protected virtual void SetupSupportedFilters()
    {
        SupportedFilters.Clear();
        foreach (string id in ListChartData.GetDefComponentWithDefID<ListDefComponent>(_supportedFiltersListDefId)?.DefIDs ?? [])
        {
            if (LocalizationChartData.GetDefWithDefID(id, true)?.localizedString is { Length: > 0 } filter)
                SupportedFilters.Add(filter);
        }
    }

    protected static string CategoryOf(string filter) => filter.IndexOf('/') is >= 0 and var end ? filter[..end] : "";

    public virtual void AddFilter(string inFilter)
    {
        string category = CategoryOf(inFilter);
        if (!_currentFilters.TryGetValue(category, out var filters))
            _currentFilters[category] = filters = [];
        if (filters.Add(inFilter))
            FilterList();
    }

    public virtual void RemoveFilter(string inFilter)
    {
        if (_currentFilters.TryGetValue(CategoryOf(inFilter), out var filters) && filters.Remove(inFilter))
            FilterList();
    }

    public void ClearFilters()
    {
        _currentFilters.Clear();
        FilterList();
    }

    public void FilterList() => FilterList(inInstant: false);

    /// <summary>Shows what matches, in order. Nothing is selected any more.</summary>
    public void FilterList(bool inInstant, bool inSkipSort = false)
    {
        if (_currentlySelectedData is not null)
            DeselectCurrentItem();
        bool isSearchMode = _currentSearchString.Length > 0;
        DetailPanel.OrNull()?.SetSearchMode(isSearchMode);
        if (!inSkipSort)
            SortData();
        ShownCount = 0;
        int hidden = 0, last = _firstItemSiblingIndexOffset + _items.Count - 1;
        foreach (var item in _items)
        {
            item.SetSearchMode(isSearchMode);
            bool matches = ItemMatchesSearch(item) && ItemMatchesCategory(item) && ItemMatchesFilter(item);
            item.layoutElement.SetActive(matches);
            if (inInstant)
                item.layoutElement.snapNextPos = true;
            _layout.SetSiblingIndexSoft(item.layoutElement, matches ? _firstItemSiblingIndexOffset + ShownCount++ : last - hidden++);
        }
        int next = last + 1;
        if (InlinePanel is { } panel)
            _layout.SetSiblingIndexSoft(panel, next++);
        next = ShowWhetherEmpty(next);
        _layout.ApplySiblingIndicies();
        _layout.SetSiblingIndexesFromListIndex();
        PostListFilter(ShownCount, next);
        SelectionChanged();
    }

    /// <param name="inNextIndex">The first place behind the entries, for what a list adds at its end.</param>
    protected virtual void PostListFilter(int inShownItemsCount, int inNextIndex) { }

    private int ShowWhetherEmpty(int next)
    {
        if (!_noItemsGroup.Exists())
            return next;
        var element = IsAmongEntries(_noItemsGroup) ? _layout.GetChild(_noItemsGroup.Transform) : null;
        if (element is not null)
            _layout.SetSiblingIndexSoft(element, next++);
        if (_noItemsGroup.SceneObject.ActiveSelf == (ShownCount == 0))
            return next;
        if (element is not null)
            element.SetActive(ShownCount == 0);
        else
            _noItemsGroup.SceneObject.SetActive(ShownCount == 0);
        Tweens.Kill(_noItemsGroup);
        _noItemsGroup.Alpha = 0;
        _noItemsGroup.TweenAlpha(1, FadeSeconds);
        return next;
    }

    protected virtual bool ItemMatchesCategory(LazyListItem inItem) => true;

    protected virtual bool ItemMatchesSearch(LazyListItem inItem) =>
        inItem.Name.Contains(_currentSearchString, StringComparison.OrdinalIgnoreCase)
        || inItem.Tags.Exists(tag => tag.Equals(_currentSearchString, StringComparison.OrdinalIgnoreCase));

    /// <summary>Something chosen of each category.</summary>
    protected virtual bool ItemMatchesFilter(LazyListItem inItem)
    {
        foreach (var (category, filters) in _currentFilters)
        {
            if (filters.Count > 0 && !ItemMatchesFilter(inItem, category))
                return false;
        }
        return true;
    }

    protected virtual bool ItemMatchesFilter(LazyListItem inItem, string inFilterCategory) =>
        !_currentFilters.TryGetValue(inFilterCategory, out var filters) || filters.Count == 0
        || filters.Any(filter => SupportedFilters.Contains(filter, StringComparer.OrdinalIgnoreCase) && inItem.Filters.Contains(filter, StringComparer.OrdinalIgnoreCase));

    /// <summary>By name, unless the list has other orders too.</summary>
    protected virtual void SortData() => SortAToZ();

    protected virtual void SortAToZ() => Sort((a, b) => ByName(a, b) is var order and not 0 ? order : ById(a, b));
    protected virtual void SortZToA() => Sort((a, b) => ByName(b, a));
    protected virtual void SortCommonToRare() => Sort((a, b) => ByRarity(a, b) is var order and not 0 ? order : ByName(a, b));
    protected virtual void SortRareToCommon() => Sort((a, b) => ByRarity(b, a) is var order and not 0 ? order : ByName(a, b) is var name and not 0 ? name : ById(a, b));
    protected virtual void SortFavToNotFav() => Sort((a, b) => GetDataItemFav(b.data).CompareTo(GetDataItemFav(a.data)));
    protected virtual void SortNotFavToFav() => Sort((a, b) => GetDataItemFav(a.data).CompareTo(GetDataItemFav(b.data)));
    protected virtual void SortNewToOld() => Sort((a, b) => ByAge(b, a) is var order and not 0 ? order : ByName(a, b));
    protected virtual void SortOldToNew() => Sort((a, b) => ByAge(a, b) is var order and not 0 ? order : ByName(b, a));

    protected void Sort(Comparison<LazyListItem> order) => _items.Sort(order);

    protected static int ByName(LazyListItem a, LazyListItem b) => string.Compare(a.Name, b.Name, StringComparison.CurrentCulture);

    private int ById(LazyListItem a, LazyListItem b) => string.CompareOrdinal(GetDataItemId(a.data), GetDataItemId(b.data));

    private int ByRarity(LazyListItem a, LazyListItem b) => GetDataItemRarity(a.data).CompareTo(GetDataItemRarity(b.data));

    private int ByAge(LazyListItem a, LazyListItem b) => GetDataItemAge(a.data).CompareTo(GetDataItemAge(b.data));
}
