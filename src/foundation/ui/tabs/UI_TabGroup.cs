/// <summary>Several contents in one place, of which the player chooses one by its tab.</summary>
public class UI_TabGroup : BehaviourBase
{
    private const float SecondsBetweenTabs = 0.25f;

    [Authored] private int _defaultIndex = -1;
    [Authored] private bool _autoSetup = true;
    [Authored] private bool _allowSelectCurrent;

    /// <summary>A click on the chosen tab leaves none.</summary>
    [Authored] private bool _allowNoneSelected;

    /// <summary>Then the former content goes before the next one comes.</summary>
    [Authored] private bool _selectNoneBeforeSwitching = true;

    /// <summary>Contents are switched off while they are not seen, not only faded.</summary>
    [Authored] private bool _controlActive = true;

    /// <summary>Lays out the contents, which then glide in.</summary>
    [Authored] private KxSmoothLayout? _smoothLayout;

    /// <summary>Scrolls to the chosen tab; that of the contents unless another one is set.</summary>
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

    /// <summary>-1 for none.</summary>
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

    /// <summary>As if the player had clicked it.</summary>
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

    public void SetTabEnabled(int inTabIndex, bool inEnabled)
    {
        if (inTabIndex < 0 || inTabIndex >= _tabs.Count)
            return;
        if (!inEnabled && inTabIndex == CurrentSelected)
            ClickTab(inTabIndex);
        _tabs[inTabIndex].button.Interactable = inEnabled;
    }

    /// <summary>Its button has switched itself already.</summary>
    public void OnTabClicked(UI_Tab inClickedTab)
    {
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
        Tweens.Kill(this);
        Tweens.Call(SecondsBetweenTabs, () =>
        {
            foreach (var tab in _tabs)
                tab.SetActive(tab == inClickedTab);
            Report(index);
        }, this);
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
