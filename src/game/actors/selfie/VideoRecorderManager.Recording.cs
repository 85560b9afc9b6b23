using System.Globalization;
using static LocalizationDefDefines;

public partial class VideoRecorderManager
{
    private const float LongestMinutes = 60;
    private const string Extension = "mov";

    private MovieRecorder? _film;
    private Action? _stopRecordingCallback;
    private bool _hidesWindows;

    public bool IsRecording => _film is not null;

    public string TotalRecordingTime => _film is null ? "00:00" : $"{(int)_film.Length.TotalMinutes:D2}:{_film.Length.Seconds:D2}";
    public string RecordingTimeLimit => "1h";

    /// <summary>The folder that is offered for films. Made when it is needed.</summary>
    private static string VideoFolder => System.IO.Path.Combine(ScreenShotHandler.Folder, "Videos");

    /// <param name="stopRecordingCallback">Called when the recording ends, however that happens.</param>
    public void StartRecording(Action? stopRecordingCallback = null)
    {
        if (IsRecording)
            return;
        try
        {
            _film = new MovieRecorder();
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Fail(problem.Message);
            stopRecordingCallback?.Invoke();
            return;
        }
        _stopRecordingCallback = stopRecordingCallback;
        // Films that are started in the photo mode show only the world.
        _hidesWindows = CoreWindowManager.GetWindow<UI_Window_SelfieMode>().Exists();
        ShowWindows(!_hidesWindows);
        Capture.Film(_film);
        AudioOutputRecorderManager.instance.OrNull()?.SetAudioFrameCapturingState(_film);
        UI_Window_VideoRecording.OpenWindow();
    }

    private static void ShowWindows(bool isVisible)
    {
        UI_CanvasRoot.instance.OrNull()?.WindowCanvas.Enabled = isVisible;
        UI_Version.instance.OrNull()?.SceneObject.SetActive(isVisible);
    }

    public void ToggleRecording()
    {
        if (IsRecording)
            StopRecording();
        else
            StartRecording();
    }

    /// <summary>Ends the film, and asks the player where to keep it.</summary>
    public void StopRecording()
    {
        if (End() is { } film)
            Save(film).FireAndForget();
    }

    public void CancelRecording() => End()?.Dispose();

    private MovieRecorder? End()
    {
        if (_film is not { } film)
            return null;
        Capture.Film(null);
        AudioOutputRecorderManager.instance.OrNull()?.SetAudioFrameCapturingState(null);
        _film = null;
        if (_hidesWindows)
            ShowWindows(true);
        UI_Window_VideoRecording.CloseWindow();
        var callback = _stopRecordingCallback;
        _stopRecordingCallback = null;
        callback?.Invoke();
        return film;
    }

    private void WatchRecording()
    {
        if (_film is null || _film.Failure is null && _film.Length.TotalMinutes < LongestMinutes)
            return;
        if (_film.Failure is null)
            UI_Window_OkPopup.QueueWindow(Words(RECORDING_TIMESUP), Words(RECORDING_TIMELIMIT));
        StopRecording();
    }

    private static async Task Save(MovieRecorder film)
    {
        string file;
        try
        {
            file = await film.Finish();
        }
        catch (IOException problem)
        {
            film.Dispose();
            Fail(problem.Message);
            return;
        }
        while (File.Exists(file))
        {
            try
            {
                Directory.CreateDirectory(VideoFolder);
                string? target = await FileDialogs.Save(Words(RECORDING_SAVE), VideoFolder, GetDefaultVideoName(VideoFolder), Extension);
                if (!string.IsNullOrWhiteSpace(target))
                    await Task.Run(() => File.Move(file, target, overwrite: true));
                else if (await UI_Window_YesNoPopup.Ask(Words(RECORDING_DELETEQUESTION), Words(RECORDING_DELETE)))
                    File.Delete(file);
            }
            catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
            {
                // The player can choose another place.
                Fail(problem.Message);
                await Pause.Until(static () => !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_OkPopup)));
            }
        }
    }

    private static string Words(string id) => LocalizationChartData.GetString(id);

    private static void Fail(string reason)
    {
        Dbg.LogWarning($"A film could not be recorded or saved: {reason}");
        Analytics.Send("videoRecordingError", new Dictionary<string, object?> { ["ErrorMessage"] = reason });
        UI_Window_OkPopup.QueueWindow(Words(RECORDING_FAILED), Words(RECORDING_FAILEDTEXT));
    }

    /// <summary>"Recording" and the date. A further film of the same day gets a number.</summary>
    internal static string GetDefaultVideoName(string folder)
    {
        string first = $"Recording_{TimeProvider.System.GetLocalNow().ToString("MMM-dd-yyyy", CultureInfo.InvariantCulture)}", name = first;
        for (int number = 1; File.Exists(System.IO.Path.Combine(folder, $"{name}.{Extension}")); number++)
            name = $"{first}_{number}";
        return name;
    }
}
