/*
 * Runs a dice duel as a state machine: GameState decides what a pointer press, dice coming to rest
 * and the buttons do. A round goes from the first shake through the player's choice to a second
 * shake or straight on, and then the three columns are sent off for comparison. Answers arrive in
 * GameResponse, where the dealer's rows are only stored, while the comparison result starts the
 * routine that lifts the mist and tallies both sides. A tie asks for another roll, which comes
 * back through TieShakeResponse and StateUpdate into the same tally. The outcome shown is the one
 * received, not one worked out from the column scores.
 */
using static ParlorManager;

/// <summary>
/// Deruri Dure: both sides throw six dice, twice if they like, and build three columns of a character and swords. Then the mist between
/// them lifts, and whoever has more of the stronger columns wins.
/// </summary>
public class QueensDuelGame : ParlorGameBase
{
    public enum EgameState { Shake1 = 0, Select1 = 1, Shake2 = 2, Select2 = 3, Reveal = 4, TieShake = 5, TieCompare = 6, Results = 7 }

    private const float MistFadeSeconds = 0.2f;

    public QueensDuelUIManager uiManager;
    public QueensDuelDiceManager diceManager;
    public QueensDuelAudio sounds;

    /// <summary>One for each column, shown when the player takes it, and when the dealer does.</summary>
    public SceneObject[] WinLaneFX = [];
    public SceneObject[] LoseLaneFX = [];

    /// <summary>The mist over the dealer's half.</summary>
    public ParticleEffect[] dividerParticles = [];
    public float mistRevealWaitTime = 3;

    /// <summary>Smaller movements of the pointer are no drag. The square of the distance, in points.</summary>
    public float minMoveDistance = 0.2f;
    public float laneFXdelay = 0.25f;

    /// <summary>
    /// Marks columns whose taker has been shown, so that the second tally after a tie doesn't play
    /// their effects again.
    /// </summary>
    private readonly bool[] _rowsResultsShown = new bool[QueensDuelRules.Columns];
    /// <summary>
    /// The dealer's columns, kept here from the OpponentSelection response until Reveal lays the
    /// dice out.
    /// </summary>
    private readonly string[] _opponentRow = ["", "", ""];
    private Vector2 _lastPointer;
    private bool _isPlaying;
    /// <summary>
    /// Must be set before TallyScore runs. Reveal sets it first, and TieShakeResponse replaces it
    /// for the next tally.
    /// </summary>
    private EWinState _serverWinResults;

    public EgameState GameState { get; private set; }

    public override IEnumerator Load(int[] inAdditionalParameters)
    {
        foreach (var mist in dividerParticles)
            mist.Emits = false;
        yield return base.Load(inAdditionalParameters);
    }

    public override void Unload()
    {
        // Cleared first, so that a delayed sound from EnableDividerParticles doesn't start after
        // the loops are stopped below.
        _isPlaying = false;
        StopAllRoutines();
        sounds.rotateLoop.Stop(sounds.SceneObject);
        sounds.wallLoop.Stop(sounds.SceneObject);
        diceManager.Unload();
        HideLanes();
        uiManager.Hide();
        base.Unload();
    }

    public override IEnumerator StartGame()
    {
        yield return base.StartGame();
        // The dice manager comes before Setup, which places labels by its dice and columns and
        // starts its shake.
        diceManager.Init(this);
        Setup();
    }

    public override void Replay(bool inDoubleUp)
    {
        base.Replay(inDoubleUp);
        diceManager.Replay();
        Setup();
    }

    private void Setup()
    {
        uiManager.Init(this);
        HideLanes();
        EnableDividerParticles(true);
        // Flags left over from the last game would keep ShowColumn from marking those columns in
        // this one.
        Array.Clear(_rowsResultsShown);
        Array.Fill(_opponentRow, "");
        (GameState, _isPlaying) = (EgameState.Shake1, true);
        StartRoutine(diceManager.StartShake());
    }

    private void HideLanes()
    {
        foreach (var effect in WinLaneFX.Concat(LoseLaneFX))
            effect.SetActive(false);
    }

    public override void GameResponse(ParlorGameCommand parlorGameCommand)
    {
        switch (parlorGameCommand.GameResponseType)
        {
            case ParlorCommands.TieResponse: TieShakeResponse(parlorGameCommand); break;
            case ParlorCommands.RollResults: diceManager.ReceiveRollValues(parlorGameCommand.RollResults); break;
            // Reveal reads the dealer's rows before its first wait, so OpponentSelection has to
            // arrive earlier than this response.
            case ParlorCommands.CompareResults: StartRoutine(Reveal(parlorGameCommand.GameResults)); break;
            case ParlorCommands.OpponentSelection:
                (_opponentRow[0], _opponentRow[1], _opponentRow[2]) = (parlorGameCommand.Row0, parlorGameCommand.Row1, parlorGameCommand.Row2);
                break;
        }
    }

    /// <summary>
    /// Each change has two sounds, 0.2 seconds apart: wallAppear and then the loop when the mist
    /// comes, the end of the loop and then wallDisappear when it goes. The particles switch at
    /// once.
    /// </summary>
    private void EnableDividerParticles(bool enable)
    {
        if (enable)
            sounds.wallAppear.Play(sounds.SceneObject);
        else
            sounds.wallLoop.Stop(sounds.SceneObject);
        this.DoAfterWait(MistFadeSeconds, () =>
        {
            // The player may have left the table meanwhile.
            if (_isPlaying)
                (enable ? sounds.wallLoop : sounds.wallDisappear).Play(sounds.SceneObject);
        });
        foreach (var mist in dividerParticles)
            mist.Emits = enable;
    }

    protected override void OnUpdate()
    {
        if (!_isPlaying || GameState == EgameState.Reveal)
            return;
        if (ParlorManager.GetMouseButtonDown(0))
        {
            _lastPointer = Mouse.Position;
            // In a shaking state one press both rolls and settles the dice. In the other states it
            // only marks where a drag begins.
            if (GameState is EgameState.Shake1 or EgameState.Shake2 or EgameState.TieShake)
            {
                diceManager.Roll();
                diceManager.Settle();
            }
        }
        else if (ParlorManager.GetMouseButton(0) && Vector2.DistanceSquared(Mouse.Position, _lastPointer) > minMoveDistance)
        {
            // The distance is measured from the last point handled, not from the press, so a slow
            // drag adds up until it counts. With 0.2 as the squared limit, that is about 0.45
            // points.
            _lastPointer = Mouse.Position;
            MoveDiceTo(Mouse.Position);
        }
    }

    /// <summary>Takes the die in the player's hand to a point of the screen.</summary>
    public void MoveDiceTo(Vector2 pointer)
    {
        // Where the pointer has no point on the table, the die isn't moved.
        if (parlorManager.TablePoint(pointer) is { } point)
            diceManager.PlayerMoveDice(point);
    }

    /// <summary>All thrown dice lie still.</summary>
    public void StateUpdate()
    {
        switch (GameState)
        {
            case EgameState.Shake1: LetChoose(EgameState.Select1); break;
            // The player needed no second throw. It was the dealer's.
            case EgameState.Shake2 when diceManager.AllPlaced: RequestCompare(); break;
            case EgameState.Shake2: LetChoose(EgameState.Select2); break;
            case EgameState.TieShake:
                // Set before the tally, because TallySideScore counts tie dice only in this state.
                GameState = EgameState.TieCompare;
                TallySideScore(true);
                StartRoutine(TallyScore());
                break;
        }
    }

    private void LetChoose(EgameState state)
    {
        GameState = state;
        ShowChoice();
    }

    /// <summary>Offers the second throw, or to compare the boards.</summary>
    public void ShowChoice()
    {
        // After the second throw the boards can be compared even with dice left over; after the
        // first, only once all are placed. So in Select1 placing the last die swaps the offer of a
        // second throw for the comparison. In other states both are hidden.
        bool canAttack = GameState == EgameState.Select2 || GameState == EgameState.Select1 && diceManager.AllPlaced;
        uiManager.ShowCompare(canAttack);
        uiManager.ShowSelectReRoll(!canAttack && GameState == EgameState.Select1);
    }

    public void Shake()
    {
        GameState = EgameState.Shake2;
        StartRoutine(diceManager.StartShake());
    }

    /// <summary>If the player needs no second throw, the dealer still has one.</summary>
    public void Attack()
    {
        // The shake leads to Shake2, where StateUpdate finds all the player's dice placed and
        // requests the comparison without another choice.
        if (GameState == EgameState.Select1)
            Shake();
        else
            RequestCompare();
    }

    private void RequestCompare()
    {
        // Set before sending, so that OnUpdate ignores the pointer while the answer is awaited and
        // no drag changes the columns just sent.
        GameState = EgameState.Reveal;
        parlorManager.SendMove(ParlorCommands.RequestCompare, GetPlayerDice(0), GetPlayerDice(1), GetPlayerDice(2));
    }

    /// <summary>The numbers of the dice in a column, from the top down to the foot.</summary>
    private string GetPlayerDice(int column) => string.Concat(diceManager.playerPlacementLocators[column].Row.Reverse()
        .Select(static spot => spot.OccupyingDice.OrNull() is { } die ? $"{die.diceIndex}" : $"{QueensDuelRules.Free}"));

    public void TallySideScore(bool inPlayer)
    {
        var columns = inPlayer ? diceManager.playerPlacementLocators : diceManager.opponentPlacementLocators;
        var dice = inPlayer ? diceManager.playerDice : diceManager.opponentDice;
        var tieDice = inPlayer ? diceManager.playerTieDice : diceManager.opponentTieDice;
        int[] sides = [.. dice.Select(static die => die.diceNumberValue)];
        for (int i = 0; i < columns.Count; i++)
        {
            // Runs from the foot up, the reverse of what GetPlayerDice sends. Each die becomes one
            // character, index 3 giving '3', so an index must stay below 10.
            string placed = string.Concat(columns[i].Row.Select(static spot => spot.OccupyingDice.OrNull() is { } die ? (char)('0' + die.diceIndex)
                : QueensDuelRules.Free));
            // A tie die counts only in TieCompare and only while it is visible. Otherwise 0 is
            // passed for it.
            bool hasTieDie = GameState == EgameState.TieCompare && tieDice[i].SceneObject.Active;
            columns[i].columnScore = QueensDuelRules.ScoreOf(placed, sides, hasTieDie ? tieDice[i].diceNumberValue : 0);
        }
        uiManager.UpdateScores(inPlayer);
    }

    private IEnumerator Reveal(string results)
    {
        _serverWinResults = GetWinStateFromCommand(results);
        GameState = EgameState.Reveal;
        // The dealer's dice are laid out while the mist still covers them. The player's scores
        // appear now, the dealer's only after both waits, 3.2 seconds with the default times.
        diceManager.PlaceOpponentDice(_opponentRow);
        TallySideScore(true);
        yield return Wait.Seconds(MistFadeSeconds);
        EnableDividerParticles(false);
        yield return Wait.Seconds(mistRevealWaitTime);
        yield return TallyScore();
    }

    private IEnumerator TallyScore()
    {
        // Only the dealer's side is tallied here. Callers must have tallied the player's side
        // already, since ShowColumn compares the two.
        TallySideScore(false);
        for (int i = 0; i < QueensDuelRules.Columns; i++)
            ShowColumn(i);
        yield return Wait.Seconds(laneFXdelay);
        ShowResult(_serverWinResults);
        yield return Wait.Seconds(laneFXdelay);
        if (_serverWinResults != EWinState.Tie)
        {
            yield return Finish();
            yield break;
        }
        // A tie doesn't finish the game. The routine ends after this request, and the TieResponse
        // carries the game on.
        diceManager.HideUnplayedDice();
        parlorManager.SendMove(ParlorCommands.RequestTieRoll);
    }

    /// <summary>Shows who takes a column, unless that has been shown already or nobody takes it.</summary>
    private void ShowColumn(int column)
    {
        // Scores of 7 and 5 give a lead of 2 and the column to the player. Equal scores leave the
        // column unmarked, so a tie die can still decide it in a later tally.
        int lead = diceManager.playerPlacementLocators[column].columnScore - diceManager.opponentPlacementLocators[column].columnScore;
        if (lead == 0 || _rowsResultsShown[column])
            return;
        _rowsResultsShown[column] = true;
        (lead > 0 ? uiManager.playerColumnScores : uiManager.opponentColumnScores)[column].ShowWinIndicator(true);
        (lead > 0 ? WinLaneFX : LoseLaneFX)[column].SetActive(true);
        sounds.PlayNow(sounds.attackEffect);
    }

    private void TieShakeResponse(ParlorGameCommand response)
    {
        // The cast turns a negative index into a huge number, so one comparison rejects both ends
        // of the range.
        if (parlorManager.WinState != EWinState.Tie || (uint)response.TieRowIndex >= QueensDuelRules.Columns)
            return;
        diceManager.ShowTieDice(response.TieRowIndex, response.PlayerValue, response.OpponentValue);
        // Replaces the stored tie before the dice are thrown. If this is a tie again, TallyScore
        // requests yet another roll.
        _serverWinResults = GetWinStateFromCommand(response.TieTally);
        GameState = EgameState.TieShake;
        StartRoutine(diceManager.StartTieShake());
    }
}
