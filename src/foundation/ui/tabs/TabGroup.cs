/// <summary>A simple group of tabs as a field of a window.</summary>
[NotYetUsed("For windows with their tabs in a field. New windows use UI_TabGroup.")]
[Authored]
public class TabGroup
{
    public List<OldTab> tabs = [];
    [Authored] private int _defaultTabIndex;

    /// <summary>Called with the tab's index, the tab, and whether <see cref="Setup"/> has selected it.</summary>
    [Runtime] public Action<int, OldTab, bool>? onTabSelected;

    /// <summary>The index of the selected tab; -1 if there is none.</summary>
    public int CurrentTabIndex { get; private set; } = -1;

    /// <summary>
    /// Stores the callback before it selects the default tab, so the callback also hears of that
    /// first selection, with true as its last argument.
    /// </summary>
    public void Setup(Action<int, OldTab, bool>? inOnTabSelected)
    {
        onTabSelected = inOnTabSelected;
        foreach (var tab in tabs)
        {
            tab.tabBtn.onClick.Add(() => TabClicked(tab, false));
            tab.SetUnselected();
        }
        SelectDefaultTab(true);
    }

    public void SelectDefaultTab(bool inSelectedFromSetup)
    {
        // An index outside the list falls back to the first tab. If there are no tabs, SelectTab
        // ignores the 0 as well.
        bool exists = _defaultTabIndex >= 0 && _defaultTabIndex < tabs.Count;
        SelectTab(exists ? _defaultTabIndex : 0, inSelectedFromSetup);
    }

    public void SelectCurrentTab()
    {
        if (CurrentTabIndex < 0)
            SelectDefaultTab(false);
        else
            SelectTab(CurrentTabIndex, false);
    }

    public void SelectTab(int inTabIndex, bool inSelectedFromSetup)
    {
        if (inTabIndex >= 0 && inTabIndex < tabs.Count)
            TabClicked(tabs[inTabIndex], inSelectedFromSetup);
    }

    public void SelectTab(OldTab inTab, bool inSelectedFromSetup) => TabClicked(inTab, inSelectedFromSetup);

    /// <summary>
    /// All selections end here, whether by click, index or step. A tab that isn't in the list
    /// changes nothing.
    /// </summary>
    public void TabClicked(OldTab inTab, bool inSelectedFromSetup)
    {
        int index = tabs.IndexOf(inTab);
        if (index < 0)
            return;
        // The old tab is deselected before the new one is selected. If both are the same tab, it
        // therefore ends up selected, and the callback is called again.
        if (CurrentTabIndex >= 0 && CurrentTabIndex < tabs.Count)
            tabs[CurrentTabIndex].SetUnselected();
        inTab.SetSelected();
        CurrentTabIndex = index;
        onTabSelected?.Invoke(index, inTab, inSelectedFromSetup);
    }

    public void TabLeft()
    {
        // Stops at the first tab instead of going round to the last.
        if (CurrentTabIndex >= 1)
            SelectTab(CurrentTabIndex - 1, false);
    }

    public void TabRight()
    {
        // SelectTab ignores an index past the end, so the last tab stays selected. With no
        // selection, -1 + 1 selects the first tab.
        if (tabs.Count >= 2)
            SelectTab(CurrentTabIndex + 1, false);
    }
}
