using static BuildersFollyData;

// The two levels that teach the game step by step.
public partial class BuildersFollyGame
{
    public enum EWalkthroughState
    {
        none = 0, intro = 1, showGoals = 2, showResources = 3, showResourceCounters = 4, showLogs = 5, clickToDragLogPath = 6, dragLogPath = 7,
        pressPlay1 = 8, building1 = 9, complete1 = 10, showCutStation = 11, clickToDragStation = 12, dragStation = 13, showRotate = 14,
        showFlip = 15, clickToDragResourcePath = 16, dragPathToStation = 17, pathIntro = 18, showStationInfo = 19, showEditInfo = 20,
        showInput = 21, showOutput = 22, showOptionArrows = 23, changeOption = 24, dragPathFromStationToDeliver = 25, pressPlay2 = 26,
        building2 = 27, complete2 = 28,
    }

    /// <summary>The cell where the second walkthrough wants the saw.</summary>
    private const int SawColumn = 3, SawRow = 3;

    /// <summary>The second walkthrough is played before this normal level.</summary>
    public int tutorial2Level = 3;

    /// <summary>Each step stays for at least this many seconds, so that a double click doesn't skip one.</summary>
    private const double ShortestStep = 0.25;

    private double _nextTap;
    [Runtime] public bool playWalkthrough1, playWalkthrough2;

    /// <summary>Raised after each step of a walkthrough.</summary>
    public event Action? WalkthroughAdvanced;

    public EWalkthroughState WalkthrougState { get; private set; }

    public bool IsInWalkthrough => WalkthrougState != EWalkthroughState.none;

    /// <summary>Finds out what the player hasn't learned yet.</summary>
    public void ChooseWalkthroughs()
    {
        var levels = buildersFollyData.FurnitureLevels;
        playWalkthrough1 = buildersFollyData.TutorialLevel_1.Exists() && levels[0].highScore == 0;
        playWalkthrough2 = buildersFollyData.TutorialLevel_2.Exists() && tutorial2Level < levels.Length && levels[tutorial2Level].highScore == 0;
    }

    /// <summary>Chooses the board of the level that begins, and the first step if it teaches something.</summary>
    private void ChooseBoard()
    {
        SetCurrentLevel();
        WalkthrougState = EWalkthroughState.none;
        if (playWalkthrough1)
            (currentLevelData, WalkthrougState) = (buildersFollyData.TutorialLevel_1, EWalkthroughState.intro);
        else if (playWalkthrough2 && gameMode == EGameMode.Normal && selectedLevelIndex == tutorial2Level)
            (currentLevelData, WalkthrougState) = (buildersFollyData.TutorialLevel_2, EWalkthroughState.showCutStation);
        _nextTap = Clock.UnscaledTime + ShortestStep;
    }

    public void Advance(EWalkthroughState next)
    {
        WalkthrougState = next;
        _nextTap = Clock.UnscaledTime + ShortestStep;
        WalkthroughAdvanced?.Invoke();
    }

    /// <summary>Whether the player only has to read in this step.</summary>
    public static bool IsReading(EWalkthroughState step) => step is >= EWalkthroughState.intro and <= EWalkthroughState.showLogs
        or EWalkthroughState.complete1 or EWalkthroughState.showCutStation
        or >= EWalkthroughState.showStationInfo and <= EWalkthroughState.showOptionArrows or EWalkthroughState.complete2;

    /// <summary>A press anywhere on the screen leads on where the player only has to read.</summary>
    /// <returns>True if the press has no other effect.</returns>
    public bool TapWalkthrough()
    {
        if (!IsReading(WalkthrougState))
            return false;
        if (Clock.UnscaledTime < _nextTap)
            return true;
        // The arrows, which are pressed next, have a sound of their own.
        if (WalkthrougState != EWalkthroughState.showOptionArrows)
            BuildersFollyAudio.PlayTapToContinue();
        if (WalkthrougState == EWalkthroughState.complete1)
            TutorialComplete1();
        else if (WalkthrougState == EWalkthroughState.complete2)
            TutorialComplete2();
        else if (WalkthrougState == EWalkthroughState.showStationInfo)
            Advance(EWalkthroughState.showInput);
        else
            Advance(WalkthrougState + 1);
        return true;
    }

    /// <summary>Leads from the first walkthrough to the list of levels.</summary>
    public void TutorialComplete1()
    {
        playWalkthrough1 = false;
        LevelSetup();
        GameState = EgameState.levelSelect;
        Advance(EWalkthroughState.none);
    }

    /// <summary>Leads from the second walkthrough to the level that it prepares for.</summary>
    public void TutorialComplete2()
    {
        playWalkthrough2 = false;
        LevelSetup();
        Advance(EWalkthroughState.none);
        SendGameCommandStartLevel();
    }

    /// <summary>Whether a path may begin at a tile. A walkthrough asks for one path at a time.</summary>
    public bool MayDrawFrom(BuildersFollyTile start) => WalkthrougState switch
    {
        EWalkthroughState.none => true,
        EWalkthroughState.clickToDragLogPath or EWalkthroughState.dragLogPath
            or EWalkthroughState.clickToDragResourcePath or EWalkthroughState.dragPathToStation => start is BuildersFollyResourceTile,
        EWalkthroughState.dragPathFromStationToDeliver => start is BuildersFollyStationTile,
        _ => false,
    };

    /// <summary>Whether a path may end at a tile.</summary>
    public bool MayDrawTo(BuildersFollyTile end) => WalkthrougState switch
    {
        EWalkthroughState.dragPathToStation => end is BuildersFollyStationTile,
        EWalkthroughState.dragLogPath or EWalkthroughState.dragPathFromStationToDeliver => end.tileType == ETileTypes.FixedDeliver,
        _ => true,
    };

    /// <summary>
    /// Whether a path may cross a cell. A walkthrough keeps it to the rows that are shown: elsewhere, it could block the place of the next one.
    /// </summary>
    public bool MayLay(BuildersFollyGridSpot cell) => WalkthrougState switch
    {
        EWalkthroughState.clickToDragLogPath or EWalkthroughState.dragLogPath => cell.gridZspot == 1,
        EWalkthroughState.clickToDragResourcePath or EWalkthroughState.dragPathToStation => cell.gridZspot is 1 or 2,
        EWalkthroughState.dragPathFromStationToDeliver => cell.gridZspot == 4,
        _ => true,
    };

    /// <summary>The player has begun to draw.</summary>
    public void PathStarted()
    {
        if (WalkthrougState is EWalkthroughState.clickToDragLogPath or EWalkthroughState.clickToDragResourcePath)
            Advance(WalkthrougState + 1);
    }

    /// <summary>A path has reached its end.</summary>
    public void PathFinished()
    {
        if (WalkthrougState == EWalkthroughState.dragLogPath)
            Advance(EWalkthroughState.pressPlay1);
        else if (WalkthrougState == EWalkthroughState.dragPathToStation)
            Advance(EWalkthroughState.showStationInfo);
        else if (WalkthrougState == EWalkthroughState.dragPathFromStationToDeliver)
            Advance(EWalkthroughState.pressPlay2);
    }

    /// <summary>Whether the player may use what this step teaches. Outside the walkthroughs, everything is allowed while planning.</summary>
    public bool Allows(EWalkthroughState step) => IsPlanning && (!IsInWalkthrough || WalkthrougState == step);

    /// <summary>Whether the player may take this station from the palette.</summary>
    public bool MayTake(ETileTypes station) => WalkthrougState switch
    {
        EWalkthroughState.none => true,
        EWalkthroughState.clickToDragStation or EWalkthroughState.dragStation => station == ETileTypes.StationCut,
        _ => false,
    };

    /// <summary>The player has taken a station from the palette.</summary>
    public void StationTaken()
    {
        if (WalkthrougState == EWalkthroughState.clickToDragStation)
            Advance(EWalkthroughState.dragStation);
    }

    /// <returns>False if the station lies in the wrong place for the walkthrough, and must be removed.</returns>
    public bool StationDropped(BuildersFollyTile station)
    {
        if (WalkthrougState != EWalkthroughState.dragStation)
            return true;
        if ((station.gridXspot, station.gridZspot) != (SawColumn, SawRow))
            return false;
        Advance(EWalkthroughState.showRotate);
        return true;
    }
}
