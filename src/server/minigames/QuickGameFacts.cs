namespace Tamsel.Server;

/// <summary>How the server judges a win in a quick game.</summary>
/// <param name="ShortestWin">In seconds. Nobody wins the game sooner.</param>
/// <param name="HasTiers">Whether a win can be bronze, silver or gold.</param>
/// <param name="Likes">What a win brings: for bronze, silver and gold, or a single number.</param>
/// <param name="Embers">The most embers that players can have after a win, in the same order. Each is worth a like more.</param>
internal sealed record QuickGameFacts(float ShortestWin, bool HasTiers, List<int> Likes, List<int> Embers);
