/// <summary>What client and server agree on about the sled run.</summary>
public static class TobogganRules
{
    /// <summary>The level definition of the run, and the variable with the player's best time in milliseconds.</summary>
    public const string Level = "57900", BestTime = "57901";

    public const int RequiredHits = 10;

    /// <summary>In seconds. Nobody gets to the finish sooner.</summary>
    public const float ShortestRun = 38;

    /// <summary>Players who need no longer get gold or silver.</summary>
    public const float GoldTime = 56, SilverTime = 64;

    /// <summary>How much shorter than the server's measurement a run may have been. Messages take their time.</summary>
    private const float LongestDelay = 3;

    /// <summary>The time that counts, in seconds. 0 if nobody could have been so fast.</summary>
    /// <param name="reported">The client's time.</param>
    /// <param name="measured">The time between the client's messages about the start and the finish.</param>
    public static float TimeOf(float reported, float measured) =>
        measured < ShortestRun || reported < ShortestRun ? 0 : Math.Clamp(reported, measured - LongestDelay, measured);

    /// <summary>3 for gold, 2 for silver, 1 for bronze.</summary>
    public static int TierOf(float seconds) => seconds <= GoldTime ? 3 : seconds <= SilverTime ? 2 : 1;
}
