/// <summary>Which counts of the match-3 game belong together.</summary>
public static class Match3AchievementTypes
{
    /// <summary>The best and the total score. After them, each count over all games is followed by that of a single game.</summary>
    private const int Scores = 2;

    private static readonly Match3AchievementType[] _all = Enum.GetValues<Match3AchievementType>();

    /// <summary>The count of the same thing within a single game.</summary>
    /// <param name="count">A count over all games.</param>
    public static Match3AchievementType OfSingleGame(this Match3AchievementType count) =>
        count == Match3AchievementType.TotalScore ? Match3AchievementType.HighScore : _all[Array.IndexOf(_all, count) + 1];

    /// <summary>The count of the same thing over all games. For any other count than that of a single game, the count itself.</summary>
    public static Match3AchievementType OfAllGames(this Match3AchievementType count)
    {
        int place = Array.IndexOf(_all, count);
        return place >= Scores && place % 2 == 1 ? _all[place - 1] : count;
    }
}
