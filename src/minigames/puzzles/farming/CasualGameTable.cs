using World_Challenge.Casual_Game;

namespace World_Challenge.Casual_Game_Table;

/// <summary>A table in the world at which a small game for one player is played.</summary>
public class CasualGameTable : GameTable
{
    public enum ETableState { WAITING = 0, GAMESELECTED = 1, TUTORIAL_ASK = 2, TUTORIAL_SHOW = 3, PLAYING = 4, RESULTS = 5 }

    /// <summary>The template of the game.</summary>
    public SceneObject casualGamePrefab;

    private ETableState _tableState;

    /// <summary>What the last game has earned; see <see cref="CasualGame.PrizeTier"/>. Graphs pay for it.</summary>
    [Runtime] public int prizeTier;

    public ETableState State => _tableState;

    public override bool ShowsInstructions => _tableState == ETableState.TUTORIAL_SHOW;

    protected override void MakeGame() => MakeGame(casualGamePrefab);

    /// <summary>Takes the player's answers at each step: to the offer to play, to the rules, and to the offer to play again.</summary>
    [Callable]
    public override void OptionSelected(int inIdx)
    {
        switch (_tableState)
        {
            case ETableState.WAITING when inIdx == 0:
                InitializeGame();
                break;
            case ETableState.TUTORIAL_ASK when inIdx == 0:
                Game.OrNull()?.ShowInstructions(true);
                _tableState = ETableState.TUTORIAL_SHOW;
                break;
            case ETableState.TUTORIAL_ASK:
                _tableState = ETableState.PLAYING;
                break;
            case ETableState.RESULTS when inIdx == 1:
                _tableState = ETableState.WAITING;
                RemoveGame();
                break;
            case ETableState.RESULTS:
                _tableState = ETableState.PLAYING;
                challengeState = EChallengeState.MOVE2START;
                break;
            default:
                Dbg.LogError($"CasualGameTable - OptionSelected - ERROR: {_tableState}", this);
                break;
        }
    }

    public override void InitializeGame()
    {
        base.InitializeGame();
        _tableState = ETableState.TUTORIAL_ASK;
    }

    /// <summary>Starts the game. Makes it again if it removed itself after the last round.</summary>
    public override void StartChallenge()
    {
        if (!Game.Exists())
            MakeGame();
        challengeState = EChallengeState.NO_UPDATE;
        _tableState = ETableState.PLAYING;
        Game!.ShowInstructions(false);
        Game.Intro();
    }

    public override void DialogNext()
    {
        if (_tableState == ETableState.RESULTS)
            Game.OrNull()?.ResultsDone();
    }

    public override void EndGame()
    {
        base.EndGame();
        _tableState = ETableState.WAITING;
    }

    public override void GameReturn(int inGamesResults)
    {
        prizeTier = (Game.OrNull() as CasualGame)?.PrizeTier ?? 0;
        _tableState = ETableState.RESULTS;
        challengeState = inGamesResults == (int)TableGame.EGamesResults.WIN ? EChallengeState.WIN : EChallengeState.LOSE;
        ChallengeOver();
    }
}
