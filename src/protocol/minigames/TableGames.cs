/// <summary>The games under the awnings of the port, as far as their prizes are concerned. Client and server agree on them.</summary>
public static class TableGames
{
    /// <summary>What the server knows of a game. Each list has a number for bronze, silver and gold, or a single one.</summary>
    /// <param name="Shortest">In seconds. Nobody wins the game sooner.</param>
    /// <param name="Likes">What a win brings. Games that players seldom win bring more.</param>
    private sealed record Table(float[] Shortest, int[] Likes);

    private static readonly Dictionary<string, Table> _tables = new()
    {
        ["Table_Shells"] = new([5, 7, 9], [4, 5, 7]),
        ["Table_Versus"] = new([6], [10]),
        ["Table_CeeLo"] = new([10], [13]),
        ["Table_Embers"] = new([7, 6, 4], [4, 5, 8]),
        ["Table_Roulette"] = new([6], [8]),
        ["Table_Balls"] = new([6], [16]),
    };

    public static bool Has(string game) => _tables.ContainsKey(game);

    public static IReadOnlyList<int>? LikesOf(string game) => _tables.GetValueOrDefault(game)?.Likes;

    /// <param name="game">The name of the game.</param>
    /// <param name="tier">The tier that the client reports: 1 for bronze, 2 for silver, 3 for gold.</param>
    /// <param name="seconds">How long the game has lasted.</param>
    /// <returns>-1 if the game can't have been won like that.</returns>
    public static int TierOf(string game, int tier, float seconds) =>
        _tables.TryGetValue(game, out var table) && tier > 0 && tier <= table.Shortest.Length && seconds >= table.Shortest[tier - 1] ? tier : -1;
}
