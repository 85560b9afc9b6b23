// What the authoring tool does at the moment, and what is chosen in it.
public static partial class PropertyEditor
{
    public enum State
    {
        Idle = 0, NotLoggedIn = 1, LoggingIn = 2, FailedLoggingIn = 3, Refreshing = 4, FailedRefreshing = 5, RefreshingHistory = 6,
        FailedRefreshingHistory = 7, Committing = 8, FailedCommitting = 9, Posting = 10, FailedPosting = 11,
    }

    private static readonly List<Project> _projects = [];
    private static State _currentState;
    private static DateTime _currentStateSetTime;
    private static string _currentStateHeader = "", _currentStateProgress = "";
    private static string? _currentProjectName, _currentChartName;
    private static string? _propertyChartCacheFolderPath;

    /// <summary>Components in an older format can be edited too. They get the format of this version of the game then.</summary>
    public static bool FormatMode { get; set; }

    /// <summary>The developer who is logged in; empty without one. The password is never kept.</summary>
    public static string LoginUserName => Lathwork.UserName;

    public static IReadOnlyList<Project> Projects => _projects;

    /// <summary>Finds a project by its name or its label.</summary>
    public static Project? GetProject(string name) => _projects.Find(project => project.name == name || project.label == name);

    /// <summary>A failed state stays until something else begins.</summary>
    public static State CurrentState
    {
        get => _currentState;
        set
        {
            (_currentStateSetTime, _currentState) = (CoreDateUtils.Now, value);
            Log($"CurrentState set to {value}");
            (_currentStateHeader, _currentStateProgress) = ($"{value}", "");
        }
    }

    public static DateTime CurrentStateSetTime => _currentStateSetTime;

    public static string CurrentStateHeader
    {
        get => _currentStateHeader;
        set => _currentStateHeader = value;
    }

    public static string CurrentStateProgress
    {
        get => _currentStateProgress;
        set => _currentStateProgress = value;
    }

    private static void SetState(State state, string header, string progress) =>
        (CurrentState, CurrentStateHeader, CurrentStateProgress) = (state, header, progress);

    public static string CurrentProjectName
    {
        get => _currentProjectName ?? CoreGlobalSettingsManager.coreInstance.OrNull()?.DataServerProject ?? "";
        set => _currentProjectName = value;
    }

    public static string CurrentChartName
    {
        get => _currentChartName ?? Chart.AllLabel;
        set => _currentChartName = value;
    }

    public static Project? CurrentProject
    {
        get => GetProject(CurrentProjectName);
        set => CurrentProjectName = value?.name ?? "";
    }

    /// <summary>The chosen chart. Without one, the first of the project, which lists all definitions.</summary>
    public static Chart? CurrentChart
    {
        get => CurrentProject is { } project ? project.GetChart(CurrentChartName) ?? project.Charts.FirstOrDefault() : null;
        set => CurrentChartName = value?.name ?? "";
    }

    /// <summary>Holds the last version of each chart, so that only changed charts are downloaded, and edits that were not sent yet.</summary>
    public static string PropertyChartCacheFolderPath
    {
        get
        {
            string folder = _propertyChartCacheFolderPath
                ?? System.IO.Path.Combine(PersistentDataPathUtil.PersistentDataPath ?? System.IO.Path.GetTempPath(), "Authoring");
            Directory.CreateDirectory(folder);
            return folder;
        }
        set => _propertyChartCacheFolderPath = value;
    }

    /// <summary>The trace of the tool, for those who look for a fault in it.</summary>
    [System.Diagnostics.Conditional("TRACE_AUTHORING")]
    public static void Log(string text) => Dbg.Log($"#PropertyEditor# {text}");
}
