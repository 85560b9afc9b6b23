/// <summary>A window with all notifications since the start of the game.</summary>
public class UI_Window_Notifications : UI_Window
{
    /// <summary>
    /// Setup has no tab for Events and treats it like an unknown value: it falls back to the last
    /// visible tab.
    /// </summary>
    public enum OpenTarget { Default = 0, Events = 1, Quests = 2, Notifications = 3 }

    private const string LAST_TAB_SELECTED_KEY = "UI_Window_Notifications_LastTabSelected";
    private const int NoTab = -1, QuestsTab = 0, NotificationsTab = 1;

    [Authored] private UI_TabGroup _tabGroup;

    /// <summary>
    /// Null means that the saved value hasn't been read yet, unlike -1, which means that no tab is
    /// saved.
    /// </summary>
    private int? _lastTabSelected;

    protected override bool HoldsInput => true;
    protected override bool ClosesOnJourney => true;

    /// <summary>The tab that the player selected last, also before a restart. -1 for none.</summary>
    public int LastTabSelected
    {
        get => _lastTabSelected ??= LocalSaveManager.instance.GetInt(LAST_TAB_SELECTED_KEY, NoTab, true);
        set
        {
            // Saves only real changes. Before the first read the field is null, so the first value
            // set is always written.
            if (_lastTabSelected == value)
                return;
            _lastTabSelected = value;
            LocalSaveManager.instance.SetInt(LAST_TAB_SELECTED_KEY, value, true);
        }
    }

    public static void OpenWindow(OpenTarget inOpenTarget = OpenTarget.Default) =>
        CoreWindowManager.OpenWindow<UI_Window_Notifications>(window => window.Setup(inOpenTarget));

    public static void QueueWindow(OpenTarget inOpenTarget = OpenTarget.Default) =>
        CoreWindowManager.QueueWindow<UI_Window_Notifications>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inOpenTarget));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Notifications>();

    public void Setup(OpenTarget inOpenTarget)
    {
        // The wish is only a suggestion, because the tab may be missing or its button hidden. With
        // nothing saved, Default gives -1, and the search from the end then finds tab 1 if that is
        // the last visible one. If no button is visible, the search gives -1 too, and the tab
        // group receives that.
        int tab = inOpenTarget switch
        {
            OpenTarget.Default => LastTabSelected,
            OpenTarget.Quests => QuestsTab,
            OpenTarget.Notifications => NotificationsTab,
            _ => NoTab,
        };
        // New players haven't chosen a tab yet. They see the messages.
        if (tab < 0 || tab >= _tabGroup.Tabs.Count || !_tabGroup.Tabs[tab].button.SceneObject.ActiveSelf)
            tab = _tabGroup.Tabs.FindLastIndex(static offered => offered.button.SceneObject.ActiveSelf);
        _tabGroup.Setup(tab, OnTabSelected);
    }

    /// <summary>
    /// The tab group calls this with the chosen tab. The property stores it, so the next opening
    /// with Default returns there.
    /// </summary>
    public void OnTabSelected(int inTabIndex) => LastTabSelected = inTabIndex;
}
