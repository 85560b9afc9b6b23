/// <summary>How crows are counted in Ziro Vodor.</summary>
public static class FourCrowsRules
{
    public const int HandSize = 5, Turns = 4;

    /// <summary>How many crows the branch carries. With one more it breaks, and the player has lost.</summary>
    public const int MostCrows = 4;

    private static readonly int[] _values = [2, 1, -1, -2, 0];

    /// <summary>How many crows a card brings.</summary>
    /// <param name="type">The number of the card's type, in the order of the deck.</param>
    public static int ValueOf(int type) => _values[type];

    /// <summary>The type of a card, by its place in the deck.</summary>
    /// <param name="composition">How many cards of each type there are.</param>
    public static int TypeOf(int card, IReadOnlyList<int> composition)
    {
        int type = 0;
        for (; type < composition.Count && card >= composition[type]; type++)
            card -= composition[type];
        return type;
    }

    /// <summary>The crows on the branch after both sides have played a card.</summary>
    public static int Count(int crows, int playerValue, int dealerValue) => Math.Max(0, crows + playerValue + dealerValue);
}
