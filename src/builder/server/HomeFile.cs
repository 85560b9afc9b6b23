using System.Text.Json.Nodes;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Collects for the server what homes consist of, and what players can place in them.</summary>
internal static class HomeFile
{
    /// <summary>The homes by the ids of their classes.</summary>
    internal static JsonObject Homes(ChartSet definitions)
    {
        var houses = definitions.Components<SanctuaryHouseDefComponent>(WorldFile.Items).ToDictionary(house => house.Id, house => house.Component);
        var homes = new JsonObject();
        foreach (var (id, json) in definitions.Components<SanctuaryClassDefComponent>(WorldFile.Items))
        {
            var home = FieldJson.Read<SanctuaryClassDefComponent>(json.ToJsonString());
            var info = home.serializedSanctuaryInfo;
            if (!houses.TryGetValue(info.houseDefID, out var house))
                continue;
            homes[id] = new JsonObject
            {
                ["name"] = definitions.Find(id)!.name, ["house"] = info.houseDefID, ["land"] = info.islandDefID, ["look"] = home.sanctuaryLookDefID,
                ["rooms"] = Ids(house["expansions"]), ["enlargements"] = Ids(house["upgrades"]),
            };
        }
        return homes;
    }

    private static JsonArray Ids(JsonNode? defs) => new([.. (defs?.AsArray() ?? []).Select(static def => def!["_defID"]?.DeepClone())]);

    /// <summary>The items that players can place in their homes, by their ids.</summary>
    internal static JsonObject Furniture(ChartSet definitions)
    {
        var categories = definitions.Components<SanctuaryItemCategoryDefComponent>(WorldFile.Items)
            .ToDictionary(thing => thing.Id, thing => (SanctuaryItemCategory)(int)thing.Component["category"]!);
        var things = new JsonObject();
        foreach (var (id, json) in definitions.Components<SanctuaryItemDefComponent>(WorldFile.Items))
        {
            var thing = FieldJson.Read<SanctuaryItemDefComponent>(json.ToJsonString());
            var category = categories.GetValueOrDefault(id);
            things[id] = new JsonObject
            {
                ["name"] = definitions.Find(id)!.name,
                ["isCovering"] = category is SanctuaryItemCategory.Wallpaper or SanctuaryItemCategory.Flooring or SanctuaryItemCategory.Trim
                    or SanctuaryItemCategory.Ceiling,
                ["category"] = (int)category,
                ["place"] = thing.isPreplacedForNewAccounts
                    ? WorldFile.Describe(thing.preplacedPosition, Rotations.FromAngles(thing.preplacedRotation)) : null,
            };
        }
        return things;
    }
}
