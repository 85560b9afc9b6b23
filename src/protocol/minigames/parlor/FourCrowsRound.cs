/// <summary>
/// A round of Ziro Vodor. The player sees a card of the dealer only after having played one. Until then, clients know it as
/// <see cref="Hidden"/>.
/// </summary>
public sealed class FourCrowsRound(IReadOnlyList<int> composition) : ParlorRound
{
    private const int Hidden = -1;

    private const int ImaginedGames = 60;

    private readonly List<int> _player = [], _dealer = [], _played = [];
    private int _crows, _turn, _dealerPlay;

    public override IEnumerable<ParlorGameCommand> Play(string command, string[] fields) => (command, fields) switch
    {
        (ParlorCommands.RequestDeal, []) when _player.Count == 0 => [Deal()],
        (ParlorCommands.PlayerPlay, [var field]) when int.TryParse(field, out int card) && (uint)card < _player.Count => Take(card),
        _ => [],
    };

    private ParlorGameCommand Deal()
    {
        int[] deck = [.. Enumerable.Range(0, composition.Sum())];
        RandomNumbers.Shared.Shuffle(deck);
        _player.AddRange(deck[..FourCrowsRules.HandSize]);
        _dealer.AddRange(deck[FourCrowsRules.HandSize..(2 * FourCrowsRules.HandSize)]);
        ChooseCard();
        return new(ParlorCommands.GameResponse, ParlorCommands.DealCardsResponse)
        {
            DealIndexes = [.. _player, .. _dealer.Select(static _ => Hidden)], DealerPlay = _dealerPlay,
        };
    }

    private IEnumerable<ParlorGameCommand> Take(int card)
    {
        int dealerCard = _dealer[_dealerPlay];
        _crows = FourCrowsRules.Count(_crows, ValueOf(_player[card]), ValueOf(dealerCard));
        _played.AddRange([_player[card], dealerCard]);
        _player.RemoveAt(card);
        _dealer.RemoveAt(_dealerPlay);
        var shown = new ParlorGameCommand(ParlorCommands.GameResponse, ParlorCommands.CompareResults) { GameResults = $"{dealerCard}" };
        if (++_turn < FourCrowsRules.Turns)
        {
            ChooseCard();
            return [shown, new(ParlorCommands.GameResponse, ParlorCommands.DealerResponse) { DealerPlay = _dealerPlay }];
        }
        Multiplier = _crows <= FourCrowsRules.MostCrows ? _crows : 0;
        Result = Multiplier > 0 ? ParlorResult.Won : ParlorResult.Lost;
        return [shown, new(ParlorCommands.MultiplierResults) { MultiplierResults = _crows }];
    }

    /// <summary>Tries every card in some imagined games, and takes the one after which the player wins the least.</summary>
    private void ChooseCard()
    {
        // Like the player, the dealer doesn't know the other hand.
        int[] unseen = [.. Enumerable.Range(0, composition.Sum()).Except(_dealer).Except(_played).Select(ValueOf)];
        int[] costs = [.. Enumerable.Range(0, _dealer.Count).Select(card => Enumerable.Range(0, ImaginedGames).Sum(_ => Imagine(card, unseen)))];
        _dealerPlay = Array.IndexOf(costs, costs.Min());
    }

    /// <summary>
    /// Plays the rest of the game by chance. In the last turn, the player has the choice of two cards: many save a good one for it.
    /// </summary>
    /// <returns>The crows that the player is paid for.</returns>
    private int Imagine(int first, int[] unseen)
    {
        RandomNumbers.Shared.Shuffle(unseen);
        int[] own = [ValueOf(_dealer[first]), .. _dealer.Where((_, i) => i != first).Select(ValueOf)];
        RandomNumbers.Shared.Shuffle(own.AsSpan(1));
        int crows = _crows, last = FourCrowsRules.Turns - _turn - 1;
        for (int i = 0; i < last; i++)
            crows = FourCrowsRules.Count(crows, unseen[i], own[i]);
        var (one, other) = (unseen[last], unseen[last + 1]);
        crows = FourCrowsRules.Count(crows, crows < FourCrowsRules.MostCrows ? Math.Max(one, other) : Math.Min(one, other), own[last]);
        return crows <= FourCrowsRules.MostCrows ? crows : 0;
    }

    private int ValueOf(int card) => FourCrowsRules.ValueOf(FourCrowsRules.TypeOf(card, composition));
}
