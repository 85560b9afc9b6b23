using System.Numerics;
using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>Gives players their homes, and finds them.</summary>
[ServerPart]
internal sealed class Homes(Items items, Accounts accounts, WorldFacts facts, TimeProvider time)
{
    internal const string Primary = "PrimaryLook", Worker = "Vazozor";

    /// <summary>Components of the house and of the class.</summary>
    private const string House = "House", Class = "SanctuaryClass";

    /// <summary>In a look: the items that the home consists of.</summary>
    private const string HouseId = "houseInvId", LandId = "islandInvId", ClassId = "classInvId";

    /// <summary>How many further looks a player can keep for each home.</summary>
    private const int SlotsPerHome = 3;

    /// <summary>The workers who live in every home.</summary>
    private static readonly string[] _workers = [CraftableItemDefDefines.WORKER_HOB, CraftableItemDefDefines.WORKER_NIB];

    /// <summary>Stands for the facts of homes that are missing in the content.</summary>
    private static readonly HomeFacts _missing = new("", House: "", Land: "", Look: "", Rooms: [], Enlargements: []);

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

    /// <summary>
    /// Returns null if the item is not the main look of one of the player's homes, or if the content has changed and <see cref="GiveTo"/> must
    /// bring the home in line with it first.
    /// </summary>
    public Home? Open(string owner, string look) =>
        Find(owner, look) is { } home && (home.House.DefId, home.Land.DefId) == (home.Facts.House, home.Facts.Land) ? home : null;

    /// <summary>
    /// Like <see cref="Open"/>, but also finds a home that an author has removed from the content. It keeps all that its owner has paid for, because
    /// the author may bring it back.
    /// </summary>
    internal Home? Find(string owner, string look)
    {
        if (items.Find(owner, look) is not { Type: ItemType.SanctuaryLook } item || !item.Components.ContainsKey(Primary))
            return null;
        var info = Home.InfoOf(item);
        return Part(HouseId) is { } house && Part(LandId) is { } land && Part(ClassId) is { } kind
            ? new Home(item, house, land, kind, facts.Homes.GetValueOrDefault(kind.DefId) ?? _missing) : null;

        Item? Part(string name) => items.Find(owner, (string?)info[name] ?? "");
    }

    /// <summary>
    /// Gives a player whatever their homes lack, and brings what they have in line with the content, which may have changed since their last
    /// visit. A home belongs to everybody who has its house.
    /// </summary>
    /// <returns>The new and the changed items.</returns>
    public List<Item> GiveTo(string owner)
    {
        GiveColors(owner);
        var given = new List<Item>();
        Home? first = null;
        foreach (var (kind, facts) in facts.Homes)
        {
            if (Complete(owner, kind, facts, given) is not { } home)
                continue;
            Cover(home, given);
            first ??= home;
        }
        if (first is null)
            return given;
        foreach (string worker in _workers.Where(worker => items.FindByDef(owner, ItemType.Vazozor, worker) is null))
            given.Add(items.Add(owner, ItemType.Vazozor, worker, new JsonObject { [Worker] = Job(0, null) }));
        // The home in which the player lived may no longer be in the content.
        if (Open(owner, accounts.ByUuid(owner)!.HomeLook) is null)
            accounts.MoveInto(owner, first.Look.Id);
        return given;
    }

    /// <summary>Things get their first colours wherever the content has made them colourable since their owner's last visit.</summary>
    private void GiveColors(string owner)
    {
        foreach (var thing in items.Of(owner, ItemType.Furniture).Concat(items.Of(owner, ItemType.Clothing)))
        {
            var colors = thing.Components[Dyes.Component] as JsonObject;
            if (!Enumerable.Range(0, facts.DyeAreas(thing.DefId)).Any(area => facts.IsBlank(colors?[Dyes.KeyOf(area)])))
                continue;
            var renewed = facts.Colors(thing.DefId)!;
            foreach (var (area, color) in colors ?? [])
            {
                if (!facts.IsBlank(color))
                    renewed[area] = color!.DeepClone();
            }
            if (JsonNode.DeepEquals(colors, renewed))
                continue;
            thing.Components[Dyes.Component] = renewed;
            items.Save(thing);
        }
    }

    /// <param name="end">When the job ends, in milliseconds since 1970; 0 for no job.</param>
    internal static JsonObject Job(long end, JsonObject? details) => new() { ["endWorkTime"] = end, ["workType"] = 0, ["workParams"] = details };

    // The components of the items of a new home, which has one room.

    internal static JsonObject NewHouse() => new()
    {
        [House] = new JsonObject
        {
            ["themeDefId"] = "", ["x"] = 0, ["y"] = 0, ["stage"] = 0, [Home.LargeRoomsKey] = SmallRooms(), ["roomData"] = new JsonArray(),
            ["gridId"] = 0,
        },
    };

    internal static JsonObject NewLand() => new() { ["Island"] = new JsonObject { ["themeDefId"] = 0, ["gridId"] = 0 } };

    internal static JsonObject NewClass() => new() { [Class] = new JsonObject { [Home.LargeRoomsKey] = SmallRooms(), ["stage"] = 0 } };

    private static JsonArray SmallRooms() => new([.. Enumerable.Repeat(0, SanctuaryLimits.MostRooms).Select(static flag => (JsonNode)flag)]);

    /// <summary>
    /// Gives a player all items of a home. Authors can replace the definition of each part, for example by a copy. The player's item then gets
    /// the new definition, and keeps everything else.
    /// </summary>
    /// <returns>Null if the player doesn't have this home.</returns>
    private Home? Complete(string owner, string kind, HomeFacts home, List<Item> given)
    {
        var looks = items.Of(owner, ItemType.SanctuaryLook).FindAll(look => look.DefId == home.Look);
        if (looks.Count == 0)
        {
            looks = [.. items.Of(owner, ItemType.SanctuaryLook).Where(look => IsReplacedLook(look, kind, home))
                .Select(look => items.Redefine(look, home.Look))];
            given.AddRange(looks);
        }
        var main = looks.Find(static look => look.Components.ContainsKey(Primary));
        bool isGift = facts.Things.GetValueOrDefault(home.House) is { Cost.Count: 0, IsEarned: false };
        if (main is null && !isGift && FindFree(ItemType.House, home.House, HouseId) is null)
            return null;
        var known = main is null ? [] : Home.InfoOf(main);
        var house = Need(ItemType.House, home.House, HouseId, NewHouse());
        // Houses from a shop are empty.
        if (!house.Components.ContainsKey(House))
        {
            house.Components[House] = NewHouse()[House]!.DeepClone();
            items.Save(house);
        }
        var land = Need(ItemType.Land, home.Land, LandId, NewLand());
        var owned = Need(ItemType.SanctuaryClass, kind, ClassId, NewClass());
        FillRooms(house, House);
        FillRooms(owned, Class);

        var info = new JsonObject
        {
            ["houseDefID"] = home.House, ["islandDefID"] = home.Land, ["houseDefId"] = home.House, ["islandDefId"] = home.Land,
            [HouseId] = house.Id, [LandId] = land.Id, [ClassId] = owned.Id,
        };
        looks.ForEach(Correct);
        if (main is null)
        {
            info["placementInfo"] = new JsonObject { ["items"] = Furnish(owner, given) };
            main = Add(new JsonObject { ["SanctuaryLook"] = new JsonObject { ["info"] = info }, [Primary] = new JsonObject() });
        }
        for (int slots = looks.Count(static look => !look.Components.ContainsKey(Primary)); slots < SlotsPerHome; slots++)
        {
            Add(new JsonObject
            {
                ["SanctuaryLook"] = new JsonObject { ["info"] = new JsonObject { [HouseId] = house.Id, [ClassId] = owned.Id } },
                ["Name"] = new JsonObject { ["name"] = "" },
            });
        }
        return new Home(main, house, land, owned, home);

        Item Add(JsonObject components)
        {
            given.Add(items.Add(owner, ItemType.SanctuaryLook, home.Look, components));
            return given[^1];
        }

        Item Need(ItemType type, string def, string part, JsonObject components)
        {
            var former = items.Find(owner, (string?)known[part] ?? "");
            if (former?.DefId == def)
                return former;
            bool isOwn = former is not null && !IsOfOtherHome(former, part);
            if (!isOwn && FindFree(type, def, part) is { } free)
                return free;
            given.Add(isOwn ? items.Redefine(former!, def) : items.Add(owner, type, def, components));
            return given[^1];
        }

        Item? FindFree(ItemType type, string def, string part) =>
            items.Of(owner, type).Find(item => item.DefId == def && !IsOfOtherHome(item, part));

        // An item belongs to the home whose looks name it, whatever its definition is: an author can give a home the house of another one by
        // mistake, and take that back.
        bool IsOfOtherHome(Item item, string part) => items.Of(owner, ItemType.SanctuaryLook)
            .Exists(look => look.DefId != home.Look && (string?)Home.InfoOf(look)[part] == item.Id);

        // Looks name the parts of their home.
        void Correct(Item look)
        {
            var stored = Home.InfoOf(look);
            string[] outdated = [.. info.Select(static part => part.Key)
                .Where(part => stored.ContainsKey(part) && !JsonNode.DeepEquals(stored[part], info[part]))];
            if (outdated.Length == 0)
                return;
            foreach (string part in outdated)
                stored[part] = info[part]!.DeepClone();
            items.Save(look);
            given.Add(look);
        }
    }

    private bool IsPartOfHome(string defId) => facts.Homes.Any(home => home.Key == defId || home.Value.House == defId
        || home.Value.Land == defId || home.Value.Look == defId);

    /// <summary>Whether an item keeps a look of this home, and its definition is no longer in the content.</summary>
    private bool IsReplacedLook(Item look, string kind, HomeFacts home) => !IsPartOfHome(look.DefId)
        && (items.Find(look.Owner, (string?)Home.InfoOf(look)[ClassId] ?? "")?.DefId == kind
            || items.Find(look.Owner, (string?)Home.InfoOf(look)[HouseId] ?? "")?.DefId == home.House);

    /// <summary>Homes from a time when the content sold fewer rooms have shorter lists.</summary>
    private void FillRooms(Item item, string component)
    {
        var rooms = item.Components[component]![Home.LargeRoomsKey]!.AsArray();
        if (rooms.Count >= SanctuaryLimits.MostRooms)
            return;
        while (rooms.Count < SanctuaryLimits.MostRooms)
            rooms.Add((JsonNode)0);
        items.Save(item);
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
            // Authors can remove a covering although a house still names it.
            if (facts.Furniture.GetValueOrDefault(defId) is not { Category: var category })
                continue;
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
            .ToLookup(thing => thing.IsCovering && thing.Room > home.Stage);
        home.Placements = things[false].ToDictionary(static thing => thing.ItemId);
        home.RestingCoverings = things[true].ToDictionary(static thing => thing.ItemId);
    }

    /// <summary>Gives a new home what is in it from the start.</summary>
    private JsonArray Furnish(string owner, List<Item> given)
    {
        var placed = new List<Placement>();
        var things = facts.Furniture.Where(static thing => thing.Value.Place is not null);
        // From the floor up: a kettle needs its table.
        foreach (var (defId, thing) in things.OrderBy(static thing => thing.Value.Place!.Value.Position.Y))
        {
            var item = AddOwn(owner, defId);
            given.Add(item);
            var spot = thing.Place!.Value;
            placed.Add(thing.Hangs
                ? new Placement(item.Id, defId, FirstRoom.OnBackWall(spot.Position.X, spot.Position.Y), FirstRoom.BackWall, "", State: -1)
                : new Placement(item.Id, defId, spot, FirstRoom.Floor, FindBelow(spot), State: -1));
        }
        return [.. placed.Select(static thing => (JsonNode)thing.ToJson())];

        string FindBelow(Spot spot) => spot.Position.Y <= 0 ? "" : placed.Where(static other => other.GridId == FirstRoom.Floor)
            .MinBy(other => Vector3.Distance(other.Spot.Position, spot.Position))?.ItemId ?? "";
    }

    /// <summary>Adds a thing that belongs to a home. Somebody could make many accounts and trade away the furniture of each.</summary>
    private Item AddOwn(string owner, string defId)
    {
        var components = ItemComponents.NewThing(time);
        components.Remove(ItemComponents.Tradable);
        components[ItemComponents.OfHome] = new JsonObject();
        if (facts.Colors(defId) is { } colors)
            components[Dyes.Component] = colors;
        return items.Add(owner, ItemType.Furniture, defId, components);
    }
}
