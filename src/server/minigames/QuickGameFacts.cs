namespace Tamsel.Server;

/// <summary>How the server judges a win in a quick game.</summary>
/// <param name="ShortestWin">In seconds. Nobody wins the game sooner.</param>
/// <param name="HasTiers">Whether a win can be bronze, silver or gold.</param>
/// <param name="Likes">What a win brings: for bronze, silver and gold, or a single number.</param>
/// <param name="Embers">The most things that players can have collected after a win, in the same order.</param>
/// <param name="Piece">What players get for each of these things. Empty for a like.</param>
/// <param name="ShortestCollecting">In seconds. Nobody has collected everything sooner. 0 for the time of the shortest win.</param>
internal sealed record QuickGameFacts(
    float ShortestWin, bool HasTiers, List<int> Likes, List<int> Embers, string Piece = "", float ShortestCollecting = 0)
{
    /// <summary>What the player has collected: embers, which are likes, or pieces of an ingredient. Nobody collects everything in a moment.</summary>
    /// <param name="claimed">How many things the client tells of.</param>
    /// <param name="most">How many there can be in any time.</param>
    public AmountFacts Collected(int claimed, int most, float seconds)
    {
        float share = seconds / (ShortestCollecting > 0 ? ShortestCollecting : ShortestWin);
        if (share < 1)
            most = Math.Clamp((int)MathF.Ceiling(Embers.LastOrDefault() * share), 0, most);
        return new(Piece.Length > 0 ? Piece : Goods.Likes, Math.Clamp(claimed, 0, most));
    }
}
