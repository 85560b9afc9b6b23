/*
 * Runs one showing from start to end as a routine. BeginPlay takes the view, input and HUD in
 * PrePlay, waits for Play, settles the result in EndPlayback, holds the last picture and returns
 * things in GiveBack. Skipping and cancelling don't stop the routine: they set _requestedEnd,
 * which the waiting loops check each frame. PlaybackState tells whether the flight runs, IsShown
 * whether something is still taken, and OnDisable uses both to clean up when the routine can't
 * finish.
 */
using Ardmoth;

// Plays the cutscene, and gives back all that it has taken.
public partial class Cutscene
{
    private HideHudHold _hud;
    private GameplayInputHold _input;
    /// <summary>
    /// Blocks a second question, and is cleared by EndPlayback to settle an open one.
    /// </summary>
    private bool _isAskingToSkip;

    /// <summary>True until the player has the view back. That is later than the end of the flight if a last picture stays.</summary>
    public bool IsShown { get; private set; }

    private IEnumerator BeginPlay()
    {
        // A request left from before must not end the new showing at once.
        _requestedEnd = null;
        // Must come before the skip canvas and the animation start, which both check for it.
        PlaybackState = CutscenePlaybackState.Playing;
        UI_Window_Minimap.DelayShowLocation = _delayLevelNameDisplay;
        Cursor.IsLocked = false;
        PrePlay();
        StartRoutine(DisplaySkipCanvas());
        yield return Play();
        // Counts and saves before the last picture, so a player who leaves during that picture has
        // still seen the cutscene.
        EndPlayback();
        yield return FinalShot();
        GiveBack();
    }

    /// <summary>
    /// PostPlay undoes what is taken here. Whatever is added to one needs its counterpart in the
    /// other.
    /// </summary>
    protected virtual void PrePlay()
    {
        IsShown = true;
        TakeView();
        _input.Take();
        SteerCamera(false);
        _hud.Take();
        CoreMessageManager.SendMessage(new HideNamebarsCommand(true));
        UI_Window_SystemNotifications.IsFilmPlaying = true;
        SetCursorEnabled(_isSkippable);
        TamselAudioManager.instance.OrNull()?.AudioListenerOverride = Camera.OrNull()?.SceneObject;
        ActorNPCSpawner.CullingPointOverride = Camera.OrNull()?.SceneObject;
        // PostPlay pops this same method, so the back button asks to skip just while the cutscene
        // is shown.
        BackButtonHandler.Push(Skip);
    }

    /// <summary>
    /// Glides to the start, waits for the animator to leave its idle state, then follows the
    /// flight. Without an animator the playback time stays 0, and a request is what ends the last
    /// loop.
    /// </summary>
    protected virtual IEnumerator Play()
    {
        yield return InterpolateCameraToStartAnimationOffset();
        EnableAnimation();
        // The first change of state takes a frame.
        while (!IsFinishCutsceneRequested && Animator.OrNull()?.CurrentState().Is(_idleAnimationName) == true)
            yield return null;
        while (!IsFinishCutsceneRequested && NormalizedPlaybackTime < 1)
        {
            UpdateCutscene();
            yield return null;
        }
    }

    private void EndPlayback()
    {
        UI_Window_Minimap.DelayShowLocation = false;
        Clock.CaptureStep = 0;
        // No request means that the flight reached its end. This must be read before the request
        // is cleared, and the clearing is what lets the glide after the last picture run.
        PlaybackState = _requestedEnd ?? CutscenePlaybackState.Finished;
        _requestedEnd = null;
        _lastTimeSinceStartup = null;
        _isAskingToSkip = false;
        if (_isSkippable)
            _skipCanvas.OrNull()?.SceneObject.SetActive(false);
        // A cancelled showing isn't counted, so a cutscene that plays once can be played again. A
        // skipped one counts.
        if (PlaybackState == CutscenePlaybackState.Cancelled)
            return;
        PlayCount++;
        SaveLocalData();
    }

    /// <summary>
    /// The callback comes last, so the manager regards the cutscene as active until the player has
    /// everything back, including during a last picture.
    /// </summary>
    private void GiveBack()
    {
        PostPlay();
        _cutsceneEndedCallback?.Invoke(PlaybackState);
    }

    protected virtual void PostPlay()
    {
        IsShown = false;
        BackButtonHandler.Pop(Skip);
        // Needed even after FinalShot, which returns early when no last picture is used.
        DisableAnimation();
        AvatarAutoMovement.OrNull()?.Stop();
        TamselAudioManager.instance.OrNull()?.AudioListenerOverride = null;
        _hud.Release();
        CoreMessageManager.SendMessage(new HideNamebarsCommand(false));
        UI_Window_SystemNotifications.IsFilmPlaying = false;
        SteerCamera(true);
        _input.Release();
        SetCursorEnabled(true);
        ActorNPCSpawner.CullingPointOverride = null;
        GiveViewBack();
    }

    /// <summary>If the cutscene goes away while it plays, for example because the connection is lost, the player gets everything back.</summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        // During the flight, both steps run and the result is Cancelled. During the last picture
        // the result is already settled, so just GiveBack runs. After a normal end, neither does.
        if (PlaybackState == CutscenePlaybackState.Playing)
        {
            _requestedEnd = CutscenePlaybackState.Cancelled;
            EndPlayback();
        }
        if (IsShown)
            GiveBack();
    }

    /// <summary>
    /// Asks first, and selects the answer that goes on: players who press Enter to get through a talk would otherwise skip the cutscene
    /// that follows.
    /// </summary>
    private void Skip()
    {
        if (PlaybackState != CutscenePlaybackState.Playing || !_isSkippable || _isAskingToSkip)
            return;
        _isAskingToSkip = true;
        AskToSkip().FireAndForget();
    }

    private async Task AskToSkip()
    {
        bool goesOn = await UI_Window_YesNoPopup.Ask(
            LocalizationChartData.GetString(LocalizationDefDefines.CUTSCENE_SKIPQUESTION),
            LocalizationChartData.GetString(LocalizationDefDefines.CUTSCENE_SKIPTITLE),
            inYesBtnText: LocalizationChartData.GetString(LocalizationDefDefines.CUTSCENE_GOON),
            inNoBtnText: LocalizationChartData.GetString(LocalizationDefDefines.CUTSCENE_SKIP),
            isSettled: () => !_isAskingToSkip, // the cutscene has ended first
            ifClosed: true);
        // Read before the flag is cleared. If EndPlayback has cleared it meanwhile, the answer is
        // too late and must not skip a cutscene that started since.
        bool isStillPlaying = _isAskingToSkip;
        _isAskingToSkip = false;
        if (!goesOn && isStillPlaying)
            CinematicManager.instance.OrNull()?.TrySkipCutscene();
    }

    private static void SteerCamera(bool isOn)
    {
        CameraSystem.Instance.OrNull()?.ShouldUpdate = isOn;
        CameraCollision.Instance.OrNull()?.UseCameraCollision = isOn;
        // The camera stood still while its updates were off, so it catches up once they are on
        // again.
        if (isOn)
            PlayerCamera.instance.OrNull()?.CatchUp();
    }

    public void SetCursorEnabled(bool isEnabled) => Cursor.IsVisible = isEnabled;

    [NotYetUsed("Films do this when they start.")]
    public void EnableCursorIfSkippable()
    {
        if (_isSkippable)
            SetCursorEnabled(true);
    }

    private IEnumerator DisplaySkipCanvas()
    {
        if (!_isSkippable)
            yield break;
        yield return Wait.Seconds(_skipCanvasDelaySeconds);
        // The cutscene may have ended during the delay. With the default of 3 seconds, a flight of
        // 2 never shows the button.
        if (PlaybackState != CutscenePlaybackState.Playing || !_skipCanvas.Exists())
            yield break;
        _skipCanvas.SceneObject.SetActive(true);
        // A question or message in front of the film keeps the keys.
        if (!CorePlatformManager.IsMobilePlatform() && !CoreWindowManager.IsPopupInFront
            && _skipCanvas.GetInChildren<TamselButton>().OrNull() is { } button)
            Focus.Select(button.SceneObject);
        var group = _skipCanvas.Get<AlphaGroup>();
        // Each frame adds its part of the fade: 0.02 seconds of a 0.5 second fade add 0.04.
        // Without a group the canvas is simply visible at once.
        for (float shown = 0; group.Exists() && PlaybackState == CutscenePlaybackState.Playing; shown += Clock.DeltaTime / _skipCanvasFadeUpSeconds)
        {
            // A fade time of zero or less shows the canvas fully and leaves the loop before the
            // division by it.
            group.Alpha = _skipCanvasFadeUpSeconds <= 0 || IsFinishCutsceneRequested ? 1 : Maths.Clamp01(shown);
            if (group.Alpha >= 1)
                yield break;
            yield return null;
        }
    }
}
