/// <summary>
/// A short film in the world. Its camera has an <see cref="Engine.Animator"/> whose clip is the camera's flight. While it plays, the player
/// can't steer, and the HUD and the names are hidden. Only the <see cref="CinematicManager"/> starts it, so that never two play at once.
/// </summary>
public partial class Cutscene : BehaviourBase
{
    [Authored] private string _cutsceneName = "";

    /// <summary>The name of the camera's flight: a state of the animator and its clip.</summary>
    [Authored] private string _mainAnimationName = "";
    [Authored] private string _startTriggerName = "Start";
    [Authored] private string _endTriggerName = "End";

    /// <summary>The state of the animator before and after the flight.</summary>
    [Authored] private string _idleAnimationName = "Idle";
    [Authored] private bool _hasAnimationFile = true;

    /// <summary>Whether to remember how often this player has seen the cutscene.</summary>
    [Authored] private bool _hasSaveFile = true;
    [Authored] private bool _isSkippable = true;

    /// <summary>Whether the name of the level shows only after the cutscene.</summary>
    [Authored] private bool _delayLevelNameDisplay;
    [Authored] private bool _autoPlayOnLevelLoad;
    [Authored] private bool _playOnce;

    /// <summary>Whether a last picture stays until the player presses a key.</summary>
    [Authored] private bool _isUsingFinalShot;
    [Authored] private Vector3 _finalShotPosition, _finalShotRotation;

    /// <summary>Says on the last picture how to go on.</summary>
    [Authored] private SceneObject? _finalShotHint;

    /// <summary>The seconds in which the view moves from the last picture back to the player.</summary>
    [Authored] private float _finalShotReturnInterpolationTime = 1;

    /// <summary>A camera of the scene, whose object is only active while the cutscene plays. If empty, the player's camera is used.</summary>
    [Authored] private Camera? _camera;
    [Authored] private Canvas? _skipCanvas;

    /// <summary>The flight starts at this time of its clip. The camera moves there from the player's view, and takes as long for it.</summary>
    [Authored] private float _cameraStartInterpolationAnimationOffset;
    [Authored] private float _skipCanvasDelaySeconds = 3;
    [Authored] private float _skipCanvasFadeUpSeconds = 0.5f;

    /// <summary>Over how many frames the frame rate is averaged.</summary>
    [Authored] private int _frameRateRollingAverageCount = 60;

    private Action<CutscenePlaybackState>? _cutsceneEndedCallback;

    /// <summary>Set when the cutscene should end early: <c>Skipped</c> or <c>Cancelled</c>.</summary>
    private CutscenePlaybackState? _requestedEnd;
    private bool _isSkipButtonWired;

    public CutscenePlaybackState PlaybackState { get; private set; } = CutscenePlaybackState.Idle;
    public bool IsInitialized { get; private set; }
    public int PlayCount { get; private set; }

    public string CutsceneName => _cutsceneName;
    public string MainAnimationName => _mainAnimationName;
    public string StartTriggerName => _startTriggerName;
    public string EndTriggerName => _endTriggerName;
    public string IdleAnimationName => _idleAnimationName;
    public bool IsSkippable => _isSkippable;
    public bool DelayLevelNameDisplay => _delayLevelNameDisplay;
    public bool AutoPlayOnLevelLoad => _autoPlayOnLevelLoad;
    public string SaveFilePrefix => "Cutscenes_" + _cutsceneName;
    public string ApplicableSceneName => Scenes.Active.Name;

    /// <summary>Whether the cutscene can be found by its name.</summary>
    public virtual bool CanBeNamed => true;

    public Camera? Camera => _camera.OrNull();
    public Animator? Animator => Camera.OrNull()?.Get<Animator>();
    public Avatar_Local? Player => Avatar_Local.instance.OrNull();
    public Avatar_AutoMovement? AvatarAutoMovement => VideoRecorderManager.instance.OrNull()?.Get<Avatar_AutoMovement>();

    protected bool IsFinishCutsceneRequested => _requestedEnd is not null;

    public virtual bool IsPlayable => !_playOnce || PlayCount == 0;

    /// <summary>How far the flight is. 1 is its end.</summary>
    public float NormalizedPlaybackTime => Animator.OrNull()?.CurrentState().NormalizedTime ?? 0;

    /// <summary>The length of all clips but the idle one, in seconds.</summary>
    public float TotalTime => Animator.OrNull()?.Clips.Where(clip => clip.Name != _idleAnimationName).Sum(static clip => clip.Length) ?? 0;

    [NotYetUsed("Use TotalTime.")]
    public float GetTotalTime() => TotalTime;

    /// <summary>Prepares the cutscene. Called after each loading of a level.</summary>
    /// <exception cref="ArgumentException">A setting is missing.</exception>
    public void Initialize()
    {
        if (!_camera.Exists())
            this.DoAfter(static () => PlayersCamera.Exists(), () => _camera = PlayersCamera);
        Validate();
        LoadLocalData();
        if (_hasAnimationFile)
            Animator.OrNull()?.Enabled = false;
        if (_isSkippable)
        {
            _skipCanvas!.SceneObject.SetActive(false);
            if (!_isSkipButtonWired)
                _skipCanvas.GetInChildren<TamselButton>(inactive: true).OrNull()?.onClick.Add(Skip);
            _isSkipButtonWired = true;
        }
        IsInitialized = true;
    }

    private void Validate()
    {
        Require(_cutsceneName, nameof(_cutsceneName));
        if (_hasAnimationFile)
        {
            Require(_mainAnimationName, nameof(_mainAnimationName));
            Require(_startTriggerName, nameof(_startTriggerName));
            Require(_endTriggerName, nameof(_endTriggerName));
            Require(_idleAnimationName, nameof(_idleAnimationName));
        }
        if (_isSkippable)
            Require(_skipCanvas.Exists() ? "set" : "", nameof(_skipCanvas));
    }

    private static void Require(string value, string field)
    {
        if (string.IsNullOrWhiteSpace(value))
            throw new ArgumentException(field + " must have a value");
    }

    /// <param name="force">Plays it even if it should only be seen once.</param>
    /// <param name="cutsceneEndedCallback">Called with the last state.</param>
    public bool TryPlay(bool force, Action<CutscenePlaybackState>? cutsceneEndedCallback)
    {
        if (!IsInitialized || !PlaybackState.IsStopped() || !force && !IsPlayable || !SceneObject.Active)
            return false;
        _cutsceneEndedCallback = cutsceneEndedCallback;
        StartRoutine(BeginPlay());
        return true;
    }

    /// <param name="force">Skips it even if players can't.</param>
    public bool TrySkip(bool force)
    {
        if (!IsInitialized || PlaybackState != CutscenePlaybackState.Playing || !force && !_isSkippable)
            return false;
        _requestedEnd = CutscenePlaybackState.Skipped;
        return true;
    }

    public bool TryCancel()
    {
        if (!IsInitialized || PlaybackState.IsStopped())
            return false;
        _requestedEnd = CutscenePlaybackState.Cancelled;
        return true;
    }

    public virtual bool TrySetNormalizedPlaybackTime(float time)
    {
        if (!IsInitialized || !_hasAnimationFile || PlaybackState.IsStopped())
            return false;
        PlayFlight(Maths.Clamp01(time));
        return true;
    }

    protected virtual void SaveLocalData()
    {
        if (_hasSaveFile)
            LocalSaveManager.instance.SetInt(SaveFilePrefix + "_PlayCount", PlayCount, true);
    }

    protected virtual void LoadLocalData()
    {
        if (_hasSaveFile)
            PlayCount = LocalSaveManager.instance.GetInt(SaveFilePrefix + "_PlayCount", true);
    }
}
