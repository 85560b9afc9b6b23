/// <summary>
/// The tool with which developers change definitions: texts, items, prices and everything else in the charts. Changes stay here until they are
/// sent, and reach the game when they are delivered.
/// </summary>
public partial class UI_Window_Definitions : UI_Window
{
    private const string ToolId = "1430";

    [Authored] private SceneObject _loginGroup;
    [Authored] private AlphaGroup _workGroup;
    [Authored] private InputField _email;
    [Authored] private InputField _password;
    [Authored] private InputField _comment;
    [Authored] private InputField _search;
    [Authored] private KxTextLabel _filterText;
    [Authored] private KxTextLabel _stateText;
    [Authored] private UI_LazyItemList_Charts _charts;
    [Authored] private UI_LazyItemList_Definitions _definitions;

    private Routine? _work;

    protected override bool HoldsInput => true;

    /// <summary>True while the service works for the tool. Buttons do nothing then.</summary>
    public bool IsBusy => _work is { IsRunning: true };

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_Definitions>();

    public override void OnOpen()
    {
        base.OnOpen();
        _charts.OnItemClicked += ShowChart;
        _definitions.OnItemClicked += Choose;
        _email.SetSilently(Lathwork.LastUserName);
        ShowLogin(true);
        Lathwork.promptUserforAccess(ToolId, OnLoggedIn);
        StartRoutine(Watch());
        StartRoutine(WatchLocks());
    }

    public override void OnClose(bool inAnimate)
    {
        TakeTyped();
        Keep();
        base.OnClose(inAnimate);
    }

    protected override void OnQuit()
    {
        base.OnQuit();
        TakeTyped();
        Keep();
    }

    /// <summary>Ends the editing of a field, so that what was typed into it counts.</summary>
    private static void TakeTyped() => Focus.Select(null);

    private static void Keep()
    {
        if (DefDrafts.HaveChanged && PropertyEditor.CurrentProject is { IsLoaded: true } project)
            DefDrafts.Save(project);
    }

    /// <summary>Keeps edits on the disk soon after they were made, and shows what the service does, or the form if the login has ended.</summary>
    private IEnumerator Watch()
    {
        while (true)
        {
            // A login lasts some hours, and any request can be the one that finds it ended.
            if (Lathwork.AuthToken.Length == 0 && !IsBusy && _workGroup.SceneObject.ActiveSelf)
            {
                TakeTyped();
                ShowLogin(true);
                PropertyEditor.CurrentStateProgress = "Your login has ended";
            }
            Keep();
            string progress = PropertyEditor.CurrentStateProgress;
            int unsent = PropertyEditor.CurrentProject?.Charts.Where(static chart => chart.commitable)
                .Sum(static chart => chart.defEntries.Count(static entry => entry.IsDirty)) ?? 0;
            _stateText.Text = progress.Length > 0 ? Markup.Literal(progress) : unsent > 0 ? $"{unsent} changed, not sent yet"
                : Lathwork.AuthToken.Length > 0 ? "Everything is sent" : "";
            yield return Wait.RealSeconds(0.3f);
        }
    }

    /// <summary>Soon shows that a colleague has locked the definition on the screen, or doesn't need it any more.</summary>
    private IEnumerator WatchLocks()
    {
        while (true)
        {
            yield return Wait.RealSeconds(15);
            if (IsBusy || Lathwork.AuthToken.Length == 0 || PropertyEditor.CurrentProject is not { IsLoaded: true } project)
                continue;
            string before = _entry is null ? "" : HolderOf(_entry);
            yield return project.RefreshLocksRoutine();
            if (_entry is null || IsBusy || HolderOf(_entry) == before)
                continue;
            TakeTyped();
            ShowEntry(_entry);
        }
    }

    private void ShowLogin(bool isShown)
    {
        _loginGroup.SetActive(isShown);
        _workGroup.SceneObject.SetActive(!isShown);
    }

    [Callable]
    public void BtnClicked_LogIn()
    {
        Lathwork.promptUserforAccess(ToolId, OnLoggedIn);
        Lathwork.login(_email.Text, _password.Text);
        _password.SetSilently("");
    }

    private void OnLoggedIn(bool success, string token)
    {
        if (!this.Exists())
            return;
        if (success)
        {
            ShowLogin(false);
            Do(Load());
        }
        else
        {
            PropertyEditor.CurrentState = PropertyEditor.State.FailedLoggingIn;
            PropertyEditor.CurrentStateProgress = "The service doesn't know this login, or the account is no developer's.";
        }
    }

    /// <summary>Starts work with the service, unless some is still going on.</summary>
    private void Do(IEnumerator work)
    {
        if (IsBusy)
            return;
        TakeTyped();
        Keep();
        _work = StartRoutine(Alone(work));
    }

    /// <summary>Nothing can be edited meanwhile, because newer definitions may take the place of those on the screen.</summary>
    private IEnumerator Alone(IEnumerator work)
    {
        _workGroup.Interactable = false;
        try
        {
            yield return work;
        }
        finally
        {
            _workGroup.Interactable = true;
        }
    }

    private IEnumerator Load()
    {
        yield return PropertyEditor.RefreshProjectsAndChartsRoutine(ShowAll);
        if (PropertyEditor.CurrentProject is not { IsLoaded: true })
        {
            // The definitions on the screen belong to no project any more: changes of them would be lost.
            _charts.Show([]);
            _definitions.Show([]);
            ShowEntry(null);
        }
    }

    /// <summary>Shows which definitions and charts have changes that were not sent yet.</summary>
    private void RefreshRows()
    {
        _definitions.RefreshRows();
        _charts.RefreshRows();
    }

    private void ShowAll()
    {
        var project = PropertyEditor.CurrentProject!;
        string entry = _entry?.defID ?? "";
        var chart = PropertyEditor.CurrentChart!;
        _charts.Show(project.Charts);
        if (_charts.CurrentlySelectedData != chart)
            _charts.SelectItem(chart);
        ShowChart(chart);
        if (project.GetDefEntry(entry) is not { } same)
            return;
        Select(same);
        _definitions.ScrollToSelectedItem();
    }

    private void ShowChart(PropertyEditor.Chart chart)
    {
        if (PropertyEditor.CurrentChart != chart)
            _filter = Everything;
        PropertyEditor.CurrentChart = chart;
        ShowFound();
        ShowEntry(null);
    }
}
