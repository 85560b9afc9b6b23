/*
 * Runs a round as one coroutine, PlayRound, which sends a request and then waits frame by frame
 * until GameResponse has stored the answer in a field such as _tiles, _played, _drawn, _result or
 * _tie. Lay, DealHands and ChooseTiles turn the answers into tiles on the table and into the
 * values in _player and _dealer, from which MoveTokens finds the places of both tokens. Clicks
 * arrive through DropTile and RequestDrawCard and go out as moves. Clear has to run before a round
 * asks for its deal, because old answers would end the waits at once.
 */
using static MoonPhasesRules;
using static ParlorManager;

/// <summary>
/// Zezu Roriri: both sides lay two or three moons. Moons that belong together are the best hand; otherwise, the tokens walk around the ring,
/// and the one that comes further wins.
/// </summary>
public class MoonPhasesGame : ParlorGameBase
{
    /// <summary>
    /// Dealt is two blocks of 1 + 3 + 1 tiles, the player's at 0 to 4 and the dealer's at 5 to 9.
    /// </summary>
    private const int HandSize = 3, Dealt = 10, Tiles = Phases * TilesOfEach;

    // Places in the deal: the first tile, the hand and the third tile of each side.
    private const int PlayerHand = 1, PlayerDraw = 4, DealerFirst = 5, DealerHand = 6, DealerDraw = 9;

    public MoonPhasesUIManager uiManager;
    public MoonPhasesToken playerToken;
    public MoonPhasesToken dealerToken;
    public MoonPhasesTile tilePrefab;

    /// <summary>The bag from which the tiles come.</summary>
    public Transform dealPosition;
    public Transform[] playerTilePositions = [];
    public Transform[] dealerTilePositions = [];

    /// <summary>Places for the first tile, the chosen one, the drawn one and the one that breaks a tie.</summary>
    public Transform[] playerPlayPositions = [];
    public Transform[] dealerPlayPositions = [];
    public float dealMoveTime = 0.25f;
    public float dealDelay = 0.1f;
    public float dealerFlipTime = 0.25f;

    /// <summary>Half of it is how high a tile rises when it is turned over.</summary>
    public float dealerFlipRiseHeight = 10;

    /// <summary>How long the player can compare both sides before the round goes on. A press ends this.</summary>
    public float tileCompareTime = 2;

    /// <summary>How long the tokens slide to the next place, and how long once around the ring.</summary>
    public float minMoveTime = 0.5f, maxMoveTime = 2;

    private readonly List<MoonPhasesTile> _all = [], _hand = [], _dealerHand = [];
    /// <summary>
    /// Values of the tiles laid so far, not their places in the set.
    /// </summary>
    private readonly List<int> _player = [], _dealer = [];
    private int[] _tiles = [];
    private int _dealerPlay;
    private int? _played;
    private (bool Player, bool Dealer)? _drawn;
    private (int Player, int Dealer)? _tie;
    private EHandType _playerType, _dealerType;
    private EWinState? _result;

    /// <summary>The tiles among which the player can choose now.</summary>
    public IReadOnlyList<MoonPhasesTile> Choice => CanChoose ? _hand.FindAll(static tile => tile.CanSelect) : [];

    /// <summary>
    /// The hint doubles as the state of the choice: DealHands turns it on once three tiles are in
    /// the hand, and DropTile turns it off, so a second click does nothing.
    /// </summary>
    private bool CanChoose => _hand.Count == HandSize && uiManager.hint.Active && !ParlorUIManager.isTutorialWindowUp && !ParlorManager.InputBlocked;

    public override IEnumerator StartGame()
    {
        yield return base.StartGame();
        parlorManager.host.ClearTable();
        StartRoutine(PlayRound());
    }

    public override void Replay(bool inDoubleUp)
    {
        base.Replay(inDoubleUp);
        parlorManager.uiManager.ShowResults(false);
        StartRoutine(PlayAgain());
    }

    /// <summary>
    /// Tokens and tiles go back before PlayRound, whose Clear would otherwise destroy the tiles
    /// where they lie and put the tokens home in one jump.
    /// </summary>
    private IEnumerator PlayAgain()
    {
        yield return ResetTokens();
        yield return CollectAllTiles();
        yield return PlayRound();
    }

    private IEnumerator ResetTokens()
    {
        playerToken.GoHome();
        dealerToken.GoHome();
        return MoveTokens(minMoveTime);
    }

    private IEnumerator CollectAllTiles()
    {
        parlorManager.host.Shuffle();
        MoonPhasesAudio.PlayTilesReturned();
        foreach (var tile in _all.Where(static tile => tile.SceneObject.ActiveSelf))
            tile.Return(dealPosition, dealMoveTime);
        yield return Wait.Seconds(dealMoveTime);
    }

    public override void Unload()
    {
        // The routines end first, so that none goes on with tiles that Clear destroys. A walk cut
        // short here never reaches its own StopTokenLoops, hence the extra call.
        StopAllRoutines();
        StopTokenLoops();
        Clear();
        base.Unload();
    }

    private void Clear()
    {
        uiManager.Init();
        playerToken.Init();
        dealerToken.Init();
        foreach (var tile in _all)
            tile.SceneObject.Destroy();
        foreach (var list in (List<MoonPhasesTile>[])[_all, _hand, _dealerHand])
            list.Clear();
        _player.Clear();
        _dealer.Clear();
        (_tiles, _played, _drawn, _tie, _result) = ([], null, null, null, null);
        (_playerType, _dealerType) = (EHandType.HighVal, EHandType.HighVal);
    }

    /// <summary>
    /// The cast to uint tests both ends at once: as a play, 0 to 2 pass, while 3 fails and so does
    /// -1, which becomes 4294967295.
    /// </summary>
    public override bool CanShow(ParlorGameCommand answer) => answer.GameResponseType switch
    {
        ParlorCommands.DealCardsResponse => answer.IsPossibleDeal(Dealt, Tiles, HandSize),
        ParlorCommands.PlayerResponse => (uint)answer.PlayerPlay < HandSize,
        ParlorCommands.TieResponse => (uint)answer.PlayerValue < Tiles && (uint)answer.OpponentValue < Tiles,
        _ => true,
    };

    /// <summary>
    /// Only stores the answer, and the waiting routine picks it up later. An answer that comes
    /// before its wait is kept, and that wait then ends at once.
    /// </summary>
    public override void GameResponse(ParlorGameCommand parlorGameCommand)
    {
        switch (parlorGameCommand.GameResponseType)
        {
            // Comes again whenever there are more tiles to see.
            case ParlorCommands.DealCardsResponse:
                (_tiles, _dealerPlay) = (parlorGameCommand.DealIndexes, parlorGameCommand.DealerPlay);
                break;
            case ParlorCommands.PlayerResponse: _played = parlorGameCommand.PlayerPlay; break;
            case ParlorCommands.DrawResponse: _drawn = (parlorGameCommand.PlayerPlay == 1, parlorGameCommand.DealerPlay == 1); break;
            case ParlorCommands.CompareResults: _result = GetWinStateFromCommand(parlorGameCommand.GameResults); break;
            case ParlorCommands.TieResponse:
                // This answer also replaces the Tie in _result, so PlayRound shows the final
                // outcome after BreakTie.
                _tie = (parlorGameCommand.PlayerValue, parlorGameCommand.OpponentValue);
                _result = GetWinStateFromCommand(parlorGameCommand.TieTally);
                break;
        }
    }

    private IEnumerator PlayRound()
    {
        Clear();
        parlorManager.SendMove(ParlorCommands.RequestDeal);
        while (_tiles.Length == 0)
            yield return null;
        yield return Lay(_tiles[0], _tiles[DealerFirst], 0);
        yield return DealHands();
        yield return ChooseTiles();
        yield return WaitUnlessTapped(tileCompareTime);

        // Offer leaves the answer to the window's buttons, Stand sends a no at once, and Compare
        // skips the third tile. _drawn is awaited even if the player stands, because it also says
        // whether the dealer draws.
        var next = Decide(_player, _dealer);
        if (next == ENextStep.Offer)
            uiManager.ShowDraw(true);
        else if (next == ENextStep.Stand)
            RequestDrawCard(false);
        if (next != ENextStep.Compare)
        {
            while (_drawn is null)
                yield return null;
            yield return Lay(_drawn.Value.Player ? _tiles[PlayerDraw] : null, _drawn.Value.Dealer ? _tiles[DealerDraw] : null, 2);
        }
        parlorManager.SendMove(ParlorCommands.RequestCompare);
        while (_result is null)
            yield return null;
        if (_result == EWinState.Tie)
            yield return BreakTie();
        ShowResult(_result.Value);
        yield return Finish();
    }

    /// <summary>Lays a tile of each side on the table, and moves the tokens.</summary>
    private IEnumerator Lay(int? player, int? dealer, int place)
    {
        // Only the routine started last is awaited. With both sides, the dealer's tile starts
        // dealDelay later and so lands last, by default at 0.35 seconds against 0.25.
        Routine? last = null;
        if (player is { } own)
        {
            last = MakeTile(own).Play(playerPlayPositions[place], true, dealMoveTime);
            Count(_player, ref _playerType, own);
        }
        if (dealer is { } other)
        {
            last = MakeTile(other).Play(dealerPlayPositions[place], true, dealMoveTime, last is null ? 0 : dealDelay);
            Count(_dealer, ref _dealerType, other);
        }
        if (last is null)
            yield break;
        yield return last;
        yield return MoveTokens();
    }

    private static void Count(List<int> hand, ref EHandType type, int tile)
    {
        // The first tile leaves the type alone, and ChooseTiles counts the second, so AddTile gets
        // the third or the one that breaks a tie. It is given the hand without the new tile, which
        // is why Add comes after.
        if (hand.Count > 1)
            type = AddTile(type, hand, ValueOf(tile));
        hand.Add(ValueOf(tile));
    }

    private MoonPhasesTile MakeTile(int tile)
    {
        var made = tilePrefab.SceneObject.Copy(dealPosition.SceneObject, active: true).Get<MoonPhasesTile>()!;
        made.Transform.LocalPosition = Vector3.Zero;
        made.InitTile(this, tile);
        _all.Add(made);
        return made;
    }

    private IEnumerator MoveTokens()
    {
        // GoTo plans both ways before anything moves, and returns at least 1. The longer way sets
        // the time: with eight phases and the default times, 1 place takes 0.5 seconds, 4 places
        // 0.5 + 1.5 * 3 / 6 = 1.25, and 7 places 2. The 2f keeps the division from dropping the
        // fraction.
        int places = Math.Max(playerToken.GoTo(_playerType, ScoreOf(_player)), dealerToken.GoTo(_dealerType, ScoreOf(_dealer)));
        return MoveTokens(Maths.Lerp(minMoveTime, maxMoveTime, (places - 1) / (Phases - 2f)));
    }

    /// <summary>Both tokens arrive at the same time.</summary>
    private IEnumerator MoveTokens(float seconds)
    {
        MoonPhasesAudio.PlayCrystalTokenStart();
        MoonPhasesAudio.PlayDealerTokenStart();
        MoonPhasesAudio.PlayCrystalTokenLP(true);
        MoonPhasesAudio.PlayDealerTokenLP(true);
        // The dealer's walk needs a routine of its own; if both were simply yielded, the tokens
        // would walk one after the other.
        var dealers = StartRoutine(dealerToken.Walk(seconds));
        yield return playerToken.Walk(seconds);
        yield return dealers;
        StopTokenLoops();
        MoonPhasesAudio.PlayCrystalTokenStop();
        MoonPhasesAudio.PlayDealerTokenStop();
    }

    private static void StopTokenLoops()
    {
        MoonPhasesAudio.PlayCrystalTokenLP(false);
        MoonPhasesAudio.PlayDealerTokenLP(false);
    }

    private IEnumerator DealHands()
    {
        for (int i = 0; i < HandSize; i++)
        {
            _hand.Add(MakeTile(_tiles[PlayerHand + i]));
            _dealerHand.Add(MakeTile(_tiles[DealerHand + i]));
            // The sides take turns: by default the player's tiles start at 0, 0.2 and 0.4 seconds,
            // the dealer's at 0.1, 0.3 and 0.5. The wait below ends as the last one lands, at 5 *
            // 0.1 + 0.25 = 0.75.
            _hand[i].Deal(playerTilePositions[i], true, 2 * i * dealDelay, dealMoveTime);
            _dealerHand[i].Deal(dealerTilePositions[i], false, (2 * i + 1) * dealDelay, dealMoveTime);
        }
        uiManager.hint.SetActive(true);
        yield return Wait.Seconds((2 * HandSize - 1) * dealDelay + dealMoveTime);
    }

    /// <summary>The dealer lays a tile with its face down, and the player one of three. Then the dealer's is turned over.</summary>
    private IEnumerator ChooseTiles()
    {
        parlorManager.PlaySnap();
        var dealers = _dealerHand[Math.Clamp(_dealerPlay, 0, HandSize - 1)];
        foreach (var tile in _dealerHand.Where(tile => tile != dealers))
            tile.SceneObject.SetActive(false);
        yield return dealers.Play(dealerPlayPositions[1], false, dealMoveTime);
        while (_played is null)
            yield return null;
        // Read only after the player's choice, as a newer deal response may by then have replaced
        // _tiles and _dealerPlay.
        int own = _tiles[PlayerHand + _played.Value], other = _tiles[DealerHand + _dealerPlay];
        yield return dealers.DealerFlip(other, dealerFlipRiseHeight, dealerFlipTime);
        // A tile laid face down makes no sound in Play, so the sound comes with the turn.
        MoonPhasesAudio.PlayTilePlaced();
        _player.Add(ValueOf(own));
        _dealer.Add(ValueOf(other));
        (_playerType, _dealerType) = (TypeOf(true, _player[0], _player[1]), TypeOf(false, _dealer[0], _dealer[1]));
        yield return MoveTokens();
    }

    public void DropTile(MoonPhasesTile chosen)
    {
        if (!CanChoose)
            return;
        uiManager.hint.SetActive(false);
        MoonPhasesAudio.PlayTileSelected();
        // The place in the hand follows the deal: 1 stands for _tiles[PlayerHand + 1].
        int index = _hand.IndexOf(chosen);
        foreach (var tile in _hand.Where(tile => tile != chosen))
            tile.SceneObject.SetActive(false);
        chosen.Play(playerPlayPositions[1], true, dealMoveTime);
        parlorManager.SendMove(ParlorCommands.PlayerPlay, $"{index}");
    }

    /// <summary>
    /// Called by the window's buttons, and by PlayRound itself for Stand. GameResponse reads a 1 in
    /// the answer as a draw too.
    /// </summary>
    public void RequestDrawCard(bool draws) => parlorManager.SendMove(ParlorCommands.DrawTile, draws ? "1" : "0");

    private IEnumerator BreakTie()
    {
        ShowResult(EWinState.Tie);
        parlorManager.SendMove(ParlorCommands.RequestTieRoll);
        while (_tie is null)
            yield return null;
        yield return Lay(_tie.Value.Player, _tie.Value.Dealer, 3);
    }
}
