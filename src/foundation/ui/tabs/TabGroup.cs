/// <summary>A simpler set of tabs, kept by a window itself.</summary>
[Authored]
public class TabGroup
{
    public List<OldTab> tabs = [];
    [Authored] private int _defaultTabIndex;

    /// <summary>With its place, the tab, and whether it was chosen by the set-up.</summary>
    [Runtime] public Action<int, OldTab, bool>? onTabSelected;

    /// <summary>-1 for none.</summary>
    public int CurrentTabIndex { get; private set; } = -1;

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

    public void SelectDefaultTab(bool inSelectedFromSetup) => SelectTab(_defaultTabIndex >= 0 && _defaultTabIndex < tabs.Count ? _defaultTabIndex : 0, inSelectedFromSetup);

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

    public void TabClicked(OldTab inTab, bool inSelectedFromSetup)
    {
        int index = tabs.IndexOf(inTab);
        if (index < 0)
            return;
        if (CurrentTabIndex >= 0 && CurrentTabIndex < tabs.Count)
            tabs[CurrentTabIndex].SetUnselected();
        inTab.SetSelected();
        CurrentTabIndex = index;
        onTabSelected?.Invoke(index, inTab, inSelectedFromSetup);
    }

    public void TabLeft()
    {
        if (CurrentTabIndex >= 1)
            SelectTab(CurrentTabIndex - 1, false);
    }

    public void TabRight()
    {
        if (tabs.Count >= 2)
            SelectTab(CurrentTabIndex + 1, false);
    }
}

[Authored]
public class OldTab
{
    private const float FadeSeconds = 0.25f;

    public Picture? tabHighlight;
    public Button tabBtn;
    public AlphaGroup? linkedGroup;

    /// <summary>Off while the contents are not seen.</summary>
    public Canvas? linkedCanvas;

    public void SetSelected()
    {
        Fade(1);
        if (linkedCanvas.Exists())
            linkedCanvas.Enabled = true;
    }

    public void SetUnselected() => Fade(0);

    private void Fade(float alpha)
    {
        if (tabHighlight.Exists())
        {
            Tweens.Kill(tabHighlight);
            tabHighlight.TweenAlpha(alpha, FadeSeconds);
        }
        if (!linkedGroup.Exists())
            return;
        Tweens.Kill(linkedGroup);
        var fade = linkedGroup.TweenAlpha(alpha, FadeSeconds);
        if (alpha == 0)
            fade.OnComplete(() => linkedCanvas.OrNull()?.Enabled = false);
    }
}

/// <summary>Looks of tabs that stand in a row.</summary>
public class UI_InlineTab : UI_ToggleButtonGraphic;

/// <summary>Looks of tabs that stand at the side.</summary>
public class UI_SideTab : UI_ToggleButtonGraphic;
