namespace World_Challenge.Parlor_Game.CeeLo;

/// <summary>
/// Three dice against three dice, shot from cannons. The table begins. Each side throws until its dice are worth something, or until it has
/// no throws left. Equal scores are the table's.
/// </summary>
public partial class CeeLoController : ParlorGame
{
    public enum CeeLoStep
    {
        PRE_GAME = 0,
        DEALER_PRE_ROLL = 1, DEALER_ROLL = 2, DEALER_ROLL_INVALID = 3, DEALER_ROLL_VALID = 4, DEALER_ROLL_OUT = 5, SHOW_DEALER_ROLL = 6,
        PLAYER_PRE_ROLL = 7, PLAYER_ROLL = 8, PLAYER_ROLL_VALID = 9, PLAYER_ROLL_INVALID = 10, PLAYER_ROLL_OUT = 11, SHOW_PLAYER_ROLL = 12,
        COMPARE_ROLL = 13, GAME_OVER = 14,
    }

    private const string NoScore = "---";

    /// <summary>The seconds in which players see what has been thrown, before the dice are cleared away. A press ends them.</summary>
    private const float LookTime = 1.2f;

    public SceneObject diceCannonPrefab;
    public Transform playerCannonLocator, dealerCannonLocator;
    public int maxRollsPerPlayer;

    /// <summary>The scores. They appear when the game begins.</summary>
    public AlphaGroup hudCanvasGroup;
    public Label playerScoreText, dealerScoreText;

    // Seconds in which a score, the result and the HUD appear.
    public float scoreUpdateTime = 0.5f, scoreCompareTime = 2, revealTime = 1;

    /// <summary>What the player reads during the table's turn, during their own, and after a throw that is worth nothing.</summary>
    [Authored, ChartDef("Localization")] private string _dealerText = "", _shootText = "", _againText = "", _wonText = "", _lostText = "";

    [Runtime] public CeeLoStep currentStep;

    private PlayerState _playerState = null!, _dealerState = null!;
    private bool _isShowing, _playerWon;

    /// <summary>The player's side.</summary>
    public PlayerState Player => _playerState;

    protected override void MStart()
    {
        ResetGame(true);
        gamesState = EGamesState.INITIALIZED;
        base.MStart();
    }

    public void ResetGame(bool newGame)
    {
        if (newGame)
        {
            _playerState = MakeSide(playerCannonLocator, isDealer: false);
            _dealerState = MakeSide(dealerCannonLocator, isDealer: true);
        }
        else
        {
            _playerState.Reset(false, true);
            _dealerState.Reset(false, true);
        }
        playerScoreText.Text = dealerScoreText.Text = NoScore;
        (currentStep, gamesState) = (CeeLoStep.PRE_GAME, EGamesState.INITIALIZED);
    }

    private PlayerState MakeSide(Transform place, bool isDealer)
    {
        var cannon = diceCannonPrefab.Copy(place.SceneObject, active: true).Get<DiceCannonController>()!;
        cannon.SetUp(this, isDealer);
        return new PlayerState(maxRollsPerPlayer, isDealer) { cannonController = cannon };
    }

    public override void Intro()
    {
        base.Intro();
        StartRoutine(StartGame());
    }

    private IEnumerator StartGame()
    {
        _isShowing = false;
        hud.OrNull()?.Say(_dealerText);
        yield return CountDown(revealTime, left => hudCanvasGroup.Alpha = 1 - left / revealTime);
        hudCanvasGroup.Alpha = 1;
        gamesState = EGamesState.PLAYING;
        AdvanceStep();
    }

    /// <summary>Goes on to the next step.</summary>
    /// <param name="isValid">The dice are worth something.</param>
    /// <param name="isOut">The side has no throws left.</param>
    public void AdvanceStep(bool isValid = false, bool isOut = false) => currentStep = NextStep(currentStep, isValid, isOut);

    public static CeeLoStep NextStep(CeeLoStep step, bool isValid, bool isOut) => step switch
    {
        CeeLoStep.DEALER_ROLL => isValid ? CeeLoStep.DEALER_ROLL_VALID : CeeLoStep.DEALER_ROLL_INVALID,
        CeeLoStep.DEALER_ROLL_INVALID => isOut ? CeeLoStep.DEALER_ROLL_OUT : CeeLoStep.DEALER_PRE_ROLL,
        CeeLoStep.DEALER_ROLL_VALID => CeeLoStep.SHOW_DEALER_ROLL,
        CeeLoStep.PLAYER_ROLL => isValid ? CeeLoStep.PLAYER_ROLL_VALID : CeeLoStep.PLAYER_ROLL_INVALID,
        CeeLoStep.PLAYER_ROLL_VALID => CeeLoStep.SHOW_PLAYER_ROLL,
        CeeLoStep.PLAYER_ROLL_INVALID => isOut ? CeeLoStep.PLAYER_ROLL_OUT : CeeLoStep.PLAYER_PRE_ROLL,
        >= CeeLoStep.COMPARE_ROLL => CeeLoStep.GAME_OVER,
        _ => step + 1,
    };

    protected override void MUpdate()
    {
        base.MUpdate();
        if (gamesState != EGamesState.PLAYING)
            return;
        var side = currentStep >= CeeLoStep.PLAYER_PRE_ROLL ? _playerState : _dealerState;
        switch (currentStep)
        {
            case CeeLoStep.PRE_GAME:
                break;
            case CeeLoStep.DEALER_PRE_ROLL or CeeLoStep.PLAYER_PRE_ROLL:
                hud.OrNull()?.Say(side.isDealer ? _dealerText : side.numRolls > 0 ? _againText : _shootText);
                side.Reset(false, false);
                side.StartRolling();
                AdvanceStep();
                break;
            case CeeLoStep.DEALER_ROLL or CeeLoStep.PLAYER_ROLL:
                side.Update();
                if (!side.isRolling)
                    AdvanceStep(side.hasValidRoll, side.rolledOut);
                break;
            case CeeLoStep.DEALER_ROLL_INVALID or CeeLoStep.PLAYER_ROLL_INVALID:
                Show(Look(), side.rolledOut);
                break;
            case CeeLoStep.SHOW_DEALER_ROLL or CeeLoStep.SHOW_PLAYER_ROLL:
                Show(UpdateScore(side));
                break;
            case CeeLoStep.COMPARE_ROLL:
                Show(CompareRolls());
                break;
            case CeeLoStep.GAME_OVER:
                gamesResults = _playerWon ? EGamesResults.WIN : EGamesResults.LOSE;
                GameResults();
                break;
            default:
                AdvanceStep();
                break;
        }
    }

    /// <summary>Shows something once, and then goes on.</summary>
    private void Show(IEnumerator steps, bool isOut = false)
    {
        if (!_isShowing)
            StartRoutine(ShowOnce(steps, isOut));
    }

    private IEnumerator ShowOnce(IEnumerator steps, bool isOut)
    {
        _isShowing = true;
        yield return steps;
        _isShowing = false;
        AdvanceStep(false, isOut);
    }

    private static IEnumerator Look() => GameKeys.Pause(LookTime);

    private IEnumerator UpdateScore(PlayerState side)
    {
        // The result takes the place of the player's score. Until then they compare it with their dice.
        var label = side.isDealer ? dealerScoreText : playerScoreText;
        label.Text = side.score!.ToString();
        yield return Appear(scoreUpdateTime, label);
        yield return Look();
        side.Reset(true, false);
    }

    private IEnumerator CompareRolls()
    {
        _playerWon = CeeLoScore.CompareScores(_playerState.score!, _dealerState.score!) > 0;
        playerScoreText.Text = LocalizationChartData.GetString(_playerWon ? _wonText : _lostText);
        dealerScoreText.Text = LocalizationChartData.GetString(_playerWon ? _lostText : _wonText);
        yield return Appear(scoreCompareTime, playerScoreText, dealerScoreText);
    }

    private static IEnumerator Appear(float seconds, params Label[] labels)
    {
        yield return CountDown(seconds, left => Array.ForEach(labels, label => label.Color = label.Color with { A = 1 - left / seconds }));
        Array.ForEach(labels, static label => label.Color = label.Color with { A = 1 });
    }

    public override void ResultsDone()
    {
        base.ResultsDone();
        ResetGame(false);
    }
}
