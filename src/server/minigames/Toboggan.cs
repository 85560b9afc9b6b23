namespace Tamsel.Server;

/// <summary>Judges the sled runs of players.</summary>
[ServerPart]
internal sealed class Toboggan(UserVars variables)
{
    /// <summary>The tier of a run by its time; -1 if no player can have ridden it. Keeps the player's best time.</summary>
    /// <param name="measured">The seconds since the run began, as the server knows them.</param>
    internal int TierOf(Player player, MinigameProgressRequest request, float measured)
    {
        float seconds = request.TotalScore / 1000f;
        // Players who have won without a connection may have left the run before the server hears of it.
        if (!TobogganRules.IsPossible(seconds, measured) || request.DeltaScore < TobogganRules.RequiredHits)
            return -1;
        variables.Set(player, TobogganRules.BestTime, request.TotalScore);
        return TobogganRules.TierOf(seconds);
    }
}
