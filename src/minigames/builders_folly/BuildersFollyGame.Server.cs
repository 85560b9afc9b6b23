// What the game asks the server, and what it answers.
public partial class BuildersFollyGame
{
    private int _request;

    /// <summary>What the game has asked last. Empty if that doesn't matter any more.</summary>
    private string _asked = "";
    private BuildersFollyResultsRequest _results = new([]);

    /// <summary>True until the server has answered that it knows the level again.</summary>
    private bool _isReturning;

    public bool IsWaitingForResponse { get; private set; }

    /// <summary>The last finished level has opened the expert levels.</summary>
    public bool HasJustUnlockedExpertMode { get; private set; }

    /// <summary>The points of the last finished level.</summary>
    public int serverLevelPoints { get; private set; }

    /// <summary>Raised when the server has started a level.</summary>
    public event Action<int>? LevelStarted;

    /// <summary>Raised when the server has counted the points of a level, and also with -1 if it hasn't answered.</summary>
    public event Action<int>? LevelEnded;

    /// <summary>Raised when the server won't answer any more. The player can ask again.</summary>
    public event Action? NotAnswered;

    public void SendGameCommandStartLevel() => Ask(StartOfLevel);

    private BuildersFollyStartLevelRequest StartOfLevel => new(SelectedIndex, gameMode == EGameMode.Expert);

    public void SendGameCommandRequestResults(BuildersFollyResultsRequest results) => SendGameCommand(results);

    /// <summary>Asks for the points of the last run. A run that the player leaves before its end brings none.</summary>
    public void SendGameCommandRequestEndLevel()
    {
        // A saw may have stopped a delivery since the run began.
        if (IsEnding && !IsWaitingForResponse)
            SendResults();
        Ask(new CasualGameCommand(BuildersFollyCommands.EndLevel));
    }

    private void Ask(CasualGameCommand request)
    {
        if (IsWaitingForResponse)
            return;
        (IsWaitingForResponse, _asked) = (true, request.Command);
        StartRoutine(WaitForResponse(request.Command, ++_request));
        SendGameCommand(request);
    }

    private IEnumerator WaitForResponse(string command, int request)
    {
        bool IsOpen() => IsWaitingForResponse && request == _request;

        yield return ServerAnswers.UntilSettled(() => !IsOpen());
        if (!IsOpen())
            yield break;
        IsWaitingForResponse = false;
        Dbg.Report($"DuzuzozAvodudiv: Level Start Request Timed Out after {ServerAnswers.Patience} seconds");
        NotAnswered?.Invoke();
        if (command == BuildersFollyCommands.EndLevel)
            LevelEnded?.Invoke(-1);
    }

    /// <summary>The server forgets the level when the connection is lost. Tells it again, so that the player's plan still counts.</summary>
    private void OnReturned()
    {
        // The points still count if the game has stopped waiting for them. The player may ask for a level once more.
        string open = IsWaitingForResponse || _asked == BuildersFollyCommands.EndLevel ? _asked : "";
        IsWaitingForResponse = false;
        if (open == BuildersFollyCommands.StartLevel)
        {
            SendGameCommandStartLevel();
            return;
        }
        if (IsInWalkthrough || GameState is EgameState.splashScreen or EgameState.levelSelect)
            return;
        _isReturning = true;
        SendGameCommand(StartOfLevel);
        if (HasResults)
            SendPlan();
        if (open != BuildersFollyCommands.EndLevel)
            return;
        SendGameCommandRequestResults(_results);
        Ask(new CasualGameCommand(open));
    }

    [CasualGameCommand(BuildersFollyCommands.StartLevel)]
    public void HandleGameCommandLevelStart(BuildersFollyStartLevelMessage message)
    {
        if (_isReturning)
        {
            _isReturning = false;
            return;
        }
        IsWaitingForResponse = false;
        if (message.LevelIndex < 0)
            return;
        HasResults = false;
        ChooseBoard();
        LevelSetup();
        SetupLevel();
        LevelStarted?.Invoke(message.LevelIndex);
    }

    [CasualGameCommand(BuildersFollyCommands.EndLevel)]
    public void HandleGameCommandReceiveEndLevel(BuildersFollyReceiveEndLevelMessage message)
    {
        IsWaitingForResponse = false;
        (serverLevelPoints, HasResults, _asked) = (message.LevelPoints, false, "");
        GameState = EgameState.reward;
        bool wasUnlocked = ExpertModeUnlocked;
        if (currentLevelData.Exists())
        {
            FindLostPrizes(currentLevelData.highScore);
            currentLevelData.highScore = Math.Max(currentLevelData.highScore, serverLevelPoints);
        }
        HasJustUnlockedExpertMode = ExpertModeUnlocked && !wasUnlocked;
        LevelEnded?.Invoke(serverLevelPoints);
    }

    /// <summary>
    /// Finds prizes that the player has got without hearing of them, because the server's answer was lost with the connection. The server doesn't
    /// name them again, but the game's definition does.
    /// </summary>
    /// <param name="before">The points that the player had in this level before the run.</param>
    private void FindLostPrizes(int before)
    {
        var yard = LevelChartData.GetDefComponentWithDefID<MinigameRewardDefComponent>(LevelDefDefines.CASUALGAME_BUILDERSFOLLY);
        var tables = yard?.lootLists[0].list.Defs ?? [];
        for (int star = BuildersFollyRules.StarsOf(before); star < BuildersFollyRules.StarsOf(serverLevelPoints) && star < tables.Count; star++)
        {
            if (rewards[star].rewardCount == 0 && tables[star].GetComponent<LootDefComponent>()?.GetOnlyLootChoice() is ({ } thing, var count))
                rewards[star] = new Reward(thing.defID, count);
        }
    }
}
