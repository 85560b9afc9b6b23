using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Keeps several looks of players' homes, and moves players from one home into another.</summary>
[ServerPart]
internal sealed class HomeLooks(Homes homes, HomeVisits visits, Items items, Accounts accounts, WorldFacts facts)
{
    /// <summary>In a saved look: which rooms were large.</summary>
    private const string RoomSizes = "largeRooms";

    [Command(XtCmd.SanctuarySwitch, Weight = Rooms.WeightOfJoining)]
    public void Switch(Player player, SanctuaryItemRequest request)
    {
        var home = homes.Open(player.Uuid, request.Id);
        if (home is not null)
            accounts.MoveInto(player.Uuid, home.Look.Id);
        player.Send(XtCmd.SanctuarySwitch, new SanctuarySwitchResponse(home?.Look.Id));
        if (home is not null)
            visits.Rebuild(player.Uuid);
    }

    [Command(XtCmd.SanctuaryLookSave)]
    public void Save(Player player, SanctuaryLookSaveRequest request)
    {
        string name = PlayerText.Clean(request.Name).Trim();
        var slot = name.Length > 0 && homes.Of(player.Uuid) is { } home ? FindSlot(home, request.ItemId) : null;
        if (slot is not null)
        {
            slot.Components["SanctuaryLook"] = homes.Of(player.Uuid)!.Look.Components["SanctuaryLook"]!.DeepClone();
            Home.InfoOf(slot)[RoomSizes] = new JsonArray([.. homes.Of(player.Uuid)!.LargeRooms.Select(static flag => (JsonNode)flag)]);
            slot.Components["Name"] = new JsonObject
            {
                ["name"] = name.Length <= SanctuaryLimits.LongestName ? name : name[..SanctuaryLimits.LongestName],
            };
            items.Save(slot);
            Items.Tell(player, slot);
        }
        player.Send(XtCmd.SanctuaryLookSave, new SanctuaryLookSaveResponse(slot?.Id ?? ""));
    }

    /// <summary>Places everything as in a saved look, except for what the player no longer has, and what has no room now.</summary>
    [Command(XtCmd.SanctuaryLookLoad, Weight = Rooms.WeightOfJoining)]
    public void Load(Player player, SanctuaryItemRequest request)
    {
        var home = homes.Of(player.Uuid);
        var slot = home is null ? null : FindSlot(home, request.Id);
        if (home is null || slot is null || (string?)slot.Components["Name"]?["name"] is not { Length: > 0 })
        {
            player.Send(XtCmd.SanctuaryLookLoad, new SanctuaryLookLoadResponse(""));
            return;
        }
        var owned = visits.FurnitureOf(player.Uuid);
        int[] before = [.. (Home.InfoOf(slot)[RoomSizes]?.AsArray() ?? []).Select(static flag => (int)flag!)], now = home.LargeRooms;
        var saved = Home.PlacementsOf(slot).Values.Concat(Home.RestingCoveringsOf(slot).Values)
            .Where(thing => owned.ContainsKey(thing.ItemId)
                && (IsCovering(thing) || home.Has(thing.GridId, thing.Spot.Position) && !HasShrunk(thing.GridId, before, now)))
            .DistinctBy(static thing => thing.ItemId).ToDictionary(static thing => thing.ItemId);
        foreach (var covering in FindNewerCoverings(home, saved))
            saved[covering.ItemId] = covering;
        (home.Placements, home.RestingCoverings) = (Decorating.Stack(saved.Values), []);
        homes.SwitchCoverings(home);
        items.Save(home.Look);
        Items.Tell(player, home.Look);
        player.Send(XtCmd.SanctuaryLookLoad, new SanctuaryLookLoadResponse(slot.Id));
        visits.Rebuild(player.Uuid);
    }

    /// <summary>
    /// Finds the coverings that the look can't know, because they are newer: all of rooms that weren't built yet, and in the others those that
    /// came with the house. They stay as they are.
    /// </summary>
    private List<Placement> FindNewerCoverings(Home home, Dictionary<string, Placement> saved)
    {
        var known = saved.Values.Where(IsCovering).ToLookup(static covering => covering.GridId, CategoryOf);
        var first = facts.FirstCoverings.GetValueOrDefault(home.House.DefId) ?? [];
        return [.. home.Placements.Values.Concat(home.RestingCoverings.Values)
            .Where(thing => IsCovering(thing) && !saved.ContainsKey(thing.ItemId) && (!known.Contains(thing.GridId)
                || first.Contains(thing.DefId) && !known[thing.GridId].Contains(CategoryOf(thing))))];

        int CategoryOf(Placement covering) => facts.Furniture[covering.DefId].Category;
    }

    private bool IsCovering(Placement thing) => facts.Furniture.GetValueOrDefault(thing.DefId) is { IsCovering: true };

    /// <summary>Whether a room is smaller than in the look. What stood near its walls would now be in them.</summary>
    private static bool HasShrunk(int surface, int[] before, int[] now) => SanctuaryLimits.RoomOfSurface(surface) is >= 0 and var room
        && before.ElementAtOrDefault(room) > now.ElementAtOrDefault(room);

    /// <summary>Returns null if the item keeps no further look of this home.</summary>
    private Item? FindSlot(Home home, string id) =>
        items.Find(home.Owner, id) is { } item && item.DefId == home.Look.DefId && item.Id != home.Look.Id ? item : null;
}
