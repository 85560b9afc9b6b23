using System.Text.Json.Nodes;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Collects for the server what homes consist of, and what players can place in them.</summary>
internal static class HomeFile
{
    /// <summary>
    /// The server finds a home by its look. If two homes had the same look, players would pay for the second one and not get it. A home also has a
    /// limited number of rooms. If an author offered more, nobody could build them, but the season would still ask for them.
    /// </summary>
    internal static void Check(ChartSet definitions, Problems problems)
    {
        var owners = definitions.Components<SanctuaryLookDefComponent>(WorldFile.Items)
            .ToDictionary(static look => look.Id, static look => (string?)look.Component["sanctuaryClassDefID"]);
        foreach (var (id, home) in definitions.Components<SanctuaryClassDefComponent>(WorldFile.Items))
        {
            if (owners.GetValueOrDefault((string?)home["sanctuaryLookDefID"] ?? "") != id && definitions.Find(id) is { } def)
                problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" needs a look of its own: a <HomeLook> with home=\"{def.name}\"."));
        }
        foreach (var (id, house) in definitions.Components<SanctuaryHouseDefComponent>(WorldFile.Items))
        {
            int rooms = Math.Max(Ids(house["expansions"]).Count, Ids(house["upgrades"]).Count);
            if (rooms > SanctuaryLimits.MostRooms && definitions.Find(id) is { } def)
                problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" has {rooms} rooms, but houses show {SanctuaryLimits.MostRooms}."));
        }
    }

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

    /// <summary>The coverings that the rooms of each house have at first, by the ids of the houses.</summary>
    /// <param name="assets">The folder with the sources of the content.</param>
    /// <param name="definitions">The houses and the coverings.</param>
    internal static JsonObject FirstCoverings(string assets, ChartSet definitions)
    {
        string chart = ChartClasses.ByName[WorldFile.Items].FullName!;
        var ids = definitions.Files.SelectMany(static file => file.defs).Where(def => def.chart == chart)
            .ToLookup(static def => def.name, static def => def.id);
        var coverings = new JsonObject();
        foreach (var (id, house) in definitions.Components<SanctuaryHouseDefComponent>(WorldFile.Items))
        {
            // If there is no such file, the check of all bundles reports it.
            string file = Path.Combine(assets, $"{house["layoutData"]?["bundlePath"]}.xml");
            if (!File.Exists(file))
                continue;
            var layout = XElement.Load(file);
            string[] attributes = ["defaultWallpaper", "defaultFlooring", "defaultTrim", "defaultCeiling"];
            coverings[id] = new JsonArray(
                [.. attributes.SelectMany(name => ids[(string?)layout.Attribute(name) ?? ""]).Select(static covering => (JsonNode)covering)]);
        }
        return coverings;
    }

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
                ["hangs"] = thing.isWallObject,
                ["place"] = thing.isPreplacedForNewAccounts
                    ? WorldFile.Describe(thing.preplacedPosition, Rotations.FromAngles(thing.preplacedRotation)) : null,
            };
        }
        return things;
    }
}
