/// <summary>A filter in the filter panel of a list. A click switches it on or off.</summary>
public class UI_ListFilterItem : BehaviourBase
{
    [Authored] private TamselButton? _toggleBtn;
    [Authored] private KxTextLabel _filterNameText;

    public Action<UI_ListFilterItem, bool>? OnSelected;

    public UI_ListFilterDropdown.CategorizedFilter Filter { get; private set; } = new("");

    protected override void OnCreate() => _toggleBtn.OrNull()?.toggleEvent.Add(ToggleBtnClicked_SelectFilter);

    public void Setup(UI_ListFilterDropdown.CategorizedFilter inFilter, Action<UI_ListFilterItem, bool> inOnSelectedCallback)
    {
        Filter = inFilter;
        OnSelected = inOnSelectedCallback;
        _filterNameText.Text = inFilter.Filter;
    }

    public void ToggleBtnClicked_SelectFilter(bool inIsOn) => OnSelected?.Invoke(this, inIsOn);
}
