/// <summary>
/// Leads the player through a sled run: count-down, ride and result. A run is won with enough hits. The ride is played on this machine;
/// the server hears of its beginning and its end.
/// </summary>
public class TobogganGameManager : CasualGame<TobogganGameManager>
{
    public enum GameState { AwaitingSetup = 0, Starting = 1, Running = 2, Finished = 3, Reseting = 4 }

    /// <summary>One of the runs of the scene, of which a random one is played.</summary>
    [Authored]
    public record TobogganTrack
    {
        public SceneObject track;
        public TobogganController toboggan;
        public List<SceneObject> snowboldGroups = [];

        /// <summary>This object and all below it are places where a stuck sled is put back on the run.</summary>
        public Transform resetLocators;
    }

    /// <summary>The seconds between the finish and the answer to whoever has started the run.</summary>
    private const float SecondsToResult = 2;

    /// <summary>The keys are shown until this many seconds after the start.</summary>
    private const float SecondsOfHelp = 4;

    /// <summary>The run begins without a rider if none is there after this many seconds.</summary>
    private const float LongestBuild = 15;

    public CachedUserVar tutorialSeenUserVar = new();

    /// <summary>The player's best time in milliseconds, as the server knows it.</summary>
    public CachedUserVar bestTime = new();

    /// <summary>Shows the tutorial before each run, on every device. Useful while working on it.</summary>
    public bool forceTutorial;
    public TobogganUI_HUD hud;
    public ToboggonUI_GameOver gameover;
    public TobogganUI_Countdown? countdown;
    public TobogganUI_Tutorial tutorial;
    [Runtime] public GameState gameState;
    public int requiredKobolds = TobogganRules.RequiredHits;
    [Runtime] public int koboldsDestroyed;
    public TamselAudioInfo snowboldHit = new();
    public TamselAudioInfo snowboldHitSpecial = new();
    public TobogganTrack[] tobogganTracks = [];

    /// <summary>The graph that plays a run. It is started again for another ride.</summary>
    [Authored] private GraphOwner _ride;

    [Runtime] public Action<bool>? GameOverAction;
    [Runtime] public TobogganTrack? tobogganTrack;

    private bool _victory, _isAsking, _isLeaving;
    private TimeHold _time;
    private bool _cameraWasOn;

    /// <summary>The length of the run until now.</summary>
    public float Seconds { get; private set; }

    public TobogganController? Toboggan => tobogganTrack?.toboggan.OrNull();

    /// <summary>The state of the run in the scene.</summary>
    public static GameState State => instance.OrNull()?.gameState ?? GameState.AwaitingSetup;

    protected override void OnStart()
    {
        base.OnStart();
        BackButtonHandler.Push(AskToLeave);
        countdown.OrNull()?.Load();
        if (tobogganTracks.Length == 0)
            return;
        tobogganTrack = tobogganTracks[Rng.Range(0, tobogganTracks.Length)];
        foreach (var other in tobogganTracks)
        {
            if (other != tobogganTrack)
                other.track.Destroy();
        }
        tobogganTrack.track.SetActive(true);
        StartRoutine(tobogganTrack.toboggan.Init());
    }

    /// <param name="inGameOverAction">Gets true if the run was won.</param>
    public void Setup(Action<bool> inGameOverAction)
    {
        GameOverAction = inGameOverAction;
        StartRoutine(Begin());
    }

    private IEnumerator Begin()
    {
        HideWorldCamera();
        if (TamselInputTouchControllerCanvas.instance.OrNull() is { } controls)
        {
            controls.MoveInto(hud.SceneObject);
            controls.SetTobogganMode(true);
        }
        if (gameState == GameState.Finished)
            Restore();
        (koboldsDestroyed, Seconds) = (0, 0);
        hud.UpdateScoreText();
        hud.ShowTime(0);
        hud.resetFade.Color = Color.Black with { A = 0 };
        gameState = GameState.Starting;
        hud.ShowHelp(true);
        for (float left = LongestBuild; left > 0 && Toboggan.OrNull() is { HasRider: false }; left -= Clock.DeltaTime)
            yield return null;
        if (forceTutorial || CorePlatformManager.IsMobilePlatform() && tutorialSeenUserVar.Value == 0)
        {
            yield return tutorial.ShowTutorial();
            tutorialSeenUserVar.Value = 1;
        }
        if (countdown.Exists())
            yield return countdown.Show();
        gameState = GameState.Running;
        GameReport.Begin(LevelDefDefines.TOBOGGANRUN);
    }

    /// <summary>Prepares the same run for another ride.</summary>
    private void Restore()
    {
        gameover.Hide();
        foreach (var group in tobogganTrack!.snowboldGroups)
        {
            foreach (var snowbold in group.GetAllInChildren<TobogganSnowbold>(inactive: true))
                snowbold.Restore();
        }
        tobogganTrack.toboggan.ReturnToStart();
    }

    protected override void OnUpdate()
    {
        _time.Set(_isAsking || InputBlocked && gameState != GameState.Finished);
        if (gameState is not (GameState.Running or GameState.Reseting))
            return;
        Seconds += Clock.DeltaTime;
        if (Seconds > SecondsOfHelp)
            hud.ShowHelp(false);
        hud.ShowTime(Seconds);
    }

    public void OnKoboldDestroyed()
    {
        koboldsDestroyed++;
        hud.UpdateScoreText();
        if (Toboggan.OrNull() is { } sled)
            (koboldsDestroyed == requiredKobolds ? snowboldHitSpecial : snowboldHit).Play(sled.SceneObject);
    }

    public void OnFinishZoneEntered()
    {
        if (gameState is not (GameState.Running or GameState.Reseting))
            return;
        gameState = GameState.Finished;
        Toboggan.OrNull()?.Brake();
        _victory = koboldsDestroyed >= requiredKobolds;
        gameover.Show(_victory);
        gameover.ShowTime(Seconds, bestTime.Value);
        if (_victory)
        {
            int time = (int)(Seconds * 1000);
            GameReport.End(LevelDefDefines.TOBOGGANRUN, 0, time, koboldsDestroyed);
        }
        this.DoAfterWait(SecondsToResult, () =>
        {
            if (!this.Exists())
                return;
            gameover.ShowAnswers();
            GameOverAction?.Invoke(_victory);
        });
    }

    public void RideAgain()
    {
        if (gameState == GameState.Finished && !_ride.IsRunning && !_isLeaving)
            _ride.StartGraph();
    }

    /// <summary>Asks whether the player wants to give up the run. The sled waits for the answer. After the finish, nothing is lost.</summary>
    public void AskToLeave()
    {
        if (gameState == GameState.Finished)
            Leave();
        else if (!_isAsking && !_isLeaving)
            WaitForAnswer().FireAndForget();
    }

    private async Task WaitForAnswer()
    {
        _isAsking = true;
        _time.Set(true);
        bool leaves = await UI_Window_YesNoPopup.Ask(LocalizationChartData.GetString(LocalizationDefDefines.TOBOGGAN_LEAVE), prefersNo: true);
        if (!this.Exists())
            return;
        _isAsking = false;
        if (leaves)
            Leave();
    }

    /// <summary>Brings the player back to where the run was offered. Also possible during a run, which then doesn't count.</summary>
    public void Leave()
    {
        if (_isLeaving)
            return;
        _isLeaving = true;
        StartRoutine(QuickGameRoom.Leave());
    }

    private void HideWorldCamera()
    {
        if (!PlayerCamera.instance.Exists() || !PlayerCamera.instance.SceneObject.ActiveSelf)
            return;
        _cameraWasOn = true;
        PlayerCamera.instance.SceneObject.SetActive(false);
    }

    protected override void OnDestroy()
    {
        BackButtonHandler.Pop(AskToLeave);
        _time.Set(false);
        TamselAudioManager.instance.OrNull()?.AudioListenerOverride = null;
        if (_cameraWasOn)
            PlayerCamera.instance.OrNull()?.SceneObject.SetActive(true);
        base.OnDestroy();
    }
}
