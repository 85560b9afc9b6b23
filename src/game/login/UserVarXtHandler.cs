/// <summary>The server's variables of the player.</summary>
public static partial class UserVarXtHandler
{
    /// <summary>Every window of dates counts as open for this player.</summary>
    public static bool IsAvailabilityBypassed => false;
}
