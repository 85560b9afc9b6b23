using System.Globalization;
using Kx.Waiters;

// Filters, searches and sorts the entries.
public abstract partial class UI_LazyItemList<T>
{
    private const int MinItemsForSearchDelay = 11;
    private const float SearchDelay = 0.25f;

    /// <summary>Shows while no entry matches.</summary>
    [Authored] protected AlphaGroup? _noItemsGroup;

    /// <summary>The id of the list def with the names of all filters.</summary>
    [Authored, ChartDef("List")] private string _supportedFiltersListDefId = "";

    private readonly Dictionary<string, HashSet<string>> _currentFilters = [];
    private int _currentCategoryIndex = -1;
    private int _currentSortMethod;
    private string _currentSearchString = "";
    private Waiter? _searchWaiter;

    /// <summary>The category to show; -1 for all. Each list decides what its categories mean.</summary>
    public int CategoryIndex
    {
        get => _currentCategoryIndex;
        set
        {
            if (_currentCategoryIndex == value)
                return;
            _currentCategoryIndex = value;
            FilterFromTop();
        }
    }

    /// <summary>The chosen order. Each list decides what the numbers mean.</summary>
    public int CurrentSortMethod
    {
        get => _currentSortMethod;
        set
        {
            if (_currentSortMethod == value)
                return;
            _currentSortMethod = value;
            FilterFromTop();
        }
    }

    /// <summary>The text to search for, without spaces around it. Long lists wait until the player stops typing.</summary>
    public string CurrentSearchString
    {
        get => _currentSearchString;
        set
        {
            string text = value.Trim();
            if (_currentSearchString == text)
                return;
            _currentSearchString = text;
            _searchWaiter?.Cancel();
            if (_items.Count < MinItemsForSearchDelay)
                FilterFromTop();
            else
                _searchWaiter = WaitController.DoAfterWait(SearchDelay, FilterFromTop).SetID(this);
        }
    }

    /// <summary>The number of entries that match.</summary>
    public int ShownCount { get; private set; }

    public virtual List<string> SupportedFilters { get; } = [];

    [NotYetUsed("For lists that make their own categories.")]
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

    /// <summary>The category of a filter: "Colour" in "Colour/Red". Empty if there is none.</summary>
    protected static string CategoryOf(string filter) => filter.IndexOf('/') is >= 0 and var end ? filter[..end] : "";

    public virtual void AddFilter(string inFilter)
    {
        string category = CategoryOf(inFilter);
        if (!_currentFilters.TryGetValue(category, out var filters))
            _currentFilters[category] = filters = [];
        if (filters.Add(inFilter))
            FilterFromTop();
    }

    public virtual void RemoveFilter(string inFilter)
    {
        if (_currentFilters.TryGetValue(CategoryOf(inFilter), out var filters) && filters.Remove(inFilter))
            FilterFromTop();
    }

    [NotYetUsed("For a button that removes all filters.")]
    public void ClearFilters()
    {
        _currentFilters.Clear();
        FilterFromTop();
    }

    /// <summary>For changes that the player asks for. Clears the selection. Without scrolling, they would miss the first entries.</summary>
    private void FilterFromTop()
    {
        if (_currentlySelectedData is not null)
            DeselectCurrentItem();
        FilterList();
        ScrollToTop();
    }

    public void FilterList() => FilterList(inInstant: false);

    /// <summary>
    /// Sorts the entries, shows those that match and hides the others. The selected entry stays selected while it matches.
    /// </summary>
    /// <param name="inInstant">Entries jump to their new places instead of moving there.</param>
    /// <param name="inSkipSort">Keeps the current order.</param>
    public void FilterList(bool inInstant, bool inSkipSort = false)
    {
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
            // Matching entries go to the front, hidden ones to the end.
            _layout.SetSiblingIndexSoft(item.layoutElement, matches ? _firstItemSiblingIndexOffset + ShownCount++ : last - hidden++);
        }
        int next = last + 1;
        if (InlinePanel is { } panel)
            _layout.SetSiblingIndexSoft(panel, next++);
        next = UpdateNoItemsGroup(next);
        _layout.ApplySiblingIndicies();
        _layout.SetSiblingIndexesFromListIndex();
        if (_currentlySelectedData is { } selected && !_itemsByData[selected].layoutElement.isActive)
            DeselectCurrentItem();
        else
            PlaceInlinePanel();
        PostListFilter(ShownCount, next);
        SelectionChanged();
    }

    /// <summary>Called after filtering. Lists can add elements at the end.</summary>
    /// <param name="inShownItemsCount">The number of entries that match.</param>
    /// <param name="inNextIndex">The first free index after all entries.</param>
    protected virtual void PostListFilter(int inShownItemsCount, int inNextIndex) { }

    /// <summary>Shows or hides the message that no entry matches.</summary>
    /// <returns>The first free index after it.</returns>
    private int UpdateNoItemsGroup(int next)
    {
        if (!_noItemsGroup.Exists())
            return next;
        _noItemsGroup.SceneObject.Get<UI_EmptyNote>().OrNull()?.Setup(
            _items.Count > 0 && (_currentSearchString.Length > 0 || _currentFilters.Values.Any(static filters => filters.Count > 0)));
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

    /// <summary>Many players type no accents: "lampara" finds "Lámpara".</summary>
    protected virtual bool ItemMatchesSearch(LazyListItem inItem) =>
        CultureInfo.InvariantCulture.CompareInfo.IndexOf(WithTypedApostrophes(inItem.Name), WithTypedApostrophes(_currentSearchString),
            CompareOptions.IgnoreCase | CompareOptions.IgnoreNonSpace) >= 0
        || inItem.Tags.Exists(tag => tag.Equals(_currentSearchString, StringComparison.OrdinalIgnoreCase));

    /// <summary>French texts have an apostrophe that keyboards don't have.</summary>
    private static string WithTypedApostrophes(string text) => text.Replace('’', '\'');

    /// <summary>An entry must match at least one of the chosen filters in each category.</summary>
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
        !_currentFilters.TryGetValue(inFilterCategory, out var filters) || filters.Count == 0 || filters.Any(filter =>
            SupportedFilters.Contains(filter, StringComparer.OrdinalIgnoreCase) && inItem.Filters.Contains(filter, StringComparer.OrdinalIgnoreCase));

    /// <summary>Sorts by name. Lists with several orders override this.</summary>
    protected virtual void SortData() => SortAToZ();

    protected virtual void SortAToZ() => Sort((a, b) => FirstDifference(ByName(a, b), ById(a, b)));

    [NotYetUsed("No list offers this order yet.")]
    protected virtual void SortZToA() => Sort((a, b) => ByName(b, a));

    [NotYetUsed("No list offers this order yet.")]
    protected virtual void SortCommonToRare() => Sort((a, b) => FirstDifference(ByRarity(a, b), ByName(a, b)));

    protected virtual void SortRareToCommon() => Sort((a, b) => FirstDifference(ByRarity(b, a), ByName(a, b), ById(a, b)));
    protected virtual void SortFavToNotFav() => Sort((a, b) => GetDataItemFav(b.data).CompareTo(GetDataItemFav(a.data)));

    [NotYetUsed("No list offers this order yet.")]
    protected virtual void SortNotFavToFav() => Sort((a, b) => GetDataItemFav(a.data).CompareTo(GetDataItemFav(b.data)));

    protected virtual void SortNewToOld() => Sort((a, b) => FirstDifference(ByAge(b, a), ByName(a, b)));

    [NotYetUsed("No list offers this order yet.")]
    protected virtual void SortOldToNew() => Sort((a, b) => FirstDifference(ByAge(a, b), ByName(b, a)));

    /// <summary>Equal entries keep their order. Otherwise they would change places while the player clicks on them.</summary>
    protected void Sort(Comparison<LazyListItem> order)
    {
        LazyListItem[] sorted = [.. _items.Order(Comparer<LazyListItem>.Create(order))];
        _items.Clear();
        _items.AddRange(sorted);
    }

    /// <summary>The result of the first comparison that isn't a tie.</summary>
    private static int FirstDifference(int first, int second, int third = 0) => first != 0 ? first : second != 0 ? second : third;

    protected static int ByName(LazyListItem a, LazyListItem b) => string.Compare(a.Name, b.Name, StringComparison.CurrentCulture);

    private int ById(LazyListItem a, LazyListItem b) => string.CompareOrdinal(GetDataItemId(a.data), GetDataItemId(b.data));

    private int ByRarity(LazyListItem a, LazyListItem b) => GetDataItemRarity(a.data).CompareTo(GetDataItemRarity(b.data));

    private int ByAge(LazyListItem a, LazyListItem b) => GetDataItemAge(a.data).CompareTo(GetDataItemAge(b.data));
}
