/// <summary>One tab: its button, and what is seen while it is chosen.</summary>
[Authored]
public class UI_Tab
{
    public TamselButton button;
    public SceneObject? gameObject;

    /// <summary>The title of the group while it is chosen.</summary>
    [ChartDef("Localization")] public string localizedHeaderDefId = "";
}

/// <summary>Several contents in one place, of which the player chooses one by its tab.</summary>
public class UI_TabGroup : BehaviourBase
{
    private const float FadeSeconds = 0.25f;

    [Authored] private int _defaultIndex = -1;
    [Authored] private bool _autoSetup = true;

    /// <summary>A click on the chosen tab leaves none.</summary>
    [Authored] private bool _allowNoneSelected;
    [Authored] private KxTextLabel? _headerText;
    [Authored] private List<UI_Tab> _tabs = [];

    private Action<int>? _onTabSelected;
    private bool _isSetup;

    public List<UI_Tab> Tabs => _tabs;

    /// <summary>-1 for none.</summary>
    public int CurrentSelected { get; private set; } = -1;

    protected override void OnEnable()
    {
        // A group that was set up before keeps its chosen tab when it is enabled again.
        if (_autoSetup && !_isSetup)
            Setup(_defaultIndex);
    }

    public void Setup(int inSelectedIndex, Action<int>? inOnTabSelected = null)
    {
        // Replaced at each call, so leaving the argument out drops the earlier callback.
        _onTabSelected = inOnTabSelected;
        if (!_isSetup)
        {
            // Buttons are hooked in the first Setup only, or one click would count several times.
            // The index is looked up at the click, so it holds even if the tabs have been
            // reordered.
            foreach (var tab in _tabs)
                tab.button.onClick.Add(() => OnTabClicked(_tabs.IndexOf(tab)));
        }
        _isSetup = true;
        // With three tabs, 7 becomes 2, and -1 becomes 0 unless none may be selected. Where none
        // is not allowed there must be at least one tab, as Clamp throws if its minimum exceeds
        // its maximum.
        Select(Math.Clamp(inSelectedIndex, _allowNoneSelected ? -1 : 0, _tabs.Count - 1), instant: true);
    }

    public void ClickTab(int inTabIndex)
    {
        if (inTabIndex >= 0 && inTabIndex < _tabs.Count && (_allowNoneSelected || inTabIndex != CurrentSelected))
            OnTabClicked(inTabIndex);
    }

    public void SetTabEnabled(int inTabIndex, bool inEnabled)
    {
        if (inTabIndex < 0 || inTabIndex >= _tabs.Count)
            return;
        // Leaves the chosen tab only where none is allowed; otherwise ClickTab ignores the call
        // and the tab stays chosen while disabled.
        if (!inEnabled && inTabIndex == CurrentSelected)
            ClickTab(inTabIndex);
        _tabs[inTabIndex].button.Interactable = inEnabled;
    }

    private void OnTabClicked(int index) => Select(_allowNoneSelected && index == CurrentSelected ? -1 : index, instant: false);

    private void Select(int index, bool instant)
    {
        CurrentSelected = index;
        for (int i = 0; i < _tabs.Count; i++)
        {
            _tabs[i].button.SetIsOnNoNotify(i == index);
            Show(_tabs[i].gameObject, i == index, instant);
        }
        // With no tab chosen, or no valid ID, the last title stays.
        if (_headerText.Exists() && index >= 0 && BaseDef.isValidDefID(_tabs[index].localizedHeaderDefId))
            _headerText.Text = LocalizationChartData.GetString(_tabs[index].localizedHeaderDefId);
        // Comes last, so the callback finds buttons and contents switched already. Setup raises it
        // too, and -1 means none.
        _onTabSelected?.Invoke(index);
    }

    private static void Show(SceneObject? content, bool shown, bool instant)
    {
        // Content that is already in the wanted state is left alone, so a click on the chosen tab
        // does not restart its fade.
        if (!content.Exists() || content.ActiveSelf == shown)
            return;
        content.SetActive(shown);
        if (!shown || instant || content.Get<AlphaGroup>() is not { } group)
            return;
        Tweens.Kill(group);
        group.Alpha = 0;
        group.TweenAlpha(1, FadeSeconds);
    }
}
