/// <summary>Waits for several routines together. Can show their progress on the loading screen.</summary>
public class QRoutineCollection
{
    /// <summary>If true, the log tells in each frame which routines still run.</summary>
    public bool verbose;

    private readonly List<QRoutine> _qroutines = [];

    public bool UseProgressScreen { get; set; }
    public string ProgressLabel { get; set; } = "Downloading...";
    public bool HasQRoutines => _qroutines.Count > 0;

    public T Add<T>(T routine) where T : QRoutine
    {
        _qroutines.Add(routine);
        return routine;
    }

    /// <summary>Lets another routine wait until all routines of the collection have ended.</summary>
    public IEnumerator WaitForQRoutines()
    {
        float initialCount = _qroutines.Count;
        while (_qroutines.Count > 0)
        {
            _qroutines.RemoveAll(static routine => !routine.Running);
            if (verbose)
                LogRemaining();
            if (ShowsProgress)
            {
                var screen = UI_ProgressScreen.instance!;
                float percent = (1 - _qroutines.Count / initialCount) * 100;
                screen.State = UI_ProgressScreen.UI_ProgressState.ProgressBar;
                screen.SetProgressLabelWithIndex(0, $"{ProgressLabel} {percent:n0}%");
                screen.SetProgressBar(percent);
            }
            yield return null;
        }
        if (ShowsProgress)
            UI_ProgressScreen.instance!.State = UI_ProgressScreen.UI_ProgressState.Spinner;
        yield return QRoutine.NoYield();
    }

    private bool ShowsProgress => UseProgressScreen && UI_ProgressScreen.instance.Exists() && UI_ProgressScreen.instance.IsVisible;

    private void LogRemaining()
    {
        foreach (var routine in _qroutines)
            Log.Info($"#ROUTINE# {routine.RoutineName} State: {routine.state} Group: {routine.parentGroup.Name}");
    }
}
