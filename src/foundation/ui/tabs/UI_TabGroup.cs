/// <summary>A group of tabs. Shows the contents of the selected tab and hides the others.</summary>
public class UI_TabGroup : BehaviourBase
{
    private const float SecondsBetweenTabs = 0.25f;

    [Authored] private int _defaultIndex = -1;
    [Authored] private bool _autoSetup = true;
    [Authored] private bool _allowSelectCurrent;

    /// <summary>Whether a click on the selected tab deselects it, so that no contents show.</summary>
    [Authored] private bool _allowNoneSelected;

    /// <summary>
    /// Whether the old contents disappear before the new ones appear. Only applies if <see cref="_allowNoneSelected"/> is true.
    /// </summary>
    [Authored] private bool _selectNoneBeforeSwitching = true;

    /// <summary>Whether hidden contents are deactivated. If false, they are only made transparent.</summary>
    [Authored] private bool _controlActive = true;

    /// <summary>The layout of the contents, if they move into place smoothly.</summary>
    [Authored] private KxSmoothLayout? _smoothLayout;

    /// <summary>The layout that scrolls to the selected tab. If null, <see cref="_smoothLayout"/> does.</summary>
    [Authored] private KxSmoothLayout? _rootSmoothLayout;
    [Authored] private KxTextLabel? _headerText;
    [Authored] private List<UI_Tab> _tabs = [];

    private Action<int>? _onTabSelected;
    private bool _isSetup;

    public bool AllowSelectCurrent => _allowSelectCurrent;
    public bool AllowNoneSelected => _allowNoneSelected;
    public bool ControlActive => _controlActive;
    public KxSmoothLayout? SmoothLayout => _smoothLayout.OrNull();
    public KxSmoothLayout? RootSmoothLayout => _rootSmoothLayout.OrNull() ?? SmoothLayout;
    public KxTextLabel? HeaderText => _headerText.OrNull();
    public List<UI_Tab> Tabs => _tabs;

    /// <summary>The index of the selected tab; -1 if there is none.</summary>
    public int CurrentSelected { get; private set; } = -1;

    protected override void OnEnable()
    {
        if (_autoSetup && !_isSetup)
            Setup(_defaultIndex);
    }

    public void Setup(int inSelectedIndex, Action<int>? inOnTabSelected = null)
    {
        int index = Math.Clamp(inSelectedIndex, _allowNoneSelected ? -1 : 0, _tabs.Count);
        for (int i = 0; i < _tabs.Count; i++)
            _tabs[i].Setup(i == index, this);
        _onTabSelected = inOnTabSelected;
        CurrentSelected = index;
        _onTabSelected?.Invoke(index);
        _isSetup = true;
    }

    /// <summary>Selects a tab as if the player had clicked it.</summary>
    public void ClickTab(int inTabIndex)
    {
        if (inTabIndex < 0 || inTabIndex >= _tabs.Count)
            return;
        var button = _tabs[inTabIndex].button;
        if (button.IsOn && !_allowNoneSelected)
            return;
        button.IsOn = !button.IsOn;
        button.onClick.Invoke();
    }

    [NotYetUsed("For tabs that are locked at first.")]
    public void SetTabEnabled(int inTabIndex, bool inEnabled)
    {
        if (inTabIndex < 0 || inTabIndex >= _tabs.Count)
            return;
        if (!inEnabled && inTabIndex == CurrentSelected)
            ClickTab(inTabIndex);
        _tabs[inTabIndex].button.Interactable = inEnabled;
    }

    /// <summary>Called after a click, when the tab's button has already changed its state.</summary>
    public void OnTabClicked(UI_Tab inClickedTab)
    {
        // A tab that was clicked a moment ago must not appear after this one.
        Tweens.Kill(this);
        int index = _tabs.IndexOf(inClickedTab);
        if (!inClickedTab.button.IsOn && _allowNoneSelected)
            index = -1;
        if (!_allowNoneSelected || !_selectNoneBeforeSwitching || CurrentSelected == -1 || index == -1)
        {
            DoTabClicked(inClickedTab, index);
            return;
        }
        foreach (var tab in _tabs)
            tab.SetActive(false);
        Report(-1);
        Tweens.Call(SecondsBetweenTabs, () =>
        {
            foreach (var tab in _tabs)
                tab.SetActive(tab == inClickedTab);
            Report(index);
        }, this).On(TweenTime.Unscaled);
    }

    public void DoTabClicked(UI_Tab inClickedTab, int inTabIndex)
    {
        foreach (var tab in _tabs)
            tab.SetActive(tab == inClickedTab && (tab.button.IsOn || !_allowNoneSelected));
        Report(inTabIndex);
    }

    private void Report(int index)
    {
        CurrentSelected = index;
        _onTabSelected?.Invoke(index);
    }
}
