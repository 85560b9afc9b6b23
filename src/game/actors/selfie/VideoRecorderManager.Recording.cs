using System.Globalization;
using static LocalizationDefDefines;

public partial class VideoRecorderManager
{
    private const float LongestMinutes = 60;
    private const string Extension = "mp4";

    /// <summary>The sizes of films for wide, for older and for almost square screens.</summary>
    private static readonly (float Shape, (int Width, int Height)[] Sizes)[] _resolutions =
    [
        (16f / 9, [(854, 480), (1280, 720), (1920, 1080)]), (4f / 3, [(640, 480), (1920, 1440)]), (5f / 4, [(1280, 1024)]),
    ];

    /// <summary>Films for which the player hasn't chosen a place yet.</summary>
    private readonly List<string> _unsaved = [];

    /// <summary>Films whose last pictures and list of contents are still being written.</summary>
    private readonly List<Task<string>> _ending = [];

    private MovieRecorder? _film;
    private Action? _stopRecordingCallback;

    /// <summary>True during films that were started in the photo mode. They show only the world.</summary>
    public bool HidesWindows { get; private set; }

    public bool IsRecording => _film is not null;

    public string TotalRecordingTime => _film is null ? "00:00" : $"{(int)_film.Length.TotalMinutes:D2}:{_film.Length.Seconds:D2}";
    public string RecordingTimeLimit => "1h";

    /// <summary>The folder that is offered for films. Made when it is needed.</summary>
    private static string VideoFolder => System.IO.Path.Combine(ScreenShotHandler.Folder, "Videos");

    /// <param name="stopRecordingCallback">Called when the recording or the photo mode ends, however that happens.</param>
    public void StartRecording(Action? stopRecordingCallback = null)
    {
        if (IsRecording)
            return;
        try
        {
            // The same folder as for finished films: those can be too large for the system's temporary folder.
            Directory.CreateDirectory(VideoFolder);
            var (width, height) = GetVideoResolution(Screen.PixelWidth, Screen.PixelHeight);
            _film = new MovieRecorder(VideoFolder, width, height);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Fail(problem.Message);
            stopRecordingCallback?.Invoke();
            return;
        }
        _stopRecordingCallback = stopRecordingCallback;
        HidesWindows = CoreWindowManager.GetWindow<UI_Window_SelfieMode>().Exists();
        ShowWindows(!HidesWindows);
        if (HidesWindows)
            CoreMessageManager.SendMessage(new PhotoFilmMessage(true));
        Capture.Film(_film);
        AudioOutputRecorderManager.instance.OrFail().SetAudioFrameCapturingState(_film);
        UI_Window_VideoRecording.OpenWindow();
    }

    /// <summary>The largest size for a film that fits the screen and has about its shape.</summary>
    public static (int Width, int Height) GetVideoResolution(int screenWidth, int screenHeight)
    {
        var sizes = _resolutions.MinBy(it => MathF.Abs(it.Shape - (float)screenWidth / screenHeight)).Sizes;
        return sizes.LastOrDefault(size => size.Width <= screenWidth && size.Height <= screenHeight, sizes[0]);
    }

    /// <summary>
    /// A trade or a journey, for example, ends the photo mode during its film. The player needs the windows then, so the film shows them, too.
    /// </summary>
    internal void LeavePhotoMode()
    {
        if (!IsRecording || !HidesWindows)
            return;
        GiveBack();
        CoreWindowManager.GetWindow<UI_Window_VideoRecording>().OrNull()?.LeaveBackButton();
    }

    private void GiveBack()
    {
        if (HidesWindows)
        {
            HidesWindows = false;
            ShowWindows(true);
            CoreMessageManager.SendMessage(new PhotoFilmMessage(false));
        }
        var callback = _stopRecordingCallback;
        _stopRecordingCallback = null;
        callback?.Invoke();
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
        else if (CoreWindowManager.GetWindow<UI_Window_SelfieMode>().OrNull() is { } photo)
            photo.BtnClicked_StartRecording(); // also hides the names, and leaves the player only the keys for walking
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
        UI_Window_VideoRecording.CloseWindow();
        GiveBack();
        return film;
    }

    private void WatchRecording()
    {
        if (_film is null || _film.Failure is null && !_film.IsOutOfRoom && _film.Length.TotalMinutes < LongestMinutes)
            return;
        if (_film.Failure is null && _film.IsOutOfRoom)
            UI_Window_OkPopup.QueueWindow(Words(RECORDING_FULL), Words(RECORDING_FULLTEXT));
        else if (_film.Failure is null)
            UI_Window_OkPopup.QueueWindow(Words(RECORDING_TIMESUP), Words(RECORDING_TIMELIMIT));
        StopRecording();
    }

    private async Task Save(MovieRecorder film)
    {
        string file;
        var ending = Task.Run(film.Finish);
        _ending.Add(ending);
        try
        {
            file = await ending;
        }
        catch (IOException problem)
        {
            film.Dispose();
            Fail(problem.Message);
            return;
        }
        finally
        {
            _ending.Remove(ending);
        }
        _unsaved.Add(file);
        while (File.Exists(file))
        {
            try
            {
                string? target = await FileDialogs.Save(Words(RECORDING_SAVE), VideoFolder, GetDefaultVideoName(VideoFolder), Extension);
                if (!string.IsNullOrWhiteSpace(target))
                    await Task.Run(() => File.Move(file, target, overwrite: true));
                else if (await UI_Window_YesNoPopup.Ask(Words(RECORDING_DELETEQUESTION), Words(RECORDING_DELETE), prefersNo: true,
                    inYesBtnText: Words(RECORDING_DELETEYES), inNoBtnText: Words(RECORDING_GOBACK)))
                    File.Delete(file);
            }
            catch (PlatformNotSupportedException)
            {
                UI_Window_OkPopup.QueueWindow(Words(RECORDING_SAVE), LocalizationChartData.Format(RECORDING_KEPT, Keep(file)));
            }
            catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
            {
                // The player can choose another place.
                bool isRead = false;
                Fail(problem.Message, () => isRead = true);
                await Pause.Until(() => isRead);
            }
        }
        _unsaved.Remove(file);
    }

    /// <summary>Gives a film the name that the dialog would have proposed.</summary>
    private static string Keep(string film)
    {
        string target = System.IO.Path.Combine(VideoFolder, $"{GetDefaultVideoName(VideoFolder)}.{Extension}");
        File.Move(film, target);
        return target;
    }

    /// <summary>Nobody can choose a place any more, because the game ends or starts anew. No film is lost by that.</summary>
    private void KeepFilms()
    {
        if (End() is { } running)
            _ending.Add(Task.Run(running.Finish));
        foreach (var film in (Task<string>[])[.. _unsaved.Select(Task.FromResult), .. _ending])
        {
            try
            {
                string file = film.GetAwaiter().GetResult();
                if (File.Exists(file))
                    Dbg.ReleaseLog($"The film is in {Keep(file)}");
            }
            catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
            {
                Dbg.LogWarning($"A film could not be saved: {problem.Message}");
            }
        }
        _ending.Clear();
        _unsaved.Clear();
    }

    private static string Words(string id) => LocalizationChartData.GetString(id);

    private static void Fail(string reason, Action? read = null)
    {
        Dbg.LogWarning($"A film could not be recorded or saved: {reason}");
        Analytics.Send("videoRecordingError", new Dictionary<string, object?> { ["ErrorMessage"] = reason });
        UI_Window_OkPopup.QueueWindow(Words(RECORDING_FAILED), Words(RECORDING_FAILEDTEXT), inOkCallback: read);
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

/// <summary>A film of the photo mode has begun or ended.</summary>
public class PhotoFilmMessage(bool isRunning) : Message
{
    public readonly bool IsRunning = isRunning;
}
