using System.Text.Json.Nodes;

namespace Tamsel.Builder;

/// <summary>Collects for the server what things cost, and which shop offers them.</summary>
internal static class Trade
{
    /// <summary>All things that players can own, by their ids.</summary>
    internal static JsonObject Things(ChartSet definitions)
    {
        var counted = Ids<QuantityItemDefComponent>(definitions);
        var unique = Ids<UniqueDefComponent>(definitions);
        var prices = ById<PurchaseableDefComponent>(definitions);
        var luck = ById<PurchaseRareChanceDefComponent>(definitions);
        var things = new JsonObject();
        var items = ById<ItemDefComponent>(definitions);
        // Orders have a price, but are no items.
        foreach (string id in items.Keys.Union(prices.Keys))
        {
            var price = prices.GetValueOrDefault(id);
            things[id] = new JsonObject
            {
                ["type"] = items.GetValueOrDefault(id)?["itemType"]?.DeepClone() ?? (int)ItemType.None,
                ["isCounted"] = counted.Contains(id),
                ["isUnique"] = unique.Contains(id),
                ["cost"] = Amounts(price?["_cost"]),
                ["yields"] = (bool?)price?["_defaultYield"] == false ? Amounts(price["_yields"]) : [new JsonObject { ["item"] = id, ["count"] = 1 }],
                ["luck"] = luck.GetValueOrDefault(id) is { } lucky
                    ? new JsonObject { ["item"] = lucky["itemDefID"]?.DeepClone(), ["chance"] = lucky["rareChance"]?.DeepClone() } : null,
            };
        }
        return things;
    }

    private static JsonArray Amounts(JsonNode? entries) => new([.. (entries?.AsArray() ?? [])
        .Select(static entry => new JsonObject { ["item"] = entry!["itemDefID"]?.DeepClone(), ["count"] = entry["count"]?.DeepClone() ?? 1 })]);

    /// <summary>The ids of the things that each shop offers.</summary>
    internal static JsonObject Shops(ChartSet definitions)
    {
        var shelves = WorldFile.Components(definitions, "ShopContent", nameof(ListDefComponent))
            .ToDictionary(shelf => shelf.Id, shelf => shelf.Component["list"]?["_defIDs"]);
        var shops = new JsonObject();
        foreach (var (id, shop) in WorldFile.Components(definitions, "Shop", nameof(ShopContentDefComponent)))
            shops[id] = shelves.GetValueOrDefault((string?)shop["shopContentDefID"] ?? "")?.DeepClone() ?? new JsonArray();
        return shops;
    }

    private static Dictionary<string, JsonObject> ById<T>(ChartSet definitions) where T : DefComponent =>
        WorldFile.Components(definitions, WorldFile.Items, typeof(T).Name).ToDictionary(def => def.Id, def => def.Component);

    private static HashSet<string> Ids<T>(ChartSet definitions) where T : DefComponent => [.. ById<T>(definitions).Keys];
}
