/*
 * Runs a round from throw to payout, holding the state and the chosen spot that the cup, dice,
 * token and bet spots depend on. Setup asks the server for a roll and starts Shake, which opens
 * betting once the cup is down. Clicks on a spot and dropped tokens both end in Choose, and the UI
 * button then calls RequestPlayerPlay. GameResponse must store the dice before MultiplierResponse
 * starts Reveal, because the sides are turned up there.
 */
using static MothsAndFlamesRules;
using static ParlorManager;

/// <summary>
/// Vuzur ozo Vededa: the dealer catches three dice under a cup, and the player bets on moths or flames. Three of a kind pay more than two.
/// </summary>
public class MothsAndFlamesGame : ParlorGameBase
{
    public enum EgameState { Shake = 0, Bet = 1, Roll = 2, Results = 3 }

    /// <summary>
    /// Spin time is added to the rise before the cup moves; reach is how near a spot the token must
    /// be dropped.
    /// </summary>
    private const float SpinSeconds = 0.4f, TokenReach = 0.2f;

    public MothsAndFlamesUIManager uiManager;
    public MothsAndFlamesAudio sounds;
    public MothsAndFlamesToken crystalToken;
    public MothsAndFlamesCup cup;
    public MothsAndFlamesDice[] allDice = [];

    /// <summary>The places for the bets, in the order of <see cref="EBetTypes"/>.</summary>
    public MothsAndFlamesBetSpot[] betSpots = [];

    /// <summary>Fog around the cup as long as it hides the dice.</summary>
    public ParticleEffect cupRevealFogFX;

    private MothsAndFlamesBetSpot? _selectedBetSpot;
    /// <summary>
    /// Set by the first start, so that later starts don't record a moved cup, token or die as its
    /// home.
    /// </summary>
    private bool _isReady;

    public EgameState GameState { get; private set; }

    public bool CanChoose => GameState == EgameState.Bet && !ParlorUIManager.isTutorialWindowUp && !ParlorManager.InputBlocked;

    public override IEnumerator StartGame()
    {
        yield return base.StartGame();
        if (!_isReady)
        {
            _isReady = true;
            cup.Init();
            crystalToken.Init(this);
            for (int i = 0; i < allDice.Length; i++)
                allDice[i].Init(i);
            // The index becomes the bet type, whose number goes to the server, so the spots must
            // stand in enum order.
            for (int i = 0; i < betSpots.Length; i++)
                (betSpots[i].Game, betSpots[i].betType) = (this, (EBetTypes)i);
        }
        Setup();
    }

    public override void Replay(bool inDoubleUp) => Setup();

    public override void Unload()
    {
        // Stopped first, or a running Shake could still open betting after the cleanup.
        StopAllRoutines();
        sounds.diceCupScoop.Stop(sounds.SceneObject);
        GameState = EgameState.Shake; // or the player could bet before the next throw
        uiManager.ShowPlaceBet(false);
        ShowLights(false);
        cupRevealFogFX.Emits = false;
        // Before the first start no home places are recorded, so there is nothing to put back.
        if (_isReady)
        {
            cup.StopAllRoutines();
            cup.PutBack();
            crystalToken.PutBack();
            foreach (var die in allDice)
                die.Unload();
        }
        base.Unload();
    }

    private void Setup()
    {
        GameState = EgameState.Shake;
        _selectedBetSpot = null;
        ShowLights(false);
        uiManager.ShowPlaceBet(false);
        parlorManager.uiManager.ShowResults(false);
        crystalToken.GoHome();
        parlorManager.SendMove(ParlorCommands.RequestRoll);
        StartRoutine(Shake());
    }

    private void ShowLights(bool invites)
    {
        foreach (var spot in betSpots)
        {
            spot.ShowIndicator(invites);
            spot.ShowGlow(false);
        }
    }

    private IEnumerator Shake()
    {
        parlorManager.host.SlamTable();
        sounds.diceRoll.Play(sounds.SceneObject);
        sounds.diceCupScoop.Play(sounds.SceneObject);
        foreach (var die in allDice)
            StartRoutine(die.StartShake());
        yield return Wait.Seconds(allDice[0].RiseTime + SpinSeconds);
        // Ends only after every die is caught and the cup has landed, so betting can't open
        // earlier.
        yield return cup.Scoop(allDice);
        CupHitTable();
        GameState = EgameState.Bet;
        ShowLights(true);
        uiManager.ShowPlaceBetButton(false);
        uiManager.ShowPlaceBet(true);
    }

    private void CupHitTable()
    {
        cupRevealFogFX.Emits = true;
        foreach (var die in allDice)
            die.Land(cup.Landing);
    }

    /// <summary>
    /// May be called again until the bet is sent; the last spot counts. A dragged token has already
    /// played its pickup sound, hence picksUp.
    /// </summary>
    public void Choose(MothsAndFlamesBetSpot spot, bool picksUp)
    {
        if (!CanChoose)
            return;
        _selectedBetSpot = spot;
        parlorManager.ShowWin(MothsAndFlamesRules.PayOf(spot.betType));
        ShowLights(false);
        uiManager.ShowPlaceBetButton(true);
        if (picksUp)
            sounds.crystalTokenPickup.Play(sounds.SceneObject);
        crystalToken.MoveToken(spot.selectedPosition, PlayPlaced);
    }

    /// <summary>The player lets the dragged token go. Beside the bets, it returns to where it was.</summary>
    public void Drop(Vector3 place)
    {
        var nearest = betSpots.MinBy(spot => Vector3.Distance(spot.selectedPosition, place))!;
        // At 0.15 from the nearest spot the token is placed, at 0.2 it goes back. CanChoose is
        // tested here too, because Choose would return without moving a token dropped after
        // betting was blocked.
        if (CanChoose && Vector3.Distance(nearest.selectedPosition, place) < TokenReach)
            Choose(nearest, picksUp: false);
        else if (_selectedBetSpot.Exists())
            crystalToken.MoveToken(_selectedBetSpot.selectedPosition, PlayPlaced);
        else
            crystalToken.GoHome(PlayPlaced);
    }

    private void PlayPlaced() => sounds.crystalTokenPlaced.Play(sounds.SceneObject);

    public void RequestPlayerPlay()
    {
        // Closes betting before the move is sent, so the choice can't change afterwards. A spot
        // must have been chosen.
        GameState = EgameState.Results;
        parlorManager.SendMove(ParlorCommands.PlayerPlay, $"{(int)_selectedBetSpot!.betType}");
    }

    /// <summary>The dice come only now. Until the player has chosen, nobody but the server knows them.</summary>
    public override void GameResponse(ParlorGameCommand parlorGameCommand)
    {
        if (parlorGameCommand.GameResponseType != ParlorCommands.RollResults)
            return;
        // The character '5' gives 5. Zip pairs by position and stops at the shorter side.
        foreach (var (die, digit) in allDice.Zip(parlorGameCommand.RollResults))
            die.desiredNumberValue = digit - '0';
    }

    public override void MultiplierResponse(int inMultiplerResults) => StartRoutine(Reveal(inMultiplerResults));

    private IEnumerator Reveal(int multiplier)
    {
        scoreMultiplier = multiplier;
        bool wins = multiplier > 0, onFlames = _selectedBetSpot!.betType is EBetTypes.FFF or EBetTypes.FF;
        yield return cup.Shake(2 * allDice[0].LongestFall);
        cupRevealFogFX.Emits = false;
        StartRoutine(cup.Lift());
        // Runs beside the lift; only the wait below holds back the result.
        StartRoutine(ShowDice(wins, onFlames));
        yield return WaitUnlessTapped(compareTime);
        if (wins)
        {
            sounds.crystalPulseRing.Play(sounds.SceneObject);
            _selectedBetSpot.ShowGlow(true);
        }
        ShowResult(wins ? EWinState.Player : EWinState.Opponent);
        yield return Finish();
    }

    private IEnumerator ShowDice(bool wins, bool onFlames)
    {
        // ToList starts all slides at once. Without it each would start after the last had ended:
        // three dice at 0.25 seconds would need 0.75.
        foreach (var slide in allDice.Select(die => StartRoutine(die.MoveToReveal())).ToList())
            yield return slide;
        // Follows the slides, which turn up the sides that are judged here. In a lost bet on
        // flames, only the moths smoke.
        foreach (var die in allDice)
            die.ShowResults(wins, onFlames);
        // They all light up or go out in the same way.
        (!wins ? sounds.diceCupRevealPlaced : onFlames ? sounds.diceCupRevealFlame : sounds.diceCupRevealMoths).Play(sounds.SceneObject);
    }
}
