using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>Gives players their homes, and finds them.</summary>
[ServerPart]
internal sealed class Homes(Items items, Accounts accounts, WorldFacts facts, TimeProvider time)
{
    internal const string Primary = "PrimaryLook", Worker = "Vazozor";

    /// <summary>How many further looks a player can keep for each home.</summary>
    private const int SlotsPerHome = 3;

    /// <summary>The workers who live in every home.</summary>
    private static readonly string[] _workers = ["52201", "52202"];

    /// <summary>The home in which the player lives now. Null if the content has no homes.</summary>
    public Home? Of(string owner)
    {
        if (accounts.ByUuid(owner) is not { } account)
            return null;
        if (Open(owner, account.HomeLook) is { } home)
            return home;
        GiveTo(owner);
        return Open(owner, accounts.ByUuid(owner)!.HomeLook);
    }

    /// <summary>Returns null if the item is not the main look of one of the player's homes.</summary>
    public Home? Open(string owner, string look)
    {
        if (items.Find(owner, look) is not { Type: ItemType.SanctuaryLook } item || !item.Components.ContainsKey(Primary))
            return null;
        var info = Home.InfoOf(item);
        return Find("houseInvId") is { } house && Find("islandInvId") is { } land && Find("classInvId") is { } kind
            && facts.Homes.GetValueOrDefault(kind.DefId) is { } home ? new Home(item, house, land, kind, home) : null;

        Item? Find(string name) => items.Find(owner, (string?)info[name] ?? "");
    }

    /// <summary>
    /// Gives a player whatever their homes lack: a new player everything, others what the content has got since their last visit. A home
    /// belongs to everybody who has its house.
    /// </summary>
    /// <returns>The new items.</returns>
    public List<Item> GiveTo(string owner)
    {
        MakeColorable(owner);
        var given = new List<Item>();
        string? first = null;
        foreach (var (kind, home) in facts.Homes)
        {
            bool isGift = facts.Things.GetValueOrDefault(home.House) is not { Cost.Count: > 0 };
            if (!isGift && items.FindByDef(owner, ItemType.House, home.House) is null)
                continue;
            string look = Complete(owner, kind, home, given);
            Cover(Open(owner, look)!, given);
            first ??= look;
        }
        if (first is null)
            return given;
        foreach (string worker in _workers.Where(worker => items.FindByDef(owner, ItemType.Vazozor, worker) is null))
            given.Add(items.Add(owner, ItemType.Vazozor, worker, new JsonObject { [Worker] = Job(0, null) }));
        // The home in which the player lived may no longer be in the content.
        if (Open(owner, accounts.ByUuid(owner)!.HomeLook) is null)
            accounts.MoveInto(owner, first);
        return given;
    }

    /// <summary>Things get colours of their own if the content has made them colourable since their owner's last visit.</summary>
    private void MakeColorable(string owner)
    {
        foreach (var thing in items.Of(owner, ItemType.Furniture).Concat(items.Of(owner, ItemType.Clothing)))
        {
            if (thing.Components.ContainsKey(Dyes.Component) || facts.Colors(thing.DefId) is not { } colors)
                continue;
            thing.Components[Dyes.Component] = colors;
            items.Save(thing);
        }
    }

    /// <param name="end">When the job ends, in milliseconds since 1970; 0 for no job.</param>
    internal static JsonObject Job(long end, JsonObject? details) => new() { ["endWorkTime"] = end, ["workType"] = 0, ["workParams"] = details };

    // The components of the items of a new home, which has one room.

    internal static JsonObject NewHouse(HomeFacts home) => new()
    {
        ["House"] = new JsonObject
        {
            ["themeDefId"] = "", ["x"] = 0, ["y"] = 0, ["stage"] = 0, ["enlargedAreas"] = SmallRooms(home), ["roomData"] = new JsonArray(),
            ["gridId"] = 0,
        },
    };

    internal static JsonObject NewLand() => new() { ["Island"] = new JsonObject { ["themeDefId"] = 0, ["gridId"] = 0 } };

    internal static JsonObject NewClass(HomeFacts home) =>
        new() { ["SanctuaryClass"] = new JsonObject { ["enlargedAreas"] = SmallRooms(home), ["stage"] = 0 } };

    private static JsonArray SmallRooms(HomeFacts home) => new([.. home.Enlargements.Select(static _ => (JsonNode)0)]);

    /// <returns>The id of the home's main look.</returns>
    private string Complete(string owner, string kind, HomeFacts home, List<Item> given)
    {
        var house = Need(ItemType.House, home.House, new JsonObject());
        // Houses from a shop are empty.
        if (!house.Components.ContainsKey("House"))
        {
            house.Components["House"] = NewHouse(home)["House"]!.DeepClone();
            items.Save(house);
        }
        var land = Need(ItemType.Land, home.Land, NewLand());
        var owned = Need(ItemType.SanctuaryClass, kind, NewClass(home));
        var looks = items.Of(owner, ItemType.SanctuaryLook).FindAll(look => look.DefId == home.Look);
        var main = looks.Find(static look => look.Components.ContainsKey(Primary));
        if (main is null)
        {
            var info = new JsonObject
            {
                ["houseDefID"] = home.House, ["islandDefID"] = home.Land, ["houseDefId"] = home.House, ["islandDefId"] = home.Land,
                ["houseInvId"] = house.Id, ["islandInvId"] = land.Id, ["classInvId"] = owned.Id,
                ["placementInfo"] = new JsonObject { ["items"] = Furnish(owner, given) },
            };
            main = Add(new JsonObject { ["SanctuaryLook"] = new JsonObject { ["info"] = info }, [Primary] = new JsonObject() });
        }
        for (int slots = looks.Count(static look => !look.Components.ContainsKey(Primary)); slots < SlotsPerHome; slots++)
        {
            Add(new JsonObject
            {
                ["SanctuaryLook"] = new JsonObject { ["info"] = new JsonObject { ["houseInvId"] = house.Id, ["classInvId"] = owned.Id } },
                ["Name"] = new JsonObject { ["name"] = "" },
            });
        }
        return main.Id;

        Item Add(JsonObject components)
        {
            given.Add(items.Add(owner, ItemType.SanctuaryLook, home.Look, components));
            return given[^1];
        }

        Item Need(ItemType type, string def, JsonObject components)
        {
            if (items.FindByDef(owner, type, def) is { } known)
                return known;
            given.Add(items.Add(owner, type, def, components));
            return given[^1];
        }
    }

    /// <summary>
    /// Gives owners the coverings that their rooms have at first, as things of their own: players can only dye what they own. They are in the
    /// rooms already, unless there is something else.
    /// </summary>
    /// <param name="home">The home.</param>
    /// <param name="given">Gets the new items, and what has changed.</param>
    internal void Cover(Home home, List<Item> given)
    {
        var placed = home.Placements;
        var owned = items.Of(home.Owner, ItemType.Furniture);
        int before = given.Count;
        foreach (string defId in facts.FirstCoverings.GetValueOrDefault(home.House.DefId) ?? [])
        {
            int category = facts.Furniture[defId].Category;
            // Those that the owner has bought can be traded.
            int count = owned.Count(thing => thing.DefId == defId && !thing.Components.ContainsKey(ItemComponents.Tradable));
            for (; count <= home.BoughtStage; count++)
            {
                var item = AddOwn(home.Owner, defId);
                given.Add(item);
                int room = Enumerable.Range(0, home.Stage + 1).FirstOrDefault(room => !placed.Values.Any(other => other.GridId == room
                    && facts.Furniture.GetValueOrDefault(other.DefId) is { IsCovering: true } thing && thing.Category == category), -1);
                if (room >= 0)
                    placed[item.Id] = new Placement(item.Id, defId, Spot.Origin, room, "", State: -1);
            }
        }
        if (given.Count == before)
            return;
        home.Placements = placed;
        items.Save(home.Look);
        given.RemoveAll(item => item.Id == home.Look.Id);
        given.Add(home.Look);
    }

    /// <summary>
    /// Takes the coverings out of rooms that are no longer in use. Rooms that are in use again get theirs back, except for those that the owner
    /// has put elsewhere meanwhile, or no longer has.
    /// </summary>
    internal void SwitchCoverings(Home home)
    {
        var things = home.Placements.Values
            .Concat(home.RestingCoverings.Values.Where(covering => items.Find(home.Owner, covering.ItemId) is not null))
            .DistinctBy(static thing => thing.ItemId)
            .ToLookup(thing => thing.GridId > home.Stage && facts.Furniture.GetValueOrDefault(thing.DefId) is { IsCovering: true });
        home.Placements = things[false].ToDictionary(static thing => thing.ItemId);
        home.RestingCoverings = things[true].ToDictionary(static thing => thing.ItemId);
    }

    /// <summary>Gives a new home what stands in it from the start.</summary>
    private JsonArray Furnish(string owner, List<Item> given)
    {
        var placed = new JsonArray();
        foreach (var (defId, thing) in facts.Furniture)
        {
            if (thing.Place is not { } spot)
                continue;
            var item = AddOwn(owner, defId);
            given.Add(item);
            placed.Add((JsonNode)new Placement(item.Id, defId, spot, SanctuaryLimits.SurfacesPerRoom, "", State: -1).ToJson());
        }
        return placed;
    }

    /// <summary>Adds a thing that belongs to a home. Somebody could make many accounts and trade away the furniture of each.</summary>
    private Item AddOwn(string owner, string defId)
    {
        var components = ItemComponents.NewThing(time);
        components.Remove(ItemComponents.Tradable);
        if (facts.Colors(defId) is { } colors)
            components[Dyes.Component] = colors;
        return items.Add(owner, ItemType.Furniture, defId, components);
    }
}
