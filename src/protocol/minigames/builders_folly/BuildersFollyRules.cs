/// <summary>How the server of the builders' yard counts points.</summary>
public static class BuildersFollyRules
{
    /// <summary>Each star needs this many points. The first one opens the next level.</summary>
    public const int PointsPerStar = 10;

    public const int MostStars = 3;

    /// <summary>The number of the colour that no goal asks for.</summary>
    private const int MixedColors = 5;

    /// <summary>Where the variable with the points of each level keeps their sum.</summary>
    public const int PlaceOfTotal = 999;

    /// <summary>Where the variable with the points of the expert levels keeps a 1 once the player has opened these.</summary>
    public const int PlaceOfOpening = 998;

    /// <summary>Passing a level opens the next one. Levels that were passed stay open if others are added before them.</summary>
    /// <param name="level">The place of the level in its list.</param>
    /// <param name="scores">The player's points of each level.</param>
    public static bool IsOpen(int level, Func<int, long> scores) =>
        level == 0 || scores(level - 1) >= PointsPerStar || scores(level) >= PointsPerStar;

    /// <summary>The last normal level opens the expert ones. They stay open if normal levels are added later.</summary>
    /// <param name="lastScore">The player's points of the last normal level.</param>
    /// <param name="expertScores">The variable with the points of the expert levels.</param>
    public static bool IsExpertOpen(long lastScore, Func<int, long> expertScores) =>
        lastScore >= PointsPerStar || expertScores(PlaceOfOpening) > 0 || expertScores(PlaceOfTotal) > 0;

    /// <summary>A goal of a level, or something that the player's board produces.</summary>
    /// <param name="Resource">The product's place in the list of its station.</param>
    /// <param name="Station">The station's place in the game's list.</param>
    /// <param name="Dye">The number of the colour.</param>
    public readonly record struct Product(int Resource, int Station, int Dye);

    /// <summary>The points for what the player's board produces. Each product counts for one goal.</summary>
    public static int PointsOf(IEnumerable<(Product Product, int Points)> goals, IEnumerable<Product> produced)
    {
        var left = produced.ToList();
        int points = 0;
        foreach (var (product, worth) in goals)
        {
            if (left.Remove(product))
                points += worth;
        }
        return points;
    }

    /// <summary>The colour of what a station makes. A second part from a pile leaves the first one its colour.</summary>
    /// <param name="first">The colour of the first part.</param>
    /// <param name="second">The colour of the second part. Null if no other station makes it.</param>
    public static int ColorOf(int first, int? second) => second switch { null => first, 0 => 0, _ => MixedColors };

    public static int StarsOf(int points) => Math.Clamp(points / PointsPerStar, 0, MostStars);
}
