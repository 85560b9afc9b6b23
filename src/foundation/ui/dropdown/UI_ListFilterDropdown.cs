/// <summary>A panel with filters for a list, in groups that can be folded. Each filter can be switched on and off.</summary>
public class UI_ListFilterDropdown : UI_PopDownPanel
{
    [Authored] private Transform _content;
    [Authored] private TamselButton? _dropdownToggleBtn;

    // Templates for the rows.
    [Authored] private UI_ListFilterItem _filterItemPrefab;
    [Authored] private UI_ListFilterCategory _filterCategoryPrefab;

    /// <summary>The list to filter, if no code calls <see cref="Setup"/>.</summary>
    [Authored] private IFilterable? _autoFilterTarget;

    private List<CategorizedFilter> _filters = [];
    private IFilterable? _filterTarget;

    /// <summary>A filter such as "Colour/Red": "Red" in the category "Colour". Without a slash, it has no category.</summary>
    public sealed class CategorizedFilter(string originalFilterString)
    {
        private readonly int _slash = originalFilterString.IndexOf('/');

        public string OriginalFilterString => originalFilterString;
        public string Category => _slash < 0 ? "" : originalFilterString[.._slash];
        public string Filter => originalFilterString[(_slash + 1)..];
    }

    protected override void MAwake()
    {
        base.MAwake();
        _dropdownToggleBtn.OrNull()?.toggleEvent.Add(ToggleBtnClicked_Dropdown);
    }

    public void ToggleBtnClicked_Dropdown(bool inIsOn)
    {
        if (!inIsOn)
        {
            CoreWindowManager.DefocusPanel(this);
            return;
        }
        if (!_filterTarget.Exists() && _autoFilterTarget.Exists())
            Setup(_autoFilterTarget);
        if (!_filterTarget.Exists())
            Dbg.LogError("Filter Dropdown has not been setup and cannot be enabled!", this);
        else
            CoreWindowManager.FocusPanel(this);
    }

    public override void OnLoseFocus()
    {
        base.OnLoseFocus();
        _dropdownToggleBtn.OrNull()?.SetIsOnNoNotify(false);
    }

    public void Setup(IFilterable inFilterTarget)
    {
        _filterTarget = inFilterTarget;
        // Filters without a category come first. Within a category, the list's own order is kept.
        _filters =
        [
            .. inFilterTarget.SupportedFilters.Distinct(StringComparer.OrdinalIgnoreCase).Select(filter => new CategorizedFilter(filter))
                .OrderBy(filter => filter.Category, StringComparer.CurrentCulture),
        ];
        UI_ListFilterCategory? category = null;
        foreach (var filter in _filters)
        {
            if (filter.Category != (category.OrNull()?.Category ?? ""))
                category = SpawnCategoryItem(filter.Category);
            SpawnFilterItem(filter, category);
        }
    }

    public UI_ListFilterCategory SpawnCategoryItem(string inCategory)
    {
        var category = _filterCategoryPrefab.SceneObject.Copy(_content.SceneObject, active: true).Get<UI_ListFilterCategory>()!;
        category.Setup(inCategory);
        return category;
    }

    public UI_ListFilterItem SpawnFilterItem(CategorizedFilter inFilter, UI_ListFilterCategory? inCategory)
    {
        var parent = inCategory.Exists() ? inCategory.Rows : _content.SceneObject;
        var row = _filterItemPrefab.SceneObject.Copy(parent, active: true).Get<UI_ListFilterItem>()!;
        row.Setup(inFilter, OnFilterToggled);
        return row;
    }

    public void OnFilterToggled(UI_ListFilterItem inFilterItem, bool inIsSelected)
    {
        if (inIsSelected)
            _filterTarget!.AddFilter(inFilterItem.Filter.OriginalFilterString);
        else
            _filterTarget!.RemoveFilter(inFilterItem.Filter.OriginalFilterString);
    }
}
