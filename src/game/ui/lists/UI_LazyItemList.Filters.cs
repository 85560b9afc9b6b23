/*
 * Holds the search text, category, filters and sort method, and rebuilds what the layout shows
 * whenever one of them changes. The setters and the filter methods end in FilterList, which drops
 * the selection, sorts the entries, tests each one and refills the children of the layout. It only
 * marks the layout dirty: places are worked out in the next layout pass, and rows come and go
 * after that. An entry has to pass the search, the category and the filters together.
 */
using Kx.Waiters;

// What of a list is shown, and in which order.
public abstract partial class UI_LazyItemList<T>
{
    private readonly Dictionary<string, HashSet<string>> _currentFilters = [];
    private int _currentCategoryIndex = -1;
    private int _currentSortMethod;
    private string _currentSearchString = "";

    // --- Settings -----------------------------------------------------------------------------------------------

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
            WaitController.CancelWaitersWithID(this);
            // With 10 entries the list is filtered at once, with 11 it waits for the pause. The ID
            // lets the next change, or OnDestroy, cancel a wait that still runs.
            if (_items.Count < FewItems)
                FilterList();
            else
                WaitController.DoAfterWait(SearchPause, FilterList).SetID(this);
        }
    }

    public List<string> SupportedFilters { get; } = [];

    private void SetupSupportedFilters()
    {
        SupportedFilters.Clear();
        foreach (string id in ListChartData.GetDefComponentWithDefID<ListDefComponent>(_supportedFiltersListDefId)?.DefIDs ?? [])
        {
            if (LocalizationChartData.GetDefWithDefID(id, true)?.localizedString is { Length: > 0 } filter)
                SupportedFilters.Add(filter);
        }
    }

    /// <summary>
    /// "Colour/Red" gives "Colour". A word without a slash gives an empty category, so such words
    /// are alternatives to each other.
    /// </summary>
    private static string CategoryOf(string filter) => filter.IndexOf('/') is >= 0 and var end ? filter[..end] : "";

    public void AddFilter(string inFilter)
    {
        string category = CategoryOf(inFilter);
        if (!_currentFilters.TryGetValue(category, out var filters))
            _currentFilters[category] = filters = [];
        if (filters.Add(inFilter))
            FilterList();
    }

    public void RemoveFilter(string inFilter)
    {
        if (_currentFilters.TryGetValue(CategoryOf(inFilter), out var filters) && filters.Remove(inFilter))
            FilterList();
    }

    // --- Filtering ----------------------------------------------------------------------------------------------

    /// <summary>Shows what matches, in order. Nothing is selected any more.</summary>
    public void FilterList()
    {
        DeselectCurrentItem();
        SortData();
        ShownCount = 0;
        _layout.childrenElements.Clear();
        foreach (var item in _items)
        {
            bool matches = ItemMatchesSearch(item) && ItemMatchesCategory(item) && ItemMatchesFilter(item);
            item.layoutElement.SetActive(matches);
            // Matches go in behind the earlier matches, the others to the end: A (match), B
            // (none), C (match) become A, C, B. Those that do not match stay among the children,
            // since the visibility pass walks these and takes the rows from inactive entries.
            _layout.childrenElements.Insert(matches ? ShownCount++ : _layout.childrenElements.Count, item.layoutElement);
        }
        _layout.SetDirty();
        ShowWhetherEmpty();
        PostListFilter(ShownCount);
    }

    protected virtual void PostListFilter(int inShownItemsCount) { }

    private void ShowWhetherEmpty()
    {
        // Goes on only when the list turns empty or stops being so, so further typing does not
        // restart the fade.
        if (!_noItemsGroup.Exists() || _noItemsGroup.SceneObject.ActiveSelf == (ShownCount == 0))
            return;
        _noItemsGroup.SceneObject.SetActive(ShownCount == 0);
        Tweens.Kill(_noItemsGroup);
        _noItemsGroup.Alpha = 0;
        _noItemsGroup.TweenAlpha(1, FadeSeconds);
    }

    /// <summary>
    /// A part of the name is enough, but a tag has to be equal as a whole: "swo" finds the name
    /// "Sword", not the tag "sword".
    /// </summary>
    private bool ItemMatchesSearch(LazyListItem item) =>
        item.Name.Contains(_currentSearchString, StringComparison.OrdinalIgnoreCase)
        || item.Tags.Exists(tag => tag.Equals(_currentSearchString, StringComparison.OrdinalIgnoreCase));

    /// <summary>One of the chosen words of each category.</summary>
    private bool ItemMatchesFilter(LazyListItem item)
    {
        foreach (var (category, filters) in _currentFilters)
        {
            // With Colour/Red, Colour/Blue and Size/Big chosen, an entry needs Size/Big and one of
            // the two colours. A category whose last word was removed keeps its empty set, which
            // must not shut anything out.
            if (filters.Count > 0 && !ItemMatchesFilter(item, category, filters))
                return false;
        }
        return true;
    }

    /// <summary>
    /// A chosen word that is not in SupportedFilters matches no entry here.
    /// </summary>
    protected virtual bool ItemMatchesFilter(LazyListItem inItem, string inFilterCategory, HashSet<string> inFilters) =>
        inFilters.Any(filter => SupportedFilters.Contains(filter, StringComparer.OrdinalIgnoreCase) && inItem.Filters.Contains(filter, StringComparer.OrdinalIgnoreCase));

    // --- Order --------------------------------------------------------------------------------------------------

    /// <summary>By name, unless the list has other orders too.</summary>
    protected virtual void SortData() => SortAToZ();

    /// <summary>
    /// List.Sort does not keep the order of equal entries, so the ID decides between equal names;
    /// otherwise these could swap places at each filtering.
    /// </summary>
    protected void SortAToZ() => Sort((a, b) => ByName(a, b) is var order and not 0 ? order : string.CompareOrdinal(GetDataItemId(a.data), GetDataItemId(b.data)));

    protected void SortRareToCommon() => Sort((a, b) => GetDataItemRarity(b.data).CompareTo(GetDataItemRarity(a.data)) is var order and not 0 ? order : ByName(a, b));

    /// <summary>
    /// The larger GetDataItemAge stands first: 20 comes before 5. Where a list does not override
    /// it, all are 0 and the name decides.
    /// </summary>
    protected void SortNewToOld() => Sort((a, b) => GetDataItemAge(b.data).CompareTo(GetDataItemAge(a.data)) is var order and not 0 ? order : ByName(a, b));

    protected void Sort(Comparison<LazyListItem> order) => _items.Sort(order);

    protected static int ByName(LazyListItem a, LazyListItem b) => string.Compare(a.Name, b.Name, StringComparison.CurrentCulture);
}
