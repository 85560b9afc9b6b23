namespace Tamsel.Server;

// Parts of "world.json"; see WorldFacts.

/// <summary>The settings of a rune table.</summary>
/// <param name="ScoreUserVarDefId">The variable that keeps a player's best score.</param>
internal sealed record RunesFacts(List<RuneLevelFacts> LevelRewards, string ScoreUserVarDefId);

/// <summary>A level that each element can reach.</summary>
internal sealed record RuneLevelFacts(int LevelThreshold, string FlameLootDefId, string FloraLootDefId, string MiasmaLootDefId)
{
    public string LootOf(RuneType element) => element switch
    {
        RuneType.Flame => FlameLootDefId,
        RuneType.Flora => FloraLootDefId,
        _ => MiasmaLootDefId,
    };
}
