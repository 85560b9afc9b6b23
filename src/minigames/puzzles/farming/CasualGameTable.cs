using World_Challenge.Casual_Game;

namespace World_Challenge.Casual_Game_Table;

/// <summary>A table in the world at which a small game for one player is played.</summary>
public class CasualGameTable : WorldChallenge
{
    public enum ETableState { WAITING = 0, GAMESELECTED = 1, TUTORIAL_ASK = 2, TUTORIAL_SHOW = 3, PLAYING = 4, RESULTS = 5 }

    /// <summary>The game is made here.</summary>
    public Transform tableCenter;

    /// <summary>The template of the game.</summary>
    public SceneObject casualGamePrefab;

    /// <summary>The definition of what players do here. The server knows the game by it.</summary>
    [ChartDef("Interactable")] public string game = "";

    private CasualGame? _casualGame;
    private ETableState _tableState;

    /// <summary>What the last game has earned; see <see cref="CasualGame.PrizeTier"/>. Graphs pay for it.</summary>
    [Runtime] public int prizeTier;

    public ETableState State => _tableState;

    protected override void MStart()
    {
        base.MStart();
        // The server forgets a game when it loses the player, and would pay nothing for it.
        this.Listen<RoomJoinSuccessMessage>(message =>
        {
            if (message.IsReturn && _tableState == ETableState.PLAYING && game.Length > 0)
                MinigameXtHandler.RequestMinigameStart(game);
        });
    }

    private void MakeGame()
    {
        _casualGame.OrNull()?.SceneObject.Destroy();
        _casualGame = casualGamePrefab.Copy(tableCenter.SceneObject).Get<CasualGame>()!;
        _casualGame.casualGameTable = this;
        _casualGame.Transform.ResetLocal();
        _casualGame.SceneObject.SetActive(true);
    }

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
                _casualGame.OrNull()?.ShowInstructions(true);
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

    private void RemoveGame()
    {
        _casualGame.OrNull()?.SceneObject.Destroy();
        _casualGame = null;
    }

    public override void InitializeGame()
    {
        base.InitializeGame();
        MakeGame();
        _tableState = ETableState.TUTORIAL_ASK;
    }

    /// <summary>Starts the game. Makes it again if it removed itself after the last round.</summary>
    public override void StartChallenge()
    {
        if (!_casualGame.Exists())
            MakeGame();
        challengeState = EChallengeState.NO_UPDATE;
        _tableState = ETableState.PLAYING;
        _casualGame!.ShowInstructions(false);
        _casualGame.Intro();
    }

    public override void StartGame()
    {
        base.StartGame();
        StartChallenge();
    }

    public override void DialogNext()
    {
        if (_tableState == ETableState.RESULTS)
            _casualGame.OrNull()?.ResultsDone();
    }

    public override void ResetGame()
    {
        base.ResetGame();
        _casualGame.OrNull()?.ResultsDone();
    }

    public override void EndGame()
    {
        base.EndGame();
        RemoveGame();
        _tableState = ETableState.WAITING;
    }

    public void GameReturn(int inGamesResults) => TakeResult((CasualGame.EGamesResults)inGamesResults, 0);

    internal void TakeResult(CasualGame.EGamesResults result, int prize)
    {
        prizeTier = prize;
        _tableState = ETableState.RESULTS;
        challengeState = result == CasualGame.EGamesResults.WIN ? EChallengeState.WIN : EChallengeState.LOSE;
        ChallengeOver();
    }
}
