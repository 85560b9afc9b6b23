using static BuildersFollyData;

/// <summary>
/// The builders' yard: the player connects resources and stations with paths, and workers then carry out the plan. The server knows
/// the goals and counts the points.
/// </summary>
public partial class BuildersFollyGame : CasualGame<BuildersFollyGame>
{
    public enum EGameMode { Normal = 0, Expert = 1 }

    public enum EgameState
    {
        splashScreen = 0, tutorial = 1, autoTutorial = 2, levelSelect = 3, design = 4, running = 5, paused = 6, reward = 7,
        walkthrough1 = 8, walkthrough2 = 9,
    }

    /// <summary>A prize that the server has given.</summary>
    public readonly record struct Reward(string rewardDef, int rewardCount);

    /// <summary>Half the width of a cell. Tiles that are nearer than this snap to it.</summary>
    public const float MinSnapWidth = 0.5f;

    /// <summary>The tolerance for ends of paths that touch, as a squared distance.</summary>
    public const float HalfGridDist = (MinSnapWidth + 0.1f) * (MinSnapWidth + 0.1f);

    /// <summary>One for each <see cref="BuildersFollyResource.EResourceColor"/>.</summary>
    public Color[] dyeColors = [];

    /// <summary>The seconds of a step, in which each worker walks one cell.</summary>
    public float unitMoveTime = 1;

    /// <summary>How many steps a station works.</summary>
    public int stationMoveWaits = 2;
    public CachedUserVar levelScoresUserVar = new();
    public CachedUserVar expertLevelScoresUserVar = new();

    /// <summary>What stations make of ingredients that don't belong together.</summary>
    public BuildersFollyResource junkResource;
    public BuildersFollyGridManager gridManager;
    public BuildersFollyTileManager tileManager;
    public BuildersFollyVazozorManager vazozorManager;
    public BuildersFollyData_Scriptable buildersFollyData;
    public Camera? gameCamera;
    public float fastForwardSpeed = 2;

    /// <summary>The seconds between the end of a run and its result. A press ends them.</summary>
    public float autoContinueDelay = 3;
    [Runtime] public EGameMode gameMode;
    [Runtime] public int selectedLevelIndex, selectedExpertLevelIndex;
    [Runtime] public BuildersFollyLevel_Scriptable? currentLevelData;

    /// <summary>In narrower windows, the camera sees more above and below the board, so that its sides aren't cut off.</summary>
    private const float NarrowestAspect = 16f / 9;

    private float _moveTime, _normalTimeScale = 1, _usualView;
    private bool _fastForward;
    private int _run;

    /// <summary>What the workers of the last run have carried out, and when they began. The player may have changed the board since.</summary>
    private (long Begin, string[] Plan) _lastRun;
    private EgameState _gameState, _stateBefore;

    public BuildersFollyPathManager pathManager { get; } = new();

    /// <summary>Planning and running have their own music.</summary>
    public EgameState GameState
    {
        get => _gameState;
        set
        {
            _gameState = value;
            if (value == EgameState.running)
            {
                BuildersFollyAudio.PlayMusic_Setup(false);
                BuildersFollyAudio.PlayMusic_Game(true);
            }
            else if (IsPlanning || value == EgameState.levelSelect)
            {
                BuildersFollyAudio.PlayMusic_Splash(false);
                BuildersFollyAudio.PlayMusic_Game(false);
                BuildersFollyAudio.PlayMusic_Setup(true);
            }
        }
    }

    /// <summary>Whether the player can change the plan.</summary>
    public bool IsPlanning => _gameState is EgameState.design or EgameState.walkthrough1 or EgameState.walkthrough2;

    /// <summary>Whether the workers have something to do.</summary>
    public bool MayRun => tileManager.CanPlay
        && WalkthrougState is EWalkthroughState.none or EWalkthroughState.pressPlay1 or EWalkthroughState.pressPlay2;

    /// <summary>True when the workers of a run have finished, until the result is shown.</summary>
    public bool IsEnding { get; private set; }

    /// <summary>True while the server knows results that it hasn't counted yet.</summary>
    public bool HasResults { get; private set; }

    /// <summary>True once the player's results are known.</summary>
    public bool HasLevels { get; private set; }

    /// <summary>The last prizes, by their places.</summary>
    public Reward[] rewards { get; } = new Reward[3];

    public bool FastForward
    {
        get => _fastForward;
        set
        {
            _fastForward = value;
            Clock.TimeScale = value ? fastForwardSpeed : _normalTimeScale;
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        _normalTimeScale = Clock.TimeScale;
        _usualView = gameCamera.OrNull()?.FieldOfView ?? 0;
        this.Listen<MinigamePrizeGiven>(OnMinigamePrizeGiven);
        this.Listen<RoomJoinSuccessMessage>(message =>
        {
            if (message.IsReturn)
                OnReturned();
        });
        // The results arrive together with the player's creature.
        this.DoAfter(() => !this.Exists() || Core.Loaded && UserManager.Me?.ActiveAvatarLookItem is not null, () =>
        {
            if (!this.Exists())
                return;
            InitLevels(buildersFollyData.FurnitureLevels, EGameMode.Normal);
            InitLevels(buildersFollyData.ExpertLevels, EGameMode.Expert);
            HasLevels = true;
        });
    }

    private void OnMinigamePrizeGiven(MinigamePrizeGiven prize)
    {
        if (prize.PrizeIndex2 >= 0 && prize.PrizeIndex2 < rewards.Length)
            rewards[prize.PrizeIndex2] = new Reward(prize.ItemDefId, prize.ItemCount);
    }

    protected override void OnDestroy()
    {
        Clock.TimeScale = _normalTimeScale;
        base.OnDestroy();
    }

    /// <summary>Builds the board of the current level.</summary>
    public void SetupLevel()
    {
        gridManager.SetupGrid();
        pathManager.SetupPaths(tileManager);
        vazozorManager.SetupVazozorManager(pathManager.paths);
        GameState = WalkthrougState switch
        {
            EWalkthroughState.none => EgameState.design,
            EWalkthroughState.intro => EgameState.walkthrough1,
            _ => EgameState.walkthrough2,
        };
        LookAtBoard(currentLevelData!.gridSize);
    }

    /// <summary>Moves the camera to where it sees a board of this size.</summary>
    public void LookAtBoard(EGridSizes size)
    {
        if (!gameCamera.Exists())
            return;
        var views = buildersFollyData.CameraData;
        var view = Array.FindLast(views, data => data.gridSize == size) ?? views[0];
        gameCamera.Transform.Pose = new Pose(view.positionOverride, Rotations.FromAngles(view.rotationOverride));
    }

    /// <summary>Lets the workers carry out the plan.</summary>
    public void StartRun()
    {
        if (!IsPlanning || !tileManager.CheckTilesPlacement() || !tileManager.CanPlay)
            return;
        if (IsInWalkthrough)
        {
            if (WalkthrougState is not (EWalkthroughState.pressPlay1 or EWalkthroughState.pressPlay2))
                return;
            Advance(WalkthrougState + 1);
        }
        Array.Clear(rewards);
        tileManager.ResetTraps();
        // Every station must know what it gets and makes, even if its product goes nowhere.
        tileManager.stationTiles.ForEach(tileManager.UpdateStationInfo);
        UpdateGoalListStars();
        pathManager.MakePaths();
        vazozorManager.ActivateVazozors();
        (_moveTime, IsEnding, GameState) = (0, false, EgameState.running);
        // Lessons earn nothing.
        if (IsInWalkthrough)
            return;
        (HasResults, _asked, _lastRun) = (true, "", (TimedRequests.Now, DescribePlan().Write()));
        SendPlan();
        SendResults();
    }

    /// <summary>Tells the server what the workers carry out since the run has begun.</summary>
    private void SendPlan() => TimedRequests.SendLate(_lastRun.Begin, () => SendGameCommand(_lastRun.Plan));

    /// <summary>Tells the server which goals the board fulfils. They count only if the workers have finished.</summary>
    private void SendResults() => SendGameCommandRequestResults(_results = ResultsOf(currentLevelData!.goals));

    /// <summary>Sends the workers home. The plan stays.</summary>
    public void StopRun()
    {
        (FastForward, GameState, IsEnding) = (false, EgameState.design, false);
        _run++;
        vazozorManager.ClearVazozors();
        tileManager.allTiles.ForEach(static tile => tile.StopWorking());
        tileManager.ResetTraps();
        UpdateGoalListStars();
    }

    /// <summary>Removes the level from the board.</summary>
    public void LevelSetup()
    {
        (FastForward, GameState, levelPoints, IsEnding) = (false, EgameState.design, 0, false);
        _run++;
        tileManager.ClearTiles(true);
        vazozorManager.ClearVazozors();
        gridManager.ClearGrid();
    }

    protected override void OnUpdate()
    {
        if (gameCamera.OrNull() is { } camera)
            camera.FieldOfView = camera.FitWidth(_usualView, NarrowestAspect);
        if (GameState != EgameState.running || InputBlocked || !BuildersFollySawTrapTile.resourceCollectingDone)
            return;
        _moveTime -= Clock.DeltaTime;
        if (_moveTime >= 0)
        {
            float left = _moveTime / unitMoveTime;
            tileManager.UpdateSawsMove(left);
            vazozorManager.UpdateVazozorsMove(left);
            return;
        }
        Step();
        _moveTime = unitMoveTime;
    }

    /// <summary>Ends a step. The saws move on first, and then the workers ask where they are.</summary>
    public void Step()
    {
        tileManager.UpdateSawUnitMove();
        vazozorManager.UpdateVazozorUnitMove();
    }

    /// <summary>Called when a worker has come to the end of its way. Ends the run if nobody works any more.</summary>
    public void ResourceDelivered()
    {
        if (IsEnding || GameState != EgameState.running || !vazozorManager.EndLevelChq())
            return;
        IsEnding = true;
        BuildersFollyAudio.PlayMusic_Game(false);
        StartRoutine(EndRun(++_run));
    }

    private IEnumerator EndRun(int run)
    {
        yield return GameKeys.Pause(autoContinueDelay);
        while (GameState == EgameState.paused)
            yield return null;
        if (run != _run || GameState != EgameState.running)
            yield break;
        if (IsInWalkthrough)
        {
            FastForward = false;
            Advance(WalkthrougState + 1);
            yield break;
        }
        SendGameCommandRequestEndLevel();
    }

    /// <summary>Stops the workers while the player looks at a menu.</summary>
    public void Pause()
    {
        if (GameState == EgameState.paused)
            return;
        (_stateBefore, GameState) = (GameState, EgameState.paused);
    }

    public void Resume()
    {
        if (GameState != EgameState.paused)
            return;
        GameState = _stateBefore;
        // Somebody may have delivered in the meantime.
        ResourceDelivered();
    }

    public void ExitGame() => StartRoutine(QuickGameRoom.Leave());
}
