/// <summary>
/// The screens of the builders' yard: the title, the list of levels, what stands around the board, and the result of a run. They show the
/// state of the game, and their buttons lead the player through it.
/// </summary>
public partial class BuildersFollyUIManager : BehaviourBase
{
    public BuildersFollyGame game;
    public BuildersFollyInputManager inputManager;
    public SceneObject splashScreen;

    // The pages that explain the normal and the expert levels.
    public UI_CasualGameSlideshow tutorialScreen;
    public UI_CasualGameSlideshow tutorialExpertScreen;
    public BuildersFollyUI_LevelSelect levelSelectScreen;

    /// <summary>Switches between normal and expert levels.</summary>
    public SceneObject expertButton;
    public SceneObject gameHUD;

    /// <summary>Explains the steps of the walkthroughs.</summary>
    public BuildersFollyUI_Guide guide;

    /// <summary>What the player needs only while planning.</summary>
    public SceneObject HideDuringGameplay;
    public Label levelName;
    public Color starColorFilled;
    public Color starColorUnfilled;

    /// <summary>How many seconds stars and numbers pulse when they change, and how large they become.</summary>
    public float starPulseTime = 0.5f, starPulseScale = 1.25f;
    public BuildersFollyUI_StationButton[] stationButtons = [];

    /// <summary>Shown as soon as the workers have something to do.</summary>
    public SceneObject playButton;

    /// <summary>Takes the place of <see cref="playButton"/> while something stands where it may not, and says why.</summary>
    public SceneObject objection;
    public Label objectionText;
    public SceneObject fastForwardButton_normal;
    public SceneObject fastForwardButton_active;
    public SceneObject stopButton;

    /// <summary>The menu for leaving a level.</summary>
    public SceneObject exitGame;

    /// <summary>Goes back from a run to the plan, so it can't be pressed while planning.</summary>
    public Widget exitResetButton;

    /// <summary>Buttons that a walkthrough doesn't offer.</summary>
    public SceneObject[] notInWalkthrough = [];

    /// <summary>Asks whether the plan may be cleared.</summary>
    public SceneObject broomPopUp;

    /// <summary>The player has pressed the start button before the levels were ready.</summary>
    private bool _isStartWanted;

    protected override void OnStart()
    {
        game.LevelStarted += _ => RecievedLevelStart();
        game.LevelEnded += OnLevelEnded;
        game.NotAnswered += OnNotAnswered;
        game.BoardChanged += OnBoardChanged;
        game.WalkthroughAdvanced += ShowWalkthroughPopup;
        inputManager.TileChosen += OnTileChosen;
        inputManager.NothingLeft += OnNothingLeft;
        inputManager.DraggedTooSoon += () => Tell(LocalizationChartData.GetString(LocalizationDefDefines.YARD_HOLDTOMOVE));
        inputManager.NoRoomForPath += () => Tell(LocalizationChartData.GetString(LocalizationDefDefines.YARD_NOROOMFORPATH));
        BackButtonHandler.Push(OnBackButton);
        CoreWindowManager.GameScreens = SceneObject;
        BuildersFollyAudio.PlayMusic_Splash(true);
    }

    protected override void OnDestroy()
    {
        BackButtonHandler.Pop(OnBackButton);
        base.OnDestroy();
    }

    protected override void OnUpdate()
    {
        if (_isStartWanted && game.HasLevels)
            BtnClicked_SplashScreenStart();
        bool isPlanning = game.IsPlanning;
        bool isRunning = game.GameState == BuildersFollyGame.EgameState.running && !game.IsEnding;
        HideDuringGameplay.SetActive(isPlanning);
        playButton.SetActive(isPlanning && game.MayRun);
        ShowObjection(isPlanning);
        fastForwardButton_normal.SetActive(isRunning && !game.FastForward);
        fastForwardButton_active.SetActive(isRunning && game.FastForward);
        stopButton.SetActive(isRunning && !game.IsInWalkthrough);
        foreach (var button in notInWalkthrough)
            button.SetActive(!game.IsInWalkthrough);
        ShowPathDelete();
    }

    private void OnBackButton()
    {
        if (recipeWindow.SceneObject.ActiveSelf)
            recipeWindow.BtnClicked_RecipeClosed();
        else if (splashScreen.ActiveSelf || levelSelectScreen.SceneObject.ActiveSelf)
            BtnClicked_ExitGame();
        else if (exitGame.ActiveSelf)
            BtnClicked_ExitCancel();
        else if (broomPopUp.ActiveSelf)
            BtnClicked_BroomPopUpCancel();
        else if (rewardScreen.ActiveSelf)
            BtnClicked_RewardScreenLevelSelect();
        else if (gameHUD.ActiveSelf)
            BtnClicked_GameX();
    }

    /// <summary>New players learn the game first. All others choose a level.</summary>
    [Callable]
    public void BtnClicked_SplashScreenStart()
    {
        _isStartWanted = !game.HasLevels;
        if (_isStartWanted)
            return;
        BuildersFollyAudio.PlayButtonStartPlay();
        game.SelectOpenLevel();
        game.ChooseWalkthroughs();
        if (game.playWalkthrough1)
            game.SendGameCommandStartLevel();
        else
            ShowLevelSelect(true);
    }

    [Callable]
    public void BtnClicked_StartTutorial()
    {
        if (game.IsInWalkthrough)
            return;
        BuildersFollyAudio.PlayTutorialButton();
        TutorialScreen.Show(0);
    }

    private UI_CasualGameSlideshow TutorialScreen =>
        game.gameMode == BuildersFollyGame.EGameMode.Expert ? tutorialExpertScreen : tutorialScreen;

    [Callable]
    public void BtnClicked_TutorialNextPage()
    {
        TutorialScreen.BtnClicked_Next();
        if (TutorialScreen.SceneObject.ActiveSelf)
            BuildersFollyAudio.PlayButtonNext();
        else
            BuildersFollyAudio.PlayButtonOk();
    }

    public void ShowLevelSelect(bool inShow)
    {
        if (inShow)
        {
            splashScreen.SetActive(false);
            rewardScreen.SetActive(false);
            exitGame.SetActive(false);
            gameHUD.SetActive(false);
            game.LevelSetup();
            game.GameState = BuildersFollyGame.EgameState.levelSelect;
            expertButton.SetActive(game.ExpertModeUnlocked);
        }
        levelSelectScreen.SceneObject.SetActive(inShow);
    }

    [Callable]
    public void BtnClicked_LevelSelectStart() => game.SendGameCommandStartLevel();

    [Callable]
    public void BtnClicked_ToggleExpertMode()
    {
        // The level that the server is about to start belongs to this list.
        if (game.IsWaitingForResponse)
            return;
        game.gameMode = game.gameMode == BuildersFollyGame.EGameMode.Expert
            ? BuildersFollyGame.EGameMode.Normal : BuildersFollyGame.EGameMode.Expert;
        levelSelectScreen.ToggleButtons();
    }

    /// <summary>Shows what belongs to the level that has begun.</summary>
    public void RecievedLevelStart()
    {
        BuildersFollyAudio.PlayButtonStartPlay();
        ShowLevelSelect(false);
        splashScreen.SetActive(false);
        rewardScreen.SetActive(false);
        gameHUD.SetActive(true);
        bool isExpert = game.gameMode == BuildersFollyGame.EGameMode.Expert;
        levelName.Text = LocalizationChartData.Format(isExpert ? LocalizationDefDefines.YARD_EXPERTLEVEL : LocalizationDefDefines.YARD_LEVEL,
            $"{game.SelectedIndex + 1}");
        var level = game.currentLevelData!;
        foreach (var button in stationButtons)
        {
            button.cover.OrNull()?.SetActive(!level.Offers(BuildersFollyData.StationTypeOf(button.tileType))
                || !game.tileManager.TemplateOf(button.tileType).Exists());
        }
        InitGoalsList();
        infoWindow.Show(null);
        recipeWindow.SceneObject.SetActive(false);
        game.tileManager.CheckTilesPlacement();
        game.UpdateGoalListStars();
        ShowWalkthroughPopup();
    }

    /// <summary>Explains the present step of a walkthrough. After the first one, the player chooses a level.</summary>
    private void ShowWalkthroughPopup()
    {
        guide.Show(game.WalkthrougState);
        infoWindow.Refresh();
        if (game.GameState == BuildersFollyGame.EgameState.levelSelect)
            ShowLevelSelect(true);
    }

    [Callable]
    public void BtnClicked_PlayAndFastForward()
    {
        if (game.GameState != BuildersFollyGame.EgameState.running)
        {
            inputManager.MouseUp();
            if (!game.IsInWalkthrough)
                infoWindow.Show(null);
            game.StartRun();
            return;
        }
        game.FastForward = !game.FastForward;
        if (game.FastForward)
            BuildersFollyAudio.PlayButtonForward();
        else
            BuildersFollyAudio.PlayButtonNormal();
    }

    /// <summary>Opens the menu for leaving the level.</summary>
    [Callable]
    public void BtnClicked_GameX()
    {
        inputManager.MouseUp();
        exitResetButton.Interactable = !game.IsPlanning;
        game.Pause();
        gameHUD.SetActive(false);
        exitGame.SetActive(true);
        BuildersFollyAudio.PlayButtonExit();
    }

    [Callable]
    public void BtnClicked_ExitCancel()
    {
        exitGame.SetActive(false);
        gameHUD.SetActive(true);
        game.Resume();
    }

    [Callable]
    public void BtnClicked_ExitGame()
    {
        BuildersFollyAudio.PlayButtonExit();
        game.ExitGame();
    }

    /// <summary>Leaves the yard. A finished run counts before that.</summary>
    [Callable]
    public void BtnClicked_ExitLevel() => Leave(BtnClicked_ExitGame);

    [Callable]
    public void BtnClicked_OpenLevelSelect()
    {
        BuildersFollyAudio.PlayButtonReset();
        Leave(() => ShowLevelSelect(true));
    }

    /// <summary>Sends the workers home, so that the player can go on with the plan. While planning, it clears the plan.</summary>
    [Callable]
    public void BtnClicked_ExitReset()
    {
        BtnClicked_ExitCancel();
        if (game.IsPlanning)
            BtnClicked_Broom();
        else
            game.StopRun();
    }

    [Callable]
    public void BtnClicked_Stop() => game.StopRun();

    [Callable]
    public void BtnClicked_Broom()
    {
        if (game.IsInWalkthrough)
            return;
        BuildersFollyAudio.PlayButtonBroom();
        inputManager.MouseUp();
        gameHUD.SetActive(false);
        broomPopUp.SetActive(true);
        game.Pause();
    }

    [Callable]
    public void BtnClicked_BroomPopUpOK()
    {
        BtnClicked_BroomPopUpCancel();
        game.tileManager.ClearTiles(false);
        game.tileManager.CheckTilesPlacement();
        game.UpdateGoalListStars();
        BuildersFollyAudio.PlayButtonOk();
        BuildersFollyAudio.PlayClearBoard();
    }

    [Callable]
    public void BtnClicked_BroomPopUpCancel()
    {
        broomPopUp.SetActive(false);
        gameHUD.SetActive(true);
        game.Resume();
    }
}
