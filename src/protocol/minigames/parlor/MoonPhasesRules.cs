/// <summary>
/// How hands count in Zezu Roriri. A tile shows one of eight phases of the moon. Two that belong together beat all others; without them, the
/// sum of the tiles counts, modulo 8.
/// </summary>
public static class MoonPhasesRules
{
    /// <summary>A partial full moon are two tiles with it. Only a third one makes it count.</summary>
    public enum EHandType { None = 0, HighVal = 1, Crescent = 2, Gibbous = 3, PartialFull = 4, Full = 5 }

    /// <summary>What comes after both sides have shown two tiles.</summary>
    public enum ENextStep { Compare, Stand, Offer }

    public const int Phases = 8, TilesOfEach = 4;

    private const int FullMoon = 4;

    /// <param name="tile">The tile's place in the set.</param>
    public static int ValueOf(int tile) => tile / TilesOfEach;

    public static int ScoreOf(IEnumerable<int> values) => values.Sum() % Phases;

    /// <summary>What the first two tiles make.</summary>
    /// <param name="isPlayer">The dealer never collects full moons.</param>
    public static EHandType TypeOf(bool isPlayer, int first, int second) =>
        isPlayer && first == FullMoon && second == FullMoon ? EHandType.PartialFull : AddTile(EHandType.HighVal, [first], second);

    /// <summary>What a hand becomes with one more tile. Pairs stay what they are.</summary>
    public static EHandType AddTile(EHandType type, IReadOnlyList<int> values, int added) => type switch
    {
        EHandType.PartialFull => added == FullMoon ? EHandType.Full : EHandType.HighVal,
        EHandType.HighVal when added % 2 == 1 && values.Contains(Phases - added) => added is 3 or 5 ? EHandType.Gibbous : EHandType.Crescent,
        _ => type,
    };

    /// <summary>Whether a third tile can still make a pair as strong as the target.</summary>
    public static bool IsPossible(EHandType type, IReadOnlyList<int> values, EHandType target) => type == EHandType.PartialFull
        || values.Any(value => value is 3 or 5 || target == EHandType.Crescent && value is 1 or 7);

    /// <param name="player">The values of the player's two tiles.</param>
    /// <param name="dealer">The values of the dealer's two tiles.</param>
    public static ENextStep Decide(IReadOnlyList<int> player, IReadOnlyList<int> dealer)
    {
        EHandType own = TypeOf(true, player[0], player[1]), other = TypeOf(false, dealer[0], dealer[1]);
        bool hasPair = other is EHandType.Gibbous or EHandType.Crescent;
        if (own is EHandType.Crescent or EHandType.Gibbous)
            return !hasPair && IsPossible(other, dealer, own) ? ENextStep.Stand : ENextStep.Compare;
        return !hasPair || IsPossible(own, player, other) ? ENextStep.Offer : ENextStep.Compare;
    }

    /// <returns>1 if the player wins, -1 if the dealer wins, 0 for a tie.</returns>
    public static int Compare(EHandType player, int playerScore, EHandType dealer, int dealerScore)
    {
        int lead = StrengthOf(player).CompareTo(StrengthOf(dealer));
        return lead != 0 ? lead : StrengthOf(player) > 0 ? 0 : playerScore.CompareTo(dealerScore);
    }

    /// <summary>The pairs by their strength; 0 for hands that count by their score.</summary>
    private static int StrengthOf(EHandType type) => type switch
    {
        EHandType.Full => 3,
        EHandType.Gibbous => 2,
        EHandType.Crescent => 1,
        _ => 0,
    };

    /// <summary>Which of its tiles the house plays beside its first one.</summary>
    /// <param name="first">The value of its first tile.</param>
    /// <param name="hand">The values of the others.</param>
    /// <param name="isAttentive">
    /// Otherwise, a sum of exactly 8 passes for the best, though it scores nothing. That is the weakness of the house.
    /// </param>
    /// <returns>The index in the hand.</returns>
    public static int GetDealerFirstPlay(int first, IReadOnlyList<int> hand, bool isAttentive = false)
    {
        int partner = first is 1 or 3 or 5 or 7 ? Phases - first : -1;
        var places = Enumerable.Range(0, hand.Count);
        int most = isAttentive ? Phases - 1 : Phases;
        return places.Any(i => hand[i] == partner) ? places.First(i => hand[i] == partner)
            : places.MaxBy(i => first + hand[i] > most ? first + hand[i] - Phases : first + hand[i]);
    }

    /// <summary>Whether the house draws a third tile.</summary>
    public static bool DealerShouldHit(IReadOnlyList<int> player, IReadOnlyList<int> dealer)
    {
        EHandType own = TypeOf(true, player[0], player[1]), other = TypeOf(false, dealer[0], dealer[1]);
        if (other is EHandType.Gibbous or EHandType.Crescent)
            return own == other;
        return own is EHandType.Gibbous or EHandType.Crescent ? IsPossible(other, dealer, own) : ScoreOf(dealer) < ScoreOf(player);
    }
}
