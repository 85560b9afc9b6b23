/// <summary>What client and server agree on about the sled run.</summary>
public static class TobogganRules
{
    /// <summary>The level definition of the run, and the variable with the player's best time in milliseconds.</summary>
    public const string Level = LevelDefDefines.TOBOGGANRUN, BestTime = CraftableItemDefDefines.TOBOGGAN_BESTTIME;

    public const int RequiredHits = 10;

    /// <summary>In seconds. Nobody gets to the finish sooner.</summary>
    public const float ShortestRun = 38;

    /// <summary>Players who need no longer get gold or silver.</summary>
    public const float GoldTime = 55, SilverTime = 62;

    /// <summary>The likes for bronze, silver and gold.</summary>
    public static IReadOnlyList<int> Likes { get; } = [9, 13, 18];

    /// <summary>How much longer than the time between the client's messages a run may have been: they are sent in some frame. In seconds.</summary>
    private const float Tolerance = 0.2f;

    /// <summary>Whether a run can have taken the given time. On slow machines, the game's seconds last longer than those of the server.</summary>
    /// <param name="reported">The client's time in seconds.</param>
    /// <param name="measured">The seconds between the start and the finish, as the server knows them.</param>
    public static bool IsPossible(float reported, float measured) => reported >= ShortestRun && reported <= measured + Tolerance;

    /// <summary>3 for gold, 2 for silver, 1 for bronze.</summary>
    public static int TierOf(float seconds) => seconds <= GoldTime ? 3 : seconds <= SilverTime ? 2 : 1;
}
