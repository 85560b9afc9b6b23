/// <summary>The screens of the builders' yard: the title, the goals and buttons around the board, and the result of a run.</summary>
public class BuildersFollyUIManager : BehaviourBase
{
    public BuildersFollyGame game;
    public BuildersFollyInputManager inputManager;
    public SceneObject splashScreen;
    public SceneObject gameHUD;
    public Label levelName;
    public Color starColorFilled;
    public Color starColorUnfilled;

    /// <summary>The template of the rows that show the goals.</summary>
    public BuildersFollyUI_GoalListItem goalsListItem;
    public BuildersFollyUI_StationButton[] stationButtons = [];

    /// <summary>Shown as soon as the workers have something to do.</summary>
    public SceneObject playButton;
    public SceneObject fastForwardButton;
    public SceneObject stopButton;
    public SceneObject deleteButton;

    // The result of a run.
    public SceneObject rewardScreen;
    public SceneObject rewardScreenTitle_PickReward;
    public SceneObject rewardScreenTitle_NoStars;
    public Picture[] rewardStars = [];
    public SceneObject prize;
    public Label prizeCount;
    public SceneObject nextLevelButton;
    public TamselAudioInfo? wonSound;
    public TamselAudioInfo? lostSound;

    private readonly List<BuildersFollyUI_GoalListItem> _goalsLists = [];
    private int _prize;

    protected override void OnStart()
    {
        game.LevelStarted += OnLevelStarted;
        game.LevelEnded += OnLevelEnded;
        this.Listen<MinigamePrizeGiven>(given => _prize += given.ItemCount);
    }

    protected override void OnUpdate()
    {
        bool isPlanning = game.GameState == BuildersFollyGame.EgameState.design, isRunning = game.GameState == BuildersFollyGame.EgameState.running;
        playButton.SetActive(isPlanning && game.tileManager.CanPlay);
        deleteButton.SetActive(isPlanning && inputManager.PressedTile.Exists());
        fastForwardButton.SetActive(isRunning && !game.FastForward);
        stopButton.SetActive(isRunning);
        foreach (var row in _goalsLists)
            row.SetStars(starColorFilled, starColorUnfilled);
    }

    /// <summary>Begins with the first level that the player hasn't passed.</summary>
    [Callable]
    public void BtnClicked_SplashScreenStart()
    {
        game.SelectOpenLevel();
        game.SendGameCommandStartLevel();
    }

    private void OnLevelStarted(int index)
    {
        splashScreen.SetActive(false);
        rewardScreen.SetActive(false);
        gameHUD.SetActive(true);
        var level = game.currentLevelData!;
        levelName.Text = LocalizationChartData.Format(LocalizationDefDefines.YARD_LEVEL, $"{index + 1}");
        foreach (var row in _goalsLists)
            row.SceneObject.Destroy();
        _goalsLists.Clear();
        foreach (var goal in level.goals)
        {
            var row = goalsListItem.SceneObject.Copy(goalsListItem.SceneObject.Parent, active: true).Get<BuildersFollyUI_GoalListItem>()!;
            row.Init(goal);
            _goalsLists.Add(row);
        }
        foreach (var button in stationButtons)
            button.SceneObject.SetActive(level.Offers(BuildersFollyData.StationTypeOf(button.tileType)));
    }

    [Callable]
    public void BtnClicked_PlayAndFastForward()
    {
        if (game.GameState == BuildersFollyGame.EgameState.running)
        {
            game.FastForward = true;
            return;
        }
        _prize = 0;
        inputManager.ResetInput();
        game.StartRun();
    }

    /// <summary>Sends the workers home, so that the player can go on with the plan.</summary>
    [Callable]
    public void BtnClicked_ExitReset() => game.StopRun();

    [Callable]
    public void BtnClicked_Delete() => inputManager.ClearClicked();

    /// <param name="points">-1 if the server hasn't answered.</param>
    private void OnLevelEnded(int points)
    {
        if (points < 0)
        {
            game.StopRun();
            return;
        }
        game.FastForward = false;
        int stars = BuildersFollyRules.StarsOf(points);
        rewardScreenTitle_PickReward.SetActive(stars > 0);
        rewardScreenTitle_NoStars.SetActive(stars == 0);
        for (int i = 0; i < rewardStars.Length; i++)
            rewardStars[i].Color = i < stars ? starColorFilled : starColorUnfilled;
        prize.SetActive(_prize > 0);
        prizeCount.Text = $"+{_prize}";
        nextLevelButton.SetActive(stars > 0 && game.HasNextLevel);
        rewardScreen.SetActive(true);
        (stars > 0 ? wonSound : lostSound)?.Play(SceneObject);
    }

    [Callable]
    public void BtnClicked_RewardScreenReplay()
    {
        rewardScreen.SetActive(false);
        game.StopRun();
    }

    [Callable]
    public void BtnClicked_RewardScreenNextLevel()
    {
        if (game.IsWaitingForResponse || !game.NextLevel())
            return;
        game.LevelSetup();
        game.SendGameCommandStartLevel();
    }

    [Callable]
    public void BtnClicked_ExitGame() => game.ExitGame();
}
