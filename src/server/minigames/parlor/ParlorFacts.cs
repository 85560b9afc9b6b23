namespace Tamsel.Server;

/// <summary>The tables of a parlor.</summary>
internal sealed record ParlorFacts(List<ParlorTableFacts> ParlorGames);

/// <param name="ParlorGame">The number of the game.</param>
/// <param name="AdditionalParameters">What else the game's client must know, such as how many cards of each kind there are.</param>
internal sealed record ParlorTableFacts(int ParlorGame, int MaxBet, List<int>? AdditionalParameters);
