using World_Challenge.Parlor_Game;

namespace World_Challenge.Parlor_Table;

/// <summary>
/// A table at which the player plays one of some games against its keeper. The keeper's talk leads through it: instructions, wager, play.
/// </summary>
public class ParlorTable : GameTable
{
    public enum ETableState
    {
        WAITING = 0, GAMESELECTED = 1,

        /// <summary>The keeper asks whether the player wants to see the instructions. Answer 0 means yes.</summary>
        TUTORIAL_ASK = 2,
        TUTORIAL_SHOW = 3,
        PLACE_WAGER = 4,
        PLAYING = 5,

        /// <summary>The keeper asks whether the player plays again. Answer 1 means no.</summary>
        RESULTS = 6,
    }

    /// <summary>What lies on the table while nobody plays.</summary>
    public SceneObject? decoration;

    /// <summary>The player's choice before the game, from 0. Each game says what it means.</summary>
    [Runtime] public int wagerIndex;

    /// <summary>The game to play, as a number in <see cref="parlorGames"/>.</summary>
    public int gameIndex;

    /// <summary>The templates of the games.</summary>
    public ParlorGame[] parlorGames = [];

    [Runtime] public ETableState _tableState;

    /// <summary>The keeper's talk. If it breaks off, the game ends.</summary>
    public GraphOwner? talk;

    /// <summary>Lets the player touch the pieces on the table. It is switched off between the games.</summary>
    [Authored] private WorldPointer _pointer;

    public ParlorGame? _parlorGame => Game as ParlorGame;

    public override bool ShowsInstructions => _tableState == ETableState.TUTORIAL_SHOW;

    /// <summary>True if the player has got up in the middle of the last game.</summary>
    public bool HasLeft { get; private set; }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (challengeState != EChallengeState.WAITING && talk.Exists() && !talk.IsRunning)
            EndGame();
    }

    public override void OptionSelected(int inIdx)
    {
        switch (_tableState)
        {
            case ETableState.WAITING when inIdx < parlorGames.Length:
                gameIndex = inIdx;
                MakeGame();
                _tableState = ETableState.TUTORIAL_ASK;
                StartRoutine(MovePlayerToStart());
                break;
            case ETableState.TUTORIAL_ASK:
                _tableState = inIdx == 0 ? ETableState.TUTORIAL_SHOW : ETableState.PLACE_WAGER;
                if (inIdx == 0)
                    _parlorGame.OrNull()?.ShowInstructions(true);
                break;
            case ETableState.PLACE_WAGER:
                wagerIndex = inIdx;
                _tableState = ETableState.PLAYING;
                break;
            case ETableState.RESULTS when inIdx == 1:
                _tableState = ETableState.WAITING;
                RemoveGame();
                break;
            case ETableState.RESULTS:
                _tableState = ETableState.PLACE_WAGER;
                challengeState = EChallengeState.MOVE2START;
                break;
            default:
                Dbg.LogError($"ParlorTable - OptionSelected - ERROR: {_tableState}", this);
                base.OptionSelected(inIdx);
                break;
        }
    }

    public override void DialogNext()
    {
        if (_tableState == ETableState.RESULTS)
            _parlorGame.OrNull()?.ResultsDone();
        else if (_tableState == ETableState.TUTORIAL_SHOW)
        {
            _tableState = ETableState.PLACE_WAGER;
            _parlorGame.OrNull()?.ShowInstructions(false);
        }
    }

    public override void InitializeGame()
    {
        base.InitializeGame();
        _tableState = ETableState.TUTORIAL_ASK;
    }

    /// <summary>The game runs by itself, and shows what the player needs.</summary>
    public override void StartChallenge()
    {
        challengeState = EChallengeState.NO_UPDATE;
        _tableState = ETableState.PLAYING;
        HasLeft = false;
        // A table for one game loses it with the result.
        if (!_parlorGame.Exists())
            MakeGame();
        BackButtonHandler.Push(Leave);
        _pointer.Enabled = true;
        StartRoutine(Begin(_parlorGame!));
    }

    /// <summary>A new game needs a frame to set itself up. An old one first clears the table.</summary>
    private IEnumerator Begin(ParlorGame game)
    {
        while (game.Exists() && (!game.managedStarted || game.IsClearing))
            yield return null;
        if (!game.Exists() || challengeState != EChallengeState.NO_UPDATE)
            yield break;
        game.hud.OrNull()?.SceneObject.SetActive(true);
        game.Intro();
    }

    public override void EndGame()
    {
        EndPlay();
        base.EndGame();
    }

    /// <summary>Ends the challenge with a result. Nothing happens if no game is being played, so each game counts once.</summary>
    public override void GameReturn(int inGamesResults)
    {
        if (_tableState != ETableState.PLAYING || challengeState != EChallengeState.NO_UPDATE)
            return;
        EndPlay();
        _parlorGame.OrNull()?.hud.OrNull()?.SceneObject.SetActive(false);
        _tableState = ETableState.RESULTS;
        challengeState = inGamesResults == (int)ParlorGame.EGamesResults.WIN ? EChallengeState.WIN : EChallengeState.LOSE;
        ChallengeOver();
    }

    /// <summary>What the keeper says about the chosen game.</summary>
    public TableTexts Texts => parlorGames[gameIndex].Get<TableTexts>()!;

    /// <summary>Lets the player get up during a game, which is lost then.</summary>
    [Callable]
    public void Leave()
    {
        if (challengeState != EChallengeState.NO_UPDATE)
            return;
        HasLeft = true;
        GameReturn((int)ParlorGame.EGamesResults.LOSE);
    }

    protected override void MakeGame()
    {
        MakeGame(parlorGames[gameIndex].SceneObject);
        decoration.OrNull()?.SetActive(false);
    }

    protected override void RemoveGame()
    {
        base.RemoveGame();
        decoration.OrNull()?.SetActive(true);
    }

    /// <summary>What the player needs only during the play.</summary>
    private void EndPlay()
    {
        BackButtonHandler.Pop(Leave);
        _pointer.OrNull()?.Enabled = false;
    }

    protected override void OnDisable()
    {
        EndPlay();
        base.OnDisable();
    }
}
