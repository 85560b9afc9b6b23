/*
 * Runs one tile game from a single shuffled bag, one move per call of Play. The moves go in order:
 * deal, take a tile from the hand, draw if the next step is an offer or a stand, compare, and
 * break a tie if there is one. The guards in Play read the state that earlier moves left, and a
 * move whose guard fails gets an empty answer. MoonPhasesRules judges the hands, and Settle turns
 * the lead into the result.
 */
using static MoonPhasesRules;

/// <summary>A round of Zezu Roriri. Clients hear of a tile only when it lies on the table with its face up.</summary>
public sealed class MoonPhasesRound : ParlorRound
{
    private const int HandSize = 3, Dealt = 10;

    /// <summary>In this share of the rounds the house counts its moons right. More would be no fun, less would ruin it.</summary>
    private const double Attention = 0.5;

    // Places in the deal. The player's first tile is 0, and the player's hand follows.
    private const int PlayerHand = 1, PlayerDraw = 4, DealerFirst = 5, DealerHand = 6, DealerDraw = 9;

    /// <summary>
    /// Four tiles in a row share a value, so tile 13 has the value 13 / 4 = 3.
    /// </summary>
    private readonly int[] _bag = [.. Enumerable.Range(0, Phases * TilesOfEach)];
    /// <summary>
    /// Places in the bag, not tiles. TellTiles sends -1 for the others, so a place must be added
    /// here before the answer that shows it.
    /// </summary>
    private readonly HashSet<int> _known = [0, 1, 2, 3, DealerFirst];
    private readonly List<int> _player = [], _dealer = [];
    private EHandType _playerType, _dealerType;
    private int _dealerPlay, _next = Dealt;
    /// <summary>
    /// Null until both sides have two tiles. Compare is the enum's zero, so a plain enum would
    /// allow a comparison before the deal.
    /// </summary>
    private ENextStep? _step;
    private bool _isTie;

    public override IEnumerable<ParlorGameCommand> Play(string command, string[] fields) => (command, fields) switch
    {
        (ParlorCommands.RequestDeal, []) when _player.Count == 0 => Deal(),
        (ParlorCommands.PlayerPlay, [var field]) when _player.Count == 1 && int.TryParse(field, out int tile) && (uint)tile < HandSize => Take(tile),
        (ParlorCommands.DrawTile, [var answer]) when _step is ENextStep.Offer or ENextStep.Stand => Draw(answer == "1" && _step == ENextStep.Offer),
        (ParlorCommands.RequestCompare, []) when _step == ENextStep.Compare && !_isTie => [Compare()],
        (ParlorCommands.RequestTieRoll, []) when _isTie => [BreakTie()],
        _ => [],
    };

    private IEnumerable<ParlorGameCommand> Deal()
    {
        RandomNumbers.Shared.Shuffle(_bag);
        _player.Add(ValueOf(_bag[0]));
        _dealer.Add(ValueOf(_bag[DealerFirst]));
        // With a first value of 2 and a hand of 6, 5 and 0, an attentive house takes the 5 and
        // scores 7. Otherwise it takes the 6, and the sum of 8 scores 0.
        _dealerPlay = GetDealerFirstPlay(_dealer[0], [.. _bag[DealerHand..DealerDraw].Select(ValueOf)],
            isAttentive: RandomNumbers.Shared.NextDouble() < Attention);
        return [TellTiles()];
    }

    private ParlorGameCommand TellTiles() => new(ParlorCommands.GameResponse, ParlorCommands.DealCardsResponse)
    {
        DealIndexes = [.. Enumerable.Range(0, Dealt).Select(place => _known.Contains(place) ? _bag[place] : -1)], DealerPlay = _dealerPlay,
    };

    private IEnumerable<ParlorGameCommand> Take(int tile)
    {
        _player.Add(ValueOf(_bag[PlayerHand + tile]));
        _dealer.Add(ValueOf(_bag[DealerHand + _dealerPlay]));
        _known.Add(DealerHand + _dealerPlay);
        (_playerType, _dealerType) = (TypeOf(true, _player[0], _player[1]), TypeOf(false, _dealer[0], _dealer[1]));
        _step = Decide(_player, _dealer);
        return [TellTiles(), new(ParlorCommands.GameResponse, ParlorCommands.PlayerResponse) { PlayerPlay = tile }];
    }

    private IEnumerable<ParlorGameCommand> Draw(bool playerDraws)
    {
        // This must come before the player's tile is added, because ScoreOf would count it.
        // Without pairs, a dealer at 4 draws against a 6; if the player's 3 were already in, the
        // score would be 1 and the dealer would stay.
        bool dealerDraws = DealerShouldHit(_player, _dealer);
        if (playerDraws)
        {
            Add(_player, ref _playerType, _bag[PlayerDraw]);
            _known.Add(PlayerDraw);
        }
        if (dealerDraws)
        {
            Add(_dealer, ref _dealerType, _bag[DealerDraw]);
            _known.Add(DealerDraw);
        }
        _step = ENextStep.Compare;
        return
        [
            TellTiles(),
            new(ParlorCommands.GameResponse, ParlorCommands.DrawResponse) { PlayerPlay = playerDraws ? 1 : 0, DealerPlay = dealerDraws ? 1 : 0 },
        ];
    }

    private static void Add(List<int> hand, ref EHandType type, int tile)
    {
        // The type follows from the tiles already in the hand: a 5 that joins 3 and 0 makes a
        // Gibbous.
        type = AddTile(type, hand, ValueOf(tile));
        hand.Add(ValueOf(tile));
    }

    /// <summary>
    /// The class name is needed, since the round's own Compare hides the imported one.
    /// </summary>
    private int Lead => MoonPhasesRules.Compare(_playerType, ScoreOf(_player), _dealerType, ScoreOf(_dealer));

    private ParlorGameCommand Compare() => new(ParlorCommands.GameResponse, ParlorCommands.CompareResults) { GameResults = Settle(Lead) };

    private string Settle(int lead)
    {
        // A tie leaves Result open, shuts RequestCompare and lets RequestTieRoll through.
        _isTie = lead == 0;
        if (!_isTie)
            Result = lead > 0 ? ParlorResult.Won : ParlorResult.Lost;
        return WordFor(lead);
    }

    /// <summary>Both sides get one more tile, and never the same. Between equal pairs the score decides, and then the place in the set.</summary>
    private ParlorGameCommand BreakTie()
    {
        int player = _bag[_next++], dealer = _bag[_next++];
        // Only three other tiles share the player's value, so this skips three at most.
        while (ValueOf(dealer) == ValueOf(player))
            dealer = _bag[_next++];
        Add(_player, ref _playerType, player);
        Add(_dealer, ref _dealerType, dealer);
        int lead = Lead != 0 ? Lead : ScoreOf(_player).CompareTo(ScoreOf(_dealer));
        // Two tiles never have the same place, so the last comparison can't be 0 and the tie ends
        // here.
        return new(ParlorCommands.GameResponse, ParlorCommands.TieResponse)
        {
            PlayerValue = player, OpponentValue = dealer, TieTally = Settle(lead != 0 ? lead : player.CompareTo(dealer)),
        };
    }
}
