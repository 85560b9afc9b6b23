/// <summary>The games under the awnings of the port, as far as their prizes are concerned. Client and server agree on them.</summary>
public static class TableGames
{
    // In seconds. Nobody wins a game sooner: first with the wager for bronze, then with those for silver and gold.
    private static readonly Dictionary<string, float[]> _shortest = new()
    {
        ["Table_Shells"] = [5, 7, 9],
        ["Table_Versus"] = [6],
        ["Table_CeeLo"] = [10],
        ["Table_Embers"] = [7, 6, 4],
        ["Table_Roulette"] = [6],
        ["Table_Balls"] = [6],
    };

    public static bool Has(string game) => _shortest.ContainsKey(game);

    /// <param name="game">The name of the game.</param>
    /// <param name="tier">The tier that the client reports: 1 for bronze, 2 for silver, 3 for gold.</param>
    /// <param name="seconds">How long the game has lasted.</param>
    /// <returns>-1 if the game can't have been won like that.</returns>
    public static int TierOf(string game, int tier, float seconds) =>
        _shortest.TryGetValue(game, out float[]? shortest) && tier > 0 && tier <= shortest.Length && seconds >= shortest[tier - 1] ? tier : -1;
}
