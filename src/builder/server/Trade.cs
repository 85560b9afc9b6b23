/*
 * Builds the JSON that tells the server what things cost, yield and are worth, what shops offer,
 * when shops and levels are open, and which sketches solve riddles. Things is the centre: it joins
 * components of the same id from the item chart, then adds packs, and CheckSold reads its result.
 * Periods turns dates into nodes for Things, Shops, LevelDates and other classes, with _never
 * where dates can't be read. Nodes that still belong to the definitions are cloned before they go
 * into a new object, because a JsonNode can have only one parent.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Collects for the server what things cost, and which shop offers them.</summary>
internal static class Trade
{
    internal const string Packs = "BundlePack";

    /// <summary>Things whose dates can't be read are never available, as in the client.</summary>
    private static readonly Period _never = new(DateTime.MaxValue, null, false, ChartDateRepeatMode.EveryDayInRange);

    internal static void Check(ChartSet definitions, Problems problems)
    {
        CheckPeriods(definitions, problems);
        CheckSold(definitions, problems);
    }

    /// <summary>Warns of body parts and houses that everybody would have as soon as no shop sells them.</summary>
    private static void CheckSold(ChartSet definitions, Problems problems)
    {
        var things = Things(definitions);
        // Only things with a cost count as sold, and what matters then is what they yield, so a
        // part that comes in a priced pack is sold as well.
        var sold = things.Select(static thing => thing.Value!).Where(static thing => thing["cost"]!.AsArray().Count > 0)
            .SelectMany(static thing => thing["yields"]!.AsArray()).Select(static gain => $"{gain!["item"]}");
        foreach (string id in Ids<ActorBodyPartDefComponent>(definitions).Concat(Ids<SanctuaryHouseDefComponent>(definitions)).Intersect(sold))
        {
            if ((bool)things[id]!["isEarned"]! || definitions.Find(id) is not { } def)
                continue;
            problems.Add(new Problem(def.source, def.line,
                $"Everybody would have \"{def.name}\" while no shop sells it: give it an <EarnedDefComponent />.", IsWarning: true));
        }
    }

    /// <summary>Reports periods that never come, and yearly ones that never end.</summary>
    private static void CheckPeriods(ChartSet definitions, Problems problems)
    {
        // Dates gives each entry's own dates, so they are checked even where a calendar entry
        // would take their place. The calendar's entries are checked in their own chart.
        foreach (var (id, dates) in new[] { "Calendar", WorldFile.Items, Packs, "Quest", "Shop" }.SelectMany(chart => Dates(definitions, chart)))
        {
            // A period without an End passes both tests: comparing null with < is false, and the
            // second pattern needs both days. For a yearly one, an End exactly one year after the
            // Start is already too late, as it would leave no gap.
            string? mistake = dates.chartDateAvailability.Period is not { } period || period.End < period.Start
                ? "would never be there: it needs dates such as 2026-12-18, and its last day can't lie before the first."
                : period is { IsYearly: true, Start: { } first, End: { } last } && last >= first.AddYears(1)
                ? "would never end, because it comes again every year: give it a first day, and a last one less than a year later. "
                    + "With ignoreYear=\"false\", it comes only once."
                : null;
            if (mistake is not null && definitions.Find(id) is { } def)
                problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" {mistake}"));
        }
    }

    /// <summary>All things that players can own, by their ids.</summary>
    internal static JsonObject Things(ChartSet definitions)
    {
        var counted = Ids<QuantityItemDefComponent>(definitions);
        var unique = Ids<UniqueDefComponent>(definitions);
        var earned = Ids<EarnedDefComponent>(definitions);
        var prices = ById<PurchaseableDefComponent>(definitions);
        var periods = Periods(definitions, WorldFile.Items);
        var luck = ById<PurchaseRareChanceDefComponent>(definitions);
        var worth = ById<WorthDefComponent>(definitions).ToDictionary(static thing => thing.Key, static thing => (int?)thing.Value["worth"] ?? 0);
        // Set after the worths are read, so the currency is the unit, whatever its own component
        // says.
        worth[CraftableItemDefDefines.CURRENCY_LIKE] = 1;
        var things = new JsonObject();
        var items = ById<ItemDefComponent>(definitions);
        // Orders have a price, but are no items.
        foreach (string id in items.Keys.Union(prices.Keys))
        {
            var price = prices.GetValueOrDefault(id);
            // Without a worth of its own, a thing is worth its price: 50 CURRENCY_LIKE and 2 of an
            // item worth 10 make 70. Parts of the price with no entry in worth count 0. Unless
            // _defaultYield is false, a thing yields one of itself.
            things[id] = new JsonObject
            {
                ["type"] = items.GetValueOrDefault(id)?["itemType"]?.DeepClone() ?? (int)ItemType.None,
                ["isCounted"] = counted.Contains(id),
                ["isUnique"] = unique.Contains(id),
                ["isEarned"] = earned.Contains(id),
                ["cost"] = Amounts(price?["_cost"]),
                ["worth"] = worth.GetValueOrDefault(id, Amounts(price?["_cost"])
                    .Sum(cost => worth.GetValueOrDefault((string?)cost!["item"] ?? "") * (int)cost["count"]!)),
                ["yields"] = (bool?)price?["_defaultYield"] == false ? Amounts(price["_yields"]) : [new JsonObject { ["item"] = id, ["count"] = 1 }],
                ["when"] = periods.GetValueOrDefault(id)?.DeepClone(),
                ["luck"] = luck.GetValueOrDefault(id) is { } lucky && (string?)lucky["itemDefID"] is { Length: > 0 }
                    ? new JsonObject { ["item"] = lucky["itemDefID"]?.DeepClone(), ["chance"] = lucky["rareChance"]?.DeepClone() } : null,
            };
        }
        // A pack gives the items that it holds. Packs without a price are rewards, or come from the store page.
        var packPrices = definitions.Components<PurchaseableDefComponent>(Packs).ToDictionary(static pack => pack.Id, static pack => pack.Component);
        var packPeriods = Periods(definitions, Packs);
        // Packs come after the items, so a pack replaces an item with the same id. Its entry lacks
        // the flags that items have, such as isEarned.
        foreach (var (id, pack) in definitions.Components<BundlePackDefComponent>(Packs))
        {
            things[id] = new JsonObject
            {
                ["type"] = (int)ItemType.BundlePack,
                ["cost"] = Amounts(packPrices.GetValueOrDefault(id)?["_cost"]),
                ["yields"] = Amounts(pack["_craftableItems"]),
                ["when"] = packPeriods.GetValueOrDefault(id)?.DeepClone(),
            };
        }
        return things;
    }

    /// <summary>
    /// No entries give an empty array, which is how a thing without a price is told, and an entry
    /// without a count means one.
    /// </summary>
    private static JsonArray Amounts(JsonNode? entries) => new([.. (entries?.AsArray() ?? [])
        .Select(static entry => new JsonObject { ["item"] = entry!["itemDefID"]?.DeepClone(), ["count"] = entry["count"]?.DeepClone() ?? 1 })]);

    /// <summary>When things are available, by their ids. If a thing names an entry of the calendar, that entry's dates count.</summary>
    internal static Dictionary<string, JsonNode?> Periods(ChartSet definitions, string chart)
    {
        // An override that names no known calendar entry falls back on the thing's own dates. Only
        // one step is followed, from the thing to the calendar.
        var calendars = Dates(definitions, "Calendar");
        return Dates(definitions, chart).ToDictionary(static date => date.Key, date => JsonSerializer.SerializeToNode(
            calendars.GetValueOrDefault(date.Value.dateOverrideRef.DefID, date.Value).chartDateAvailability.Period ?? _never));
    }

    private static Dictionary<string, AvailabilityDefComponent> Dates(ChartSet definitions, string chart) =>
        definitions.Components<AvailabilityDefComponent>(chart)
            .ToDictionary(static date => date.Id, static date => FieldJson.Read<AvailabilityDefComponent>(date.Component.ToJsonString()));

    /// <summary>When levels are open, by their ids. Most are always open, and aren't in it.</summary>
    internal static JsonObject LevelDates(ChartSet definitions)
    {
        var calendars = Periods(definitions, "Calendar");
        var dates = new JsonObject();
        foreach (var (id, level) in definitions.Components<LevelDefComponent>(WorldFile.Levels))
        {
            // Disabled wins over a calendar. Several levels can name the same entry, so each needs
            // its own clone of the node. A level without a known calendar gives null and is left
            // out, which means always open.
            var period = (bool?)level["disabled"] == true
                ? JsonSerializer.SerializeToNode(_never) : calendars.GetValueOrDefault((string?)level["calendarDefID"] ?? "")?.DeepClone();
            if (period is not null)
                dates[id] = period;
        }
        return dates;
    }

    /// <summary>When each shop is open, and the ids of the things that it offers.</summary>
    internal static JsonObject Shops(ChartSet definitions)
    {
        var shelves = Lists(definitions, "ShopContent");
        var riddles = Lists(definitions, "List");
        var periods = Periods(definitions, "Shop");
        var daily = definitions.Components<DailyOfferDefComponent>("Shop").ToDictionary(static shop => shop.Id, static shop => shop.Component);
        var shops = new JsonObject();
        foreach (var (id, shop) in definitions.Components<ShopContentDefComponent>("Shop"))
        {
            // Periods makes a new node for each id, so "when" goes in as it is, while the lists
            // still belong to the definitions and two shops may share one. A missing shelf becomes
            // an empty array, but missing daily offers or riddles become null.
            shops[id] = new JsonObject
            {
                ["isDebug"] = (bool?)shop["isDebug"] ?? false,
                ["when"] = periods.GetValueOrDefault(id),
                ["offers"] = shelves.GetValueOrDefault((string?)shop["shopContentDefID"] ?? "")?.DeepClone() ?? new JsonArray(),
                ["daily"] = daily.GetValueOrDefault(id)?["list"]?["_defIDs"]?.DeepClone(),
                ["riddles"] = riddles.GetValueOrDefault((string?)shop["enigmaUnlockListDefID"] ?? "")?.DeepClone(),
            };
        }
        return shops;
    }

    private static Dictionary<string, JsonNode?> Lists(ChartSet definitions, string chart) =>
        definitions.Components<ListDefComponent>(chart).ToDictionary(list => list.Id, list => list.Component["list"]?["_defIDs"]);

    /// <summary>The riddles by their ids, with the sketches that solve them.</summary>
    internal static JsonObject Riddles(ChartSet definitions) => new(ById<EnigmaDefComponent>(definitions).Select(riddle =>
        KeyValuePair.Create(riddle.Key, (JsonNode?)new JsonObject
        {
            ["unlocks"] = riddle.Value["itemDefID"]?.DeepClone(),
            ["sketches"] = riddle.Value["recipe"]?["_defIDs"]?.DeepClone(),
        })));

    /// <summary>
    /// The type picks which component is read, always from the item chart. An id must carry it only
    /// once, or ToDictionary throws.
    /// </summary>
    private static Dictionary<string, JsonObject> ById<T>(ChartSet definitions) where T : DefComponent =>
        definitions.Components<T>(WorldFile.Items).ToDictionary(def => def.Id, def => def.Component);

    private static HashSet<string> Ids<T>(ChartSet definitions) where T : DefComponent => [.. ById<T>(definitions).Keys];
}
