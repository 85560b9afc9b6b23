using Kx.Debug;

/// <summary>
/// The beetle kitchen: the player looks for the secret code of a recipe. The server knows the codes and keeps the scores; this class
/// leads through a level and shows the answers.
/// </summary>
public partial class CodeBreakerGame : CasualGame<CodeBreakerGame>
{
    private const float EffectSeconds = 2, DialogDelay = 0.5f;

    /// <summary>The definition of the level that this game is.</summary>
    [ChartDef("Level")] public string levelDefId = "";
    public CodeBreakerLevelGenerator levelGenerator;
    public CodeBreakerUI? ui;
    public BeetleController? beetleController;
    public IngredientWheel? ingredientWheel;
    public SceneObject? mixNoneCorrectFx;
    public SceneObject? mixSomeIncorrectPositionFx;
    public SceneObject? mixSomeCorrectPositionFx;
    public SceneObject? mixAllCorrectFx;
    public CachedUserVar tutorialUserVar = new();
    public CachedUserVar levelsUnlockedUserVar = new();

    /// <summary>The best scores, by the indexes of the levels.</summary>
    public CachedUserVar levelScoresUserVar = new();

    /// <summary>For <see cref="DebugSetMaxUnlockedLevel"/>.</summary>
    public int debugMaxUnlockedLevelIndex;

    /// <summary>The level that is being played, counted from 0.</summary>
    [Runtime] public int currentLevel;

    private readonly HashSet<int> _seenMissVovoruzovaDialogs = [];
    private Code? _lastGuessCode;
    private CasualGameCommand? _lastRequest;
    private float _levelTimer;
    private int _spawnerReadyCount, _pausedCount, _visit;
    private bool _waitingForLevelStart;

    public CodeBreakerDefComponent? gameData { get; private set; }
    public Code TutorialSecretCode { get; private set; } = new();

    /// <summary>How many guesses were answered in this level.</summary>
    public int TryCount { get; private set; }

    /// <summary>The level is being played, and its time runs.</summary>
    public bool LevelRunning { get; private set; }

    /// <summary>Some guess of this level had a colour twice.</summary>
    public bool PlayerUsedDuplicates { get; private set; }

    public new bool Paused => _pausedCount > 0;
    public int LevelTimer => (int)_levelTimer;

    /// <summary>The highest level that the player may play, counted from 0.</summary>
    public int UnlockedLevelCount => (int)levelsUnlockedUserVar.Value;

    public bool HasSeenTutorial
    {
        get => tutorialUserVar.Value != 0;
        set => tutorialUserVar.Value = value ? 1 : 0;
    }

    public bool ShouldShowTutorial => !HasSeenTutorial;

    protected override void OnStart()
    {
        base.OnStart();
        ui.OrNull()?.ShowStartScreen();
        // What the player has learned and cooked arrives together with the player's creature.
        this.DoAfter(() => !this.Exists() || Core.Loaded && UserManager.Me?.ActiveAvatarLookItem is not null, Begin);
    }

    private void Begin()
    {
        if (!this.Exists())
            return;
        this.Listen<TryCodeMessage>(message => Guess(message.Code));
        this.Listen<CodeBreakerLevelStartMessage>(message => SendGameCommandStartLevel(message.Level));
        this.Listen<CodeBreakerGamePausedMessage>(message => _pausedCount = message.Count(_pausedCount));
        this.Listen<SpawnerReadyMessage>(_ => _spawnerReadyCount++);
        this.Listen<RoomJoinSuccessMessage>(RepeatRequests);
        this.AddDebugButtons();
        gameData = LevelChartData.GetDefComponentWithDefID<CodeBreakerDefComponent>(levelDefId);
    }

    protected override void OnDestroy()
    {
        this.RemoveDebugButtons();
        base.OnDestroy();
    }

    protected override void OnWindowOpened(WindowOpenedMessage message)
    {
        base.OnWindowOpened(message);
        if (Covers(message.Window))
            CodeBreakerGamePausedMessage.Send(true);
    }

    protected override void OnWindowClosed(WindowClosedMessage message)
    {
        base.OnWindowClosed(message);
        if (Covers(message.Window))
            CodeBreakerGamePausedMessage.Send(false);
    }

    protected override void OnUpdate()
    {
        // Players can't do anything until a guess is answered, so a slow line costs no points.
        if (Paused || !LevelRunning || _lastGuessCode is not null)
            return;
        int before = LevelTimer;
        _levelTimer += Clock.DeltaTime;
        if (LevelTimer == before)
            return;
        ui.OrNull()?.SetTimerText(_levelTimer);
        CodeBreakerAudio.PlayTimerTick();
    }

    /// <summary>The player has pressed the button of the start screen.</summary>
    public void StartGame()
    {
        if (HasSeenTutorial)
        {
            ui.OrNull()?.ShowLevelSelectScreen();
            return;
        }
        ui.OrNull()?.forcedTutorial.OrNull()?.Restart();
        ui.OrNull()?.ShowForcedTutorial();
    }

    [NotYetUsed("For a list of levels. The game goes from one to the next.")]
    public void GoToLevel(int index) => SendGameCommandStartLevel(index);

    public void GoToNextLevel() => SendGameCommandStartLevel(currentLevel + 1);
    public void GoToPrevLevel() => SendGameCommandStartLevel(Math.Max(0, currentLevel - 1));
    public void ReplayLevel() => SendGameCommandStartLevel(currentLevel);
    public void RestartGame() => SendGameCommandStartLevel(0);

    public void GoToLevelSelect()
    {
        LevelRunning = false;
        // An answer that is still on its way belongs to nothing any more.
        _lastGuessCode = null;
        _visit++;
        ClearLevel();
        CoreMessageManager.SendMessage(new CodeBreakerLevelFinishedMessage());
    }

    public void ClearLevel()
    {
        beetleController.OrNull()?.ClearBeetles();
        ingredientWheel.OrNull()?.ClearIngredients();
        ui.OrNull()?.ClearNotes();
    }

    public void ExitGame() => StartRoutine(QuickGameRoom.Leave());

    /// <summary>Prepares the first steps. The tutorial answers them without the server.</summary>
    public void GoToTutorialLevel()
    {
        if (gameData?.tutorialLevel is not { } level)
            return;
        CodeBreakerGamePausedMessage.Send(false);
        LevelRunning = false;
        _visit++;
        TutorialSecretCode = new Code(Code.TutorialSecret);
        ui.OrNull()?.HideHUD();
        ui.OrNull()?.SetTimerText(0);
        beetleController.OrNull()?.Setup(TutorialSecretCode.codeLength, tutorial: true);
        ui.OrNull()?.SetNotesCodeLength(TutorialSecretCode.codeLength);
        ui.OrNull()?.ClearNotes();
        ui.OrNull()?.SetLevelRulesForTutorial();
        ingredientWheel.OrNull()?.Setup(level.colors, level.startingIngredientCount);
        (_levelTimer, TryCount) = (0, 0);
    }

    public void TutorialFinished()
    {
        HasSeenTutorial = true;
        GoToLevelSelect();
        ui.OrNull()?.HideForcedTutorial();
        ui.OrNull()?.ShowLevelSelectScreen();
        _seenMissVovoruzovaDialogs.Clear();
    }

    /// <summary>For developers, whose server allows it.</summary>
    [DebugButton("Unlock levels", "Code Breaker")]
    public void DebugSetMaxUnlockedLevel()
    {
        SendGameCommand(new CodeBreakerUnlockRequest(debugMaxUnlockedLevelIndex));
        this.DoAfterWait(DialogDelay, () =>
        {
            if (ui.OrNull()?.levelSelectScreen.OrNull() is { IsOn: true } levels)
                levels.Refresh();
        });
    }
}
