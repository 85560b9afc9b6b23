using System.Text.Json.Nodes;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Writes the levels of experience and the season, with their rewards, into the file that the server reads.</summary>
internal static class ProgressFile
{
    internal static JsonArray Levels(ChartSet definitions) => new([.. Read<XpLevelDefComponent>(definitions).Values
        .OrderBy(static level => level.level)
        .Select(static level => new JsonObject { ["required"] = level.requiredXP, ["reward"] = Amount(level.Reward) })]);

    /// <summary>Null if the content has no season.</summary>
    internal static JsonObject? Season(ChartSet definitions)
    {
        var (id, season) = Read<SeasonPassDefComponent>(definitions).FirstOrDefault();
        if (season is null)
            return null;
        var (tiers, challenges) = (Read<SeasonPassTierDefComponent>(definitions), Read<SeasonPassChallengeDefComponent>(definitions));
        var weeks = Read<SeasonWeekDefComponent>(definitions);
        return new JsonObject
        {
            ["id"] = id,
            ["pointPrice"] = definitions.Components<GlobalDefComponent>("Global")
                .Where(static value => value.Id == GlobalDefDefines.SEASONPASS_AURAPOINTCOST)
                .Select(static value => (int?)value.Component["intValue"] ?? 0).First(),
            ["tiers"] = new JsonArray([.. season.tiers.DefIDs.Select(tier => new JsonObject
            {
                ["id"] = tier, ["points"] = tiers[tier].requiredAuraPoints, ["isFree"] = tiers[tier].isFree, ["reward"] = Amount(tiers[tier].Reward),
            })]),
            ["challenges"] = new JsonArray([.. season.challenges.DefIDs
                .Select(challenge => Describe(challenge, challenges[challenge], weeks[challenge].week))]),
        };
    }

    private static JsonObject Describe(string id, SeasonPassChallengeDefComponent challenge, int week) => new()
    {
        ["id"] = id, ["week"] = week, ["points"] = challenge.auraPointsReward, ["target"] = challenge.actions[0].value,
        ["action"] = (int)Enum.Parse<AchievementActionType>(challenge.actions[0].action),
        ["operation"] = (int)Enum.Parse<AchievementOperation>(challenge.operation),
        ["things"] = new JsonArray([.. challenge.defs.Select(static def => (JsonNode)def)]),
        ["tags"] = new JsonArray([.. challenge.tags.Select(static tag => (JsonNode)(int)Enum.Parse<AchievementTag>(tag))]),
    };

    private static JsonObject? Amount(BundlePackDefComponent.CraftableItemsEntry entry) =>
        entry.itemDefID.Length > 0 ? new JsonObject { ["item"] = entry.itemDefID, ["count"] = entry.count } : null;

    private static Dictionary<string, T> Read<T>(ChartSet definitions) where T : DefComponent, new() =>
        definitions.Components<T>(WorldFile.Items).ToDictionary(static def => def.Id, static def => FieldJson.Read<T>(def.Component.ToJsonString()));
}
