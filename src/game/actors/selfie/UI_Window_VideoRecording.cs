/// <summary>Shows how long a film is, and ends it. Films don't show this window.</summary>
public class UI_Window_VideoRecording : UI_Window
{
    private const string ConfirmationVariableName = "UI_Window_VideoRecording_IsAskingForConfirmation";

    [Authored] private Label _timerText;
    [Authored] private Button _takeSelfieButton;

    private static VideoRecorderManager Recorder => VideoRecorderManager.instance.OrFail();

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_VideoRecording>();
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_VideoRecording>();

    public override void OnOpen()
    {
        // The back button would otherwise close the photo mode, which nobody sees during the film.
        _backButtonBehavior = Recorder.HidesWindows ? BackButtonBehavior.Custom : BackButtonBehavior.None;
        base.OnOpen();
        _takeSelfieButton.Interactable = !CorePlatformManager.IsMobilePlatform();
        // The question whether to throw the film away must not be in the film either.
        var root = UI_CanvasRoot.instance.OrFail();
        if (root.RecordingCanvas.OrNull() is { } canvas)
            root.AddAttachWindowOverride(typeof(UI_Window_YesNoDontAskAgain), canvas);
        if (Recorder.HidesWindows)
            TamselInputTouchControllerCanvas.instance.OrNull()?.MoveInto(SceneObject);
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        // The film can also end by itself, or with its key.
        UI_Window_YesNoDontAskAgain.CloseWindow();
        var root = UI_CanvasRoot.instance.OrFail();
        root.RemoveAttachWindowOverride(typeof(UI_Window_YesNoDontAskAgain), root.RecordingCanvas);
        TamselInputTouchControllerCanvas.instance.OrNull()?.MoveOutOf(SceneObject);
    }

    /// <summary>Call this when other windows are visible again: the back button is for them, and no longer ends the recording.</summary>
    internal void LeaveBackButton() => BackButtonHandler.Pop(BackButtonPressed);

    public override void OnBackButton() => BtnClicked_StopRecording();

    protected override void MUpdate()
    {
        base.MUpdate();
        if (Recorder.IsRecording)
            _timerText.Text = $"{Recorder.TotalRecordingTime} / {Recorder.RecordingTimeLimit}";
        else if (IsOpen)
            Close(); // the film ended while the window was still loading
    }

    [Callable] public void BtnClicked_StopRecording() => Recorder.StopRecording();

    /// <summary>Throws the film away. Asks first, unless the player doesn't want that. A second press means "yes".</summary>
    [Callable]
    public void BtnClicked_CancelRecording()
    {
        if (!LocalSaveManager.instance.GetBool(ConfirmationVariableName, true, inUseUserID: true)
            || CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoDontAskAgain)))
        {
            Cancel();
            return;
        }
        string[] texts = [.. new[]
        {
            LocalizationDefDefines.RECORDING_END, LocalizationDefDefines.RECORDING_ENDTEXT, LocalizationDefDefines.RECORDING_ENDYES,
            LocalizationDefDefines.RECORDING_GOBACK,
        }.Select(static id => LocalizationChartData.GetString(id))];
        UI_Window_YesNoDontAskAgain.OpenWindow(texts[0], texts[1], texts[2], texts[3], static isSure =>
        {
            if (isSure)
                Cancel();
        }, inCheckboxCallback: static isOn => LocalSaveManager.instance.SetBool(ConfirmationVariableName, !isOn, inUseUserID: true),
            prefersNo: true);
    }

    private static void Cancel() => Recorder.CancelRecording();

    [Callable] public void BtnClicked_TakePicture() => Recorder.TakeScreenshot(isHidingUI: true);
}
